/*
 * Checks small helpers of the interface, each on a scene that the test builds itself: fades of
 * widgets, label styles, the warning of a full disk and the switching off of texts out of view.
 * Objects whose components depend on each other are created inactive, filled and only then
 * switched on, so that these start with everything in place. Each test ends by clearing the world,
 * which all of them share.
 */
#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/ScrollViewTextHider.h"
#include "ui/text/TextStyleManager.h"
#include "ui/utils/ResolutionSwitchController.h"
#include "ui/utils/UIUtils.h"

namespace {

TEST(UIUtils, WidgetsFadeOnlyWhileTheyAreOnTheScene) {
    Clock::DriveByHand();
    Label& label = Object::Create("label").Add<Label>();
    // FadeTo answers with something other than 0 when a fade has begun, and with 0 for a label
    // whose object is inactive.
    EXPECT_NE(UIUtils::FadeTo(label, 0.25f, 0.1f), 0);
    for (int i = 0; i < 6; ++i) RunFrame();
    EXPECT_FLOAT_EQ(label.color.a, 0.25f);
    label.Host().SetActive(false);
    EXPECT_EQ(UIUtils::FadeTo(label, 1, 0.1f), 0);
    World::Clear();
}

TEST(TextStyleManager, GivesLabelsTheLookOfTheirStyle) {
    Clock::DriveByHand();
    Template::Make("older/TextStyles", &World::SceneRoot())->SetActive(true);
    Object& object = Object::CreateInactive("text");
    Label& label = object.Add<Label>();
    label.text = "stays";
    // The style is chosen while the object is inactive, so it is known when the selector starts.
    // Size and font must then come from the style, but the text must not.
    object.Add<TextStyleSelector>().style = TextStyleSelector::SmallText;
    object.SetActive(true);
    EXPECT_EQ(label.size, 34);
    EXPECT_EQ(label.font, "BalooBhaijaan2-SemiBold");
    EXPECT_EQ(label.text, "stays");
    World::Clear();
}

TEST(ResolutionSwitchController, WarnsOnceWhereSharperPicturesHaveNoRoom) {
    struct Reader : Component {
        void Read(const Notification& note) { texts.push_back(note.Get<ModalDialogInfo>().textKey); }
        std::vector<std::string> texts;
    };
    auto& reader = Object::Create("reader").Add<Reader>();
    NotificationCenter::AddListener({&reader, &Reader::Read}, NotificationType::UI_ShowModalDialog);
    // This is 150 * 1024 * 1024 bytes, which the message is expected to call 150.
    constexpr std::uint64_t enough = 157'286'400;
    ResolutionSwitchController::WarnOfFullDisk(0);
    EXPECT_TRUE(reader.texts.empty()) << "nobody fetches them here";
    ResolutionSwitchController::ChooseSHD(true);
    // Exactly enough space gives no warning, one byte less gives one, and the same again gives no
    // second: one message in all.
    for (const std::uint64_t space : {enough, enough - 1, enough - 1})
        ResolutionSwitchController::WarnOfFullDisk(space);
    ASSERT_EQ(reader.texts.size(), 1u);
    EXPECT_NE(reader.texts[0].find("150"), std::string::npos);
    // The choice was made by a static call, so it is taken back here and not left to World::Clear.
    ResolutionSwitchController::ChooseSHD(false);
    QXPrefs::DeleteAll();
    World::Clear();
}

TEST(ScrollViewTextHider, SwitchesOffTextsThatLieWhollyOutside) {
    Clock::DriveByHand();
    Object& view = Object::CreateInactive("view");
    view.Add<Panel>().clipSize = {100, 100};
    Object& items = Object::Create("items", &view);
    view.Add<ScrollView>().content = items;
    view.Add<ScrollViewTextHider>();
    std::vector<Label*> texts;
    // The view reaches from -50 to 50 and each text is 20 high. The one at 55 covers 45 to 65 and
    // still shows in part, while the one at 80 begins at 70 and is outside. Moved by -65 they lie
    // at -65, -10 and 15, so only the first is outside.
    for (const float y : {0.0f, 55.0f, 80.0f}) {
        texts.push_back(&Object::Create("text", &items).Add<Label>());
        texts.back()->box = {50, 20};
        texts.back()->Host().SetPosition({0, y});
    }
    view.SetActive(true);
    const auto shown = [&] {
        RunFrame();
        std::string states;
        for (const Label* text : texts) states += text->IsEnabled() ? '+' : '-';
        return states;
    };
    EXPECT_EQ(shown(), "++-");
    items.SetPosition({0, -65});
    EXPECT_EQ(shown(), "-++");
    World::Clear();
}

}  // namespace
