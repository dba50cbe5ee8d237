/*
 * Writes out each word of a dictionary in its inflected forms. The affix file is read first and
 * whole into one table that maps a flag to its prefix or suffix rules, together with a few marker
 * flags. Then each entry of the word list is split into word and flags, and the rules strip and
 * add letters at its edges, up to two affixes deep and with prefixes on top of suffixes. Forms go
 * straight to the visitor as they arise, so the same form can come more than once.
 */
#include "AffixedWords.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/base/Utf8.h"

namespace {

using Flag = std::uint32_t;
using Flags = std::vector<Flag>;

// A marker that the affix file doesn't set stays 0, and 0 never counts as present, so an unset
// marker matches no word.
bool Has(const Flags& flags, Flag flag) { return flag != 0 && std::ranges::find(flags, flag) != flags.end(); }

// "[^ab]c.": one place for each letter at the word's edge.
class Condition {
  public:
    // "[^ab]c." becomes three places: neither a nor b, then c, then any letter. A bracket that
    // isn't closed throws.
    explicit Condition(const std::u32string& pattern) {
        for (std::size_t at = 0; at < pattern.size(); ++at) {
            if (pattern[at] != '[') {
                places.push_back({std::u32string(1, pattern[at]), false, pattern[at] == '.'});
                continue;
            }
            const std::size_t end = pattern.find(']', at);
            if (end == std::u32string::npos) throw std::runtime_error("a condition without its end");
            const bool isNegated = pattern[at + 1] == '^';
            // The letters begin after the bracket, or after the ^ that follows it.
            const std::size_t begin = at + (isNegated ? 2 : 1);
            places.push_back({pattern.substr(begin, end - begin), isNegated, false});
            at = end;
        }
    }
    bool Holds(const std::u32string& word, bool atEnd) const {
        // Besides being no match, a shorter word would make the unsigned subtraction below wrap
        // round.
        if (word.size() < places.size()) return false;
        // A suffix's condition is laid against the end of the word, a prefix's against its start.
        const std::size_t begin = atEnd ? word.size() - places.size() : 0;
        for (std::size_t i = 0; i < places.size(); ++i) {
            const Place& place = places[i];
            const bool isListed = place.letters.find(word[begin + i]) != std::u32string::npos;
            // Fails when a plain place lacks the letter or a negated place lists it.
            if (!place.isAny && isListed == place.isNegated) return false;
        }
        return true;
    }

  private:
    struct Place {
        std::u32string letters;
        bool isNegated;
        bool isAny;
    };
    std::vector<Place> places;
};

// One line of an affix: what goes, what comes, and the flags that the new form carries for a
// second affix.
struct Rule {
    std::u32string strip;
    std::u32string add;
    Flags further;
    Condition condition;

    // The condition is tested on the word before anything is stripped. With strip "y", add "ies"
    // and condition "[^aeiou]y", "city" gives "cities", while "day" is refused because of its a.
    // On false, out keeps its old content.
    bool Apply(const std::u32string& word, bool atEnd, std::u32string& out) const {
        const bool fits = atEnd ? word.ends_with(strip) : word.starts_with(strip);
        if (!fits || word.size() < strip.size() || !condition.Holds(word, atEnd)) return false;
        out = atEnd ? word.substr(0, word.size() - strip.size()) + add : add + word.substr(strip.size());
        return true;
    }
};

// The rules that share one flag. Their kind and whether they cross come from the flag's first
// line.
struct Affix {
    bool isSuffix = true;
    bool crosses = false;  // goes together with the other kind
    std::vector<Rule> rules;
};

class Rules {
  public:
    // Lines take effect as they are read: the encoding, the kind of flags and the aliases must
    // stand before the lines whose flags depend on them.
    explicit Rules(const std::string& path) {
        std::ifstream file(path);
        if (!file) throw std::runtime_error(path + ": no such file");
        for (std::string line; std::getline(file, line);) ReadLine(line);
    }

    // Without UTF-8 each byte becomes the character of the same number. The unsigned view keeps
    // bytes above 127 from turning negative first.
    std::u32string Decode(const std::string& text) const {
        return isUtf8 ? DecodeUtf8(text)
                      : std::u32string(reinterpret_cast<const unsigned char*>(text.data()),
                                       reinterpret_cast<const unsigned char*>(text.data()) + text.size());
    }

    // Once aliases are known, a text of digits alone is a place in their list, counted from 1; a
    // number outside the list gives no flags. Otherwise the kind of flags decides how the text is
    // cut up.
    Flags ReadFlags(const std::string& text) const {
        if (!aliases.empty() && !text.empty() && text.find_first_not_of("0123456789") == std::string::npos) {
            const std::size_t number = std::stoul(text);
            return number >= 1 && number <= aliases.size() ? aliases[number - 1] : Flags{};
        }
        Flags flags;
        const std::u32string letters = Decode(text);
        // "12,7" gives the flags 12 and 7.
        if (flagKind == "num") {
            std::stringstream numbers(text);
            for (std::string number; std::getline(numbers, number, ',');)
                flags.push_back(static_cast<Flag>(std::stoul(number)));
        } else if (flagKind == "long") {
            // Two letters make one flag, the first in the upper 16 bits: "Aa" is 0x410061. An odd
            // letter at the end is dropped.
            for (std::size_t i = 0; i + 1 < letters.size(); i += 2) flags.push_back(letters[i] << 16 | letters[i + 1]);
        } else {
            flags.assign(letters.begin(), letters.end());
        }
        return flags;
    }

