#include "publisher_sdk/device/DeviceRegistration.h"

#include "publisher_sdk/device/QVCopyQvdid.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/vendors/LocalSupport.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

// Counts what the phone is told, and keeps its alerts.
struct Phone : LocalSupport {
    // The phone puts itself in use as long as it lives. Handing over nullptr at the end keeps a
    // pointer to a dead fixture member from staying behind for the next test.
    Phone() { Use(this); }
    ~Phone() override { Use(nullptr); }
    void SetSdkObjectReady() override { ++objectsReady; }
    void SetEngineReady() override { ++enginesReady; }
    void ShowAlert(const DialogConfig& config) override { alerts.push_back(config.title); }
    int objectsReady = 0;
    int enginesReady = 0;
    std::vector<std::string> alerts;
};

class RegistrationTest : public PublisherTest {
  protected:
    // So many seconds of game time, in a network without an answer.
    static void Pass(double seconds) {
        // Steps of half a second: Pass(9) runs 18 frames, the last one beginning at 8.5. A length
        // between the steps is rounded up, so 0.7 would run two frames.
        for (double passed = 0; passed < seconds - 0.01; passed += 0.5) RunFrame(0.5);
    }
    // Counts over all requests the server has seen in this test, not just those of the current
    // run.
    int Asked() const {
        return static_cast<int>(std::ranges::count(server.Requests(), "/publisher/register", &DevRequest::path));
    }
    Phone phone;
};

TEST_F(RegistrationTest, AFirstRunGetsAnIdThatStays) {
    StartGame();
    int started = 0;
    QuorvaneSDK::OnQuorvaneSDKFullyStarted().OnCompleted([&] { ++started; });
    EXPECT_EQ(started, 0);
    EXPECT_EQ(phone.enginesReady, 0);
    ASSERT_TRUE(FramesUntil(IsRegistered));
    const std::string id = QuorvaneSDK::Instance().Qvdid();
    EXPECT_EQ(id.size(), 36u);
    EXPECT_EQ(QuorvaneSDK::Instance().PlayerId(), id);
    EXPECT_EQ(started, 1);
    // The callback has come by now, but the phone's count is looked at only after one more frame.
    RunFrame();
    EXPECT_EQ(phone.enginesReady, 1);
    EXPECT_TRUE(QuorvaneSDK::OnDeviceRegistrationComplete().Completed());
    const std::string installation = QVDeviceInfo::InstallId();
    EndGame();

    StartGame();
    EXPECT_EQ(QuorvaneSDK::Instance().Qvdid(), id);
    EXPECT_TRUE(QuorvaneSDK::OnQuorvaneSDKFullyStarted().Completed());
    EXPECT_EQ(phone.enginesReady, 2) << "a device with an id doesn't wait";
    // Initializing a second time in the same run must not ask again: the two requests counted
    // below are one for each StartGame.
    QuorvaneSDK::Instance().Initialize();
    ASSERT_TRUE(FramesUntil([] { return QuorvaneSDK::OnDeviceRegistrationComplete().Completed(); }));
    EXPECT_EQ(Asked(), 2);
    EXPECT_EQ(QuorvaneSDK::Instance().Qvdid(), id);
    EXPECT_EQ(QVDeviceInfo::InstallId(), installation);
    EXPECT_EQ(phone.objectsReady, 2);
    EXPECT_TRUE(phone.alerts.empty());
}

TEST_F(RegistrationTest, WithoutANetworkTheStartGoesOnAndTheWaitEnds) {
    const Log::Capture log;
    QuorvaneSDKConfig config = *QuorvaneSDKConfig::Find();
    config.registrationEndpoint = config.utcTimeEndpoint = config.apiHost = "";  // leads nowhere
    config.sandboxMode = true;
    QuorvaneSDKConfig::Use(config);
    StartGame();
    EXPECT_EQ(phone.alerts, std::vector<std::string>{"Sandbox Mode"});
    // The calls to Pass add up. The engine has to be ready between 9 and 12 seconds after the
    // start, and the wait for registration has to end between 57 and 63.
    Pass(9);
    EXPECT_EQ(phone.enginesReady, 0);
    Pass(3);
    EXPECT_EQ(phone.enginesReady, 1);
    Pass(45);
    EXPECT_FALSE(QuorvaneSDK::OnDeviceRegistrationComplete().Completed());
    Pass(6);
    ASSERT_TRUE(QuorvaneSDK::OnDeviceRegistrationComplete().Completed());
    EXPECT_EQ(QuorvaneSDK::OnDeviceRegistrationComplete().Result()->qvdid, "");
    EXPECT_TRUE(log.Has("timeout level 1"));
    EXPECT_TRUE(log.Has("timeout level 2"));
    EXPECT_EQ(QuorvaneSDK::Instance().Qvdid(), "");
}

