/*
 * Picks one character of a localized text by its number and puts it on the host's label whenever
 * the component is enabled.
 */
#include "ui/text/OneLetter.h"

#include "engine/base/Utf8.h"
#include "engine/object/Object.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

REGISTER(OneLetter);

void OneLetter::Describe(Class<OneLetter>& c) {
    c.Field("of", &OneLetter::of);
    c.Field("number", &OneLetter::number);
}

void OneLetter::OnEnable() {
    const std::u32string letters = DecodeUtf8(Localization::Get(of));
    // Number 7 on a text of five letters gives index 2.
    Host().Get<Label>()->SetText(EncodeUtf8(letters.substr(static_cast<std::size_t>(number) % letters.size(), 1)));
}
