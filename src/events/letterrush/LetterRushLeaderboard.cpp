/*
 * Shows the player's league as a scrolling list, both in the menu and in the dialog after a level.
 * Enabling it lays out the screen and starts ShowLeague, which goes through the check for an ended
 * period to the scores and then to Build. Build compares the new place with the stored one,
 * FillList makes the rows over several frames as they stood before, and MovePlayer carries the
 * player's row to its new place. Answers from the server can come late or twice, so BeginAnew
 * clears routines and rows before each new list. A failure shows a notice and starts a later try.
 */
#include "events/letterrush/LetterRushLeaderboard.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/Template.h"
#include "engine/time/Clock.h"
#include "player/inventory/ImageReferenceManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LetterRushLeaderboard);
REGISTER(LetterRushLeaderboardDialog);

namespace {

constexpr float rowHeight = 115;
constexpr float firstRow = 64;  // below the edge of the list

// Places count from 1 and y grows upwards: place 1 lies at -64, place 3 at -294. MovePlayer turns
// this formula round, so the two must change together.
Vec2 PlaceOf(int position) { return {0, -firstRow - rowHeight * static_cast<float>(position - 1)}; }

}  // namespace

void LetterRushLeaderboard::Describe(Class<LetterRushLeaderboard>& c) {
    c.Field("header", &LetterRushLeaderboard::header);
    c.Field("badge", &LetterRushLeaderboard::badge);
    c.Field("titleLabel", &LetterRushLeaderboard::titleLabel);
    c.Field("timeLeft", &LetterRushLeaderboard::timeLeft);
    c.Field("frame", &LetterRushLeaderboard::frame);
    c.Field("fade", &LetterRushLeaderboard::fade);
    c.Field("scrollView", &LetterRushLeaderboard::scrollView);
    c.Field("rows", &LetterRushLeaderboard::rows);
    c.Field("otherRows", &LetterRushLeaderboard::otherRows);
    c.Field("ownRow", &LetterRushLeaderboard::ownRow);
    c.Field("localPlayerStuckItem", &LetterRushLeaderboard::localPlayerStuckItem);
    c.Field("throbbler", &LetterRushLeaderboard::throbbler);
    c.Field("notice", &LetterRushLeaderboard::notice);
    c.Field("noticeText", &LetterRushLeaderboard::noticeText);
}

void LetterRushLeaderboard::OnStart() {
    NotificationCenter::AddListener({this, &LetterRushLeaderboard::OnNameSet}, NotificationType::NameSetted);
}

void LetterRushLeaderboard::OnEnable() {
    timeOpened = Clock::RealNow();
    // The layout comes first because Build and ShareOf reckon with the height that it sets.
    Arrange();
    ShowLeague();
}

// It may end while the player looks at it.
void LetterRushLeaderboard::ShowLeague() {
    // This runs again when the countdown ends. The endless title loop and a waiting retry of the
    // earlier pass must stop, or two would work on the same labels.
    StopAll();
    localPlayerStuckItem->Host().SetActive(false);
    notice->SetActive(false);
    throbbler->SetActive(true);
    if (!LetterRushManager::Find()) return;
    // At the end of the period the old rows go and the whole course starts again, now with a
    // countdown to the end of the next period.
    timeLeft->ShowUntil(LetterRushManager::Instance()->Data().Period().end, [this] {
        BeginAnew();
        ShowLeague();
    });
    ShowBadge();
    // The tween waits 0.2 seconds, and without this the badge would stand there in full size until
    // then. Its real size was noted in OnCreate, before it was ever set to zero.
    badge->Host().SetScale(0);
    MyTween::ValueTo(*this, 0, sizeOfBadge, 0.45f, [this](float size) { badge->Host().SetScale(size); },
                     {.delay = 0.2f, .ease = Ease::easeOutBack});
    Start(AlternateTitle());
    if (ConnectivityPollManager::HasInternet()) {
        BuildLeaderboard();
    } else {
        ShowFailure();
    }
}

void LetterRushLeaderboard::ShowBadge() {
    badge->image = ImageReferenceManager::getLeagueIcon(LetterRushManager::Instance()->Seat().CurrentLeague());
}

void LetterRushLeaderboard::OnDisable() {
    Analytics::Get().SendEvent("lte_check",
                               {{"lte_clicked", std::string("letter rush leaderboard")},
                                {"time_spent", static_cast<int>(std::lround(Clock::RealNow() - timeOpened))}});
    // The next visit builds its rows from new scores, so none are kept while the list is hidden.
    DestroyOldItems();
}

