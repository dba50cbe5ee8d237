/*
 * Opens the settings dialog in a driven world and checks how it answers to clicks, notifications
 * and what the ports offer. The fixture wipes the preferences, sets Arabic and listens for
 * download requests before it shows the dialog, so every test starts from the same state. Tests
 * reach into the dialog by the names of its parts. Where a port or state changes without a
 * notification, ShowData makes the dialog read it again.
 */
#include <gmock/gmock.h>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/input/TouchArea.h"
#include "engine/sound/Sound.h"
#include "ports/Port.h"
#include "ports/PublisherPort.h"
#include "ports/SocialPort.h"
#include "tests/ScreenFlow.h"
#include "tests/core/DrivenWorld.h"
#include "ui/dialogs/UISettingsDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

namespace {

class SettingsDialogTest : public DrivenWorld {
  protected:
    SettingsDialogTest() {
        QXPrefs::DeleteAll();
        Localization::SetLanguage("Arabic");
        Object::Create("sounds").Add<SoundManager>();
        NotificationCenter::AddListener({this, &SettingsDialogTest::OnDownload},
                                        NotificationType::DownloadLanguagePack);
        dialog = GUIManager::ShowGUI<UISettingsDialog>(SRResources::CanvasScreens::GUI_SettingsDialog);
        Frames(1);
    }
    ~SettingsDialogTest() override {
        // The listener holds a pointer to this fixture, so it has to go before the fixture does.
        NotificationCenter::RemoveReceiver(this);
        QXPrefs::DeleteAll();
    }

    // Copies the text, since a view into the notification need not outlive the call.
    void OnDownload(const Notification& note) { asked.emplace_back(note.Get<std::string_view>()); }
    Object& Part(const char* name) { return *dialog->Host().FindDeep(name); }
    std::string Box() { return Part("box").FindChild("text")->Get<Label>()->text; }
    void Choose(const std::string& language) {
        const auto& all = GameConstants::SUPPORTED_LANGUAGES;
        // The dropdown takes a position in the list of supported languages. A language missing
        // from it would give the position past the end.
        const auto index = std::ranges::find(all, language) - all.begin();
        Part("dropdown").Get<ElementCustomDropdown>()->OnSelectValue(static_cast<int>(index));
    }

