/*
 * Turns the label's text, or a key set beforehand, into a translation: provisionally when first
 * enabled, finally at the start, and again whenever the language changes.
 */
#include "ui/text/UITextLocalizer.h"

#include "engine/object/Object.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

REGISTER(UITextLocalizer);

void UITextLocalizer::Describe(Class<UITextLocalizer>& c) { c.Field("key", &UITextLocalizer::key); }

void UITextLocalizer::OnStart() {
    mStarted = true;
    const Label* label = Host().Get<Label>();
    // Holds only if nobody has changed the label since OnEnable; otherwise OnLocalize tests the
    // new text as a key.
    if (key.empty() && label && label->text == firstText) key = typedKey;
    callback = Localization::OnLocalize([this] { OnLocalize(); });
    OnLocalize();
}

void UITextLocalizer::OnEnable() {
    // Once started, enabling it again only refreshes the text.
    if (mStarted) return OnLocalize();
    Label* label = Host().Get<Label>();
    if (!label || !typedKey.empty()) return;
    typedKey = key.empty() ? label->text : key;
    firstText = Localization::Get(typedKey, true);
    if (!firstText.empty()) label->SetText(firstText);
}

void UITextLocalizer::OnDestroy() {
    // The callback captures `this` and is registered in OnStart, so only a started component has
    // one to remove.
    if (mStarted) Localization::RemoveOnLocalize(callback);
}

void UITextLocalizer::OnLocalize() {
    Label* label = Host().Get<Label>();
    if (!label) return;
    if (key.empty() && Localization::Exists(label->text)) key = label->text;
    if (key.empty()) return;  // what a screen wrote itself stays
    const std::string text = Localization::Get(key, true);
    if (!text.empty()) label->SetText(text);
}