// The list fills what other parts of the screen leave free.
void LetterRushLeaderboard::Arrange() {
    constexpr float aboveList = 522, belowList = 368, belowPlayer = 282, edge = 12;
    const auto* window = Host().GetInParents<UiFrame>();
    // This is called every frame, and the work is done only when the window has another size than
    // at the last layout.
    if (!window || window->Size() == arrangedFor) return;
    arrangedFor = window->Size();
    const float bottom = window->SafeArea().min.y, top = window->SafeArea().max.y;
    // With a safe area from -960 to 960, the list gets 438 + 592 = 1030, its middle lies at -77,
    // and 1006 of it can be seen between the edges.
    const float outer = top - aboveList - (bottom + belowList);
    const float middle = bottom + belowList + outer / 2;
    header->SetPosition({0, top});
    frame->size.y = outer + 28;
    frame->Host().SetPosition({0, middle - 8});
    localPlayerStuckItem->Host().SetPosition({0, bottom + belowPlayer});
    throbbler->SetPosition({0, middle});
    notice->SetPosition({0, middle});
    fade->SetPosition({0, middle - outer / 2 + edge});
    height = outer - 2 * edge;
    Object& list = scrollView->Host();
    list.SetPosition({0, middle});
    list.Get<Panel>()->clipSize = {arrangedFor.x, height};
    list.Get<TouchArea>()->size = {arrangedFor.x, height};
    // The origin of the rows is the upper edge of the visible part, from which PlaceOf measures
    // downwards.
    rows->SetPosition({0, height / 2});
}

bool LetterRushLeaderboard::IsAfterLevel() const { return Host().GetInParents<LetterRushLeaderboardDialog>(); }

void LetterRushLeaderboard::OnNameSet() {
    // Only these two rows can carry the player's own name. Either handle may be empty, as the row
    // in the list is known only once FillList is through.
    for (const Handle<Item>& item : {ownItem, localPlayerStuckItem}) {
        if (item) item->ShowName();
    }
}

void LetterRushLeaderboard::ShowNotice(std::string_view textKey) {
    throbbler->SetActive(false);
    notice->SetActive(true);
    noticeText->SetText(Localization::Get(textKey, true));
}

// Whoever goes on looking sees the list as soon as it can be had.
void LetterRushLeaderboard::ShowFailure() {
    ShowNotice("letterRush.leaderboard.failed");
    // Several failures in a row leave one waiting try, not one for each.
    Stop(nextTry);
    nextTry = Start(TryAgainLater());
}

Routine LetterRushLeaderboard::TryAgainLater() {
    // The pause also holds back the next question when the connection is there but the server
    // gives no scores. Another failure leads back here through ShowFailure.
    co_await RealSeconds(10);
    co_await Until([] { return ConnectivityPollManager::HasInternet(); });
    BuildLeaderboard();
}

// What the last period has brought comes first.
void LetterRushLeaderboard::BuildLeaderboard() {
    // The answers may come when the screen is closed or gone. The handle tells whether it still
    // exists, and each callback also asks whether it is still shown.
    const Handle<LetterRushLeaderboard> self = *this;
    LetterRushManager* rush = LetterRushManager::Instance();
    if (!rush->IsEnabled()) return ShowNotice("letterRush.noLeague");
    // An ended period can change the league and take the seat away. So the badge is drawn again
    // and the phase is asked only in the callback, not before it.
    rush->CheckForRewards([self, rush](bool hasEnded) {
        if (!self || !self->Host().IsActive()) return;
        if (hasEnded) self->ShowBadge();
        if (rush->IsInEngagementPhase()) return self->ShowNotice("letterRush.waitingForLetters");
        rush->Seat().GetLeaderboardScores([self](const LeagueSeat::Scores& scores) {
            if (self && self->Host().IsActive()) self->Build(scores);
        });
    });
}

