// Explains one thing in a picture and a sentence; some things take two pages.
#pragma once

#include "engine/base/EnumNames.h"
#include "engine/object/Object.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

// Open it through Open, which calls Init: until then no page is chosen and the game isn't held.
class UILevelHintDialog : public UIScreenBase {
  public:
    // The values serve as indexes into the table of pages, so a new one needs its row at the same
    // place. Level66_2 is the page that follows Level66.
    enum class LevelHintType { Level66, Level66_2, Level82, Match3 };

    Handle<Object> level66Panel;
    Handle<Object> level66_part2Panel;
    Handle<Object> level82Panel;
    Handle<Object> match3Panel;
    Handle<Label> text;
    Handle<Object> helpButton;

    static void Open(LevelHintType type);

    // Can be called again on an open dialog to turn the page.
    void Init(LevelHintType newType);
    LevelHintType Type() const { return type; }
    void onClickNext();
    void onClickHelp();

    void ShowData() override {}
    void OnDestroy() override;
    static void Describe(Class<UILevelHintDialog>& c);

  private:
    LevelHintType type = LevelHintType::Level66;
};

// A new hint type needs its name here, too.
template <>
inline constexpr EnumMember<UILevelHintDialog::LevelHintType> enumMembers<UILevelHintDialog::LevelHintType>[] = {
    {UILevelHintDialog::LevelHintType::Level66, "Level66"},
    {UILevelHintDialog::LevelHintType::Level66_2, "Level66_2"},
    {UILevelHintDialog::LevelHintType::Level82, "Level82"},
    {UILevelHintDialog::LevelHintType::Match3, "Match3"}};
