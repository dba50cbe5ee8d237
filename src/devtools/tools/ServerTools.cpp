// Gifts, goodbyes and heavy traffic, for a game server on this machine and no other.
#include <algorithm>
#include <memory>

#include "core/net/HttpMessages.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialManager.h"
#include "social/questions/Challenges.h"
#include "social/questions/ForDevelopers.h"
#include "social/questions/Invites.h"
#include "social/questions/Leaderboards.h"

namespace {

// The upper bound for Send, which cuts the typed number down to it.
constexpr int mostRequests = 2000;  // however large the number is
// The one routine that sends at the moment. Send and the button "Stop asking" share it, so there
// is at most one to be stopped.
RoutineId traffic;

// Lists come without blanks, and lines break only there.
std::string Breakable(std::string_view answer) {
    std::string shown;
    for (const char letter : answer) {
        // A blank goes in after a comma unless one follows already: "1,2, 3" becomes "1, 2, 3". A
        // comma at the very end stays as it is. This changes only what is shown.
        if (shown.ends_with(',') && letter != ' ') shown += ' ';
        shown += letter;
    }
    return shown;
}

void TellAnswer(const std::string& what, const std::optional<std::string>& answer) {
    CheatsManager::Instance()->Say(what, ": ", Breakable(answer.value_or("no answer")));
}

// Says the answer as it comes.
template <class Answer>
void AskServer(const std::string& what, Question<Answer> question) {
    // Comes before the question is taken apart, so that nothing is sent without leave.
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    // The answer is shown as the bare text that came, whatever type the question promises; Answer
    // serves only to accept any question. The label is copied into the callback, which runs after
    // this function has returned.
    AskForText(*CheatsManager::Instance(),
               {.page = std::move(question.page),
                .fields = std::move(question.fields),
                .isSigned = question.isSigned,
                .isGet = question.isGet},
               false, [what](const std::optional<std::string>& answer) { TellAnswer(what, answer); });
}

std::string Typed() { return CheatsManager::Instance()->text; }
// Text that isn't a number counts as 0, and the question is asked all the same. GiveCoins and Send
// look at the number themselves.
int TypedNumber() { return CheatsManager::Instance()->Number().value_or(0); }
std::string Self() { return SocialManager::ServerUserId(); }

void GiveCoins() {
    const CheatsManager& cheats = *CheatsManager::Instance();
    // Without a number nothing is sent, instead of a gift of 0.
    if (const auto coins = cheats.Number()) AskServer("Gift", CreateGift(cheats.text, *coins));
}

// Nothing is forgotten here before the server has forgotten it, too.
void DeleteAccount() {
    const std::string id = SocialManager::ServerUserId();
    // A player without an id has no account there, so there is nothing to ask the server for, and
    // this device keeps what it knows.
    if (id.empty()) return CheatsManager::Instance()->Say("The game server doesn't know this player");
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    Ask<std::string>(*CheatsManager::Instance(), DeleteUser(id), [](const std::optional<std::string>& answer) {
        TellAnswer("Deleted", answer);
        // No answer means that nobody knows whether the account is gone. Everything stays here
        // then, the id included, and the button can be pressed again.
        if (!answer) return;
        FacebookHelper::Instance()->LogOut();
        QXPrefs::DeleteAll();
        // Brings the deletion to the disk, so that the old values don't return with the next
        // start.
        QXPrefs::Save();
    });
}

// ---- traffic: one request a frame, without waiting for answers

using PageOf = std::string (*)(int request);

Routine SendMany(int count, PageOf page) {
    CheatsManager& cheats = *CheatsManager::Instance();
    // Shared by all the callbacks, since answers can arrive after the routine has sent its last
    // request or was stopped. A plain local variable would be gone by then.
    const auto answered = std::make_shared<int>(0);
    for (int i = 0; i < count; ++i) {
        const auto answer = [&cheats, answered, i, count](const HttpReply& reply) {
            // A failed request is told with its number and isn't counted, so the share of answers
            // then stays below 100%.
            if (!reply.IsGood()) return cheats.Say("Request ", i, ": status ", reply.status, ' ', reply.error);
            // Counts up first, then multiplies before it divides, because these are whole numbers:
            // with 3 requests it tells 33, 66 and 100%. With a count of 0 the loop never runs, so
            // nothing is divided by it.
            cheats.Say("Answered: ", ++*answered * 100 / count, "%");
        };
        // The same callback stands for success and for failure; it tells them apart by the reply.
        SendHttpMessageGet(Servers::Url(Servers::gameServer, page(i)), answer, answer, cheats);
        co_await NextFrame();
    }
}

void Send(PageOf page) {
    CheatsManager& cheats = *CheatsManager::Instance();
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    // The old routine has to stop before its id is overwritten, or nothing could reach it any
    // more.
    cheats.Stop(traffic);
    // Keeps the number between 0 and the bound: 5000 becomes 2000, while -3 or no number at all
    // becomes 0 and sends nothing.
    traffic = cheats.Start(SendMany(std::clamp(cheats.Number().value_or(0), 0, mostRequests), page));
}

// The same page for each request; the number is there only to fit PageOf.
std::string AddressPage(int) { return "ip.php"; }

std::string UsersPage(int request) {
    constexpr int usersInRequest = 1000;
    // Each request gets a block of its own: request 0 begins at 0, request 1 at 1000, request 2 at
    // 2000. No user is thus asked for twice within one run.
    return DbScript(Text("CreateLoadTestUsers.php?startIndex=", request * usersInRequest, "&count=", usersInRequest));
}

// ---- a list of scores

Question<std::string> SubmitScore(int user, int score) {
    // The signature is made over the sum of both numbers, as a text without a name: for user 2
    // with 180 points that is "182".
    return {
        .page = "SubmitScore.php",
        .fields = {{"userId", Text(user)}, {"score", Text(score)}, {"hash", Signature({{"", Text(user + score)}})}}};
}

}  // namespace