TEST_F(RegistrationTest, NoFailureHoldsUpTheGameOrChangesTheId) {
    // With the limit of 30 seconds a silent server would take long to give up on. The value is
    // static, so it holds for the four rounds below until it is set back.
    DeviceRegistration::secondsForAnAnswer = 1;
    for (const DevFault fault : {DevFault::Silent, DevFault::Broken, DevFault::Wrong, DevFault::Nonsense}) {
        server.Order("/publisher/register", fault);
        StartGame();
        ASSERT_TRUE(FramesUntil([&] { return phone.enginesReady > 0; })) << NameOf(fault);
        // The result isn't checked, because what counts is the line after it: however the waiting
        // went, a bad answer must not register the device.
        FramesUntil([] { return QuorvaneSDK::OnDeviceRegistrationComplete().Completed(); });
        EXPECT_FALSE(IsRegistered()) << NameOf(fault);
        // Without this the next round's wait would be over at once, on the signal of the run
        // before.
        phone.enginesReady = 0;
        EndGame();
    }
    DeviceRegistration::secondsForAnAnswer = 30;
    server.Order("/publisher/register", DevFault::Twice);
    publisher->makesTestDevices = true;
    StartGame();
    ASSERT_TRUE(FramesUntil(IsRegistered));
    EXPECT_TRUE(QuorvaneSDK::Instance().IsTestDevice());
    // Alerts pile up over all the runs of this test, so a single entry also shows that the four
    // failed starts raised none and that the doubled delivery didn't alert twice.
    EXPECT_EQ(phone.alerts, std::vector<std::string>{"Test Device"});
}

TEST_F(RegistrationTest, AKeyLeavesThisMachineOnlyEncrypted) {
    const Log::Capture log;
    // The address begins with http and not https. The registration still has to complete, so that
    // nobody waits for it, and the log has to say why.
    QuorvaneSDKConfig::UseServer("http://example.invalid/");
    StartGame();
    ASSERT_TRUE(FramesUntil([] { return QuorvaneSDK::OnDeviceRegistrationComplete().Completed(); }, 1));
    EXPECT_TRUE(log.Has("not safe"));
}

TEST_F(RegistrationTest, FourCornersClockwiseCopyTheId) {
    using Corners = QVCopyQvdid::Corners;
    struct Case {
        std::vector<Corners> taps;
        bool isComplete;  // then the id is copied, and the gesture is over
    };
    const Corners none = Corners::None, one = Corners::TopLeft, two = Corners::TopRight, three = Corners::BottomRight,
                  four = Corners::BottomLeft;
    // In the first row the None between two corners, a moment without a touch, does no harm. In
    // the second the early BottomLeft breaks the row, and the corners after it can't mend it. In
    // the third the wrong BottomRight is forgotten once TopLeft begins anew. The last goes the
    // wrong way round.
    const Case cases[] = {{{one, two, none, three, four}, true},
                          {{one, two, four, three, four}, false},
                          {{one, three, one, two, three, four}, true},
                          {{four, three, two, one}, false}};
    StartGame();
    for (const Case& oneCase : cases) {
        // A new object for each case, so that no half-finished pattern is carried over. The handle
        // turns empty when the gesture removes itself, which is how its end is seen.
        const Handle<QVCopyQvdid> gesture = Object::Create("gesture").Add<QVCopyQvdid>();
        for (const Corners corner : oneCase.taps) gesture->CheckPatternInput(corner);
        EXPECT_EQ(!gesture, oneCase.isComplete);
    }
}

}  // namespace
}  // namespace Quorvane