void LetterRushLeaderboard::Build(const LeagueSeat::Scores& scores) {
    if (!scores) return ShowFailure();
    throbbler->SetActive(false);
    notice->SetActive(false);
    BeginAnew();
    count = static_cast<int>(scores->size());
    // With 50 rows and a height of 1006 the way is 192 + 5635 - 1006 = 4821. A list that fits gets
    // 0 and does not scroll.
    scrollView->reach = {0, std::max(0.0f, 3 * firstRow + rowHeight * static_cast<float>(count - 1) - height)};

    // The place is 0 where the player is not among the scores.
    const int to = LeagueSeat::OwnPlace(*scores);
    const int before = QXPrefs::GetInt(LetterRushManager::previousPositionKey);
    // A stored 9 with a new place 5 makes the row travel from 9 to 5. A stored 0, as after a new
    // period, or a place beyond the end of this list gives the new place itself, and nothing
    // moves.
    const int from = to > 0 && before >= 1 && before <= count ? before : to;
    // Stored before the journey starts, so one that is broken off is not shown again. The manager
    // compares with the same key to decide whether a place after a level is news.
    QXPrefs::SetInt(LetterRushManager::previousPositionKey, to);

    // Without a place of his own the player sees the top of the list.
    scrollView->SetProgress(ShareOf(std::max(1, from)));
    filling = Start(FillList(*scores, from, to));
    if (to == 0) return;
    localPlayerStuckItem->Host().SetActive(true);
    // The pinned row shows the new place at once, while the row in the list is still on its way.
    localPlayerStuckItem->SetData((*scores)[static_cast<std::size_t>(to - 1)], to, Item::Look::Pinned);
    if (!IsAfterLevel()) LetterRushManager::Instance()->LeaderboardShowing();
}

// Whoever has left the list and come back gets two answers, and the row may have been on its way.
void LetterRushLeaderboard::BeginAnew() {
    // Both routines hold plain pointers to rows, so they must stop before the rows are destroyed.
    Stop(filling);
    Stop(travelling);
    DestroyOldItems();
    // MovePlayer turns touch off and would turn it on again only at its end, which a stopped
    // routine does not reach.
    scrollView->Host().Get<TouchArea>()->SetEnabled(true);
}

// A few rows a frame, those around the player first. All stand as they stood before: whom the player has passed since
// is still on the other side of him.
Routine LetterRushLeaderboard::FillList(std::vector<EventLeaderboardScore> scores, int from, int to) {
    constexpr int rowsAFrame = 8;
    std::vector<int> positions(scores.size());
    std::iota(positions.begin(), positions.end(), 1);
    // The sort is stable, so of two rows equally far away the upper one comes first: from place 5
    // the order is 5, 4, 6, 3, 7.
    std::ranges::stable_sort(positions, {}, [from](int position) { return std::abs(position - std::max(1, from)); });

    Item* own = nullptr;
    std::vector<Item*> passed;
    int made = 0;
    for (const int position : positions) {
        // From 5 to 2, the player's row starts at 5 while the rows now at 3, 4 and 5 start at 2, 3
        // and 4. From 2 to 5, the rows now at 2, 3 and 4 start at 3, 4 and 5. Rows outside that
        // stretch start where they belong.
        const int before = position == to                      ? from
                           : position > to && position <= from ? position - 1
                           : position < to && position >= from ? position + 1
                                                               : position;
        Item* item = AddItem(scores[static_cast<std::size_t>(position - 1)], before, position == to);
        if (!item) co_return;
        if (position == to) {
            own = item;
        } else if (before != position) {
            passed.push_back(item);
        }
        // Only the first eight rows grow into view; the later ones are made in full size.
        if (made < rowsAFrame) PopIn(*item);
        if (++made % rowsAFrame == 0) co_await NextFrame();
    }
    ownItem = own;
    // The journey waits until all rows are made, because it needs the complete list of those that
    // were passed.
    if (own && from != to) travelling = Start(MovePlayer(own, std::move(passed), from, to));
}

// One after the other, from above.
void LetterRushLeaderboard::PopIn(Item& item) {
    constexpr float between = 0.04f, time = 0.3f;
    // The distance from the visible upper edge, with the scrolling taken into account. A row 230
    // below it has turn 2 and waits 0.08 seconds. Rows above the edge do not wait, and none waits
    // longer than 0.48.
    const float belowEdge = height / 2 - rows->Position().y - item.Host().Position().y;
    const float turn = std::clamp(belowEdge / rowHeight, 0.0f, 12.0f);
    item.Host().SetScale(0);
    MyTween::ScaleTo(item, {1, 1}, time, {.delay = between * turn, .ease = Ease::easeOutBack});
}

LetterRushLeaderboard::Item* LetterRushLeaderboard::AddItem(const EventLeaderboardScore& score, int position,
                                                            bool isOwn) {
    // The player's row has a parent of its own, which lies over the others, so it passes above
    // them when it travels.
    Object* row = Template::Make("letterrush/Row", isOwn ? ownRow.Get() : otherRows.Get());
    if (!row) return nullptr;
    row->SetActive(true);
    row->SetPosition(PlaceOf(position));
    row->Get<Item>()->SetData(score, position, isOwn ? Item::Look::Own : Item::Look::Other);
    return row->Get<Item>();
}

