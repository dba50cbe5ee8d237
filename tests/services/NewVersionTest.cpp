/*
 * Checks the way from the text of the version page to the notice that a new version is out. The
 * parser is tried alone on literal strings, then NewVersionManager runs against a local server
 * whose page answers from a shared world object. A test changes the newest version there, starts
 * the game again and looks at what was heard. Preferences and the server address are global, so
 * the fixture puts both back at its end.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "services/care/NewVersionManager.h"
#include "tests/core/DrivenWorld.h"
#include "tools/devserver/Pages.h"

namespace {

std::string Read(const std::string& text) {
    const auto info = NewVersionManager::ParseVersionUpdate(text);
    return info ? Text(info->version, info->forceUpdate ? " must " : " may ", info->whatsNew) : "nothing";
}

TEST(NewVersion, IsAnnouncedWhereItIsNewer) {
    // The second line must be exactly ForceUpdate: a carriage return behind it turns "must" into
    // "may". Of the news only the first line is kept, and without a third line there is no
    // announcement at all.
    const std::pair<const char*, const char*> cases[] = {
        {"27\nForceUpdate\nNew levels!", "27 must New levels!"},
        {"26\nForceUpdate\nx", "nothing"},
        {"27.5\nOptional\nText\nmore", "27.5 may Text"},
        {"27\nForceUpdate\r\nText", "27 may Text"},
        {"27", "nothing"},
        {"<html>Sign in</html>\nForceUpdate\n30", "nothing"},
        {"", "nothing"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Read(text), expected) << text;
}

class NewVersionTest : public DrivenWorld {
  protected:
    NewVersionTest() {
        QXPrefs::DeleteAll();
        AddGameServerPages(server, world);
        Servers::Set(Servers::gameServer, server.Url());
        Http::AllowPlainHttp(true);
        NotificationCenter::AddListener({this, &NewVersionTest::Hear}, NotificationType::ClientUpdateAvailable);
        Object::Create("versions").Add<NewVersionManager>();
    }
    ~NewVersionTest() override {
        NotificationCenter::RemoveReceiver(this);
        Servers::Reload();
        QXPrefs::DeleteAll();
    }
    void Hear(const Notification& note) { heard = note.Get<VersionInfo>().whatsNew; }
    // What the player hears at a start.
    std::string StartGame() {
        heard.clear();
        const std::size_t before = server.Journal().size();
        NotificationCenter::Post(NotificationType::MenuStarted);
        // Runs at least 100 frames, so that an answer can be handled, and up to 400 while the
        // server has seen no request.
        for (int i = 0; i < 400 && (server.Journal().size() == before || i < 100); ++i) {
            RunFrame(0.01);
            usleep(300);
        }
        return heard;
    }

    DevServer server;
    const std::shared_ptr<DeskWorld> world = std::make_shared<DeskWorld>();
    std::string heard;
};

TEST_F(NewVersionTest, TheLastAnswerCountsWhereNoneComes) {
    EXPECT_EQ(StartGame(), "");
    world->newest = {"30", true, "More islands"};
    EXPECT_EQ(StartGame(), "More islands");
    server.Order("/version.php", DevFault::Nonsense);
    EXPECT_EQ(StartGame(), "More islands");
    server.Order("/version.php", DevFault::Broken);
    EXPECT_EQ(StartGame(), "More islands");
    // A spoilt answer leaves the remembered version alone, but an intact one that names none
    // clears it.
    world->newest = {};
    EXPECT_EQ(StartGame(), "");
}

}  // namespace
