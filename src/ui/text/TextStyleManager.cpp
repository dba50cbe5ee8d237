/*
 * Gives labels a shared look, taken from one sample label for each style. When a selector is
 * enabled, it passes its own label and style to the manager class, which finds the manager, picks
 * the sample and copies its look over.
 */
#include "ui/text/TextStyleManager.h"

#include "engine/object/Object.h"

namespace {
REGISTER(TextStyleManager);
REGISTER(TextStyleSelector);
}  // namespace

void TextStyleManager::Describe(Class<TextStyleManager>& c) {
    c.Field("titlePrefab", &TextStyleManager::titlePrefab);
    c.Field("textPrefab", &TextStyleManager::textPrefab);
    c.Field("smallTextPrefab", &TextStyleManager::smallTextPrefab);
    c.Field("buttonTextPrefab", &TextStyleManager::buttonTextPrefab);
    c.Field("HUDTextPrefab", &TextStyleManager::HUDTextPrefab);
    c.Field("speechBubbleTextPrefab", &TextStyleManager::speechBubbleTextPrefab);
}

void TextStyleManager::UpdateLabelSettingsFor(Label& label, TextStyleSelector::TextStyle style) {
    // Indexed by the number of the style, so the order here must follow the values of TextStyle. A
    // new style needs its entry in this list.
    static constexpr Handle<Label> TextStyleManager::*prefabs[] = {
        &TextStyleManager::titlePrefab,     &TextStyleManager::textPrefab,
        &TextStyleManager::smallTextPrefab, &TextStyleManager::buttonTextPrefab,
        &TextStyleManager::HUDTextPrefab,   &TextStyleManager::speechBubbleTextPrefab};
    const TextStyleManager* manager = Find();
    // Without a manager, or with no sample set for the style, the label keeps its look.
    const Label* prefab = manager ? (manager->*prefabs[static_cast<std::size_t>(style)]).Get() : nullptr;
    if (prefab) UpdateLabelSettingsForLabelFromPrefab(label, *prefab);
}

// Copies these fields and no others, so the label's text stays. A new field that belongs to the
// look has to be added here to reach the labels.
void TextStyleManager::UpdateLabelSettingsForLabelFromPrefab(Label& label, const Label& prefab) {
    label.font = prefab.font;
    label.size = prefab.size;
    label.minSize = prefab.minSize;
    label.color = prefab.color;
    label.lowerColor = prefab.lowerColor;
    label.outline = prefab.outline;
    label.outlineColor = prefab.outlineColor;
    label.shadow = prefab.shadow;
    label.shadowColor = prefab.shadowColor;
    label.letterSpacing = prefab.letterSpacing;
    label.lineSpacing = prefab.lineSpacing;
}

void TextStyleSelector::Describe(Class<TextStyleSelector>& c) { c.Field("style", &TextStyleSelector::style); }

// Applied at each enabling, so changes made to these fields in the meantime are overwritten.
void TextStyleSelector::OnEnable() {
    if (Label* label = Host().Get<Label>()) TextStyleManager::UpdateLabelSettingsFor(*label, style);
}
