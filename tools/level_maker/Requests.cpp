/*
 * Ranks letters and picks words, so that levels can ask for comparable things in each language.
 * LettersAtRank orders letters or pairs by the use of the known words that count for them, and
 * LettersFromRarest orders letters by use per tile in the bag. WordOnTheBoard goes through a fixed
 * list by level number instead. Nothing is left to chance. Ranking runs through a whole
 * vocabulary, for objectives once per candidate, so both rankings are kept in static maps after
 * the first call.
 */
#include "Requests.h"

#include <algorithm>
#include <map>

#include "Course.h"
#include "Vocabulary.h"
#include "board/objectives/LevelObjectives.h"
#include "engine/base/Utf8.h"
#include "levels/LetterFolding.h"
#include "levels/Letters.h"

namespace {

// Words that hang in trees and lie on the shore, in the order of SUPPORTED_LANGUAGES.
constexpr std::u32string_view wordsOfTheIslands[] = {
    U"sea sun sky bay boat rain wind leaf moon star wave fish bird tree nest sand palm shell beach cloud storm water "
    U"ocean pearl island flower summer garden river lagoon harbour lantern rainbow dolphin",
    U"mer lac vie été eau ciel lune vent voile nuage pluie fleur plage sable étoile île arbre soleil jardin rivière "
    U"bateau poisson oiseau palmier lanterne dauphin coquillage nid feu port rose onde perle orage",
    U"mare sole luna onda nave vela nido lago isola cielo vento barca fiore perla stella sabbia albero nuvola pesce "
    U"palma foglia pioggia spiaggia estate giardino delfino lanterna uva oro re ala mela",
    U"See Meer Mond Wind Boot Nest Baum Blatt Stern Sonne Regen Insel Perle Wolke Segel Blume Hafen Strand Muschel "
    U"Sommer Garten Wasser Himmel Fisch Vogel Palme Laterne Delfin Tag Eis Tau Ast",
    U"mar sol luz ola luna nube nido isla vela playa arena perla cielo barco viento árbol flor hoja lluvia estrella "
    U"verano jardín palma concha delfín pez río uva oro faro",
    U"mar sol lua luz onda nuvem ninho ilha vela areia praia folha barco vento céu peixe concha flor pérola chuva "
    U"estrela verão jardim palma golfinho rio uva ouro farol árvore",
    U"بحر شمس قمر نهر ورد موج رمل قارب نجمة سماء شجرة زهرة سمكة مطر ريح غيمة شاطئ لؤلؤ جزيرة حديقة صدفة نخلة "
    U"مركب عصفور فانوس ميناء دلفين ربيع واحة سفينة ياسمين سلحفاة ليمونة",
};

// Splits the list at its spaces and folds each word as the language requires. The last word has no
// space behind it, hence the two limits to the size of the text.
std::vector<std::string> WordsOfTheIslands(size_t languageIndex) {
    std::vector<std::string> words;
    std::u32string_view text = wordsOfTheIslands[languageIndex];
    while (!text.empty()) {
        const size_t end = std::min(text.find(U' '), text.size());
        const std::string word =
            FoldWord(std::u32string(text.substr(0, end)), GameConstants::SUPPORTED_LANGUAGES[languageIndex]);
        // Measured after folding. LengthFor never asks for fewer than three letters, so shorter
        // words could not be chosen.
        if (word.size() >= 3) words.push_back(word);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return words;
}

// Up to six cells take one word of that length, though at least three letters. Beyond that, a
// length that fills the cells with whole words is preferred: 8 gives 4, 9 gives 3 and 10 gives 5.
// For 7 or 11 none fits, and 4 is used.
size_t LengthFor(int cells) {
    if (cells <= 6) return std::max(cells, 3);
    for (int length : {4, 3, 5}) {
        if (cells % length == 0) return length;
    }
    return 4;
}

std::vector<std::string> Candidates(LevelObjectiveType type, std::string_view alphabet) {
    std::vector<std::string> texts;
    for (size_t i = 0; i < alphabet.size(); ++i) {
        if (type != LevelObjectiveType::NumOfWordsWithTwoLetters) {
            texts.emplace_back(1, alphabet[i]);
            continue;
        }
        // Starting behind i gives each pair once and never a letter with itself: 26 letters make
        // 325 pairs.
        for (size_t j = i + 1; j < alphabet.size(); ++j) texts.push_back({alphabet[i], alphabet[j]});
    }
    return texts;
}

// A text is worth the summed use of all words that would count for an objective with it, so a few
// common words can outweigh many rare ones.
std::vector<std::string> RankTexts(LevelObjectiveType type, std::string_view language) {
    std::vector<std::pair<double, std::string>> ranked;
    for (std::string& text : Candidates(type, Letters::Of(language).Alphabet())) {
        LevelObjective objective;
        objective.type = type;
        objective.text = text;
        double use = 0;
        for (const Vocabulary::Word& word : Vocabulary::Of(language, Skill::Casual).Words()) {
            if (LevelObjectives::DoesWordCount(objective, word.text)) use += word.use;
        }
        ranked.emplace_back(use, std::move(text));
    }
    // Compares the use alone. Being stable, the sort leaves equals in the order of the alphabet,
    // so ranks do not vary between runs.
    std::ranges::stable_sort(ranked, std::greater(), &std::pair<double, std::string>::first);
    std::vector<std::string> texts;
    for (auto& [use, text] : ranked) texts.push_back(std::move(text));
    return texts;
}

std::string FindLettersFromRarest(std::string_view language) {
    std::map<char, double> use;
    for (const Vocabulary::Word& word : Vocabulary::Of(language, Skill::Casual).Words()) {
        for (char letter : word.text) use[letter] += word.use;
    }
    const Letters& letters = Letters::Of(language);
    const std::string bag = letters.Bag();
    std::string sorted(letters.Alphabet());
    // Smallest first: use 6 on three tiles gives 2 and comes before use 5 on a single tile. A
    // letter that no known word has gets 0 and leads.
    std::ranges::stable_sort(
        sorted, {}, [&](char letter) { return use[letter] / static_cast<double>(std::ranges::count(bag, letter)); });
    return sorted;
}

}  // namespace

// The first call for a type ranks all seven languages, later ones only look up. The rank must be
// below the number of candidates in every language, as it is not checked.
LanguageTexts LettersAtRank(LevelObjectiveType type, int rank) {
    static std::map<LevelObjectiveType, std::array<std::vector<std::string>, 7>> known;
    auto [texts, isNew] = known.try_emplace(type);
    LanguageTexts chosen;
    for (size_t i = 0; i < texts->second.size(); ++i) {
        if (isNew) texts->second[i] = RankTexts(type, GameConstants::SUPPORTED_LANGUAGES[i]);
        chosen.inOrder[i] = texts->second[i][rank];
    }
    return chosen;
}

// The language must be a supported one, and its list must have a word of the length wanted.
std::string WordOnTheBoard(std::string_view language, int cells, int levelNumber) {
    const auto index =
        std::ranges::find(GameConstants::SUPPORTED_LANGUAGES, language) - GameConstants::SUPPORTED_LANGUAGES.begin();
    std::vector<std::string> words = WordsOfTheIslands(index);
    std::erase_if(words, [cells](const std::string& word) { return word.size() != LengthFor(cells); });
    // Levels in a row step through the fitting words and start again at the end.
    const std::string& word = words.at(levelNumber % words.size());
    std::string text;
    while (std::ssize(text) < cells) text += word;
    // The last repetition may run over: for 7 cells a word of four letters is written twice and
    // cut to seven.
    return text.substr(0, cells);
}

// The view points into the static map, whose entries are neither moved nor removed, so it stays
// valid.
std::string_view LettersFromRarest(std::string_view language) {
    static std::map<std::string, std::string, std::less<>> known;
    auto found = known.find(language);
    if (found == known.end()) found = known.emplace(language, FindLettersFromRarest(language)).first;
    return found->second;
}

// In the order of SUPPORTED_LANGUAGES: a new language needs its number at the same place.
int NumberOfRareLetters(std::string_view language) {
    constexpr int numbers[] = {4, 4, 2, 5, 4, 4, 9};
    return numbers[std::ranges::find(GameConstants::SUPPORTED_LANGUAGES, language) -
                   GameConstants::SUPPORTED_LANGUAGES.begin()];
}
