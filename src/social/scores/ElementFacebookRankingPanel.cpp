/*
 * Shows how the player and friends stand on the leaderboard of the current level or of the endless
 * mode. Enabling the panel, a login and a logout each lead to Init, which starts the loading anew;
 * the routine waits for the score report, the friends and the server in turn, then hands the list
 * to Show. The rows know their entry only by its index in scores, and chosen is such an index too,
 * so a new list must reset chosen and fill the rows again. On the game over screen, Overtake then
 * moves the player's card past beaten friends.
 */
#include "social/scores/ElementFacebookRankingPanel.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "levels/MapArithmetic.h"
#include "play/endless/EndlessModeManager.h"
#include "play/launch/LevelLauncher.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "social/account/FacebookHelper.h"
#include "social/account/OnlineSteps.h"
#include "social/account/SocialManager.h"
#include "social/friends/AppRequests.h"
#include "social/friends/FriendsBeatenDialog.h"
#include "social/match/MultiplayerManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/utils/UIUtils.h"

REGISTER(ElementFacebookRankingPanel);

namespace {

// The endless mode is asked first, as it has a board of its own that doesn't follow from a level
// index.
int ChosenLeaderboard() {
    if (EndlessModeManager::IsPlayingEndlessMode()) return EndlessModeManager::ENDLESS_LEADERBOARD_ID;
    return MapArithmetic::GetLeaderBoardIdForLevelIndex(LevelLauncher::Instance()->CurrentLevelIndex());
}

std::string OwnId() { return FacebookHelper::Instance()->UserId(); }

// Nobody has played this level yet.
Score ZeroEntry() {
    // It carries the player's own id, so that Show finds it in the list and Fill draws it as Self.
    return {.user = {.id = OwnId(), .name = Localization::Get("leaderboard.me"), .surname = {}}, .score = 0, .rank = 1};
}

}  // namespace

void ElementFacebookRankingPanel::Describe(Class<ElementFacebookRankingPanel>& c) {
    c.Field("shore", &ElementFacebookRankingPanel::shore);
    c.Field("loadingLeaderboard", &ElementFacebookRankingPanel::loadingLeaderboard);
    c.Field("loadingLeaderboardFailed", &ElementFacebookRankingPanel::loadingLeaderboardFailed);
    c.Field("loggedPanel", &ElementFacebookRankingPanel::loggedPanel);
    c.Field("leaderboardItems", &ElementFacebookRankingPanel::leaderboardItems);
    c.Handler("OnInviteFriendButtonMsg", &ElementFacebookRankingPanel::OnInviteFriendButtonMsg);
}

void ElementFacebookRankingPanel::OnEnable() {
    for (const auto type : {NotificationType::FB_LoggedIn, NotificationType::FB_LoggedOut}) {
        NotificationCenter::AddListener({this, &ElementFacebookRankingPanel::Init}, type);
    }
    // Logins and logouts go unheard while the panel is disabled, so the state is read afresh each
    // time.
    Init();
}

void ElementFacebookRankingPanel::OnDisable() { NotificationCenter::RemoveReceiver(this); }

// Shows one of the three parts and hides the others. An empty handle matches none, so that
// everything goes, the shore too.
void ElementFacebookRankingPanel::ShowOnly(const Handle<Object>& part) {
    for (const auto& one : {loadingLeaderboard, loadingLeaderboardFailed, loggedPanel}) {
        one->SetActive(one == part);
    }
    shore->SetActive(static_cast<bool>(part));
}

// An earlier answer that is still on its way comes too late.
void ElementFacebookRankingPanel::Init() {
    Stop(loading);
    if (OwnId().empty()) return ShowOnly({});
    ShowOnly(loadingLeaderboard);
    loading = Start(LoadFacebookFriendScores());
}

Routine ElementFacebookRankingPanel::LoadFacebookFriendScores() {
    const OnlineSteps& steps = *OnlineSteps::Instance();
    co_await Until([&steps] { return !steps.IsReporting(); });  // the score that has just been won counts
    SocialManager& identity = *SocialManager::Instance();
    // Shared with the callback, since Init may stop this routine before the friends have come: a
    // plain local would be gone by then. The callback's own result is ignored, so the scores are
    // asked for either way.
    const auto haveCome = std::make_shared<bool>(false);
    identity.GetFriendsUsingApp([haveCome](bool) { *haveCome = true; });
    co_await Until([&haveCome] { return *haveCome; });
    // The friends' ids may only be read after the wait above. The leaderboard, too, is chosen now
    // and not when the loading began.
    const auto reply = Ask(*this, LoadScores(OwnId(), identity.FriendIds(), ChosenLeaderboard()));
    co_await Until([&reply] { return reply->hasCome; });
    // Only a missing answer is a failure; an empty list goes on to Show, which puts the player's
    // zero entry there.
    if (!reply->answer) {
        ShowOnly(loadingLeaderboardFailed);
        co_return;
    }
    Show(*reply->answer);
    // Show has worked on a copy, so listeners get the server's list without the zero entry.
    NotificationCenter::Post(NotificationType::ReceivedLeaderboardScores, *reply->answer);
}

