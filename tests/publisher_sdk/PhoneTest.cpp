// What the phone answers comes back by name, in a later frame. Here the desk stands in for it.
#include "engine/base/Json.h"
#include "publisher_sdk/device/AndroidPermissions.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/vendors/LocalSupport.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

// The base class is built first, so the folder, the settings and the server are ready when the
// member below starts the game. Each test begins with a running game.
class PhoneTest : public PublisherTest {
  protected:
    // The hook is static and would otherwise carry a lambda with references to a finished test
    // into the next one.
    ~PhoneTest() override { LocalSupport::showAlert = {}; }
    QuorvaneSDK& sdk = StartGame();
};

TEST_F(PhoneTest, AnAlertRunsTheHandlerOfItsButtonOnce) {
    std::string heard;
    for (const bool isPositive : {true, false}) {
        // Answers twice, yet only the first answer may reach a handler. It does so in a later
        // frame, which is why "asked" stands before "yes" and "no".
        LocalSupport::showAlert = [isPositive](const DialogConfig&, const LocalSupport::Answer& answer) {
            answer(isPositive);
            answer(isPositive);
        };
        sdk.ShowNativeAlert(
            "Title", "Message", "Yes", "No", [&] { heard += "yes "; }, [&] { heard += "no "; });
        heard += "asked ";
        RunFrame();
        RunFrame();
    }
    EXPECT_EQ(heard, "asked yes asked no ");
}

TEST_F(PhoneTest, PermissionsAreAnsweredTogether) {
    // Takes the place of the phone for as long as it lives. The status -1 comes out as a refusal
    // that is not to be asked again, 0 as a granted permission.
    struct Strict : LocalSupport {
        Strict() { Use(this); }
        ~Strict() override { Use(nullptr); }
        int PermissionStatus(const std::string& permission) override { return permission == "camera" ? -1 : 0; }
    } phone;
    std::vector<AndroidPermissionRequestResult> answers;
    AndroidPermissions& permissions = *sdk.Host().Get<AndroidPermissions>();
    permissions.OnAndroidPermissionCallback.Add([&](const auto& results) { answers = results; });
    AndroidPermissions::RequestAndroidPermissions({"storage", "camera"});
    EXPECT_TRUE(answers.empty());
    RunFrame();
    RunFrame();
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers[0].Status(), NativeAndroidPermissionStatus::PERMISSION_GRANTED);
    EXPECT_EQ(answers[1].Permission, "camera");
    EXPECT_TRUE(answers[1].NeverAskAgain);
}

TEST_F(PhoneTest, RemindersToComeStandInAFile) {
    const int first = NativeUtils::ScheduleLocalNotification("Lives", "are full", 3600);
    NativeUtils::ScheduleLocalNotification("Chest", "waits", 60);
    NativeUtils::CancelLocalNotification(first);
    const Json left = ParseJson(Files::Read(LocalSupport::NotificationsFile()).value_or(""));
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0]["title"], "Chest");
    NativeUtils::CancelAllLocalNotifications();
    // Cancelling everything leaves the file in place with an empty list, so it can be read here
    // without a fallback.
    EXPECT_EQ(ParseJson(*Files::Read(LocalSupport::NotificationsFile())).size(), 0u);
}

}  // namespace
}  // namespace Quorvane
