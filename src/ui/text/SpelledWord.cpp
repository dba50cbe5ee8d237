#include "ui/text/SpelledWord.h"

#include "engine/base/Utf8.h"
#include "ui/text/Localization.h"

static const Registered<SpelledWord> registered("SpelledWord");

void SpelledWord::Describe(Class<SpelledWord>& c) {
    c.Field("letters", &SpelledWord::letters);
    c.Field("key", &SpelledWord::key);
    c.Handler("OnLocalize", &SpelledWord::OnLocalize);
}

void SpelledWord::OnLocalize() {
    const std::string word = Localization::Get(key);
    std::size_t at = 0;
    for (std::size_t i = 0; i < letters.size() && at < word.size(); ++i) {
        std::string letter;
        AppendUtf8(letter, NextUtf8(word, at));
        letters[Localization::ReadsFromTheRight() ? letters.size() - 1 - i : i]->SetText(letter);
    }
}