void ElementFacebookRankingPanel::Show(std::vector<Score> newScores) {
    scores = std::move(newScores);
    if (scores.empty()) scores.push_back(ZeroEntry());
    chosen = -1;
    ShowOnly(loggedPanel);
    leaderboardItems->Show(static_cast<int>(scores.size()), [this](Object& row, int index) { Fill(row, index); });
    // If the server's list lacks the player, it stays where it is: nothing to scroll to, and no
    // card to move.
    const auto own = std::ranges::find(scores, OwnId(), [](const Score& one) { return one.user.id; });
    if (own == scores.end()) return;
    leaderboardItems->ScrollTo(static_cast<int>(own - scores.begin()));
    const bool isResult = Port<ScreenFlowPort>::Get().CurrentState() == MenuState::GameOver;
    const std::size_t passed = isResult ? FriendsBeatenDialog::PassedByLastLevel(scores).size() : 0;
    if (passed > 0) Start(Overtake(static_cast<int>(own - scores.begin()), static_cast<int>(passed)));
}

// The player's card comes from behind those whom the new score has left there, once the stars have fallen.
Routine ElementFacebookRankingPanel::Overtake(int own, int passed) {
    constexpr int mostInSight = 2;
    constexpr float moving = 0.7f;
    LongList& list = *leaderboardItems;
    // With the player at index 4 and five friends passed, min(5, 2) gives 6: the card starts at
    // place 6, and only cards 5 and 6 make room for it.
    const int from = own + std::min(passed, mostInSight);
    list.window->alpha = 0;
    // The rows may take some frames to appear. The window stays invisible for at most ten of them,
    // and is shown again before the check below gives up, so that the list is there even without
    // the animation.
    for (int frames = 0; frames < 10 && !list.RowOf(from); ++frames) co_await NextFrame();
    list.window->alpha = 1;
    if (!list.RowOf(own) || !list.RowOf(from)) co_return;

    list.RowOf(own)->SetSiblingIndex(static_cast<int>(list.rows->Children().size()) - 1);  // over the others
    // Starts moving the card of one entry to the place of another, in real time, so that a stopped
    // game clock doesn't hold it up.
    const auto move = [&list](int index, int place, float seconds) {
        MyTween::MoveTo(
            *list.RowOf(index)->Get<ElementFacebookRankingUser>(), list.PlaceOf(place), seconds,
            {.ease = Ease::easeInOutCubic, .useRealTime = true, .coordinateSystem = CoordinateSystem::Local});
    };
    list.RowOf(own)->SetPosition(list.PlaceOf(from));
    // Sets up the order before the win: in the example, card 5 stands at place 4 and card 6 at
    // place 5, each one place higher than it will end.
    for (int one = own + 1; one <= from; ++one) list.RowOf(one)->SetPosition(list.PlaceOf(one - 1));
    co_await RealSeconds(2.6);
    for (int one = own; one <= from; ++one) {
        // Looked up again because the list can be scrolled during the wait, and a row may be gone
        // by now.
        if (!list.RowOf(one)) break;  // the player looks at others
        move(one, one, moving);
    }
    SoundManager::Play(SoundEvent::GameOver_ObjectiveReached);
    // That is 0.75 seconds against 0.7 of movement, so that the refresh doesn't cut into the last
    // of it.
    co_await RealSeconds(moving + 0.05);
    list.RefreshAll();
}

void ElementFacebookRankingPanel::Fill(Object& row, int index) {
    using Kind = ElementFacebookRankingUser::Kind;
    const Score& score = scores[static_cast<std::size_t>(index)];
    auto& user = *row.Get<ElementFacebookRankingUser>();
    row.SetName(Text("friend", index + 1));
    // The handlers keep the index and not the score, so they fit only the list for which the row
    // was filled.
    user.onTapped = [this, index] { Choose(index); };
    user.onSendLife = [this, index] { SendLife(index); };
    user.onChallenge = [this, index] { Challenge(index); };
    // Self is decided before chosen, so the player's own card can't turn into a chosen one.
    user.Init(score, score.user.id == OwnId() ? Kind::Self : index == chosen ? Kind::Chosen : Kind::Friend);
}

// Another tap takes the heart away again. A paused level waits for its player, not for friends.
void ElementFacebookRankingPanel::Choose(int index) {
    const std::string& id = scores[static_cast<std::size_t>(index)].user.id;
    if (id.empty() || id == OwnId() || Port<ScreenFlowPort>::Get().CurrentState() == MenuState::Paused) return;
    // With 1 chosen, a tap on 3 refreshes both rows; a second tap on 3 leaves -1, for none. So
    // Refresh is also called with -1, as it is at the first choice.
    const int before = std::exchange(chosen, chosen == index ? -1 : index);
    for (const int changed : {before, index}) leaderboardItems->Refresh(changed);
}

void ElementFacebookRankingPanel::SendLife(int index) {
    AppRequests::SendLifeTo({scores[static_cast<std::size_t>(index)].user.id});
    // For the chosen row this second call takes the choice back, so the card closes once the life
    // is on its way.
    Choose(index);
}

void ElementFacebookRankingPanel::Challenge(int index) {
    if (!MultiplayerManager::IsMultiplayerEnabled()) return UIUtils::MultiplayerNotPlayableYet();
    Choose(index);
    const std::string& friendId = scores[static_cast<std::size_t>(index)].user.id;
    // The friend is known here by the Facebook id, but a match needs the number at the game
    // server. Mode and powerups stay at their defaults: Decipher, and none allowed.
    const std::string room = MultiplayerManager::Instance()->CreateRoom(
        {.opponent = FacebookHelper::Instance()->GetServerIdFromFacebookId(friendId),
         .self = SocialManager::ServerUserId(),
         .levelIndex = LevelLauncher::Instance()->CurrentLevelIndex()});
    // An empty name means that no room was made, as during another match, and the player is told
    // so.
    if (room.empty()) Tell(MatchError::CreatingChallenge);
}

void ElementFacebookRankingPanel::OnInviteFriendButtonMsg() {
    NotificationCenter::Post(NotificationType::ShowFacebookInviteDialog);
}
