/*
 * Tests the queue of messages, the back key and the blocking spinner by posting notifications or
 * keys and running frames. Dialogs are answered through Shown(), and Reposter stands in for the
 * screen flow that sends waiting requests back. Nothing happens between frames by itself, so the
 * number of frames before a check matters.
 */
#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ports/Port.h"
#include "ports/TutorialPort.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/UIBlockingThrobbler.h"
#include "ui/dialogs/UIModalDialog.h"
#include "ui/text/Localization.h"
#include "ui/widgets/AndroidBackButton.h"

namespace {

class Dialogs : public testing::Test {
  protected:
    // The language is read from the preferences when it is next loaded, so the preference is set
    // before Unload().
    void SetUp() override {
        Clock::DriveByHand();
        QXPrefs::SetString("Language", "English");
        Localization::Unload();
    }
    void TearDown() override {
        World::Clear();
        // Frame steps, input and preferences are global and would reach the next test.
        ClearFrameSteps();
        Input::Reset();
        QXPrefs::DeleteAll();
        Localization::Unload();
    }
    // Null when no dialog is active, which the check at the end of the queue relies on.
    static UIModalDialog* Shown() { return World::FindFirst<UIModalDialog>(Search::Active); }
    const Log::Capture quiet;
};

// Posts a waiting request again, one frame later, as the screen flow does.
struct Reposter : Component {
    std::vector<ModalDialogInfo> waiting;
    void OnCreate() override {
        NotificationCenter::AddListener({this, &Reposter::OnDequeue}, NotificationType::UI_DequeueModalDialog);
    }
    void OnDestroy() override { NotificationCenter::RemoveReceiver(this); }
    void OnDequeue(const Notification& note) { waiting.push_back(note.Get<ModalDialogInfo>()); }
    void OnUpdate() override {
        // The list is emptied before posting, because Post() may send a request straight back into
        // waiting, and growing it while it is walked would break the loop.
        for (const ModalDialogInfo& info : std::exchange(waiting, {})) {
            NotificationCenter::Post(NotificationType::UI_ShowModalDialog, info);
        }
    }
};

TEST_F(Dialogs, MessagesComeOneByOneInTheOrderInWhichTheyWerePosted) {
    Object::Create("messages").Add<ModalDialogsManager>();
    Object::Create("flow").Add<Reposter>();
    std::string answers;
    for (const char* name : {"a", "b", "c"}) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = name,
                                                 .onOk = [&answers, name] { answers += name; },
                                                 .onCancel = [&answers] { answers += "-"; }});
    }
    // Answers add up: OK on a and b adds their names, closing c adds "-". An expected text that
    // ends in "-" therefore picks the close button.
    for (const char* expected : {"a", "ab", "ab-"}) {
        for (int i = 0; i < 3; ++i) RunFrame();
        ASSERT_TRUE(Shown());
        std::string_view(expected).ends_with('-') ? Shown()->OnCloseClickedButtonMsg()
                                                  : Shown()->OnOKClickedButtonMsg();
        EXPECT_EQ(answers, expected);
    }
    for (int i = 0; i < 3; ++i) RunFrame();
    EXPECT_FALSE(Shown());
}

TEST_F(Dialogs, TheBackKeyClicksOnlyTheMostImportantVisibleButton) {
    // Without this step RunFrame() wouldn't handle the posted key.
    OnFrame(FramePhase::Input, Input::Step);
    std::string clicked;
    const auto make = [&clicked](const char* name, int priority) -> Object& {
        Object& object = Object::Create(name);
        object.Add<Sprite>();
        object.Add<Button>().clicked = [&clicked, name] { clicked += name; };
        object.Add<AndroidBackButtonUI>().priority = priority;
        return object;
    };
    make("low", 1);
    Object& high = make("high", 3);
    make("middle", 2);
    const auto press = [] {
        Input::Post({.kind = WindowEvent::Kind::KeyDown, .position = {}, .text = std::string(Input::backKey)});
        RunFrame();
    };
    RunFrame();
    press();
    high.SetActive(false);
    // high is hidden now, so the key goes to middle, whose 2 beats the 1 of low.
    press();
    EXPECT_EQ(clicked, "highmiddle");
    // It has a priority of 9 but no button, so it takes the key and nothing is clicked.
    Object& cover = Object::Create("cover");
    cover.Add<AndroidBackButtonUI>().priority = 9;
    press();
    EXPECT_EQ(clicked, "highmiddle") << "nothing below a cover answers";
    cover.Destroy();

    struct Explaining : TutorialPort {
        bool IsExplainingLevelInfo() const override { return true; }
    } tutorial;
    // Points to a local object, so it must be unregistered before the test returns.
    Port<TutorialPort>::Register(&tutorial);
    press();
    EXPECT_EQ(clicked, "highmiddle") << "nobody leaves in the middle of an explanation";
    // Priority 3 still answers during the explanation, while 2 doesn't.
    high.SetActive(true);
    press();
    EXPECT_EQ(clicked, "highmiddlehigh") << "a video above it can be left";
    Port<TutorialPort>::Register(nullptr);
}

// Counts each frame as a thirtieth of a second: Wait(0.6) runs about 18.
void Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += 1.0 / 30) RunFrame();
}

// Each show needs its release, and one that comes during the fade-out takes over.
TEST_F(Dialogs, TheSpinnerStaysUntilTheLastReleaseAndTurnsRoundHalfWay) {
    Object& spinner = *Template::Make("parts/Spinner", &World::SceneRoot());
    spinner.SetActive(true);
    const Object& content = *spinner.FindChild("content");
    RunFrame();
    const auto post = [](NotificationType type) { NotificationCenter::Post(type); };
    EXPECT_FALSE(content.IsActive());

    // If this went to -1, the two shows and one hide after it would add up to 0 and the spinner
    // would vanish; held at 0, they leave 1.
    post(NotificationType::UI_HideBlockingThrobbler);  // one too many counts for nothing
    post(NotificationType::UI_ShowBlockingThrobbler);
    post(NotificationType::UI_ShowBlockingThrobbler);
    post(NotificationType::UI_HideBlockingThrobbler);
    Wait(0.6);
    EXPECT_TRUE(content.IsActive());
    EXPECT_FLOAT_EQ(content.FindChild("cover")->Get<Panel>()->alpha, UIBlockingThrobbler::FULLY_OPAQUE);

    post(NotificationType::UI_HideBlockingThrobbler);
    // Stops in the middle of the fade-out. The new show has to turn it round, and the old fade
    // must not switch the content off afterwards.
    Wait(0.3);
    post(NotificationType::UI_ShowBlockingThrobbler);
    Wait(0.6);
    EXPECT_TRUE(content.IsActive());
    post(NotificationType::UI_HideBlockingThrobbler);
    Wait(0.6);
    EXPECT_FALSE(content.IsActive());
}

}  // namespace