void LetterRushLeaderboard::DestroyOldItems() {
    for (const Handle<Object>& parent : {otherRows, ownRow}) {
        if (!parent) return;  // the game ends
        // Destroying a row may change the parent's list of children, so the loop goes over a copy.
        const std::vector<Object*> old(parent->Children().begin(), parent->Children().end());
        for (Object* row : old) row->Destroy();
    }
}

float LetterRushLeaderboard::ShareOf(int position) const {
    // This also keeps the division below from dividing by zero.
    if (scrollView->reach.y <= 0) return 0;
    // The share that brings the place to the middle of the view. With a height of 1006 and a reach
    // of 4821, place 20 gives (2249 - 503) / 4821, about 0.36. Places near either end are held at
    // 0 or 1.
    return std::clamp((-PlaceOf(position).y - height / 2) / scrollView->reach.y, 0.0f, 1.0f);
}

Routine LetterRushLeaderboard::MovePlayer(Item* own, std::vector<Item*> passed, int from, int to) {
    constexpr float lifted = 1.22f, timeToLift = 0.25f, timeToSlide = 0.5f;
    const TweenOptions local{.coordinateSystem = CoordinateSystem::Local};
    const bool isUp = to < from;
    // A finger on the list would pull against the progress that is set below in each frame.
    scrollView->Host().Get<TouchArea>()->SetEnabled(false);
    // In the menu the journey waits until no screen covers it. The dialog is a screen itself, so
    // the same wait there would not end.
    if (!IsAfterLevel()) co_await Until([] { return !ScreenStack::IsAnyOpen(); });
    co_await Seconds(0.5);
    MyTween::ScaleTo(*own, {lifted, lifted}, timeToLift);
    co_await Seconds(timeToLift);

    own->ShowWake(isUp);
    // Four places take 1.4 seconds; from twelve places on it is the full 3.
    const float time = std::min(3.0f, 0.6f + 0.2f * static_cast<float>(std::abs(to - from)));
    const float start = ShareOf(from), end = ShareOf(to);
    const Vec2 first = PlaceOf(from), last = PlaceOf(to);
    for (float share = 0; share < 1;) {
        co_await NextFrame();
        // Held at 1, so that the last step sets the row exactly on its new place.
        share = std::min(1.0f, share + Clock::Delta() / time);
        // Slow at both ends: a quarter of the time gives about 0.16 of the way, half gives half.
        // Scrolling, row and number follow the same share and stay together.
        const float eased = share * share * (3 - 2 * share);
        scrollView->SetProgress(Lerp(start, end, eased));
        own->Host().SetPosition({0, Lerp(first.y, last.y, eased)});
        own->SetPosition(static_cast<int>(std::lround(Lerp(static_cast<float>(from), static_cast<float>(to), eased))));
    }
    own->ShowWake(false);
    for (Item* item : passed) {
        // The passed rows move one row against the player. When he rises from 5 to 2, the row at
        // -179 goes down to -294.
        const Vec2 place = item->Host().Position() + Vec2{0, isUp ? -rowHeight : rowHeight};
        // Reckoned from the goal, as the row itself has not moved yet: (294 - 64) / 115 + 1 = 3.
        const int position = static_cast<int>(std::lround((-place.y - firstRow) / rowHeight)) + 1;
        MyTween::MoveTo(*item, place, timeToSlide, local);
        item->SetPosition(position);
    }
    co_await Seconds(timeToSlide);
    MyTween::ScaleTo(*own, {1, 1}, timeToLift);
    scrollView->Host().Get<TouchArea>()->SetEnabled(true);
}

Routine LetterRushLeaderboard::AlternateTitle() {
    constexpr float timeToFade = 0.25f;
    for (bool showsLeague = true;; showsLeague = !showsLeague) {
        // Read anew each time, so a league that changes while the screen is open gets into the
        // title.
        const std::string league =
            LetterRushLeagueExtensions::LocalizedString(LetterRushManager::Instance()->Seat().CurrentLeague());
        titleLabel->SetText(StringExtension::ArabicFix(
            showsLeague ? Format(Localization::Get("letterRush.leaderboard.currentLeague"), {league})
                        : Localization::Get("letterRushLeaguesInterstitial.title")));
        MyTween::ValueTo(*this, 0, 1, timeToFade, [this](float alpha) { titleLabel->color.a = alpha; });
        // The fade in runs within these three seconds, so each text stays for 3.25 seconds with
        // its fade out.
        co_await Seconds(3);
        MyTween::ValueTo(*this, 1, 0, timeToFade, [this](float alpha) { titleLabel->color.a = alpha; });
        co_await Seconds(timeToFade);
    }
}
