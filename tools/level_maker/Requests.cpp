#include "Requests.h"

#include <algorithm>
#include <map>

#include "Vocabulary.h"
#include "board/objectives/LevelObjectives.h"
#include "engine/base/Utf8.h"
#include "levels/LetterFolding.h"
#include "levels/Letters.h"

namespace {

// In the order of SUPPORTED_LANGUAGES.
constexpr std::u32string_view wordsToFind[][7] = {
    {U"sea", U"mer", U"mare", U"Meer", U"mar", U"mar", U"بحر"},
    {U"moon", U"lune", U"luna", U"Mond", U"luna", U"lua", U"قمر"},
    {U"wind", U"vent", U"vento", U"Wind", U"viento", U"vento", U"ريح"},
    {U"rose", U"rose", U"rosa", U"Rose", U"rosa", U"rosa", U"ورد"},
    {U"bread", U"pain", U"pane", U"Brot", U"pan", U"pão", U"خبز"},
    {U"honey", U"miel", U"miele", U"Honig", U"miel", U"mel", U"عسل"},
    {U"milk", U"lait", U"latte", U"Milch", U"leche", U"leite", U"حليب"},
    {U"salt", U"sel", U"sale", U"Salz", U"sal", U"sal", U"ملح"},
    {U"door", U"porte", U"porta", U"Tür", U"puerta", U"porta", U"باب"},
    {U"night", U"nuit", U"notte", U"Nacht", U"noche", U"noite", U"ليل"},
    {U"fire", U"feu", U"fuoco", U"Feuer", U"fuego", U"fogo", U"نار"},
    {U"water", U"eau", U"acqua", U"Wasser", U"agua", U"água", U"ماء"},
    {U"snow", U"neige", U"neve", U"Schnee", U"nieve", U"neve", U"ثلج"},
    {U"earth", U"terre", U"terra", U"Erde", U"tierra", U"terra", U"ارض"},
    {U"cat", U"chat", U"gatto", U"Katze", U"gato", U"gato", U"قطة"},
    {U"wolf", U"loup", U"lupo", U"Wolf", U"lobo", U"lobo", U"ذئب"},
    {U"house", U"maison", U"casa", U"Haus", U"casa", U"casa", U"بيت"},
    {U"bridge", U"pont", U"ponte", U"Brücke", U"puente", U"ponte", U"جسر"},
    {U"island", U"île", U"isola", U"Insel", U"isla", U"ilha", U"جزيرة"},
    {U"flower", U"fleur", U"fiore", U"Blume", U"flor", U"flor", U"زهرة"},
    {U"cloud", U"nuage", U"nube", U"Wolke", U"nube", U"nuvem", U"غيمة"},
    {U"lion", U"lion", U"leone", U"Löwe", U"león", U"leão", U"اسد"},
    {U"rain", U"pluie", U"pioggia", U"Regen", U"lluvia", U"chuva", U"مطر"},
    {U"boat", U"barque", U"barca", U"Boot", U"barco", U"barco", U"قارب"},
};

std::vector<std::string> Candidates(LevelObjectiveType type, std::string_view alphabet) {
    std::vector<std::string> texts;
    for (size_t i = 0; i < alphabet.size(); ++i) {
        if (type != LevelObjectiveType::NumOfWordsWithTwoLetters) {
            texts.emplace_back(1, alphabet[i]);
            continue;
        }
        for (size_t j = i + 1; j < alphabet.size(); ++j) texts.push_back({alphabet[i], alphabet[j]});
    }
    return texts;
}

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
    std::ranges::stable_sort(ranked, std::greater(), &std::pair<double, std::string>::first);
    std::vector<std::string> texts;
    for (auto& [use, text] : ranked) texts.push_back(std::move(text));
    return texts;
}

}  // namespace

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

LanguageTexts WordToFind(int number) {
    LanguageTexts chosen;
    const auto& word = wordsToFind[number % std::size(wordsToFind)];
    for (size_t i = 0; i < std::size(word); ++i) {
        chosen.inOrder[i] = FoldWord(word[i], GameConstants::SUPPORTED_LANGUAGES[i]);
    }
    return chosen;
}