std::vector<DevTool> DevTools::ServerTools() {
    return {
        {"Accounts"},
        {"Who am I? (to text)", [] { CheatsManager::Instance()->text = Self(); }, "iconFriends"},
        {"Who is player (text)?", [] { AskServer("Player", LoadUser(Typed())); }, "iconFriends"},
        {"Coins for player (text)", GiveCoins, "coins"},
        {"Delete my account", DeleteAccount, "iconCross", "The account on the server, and all that this device knows."},
        {"Traffic, as often as the number says"},
        {"Ask for addresses", [] { Send(AddressPage); }, "iconGlobe"},
        {"Make many users", [] { Send(UsersPage); }, "iconFriends",
         "A thousand with each request. The server keeps them."},
        {"Stop asking", [] { CheatsManager::Instance()->Stop(traffic); }, "iconPause"},
        {"A list of scores"},
        {"Submit a score", [] { AskServer("Score", SubmitScore(2, 180)); }, "iconTrophy"},
        {"All scores", [] { AskServer<std::string>("Scores", {.page = "GetScores.php", .isGet = true}); },
         "iconTrophy"},
        {"Score of user 1",
         [] {
             // The type has to be named here, since it can't be worked out from a list in braces.
             AskServer<std::string>("Score", {.page = "GetScoreById.php", .fields = {{"userId", "1"}}});
         },
         "iconTrophy"},
        {"Leaderboards"},
        {"All leaderboards", [] { AskServer("Leaderboards", LoadLeaderboards()); }, "iconTrophy"},
        {"My score on (number)", [] { AskServer("Score", LoadScore(Self(), Text(TypedNumber()))); }, "iconTrophy"},
        {"Challenges"},
        {"Challenge with (number) points", [] { AskServer("Challenge", RegisterChallenge(Self(), TypedNumber(), "")); },
         "iconEvents"},
        {"Ask player (text) to (number)",
         [] {
             AskServer("Asked", RegisterChallengeParticipants({{Typed(), "", ""}}, TypedNumber()));
         },
         "iconFriends"},
        {"Reach 5000 in (number)", [] { AskServer("Reached", ReportChallengeScore(Self(), TypedNumber(), 5000)); },
         "iconTrophy"},
        {"Who set (number)?", [] { AskServer("Challenge", LoadChallenge(TypedNumber())); }, "iconEvents"},
        {"My challenges", [] { AskServer("Results", LoadChallengeResults(Self(), 5)); }, "iconTrophy"},
        {"Invite player (text)", [] { AskServer("Invitation", CreateInvite(Self(), Typed(), "")); }, "iconMail"},
        {"Take back (text)", [] { AskServer("Taken back", DeleteInvite(Self(), Typed())); }, "iconCross"},
    };
}
