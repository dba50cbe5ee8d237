// The looks of the older screens' texts, each shown by one label; other labels take them over.
#pragma once

#include "core/SingleInstance.h"
#include "engine/base/EnumNames.h"
#include "engine/text/Label.h"

// Gives the label beside it a style, each time it is switched on.
class TextStyleSelector : public Component {
  public:
    enum TextStyle { Title, Text, SmallText, ButtonText, HUDText, SpeechBubbleText };
    TextStyle style = Text;

    void OnEnable() override;
    static void Describe(Class<TextStyleSelector>& c);
};

template <>
inline constexpr EnumMember<TextStyleSelector::TextStyle> enumMembers<TextStyleSelector::TextStyle>[] = {
    {TextStyleSelector::TextStyle::Title, "Title"},
    {TextStyleSelector::TextStyle::Text, "Text"},
    {TextStyleSelector::TextStyle::SmallText, "SmallText"},
    {TextStyleSelector::TextStyle::ButtonText, "ButtonText"},
    {TextStyleSelector::TextStyle::HUDText, "HUDText"},
    {TextStyleSelector::TextStyle::SpeechBubbleText, "SpeechBubbleText"}};

class TextStyleManager : public SingleInstance<TextStyleManager> {
  public:
    // A style without a label of its own leaves the label as it is.
    static void UpdateLabelSettingsFor(Label& label, TextStyleSelector::TextStyle style);
    // Everything but its text and the room that it has.
    static void UpdateLabelSettingsForLabelFromPrefab(Label& label, const Label& prefab);

    static void Describe(Class<TextStyleManager>& c);

  private:
    Handle<Label> titlePrefab;
    Handle<Label> textPrefab;
    Handle<Label> smallTextPrefab;
    Handle<Label> buttonTextPrefab;
    Handle<Label> HUDTextPrefab;
    Handle<Label> speechBubbleTextPrefab;
};