    // Visits the bare word unless it needs an affix, then the form of each fitting rule, then the
    // forms that a second affix makes of that one. Forbidden words and those only for compounds
    // yield nothing at all.
    void Expand(const std::u32string& word, const Flags& flags,
                const std::function<void(const std::u32string&)>& visit) const {
        if (Has(flags, forbidden) || Has(flags, onlyInCompound)) return;
        if (!Has(flags, needsAffix)) visit(word);
        std::u32string form;
        std::u32string second;
        for (const Flag flag : flags) {
            const Affix* affix = Find(flag);
            if (!affix) continue;
            for (const Rule& rule : affix->rules) {
                if (!rule.Apply(word, affix->isSuffix, form)) continue;
                // Half of a circumfix is no word yet: it isn't visited itself, but only together
                // with a prefix that carries the same marker.
                const bool isHalf = Has(rule.further, circumfix);
                if (!isHalf && !Has(rule.further, needsAffix) && !Has(rule.further, onlyInCompound)) visit(form);
                // Markers stand among these flags too. They are passed over unless an affix has
                // the same flag.
                for (const Flag next : rule.further) {
                    const Affix* further = Find(next);
                    if (!further) continue;
                    for (const Rule& furtherRule : further->rules) {
                        // The result goes to its own string, so that the next rule starts from the
                        // same first form.
                        if (!furtherRule.Apply(form, further->isSuffix, second) ||
                            Has(furtherRule.further, onlyInCompound))
                            continue;
                        visit(second);
                        if (further->isSuffix && further->crosses) AddPrefixes(second, rule.further, isHalf, visit);
                    }
                }
                // Pairs of prefix and suffix are built from the suffix's side alone; doing it for
                // prefixes as well would make each pair twice.
                if (affix->isSuffix && affix->crosses) AddPrefixes(form, flags, isHalf, visit);
            }
        }
    }

  private:
    void AddPrefixes(const std::u32string& word, const Flags& flags, bool isHalf,
                     const std::function<void(const std::u32string&)>& visit) const {
        std::u32string form;
        for (const Flag flag : flags) {
            const Affix* prefix = Find(flag);
            if (!prefix || prefix->isSuffix || !prefix->crosses) continue;
            for (const Rule& rule : prefix->rules) {
                // Halves go with halves and whole forms with ordinary prefixes.
                if (Has(rule.further, circumfix) == isHalf && rule.Apply(word, false, form)) visit(form);
            }
        }
    }

    const Affix* Find(Flag flag) const {
        const auto found = affixes.find(flag);
        return found == affixes.end() ? nullptr : &found->second;
    }

    void ReadLine(const std::string& line) {
        std::istringstream words(line);
        std::string command, name;
        words >> command >> name;
        if (command == "SET") isUtf8 = name == "UTF-8";
        if (command == "FLAG") flagKind = name;
        if (command == "AF") {
            if (!hasAliases) {
                hasAliases = true;  // the first line only counts them
                return;
            }
            aliases.push_back(ReadFlags(name));
        }
        if (command == "NEEDAFFIX") needsAffix = ReadFlags(name).at(0);
        if (command == "FORBIDDENWORD") forbidden = ReadFlags(name).at(0);
        if (command == "ONLYINCOMPOUND") onlyInCompound = ReadFlags(name).at(0);
        if (command == "CIRCUMFIX") circumfix = ReadFlags(name).at(0);
        if (command == "PFX" || command == "SFX") ReadAffix(command == "SFX", name, words);
    }

    // The first line of a flag is its header, as in "SFX A Y 3": strip then holds the Y that
    // permits crossing, and the count goes unused. Later lines with that flag are rules.
    void ReadAffix(bool isSuffix, const std::string& name, std::istringstream& words) {
        const Flag flag = ReadFlags(name).at(0);
        std::string strip, add, condition;
        words >> strip >> add >> condition;
        if (!affixes.contains(flag)) {
            affixes[flag] = {isSuffix, strip == "Y", {}};
            return;
        }
        // "s/XY" adds "s" and gives the new form the flags XY.
        const std::size_t slash = add.find('/');
        const Flags further = slash == std::string::npos ? Flags{} : ReadFlags(add.substr(slash + 1));
        add = add.substr(0, slash);
        // A lone 0 stands for no letters.
        const auto text = [this](const std::string& part) { return part == "0" ? std::u32string() : Decode(part); };
        // A rule without a condition gets ".", which any word of at least one letter meets.
        affixes[flag].rules.push_back(
            {text(strip), text(add), further, Condition(Decode(condition.empty() ? "." : condition))});
    }

    bool isUtf8 = false;
    bool hasAliases = false;
    // Empty unless the file names a kind; then each letter is a flag.
    std::string flagKind;
    std::vector<Flags> aliases;
    std::map<Flag, Affix> affixes;
    Flag needsAffix = 0;
    Flag forbidden = 0;
    Flag onlyInCompound = 0;
    Flag circumfix = 0;
};

}  // namespace

// The rules for "de.dic" are read from "de.aff". Either file missing throws.
void ForEachForm(const std::string& dictionary, const VisitForm& visit) {
    const Rules rules(dictionary.substr(0, dictionary.rfind('.')) + ".aff");
    std::ifstream file(dictionary);
    if (!file) throw std::runtime_error(dictionary + ": no such file");
    std::string line;
    std::getline(file, line);  // how many there are
    while (std::getline(file, line)) {
        // Cuts off notes after the word and the carriage return of Windows line ends; the visitor
        // still gets the whole line.
        const std::string entry = line.substr(0, line.find_first_of(" \t\r"));
        const std::size_t slash = entry.find('/');
        const Flags flags = slash == std::string::npos ? Flags{} : rules.ReadFlags(entry.substr(slash + 1));
        if (entry.empty()) continue;
        rules.Expand(rules.Decode(entry.substr(0, slash)), flags,
                     [&](const std::u32string& form) { visit(form, line); });
    }
}