    UISettingsDialog* dialog = nullptr;
    std::vector<std::string> asked;
};

TEST_F(SettingsDialogTest, TheLanguageChangesWhenItHasArrived) {
    const std::string arabic = Box();
    // Choosing the language already in use asks for no download.
    Choose("Arabic");
    EXPECT_THAT(asked, testing::IsEmpty());
    // Choosing another one only asks for it; the box keeps its Arabic text until the language has
    // changed.
    Choose("French");
    EXPECT_THAT(asked, testing::ElementsAre("French"));
    EXPECT_EQ(Box(), arabic);

    // Also after several changes the dialog hears of each once, and all its texts follow.
    for (const char* language : {"German", "French"}) {
        // Plays the arrival of a download: the language is switched first and announced second, so
        // that whoever hears the news reads the new texts.
        Localization::SetLanguage(language);
        NotificationCenter::Post(NotificationType::ChangedLanguage);
        EXPECT_EQ(Box(), Localization::Get(std::string("language.") + language, true));
    }
    EXPECT_EQ(Part("sound").FindChild("label")->Get<Label>()->text, Localization::Get("settings.sound", true));
}

TEST_F(SettingsDialogTest, AskedForWhileItLeavesItComesAnew) {
    int closed = 0;
    dialog->onDialogClosed = [&closed] { ++closed; };
    dialog->CloseScreen();
    dialog->CloseScreen();  // a second tap on the way out
    EXPECT_EQ(closed, 1);
    // Two frames leave the old dialog still on its way out when it is asked for again.
    Frames(2);
    // Handles, unlike plain pointers, can be tested after the object is destroyed: the old one
    // must turn false while the new one stays valid.
    const Handle<UISettingsDialog> left = dialog;
    const Handle<UISettingsDialog> fresh =
        GUIManager::ShowGUI<UISettingsDialog>(SRResources::CanvasScreens::GUI_SettingsDialog);
    Frames(20);
    EXPECT_FALSE(left);
    ASSERT_TRUE(fresh);
    EXPECT_TRUE(fresh->IsOpen());
}

TEST_F(SettingsDialogTest, ARunningLevelKeepsItsLanguage) {
    EXPECT_TRUE(Part("language").IsActive());
    // Puts the menu state at paused for as long as `flow` lives, which is to the end of the test.
    const ScreenFlow flow(MenuState::Paused);
    dialog->ShowData();
    EXPECT_FALSE(Part("language").IsActive());
}

TEST_F(SettingsDialogTest, WhatOnlyAPublisherHasShowsWithOne) {
    for (const char* part : {"help", "device"}) EXPECT_FALSE(Part(part).IsActive()) << part;
    struct Publisher : PublisherPort {
        std::string DeviceId() const override { return "d-17"; }
        bool HasHelpPages() const override { return true; }
    } publisher;
    Port<PublisherPort>::Register(&publisher);
    dialog->ShowData();
    for (const char* part : {"help", "device"}) EXPECT_TRUE(Part(part).IsActive()) << part;
    EXPECT_EQ(Part("device").FindChild("id")->Get<Label>()->text, "d-17");
    // The publisher is a local object, so the port must let go of it before the test returns.
    Port<PublisherPort>::Register(nullptr);
}

// With the ear on what the device would play.
TEST_F(SettingsDialogTest, TheMusicSwitchIsHeardAtOnceAndMusicFadesIn) {
    Sound::Open();
    int loudest = 0;
    Sound::ListenTo([&loudest](std::span<const std::int16_t> sound) {
        // Keeps the peak of the samples. They are widened to int, so that the absolute value of
        // the lowest 16-bit sample fits as well.
        for (const int sample : sound) loudest = std::max(loudest, std::abs(sample));
    });
    const auto hear = [&loudest](int frames) {
        // The first frame is run and its peak thrown away, so that sound from before the call does
        // not count.
        Frames(1);
        loudest = 0;
        Frames(frames);
        return loudest;
    };
    auto& music = Object::Create("music").Add<MusicManager>();
    Frames(1);
    music.PlayMenuMusic(4);
    const int beginning = hear(8);
    Frames(40);
    const int full = hear(20);
    // The first 8 frames must peak at less than half of what is heard after 40 more, which a start
    // at full volume would fail.
    EXPECT_GT(full, 2 * beginning);

    constexpr int noiseOfTheDevice = 40;
    Part("music").FindChild("switch")->Get<TouchArea>()->Click();
    // The limit is a small peak and not zero, as the device may add a little noise of its own.
    EXPECT_LT(hear(20), noiseOfTheDevice);
    Part("music").FindChild("switch")->Get<TouchArea>()->Click();
    EXPECT_GT(hear(20), full / 2);
    // The listener refers to a local variable and has to be removed before that goes out of scope.
    Sound::ListenTo({});
    Sound::Close();
}

TEST_F(SettingsDialogTest, ShowsWhoIsLoggedIn) {
    struct Network : SocialPort {
        Network() { Port<SocialPort>::Register(this); }
        ~Network() override { Port<SocialPort>::Register(nullptr); }
        bool HasNetwork() const override { return true; }
        std::string UserId() const override { return user; }
        std::string FirstName() const override { return "Leila"; }
        void LogIn() override { Change("1001", NotificationType::FB_LoggedIn); }
        void LogOut() override { Change("", NotificationType::FB_LoggedOut); }
        void Change(const char* newUser, NotificationType news) {
            // The user is changed before the news goes out, so a dialog that asks for UserId in
            // answer to it gets the new one.
            user = newUser;
            NotificationCenter::Post(news);
        }
        std::string user;
    };
    EXPECT_FALSE(Part("connect").IsActive()) << "without a network there is nothing to log in to";
    Network network;
    // The port was filled after the dialog had opened, so the dialog has to read it again.
    dialog->ShowData();
    EXPECT_TRUE(Part("login").IsActive());
    network.LogIn();
    EXPECT_FALSE(Part("login").IsActive());
    EXPECT_EQ(Part("connect").FindChild("name")->Get<Label>()->text, "Leila");
    // The click goes through the dialog to LogOut, which empties the user and posts the news that
    // brings the login button back.
    Part("logout").Get<TouchArea>()->Click();
    EXPECT_EQ(network.user, "");
    EXPECT_TRUE(Part("login").IsActive());
}

}  // namespace
