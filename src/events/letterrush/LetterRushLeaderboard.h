// The league in the main menu. Where the player's place has changed since the last visit, his row travels to the new
// one, and the rows that it has passed make room.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"
#include "engine/text/Label.h"
#include "events/letterrush/LetterRushLeaderboardItem.h"
#include "events/letterrush/LetterRushManager.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"

class LetterRushLeaderboard : public Component {
  public:
    void OnCreate() override { sizeOfBadge = badge->Host().Scale().x; }
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override { Arrange(); }
    static void Describe(Class<LetterRushLeaderboard>& c);

  private:
    using Item = LetterRushLeaderboardItem;

    bool IsAfterLevel() const;  // not in the main menu
    void ShowLeague();
    void ShowBadge();
    void Arrange();
    void BuildLeaderboard();
    void Build(const LeagueSeat::Scores& scores);
    void OnNameSet();
    void ShowNotice(std::string_view textKey);
    void ShowFailure();
    Routine TryAgainLater();
    Routine FillList(std::vector<EventLeaderboardScore> scores, int from, int to);
    void PopIn(Item& item);
    Item* AddItem(const EventLeaderboardScore& score, int position, bool isOwn);
    void BeginAnew();
    void DestroyOldItems();

    float ShareOf(int position) const;  // of the way through the list
    Routine MovePlayer(Item* own, std::vector<Item*> passed, int from, int to);
    Routine AlternateTitle();

    Handle<Object> header;
    Handle<Sprite> badge;
    float sizeOfBadge = 1;
    Handle<Label> titleLabel;
    Handle<Countdown> timeLeft;
    Handle<Sprite> frame;
    Handle<Object> fade;
    Handle<ScrollView> scrollView;
    Handle<Object> rows;
    Handle<Object> otherRows;
    Handle<Object> ownRow;                      // over them
    Handle<LetterRushLeaderboardItem> ownItem;  // in the list
    Handle<LetterRushLeaderboardItem> localPlayerStuckItem;
    Handle<Object> throbbler;
    Handle<Object> notice;
    Handle<Label> noticeText;

    Vec2 arrangedFor;
    float height = 0;  // of what can be seen
    int count = 0;
    RoutineId filling;
    RoutineId travelling;
    RoutineId nextTry;
    double timeOpened = 0;
};

// The same after a won level, on the way to the next one.
class LetterRushLeaderboardDialog : public UIScreenBase {
  public:
    void ShowData() override {}
    static void Describe(Class<LetterRushLeaderboardDialog>& c) { c.Include<UIScreenBase>(); }
};
