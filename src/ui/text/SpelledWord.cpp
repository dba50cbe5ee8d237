/*
 * Spreads a localized word over a row of labels, one character each, at the start and again on
 * OnLocalize. With three labels and a language read from the right, the first character goes to
 * index 2.
 */
#include "ui/text/SpelledWord.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "ui/text/Localization.h"

REGISTER(SpelledWord);

void SpelledWord::Describe(Class<SpelledWord>& c) {
    c.Field("letters", &SpelledWord::letters);
    c.Field("key", &SpelledWord::key);
    c.Handler("OnLocalize", &SpelledWord::OnLocalize);
}

void SpelledWord::OnLocalize() {
    const auto isHidden = [](const Handle<Label>& letter) { return !letter->Host().Parent()->IsActiveSelf(); };
    // One inactive parent empties the word; the loop then doesn't run and the labels keep their
    // texts.
    const std::string word = std::ranges::any_of(letters, isHidden) ? "" : Localization::Get(key);
    std::size_t at = 0;
    for (std::size_t i = 0; i < letters.size() && at < word.size(); ++i) {
        std::string letter;
        AppendUtf8(letter, NextUtf8(word, at));
        letters[Localization::ReadsFromTheRight() ? letters.size() - 1 - i : i]->SetText(letter);
    }
}
