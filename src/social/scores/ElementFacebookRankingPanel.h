// What friends have reached in the level that the player has chosen. Empty while nobody is logged in.
#pragma once

#include <vector>

#include "social/questions/LoadScores.h"
#include "social/scores/ElementFacebookRankingUser.h"
#include "ui/layout/LongList.h"

class ElementFacebookRankingPanel : public Component {
  public:
    void OnInviteFriendButtonMsg();

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<ElementFacebookRankingPanel>& c);

  private:
    void Init();
    void ShowOnly(const Handle<Object>& part);
    Routine LoadFacebookFriendScores();
    void Show(std::vector<Score> newScores);
    Routine Overtake(int own, int passed);
    void Fill(Object& row, int index);
    void Choose(int index);
    void SendLife(int index);
    void Challenge(int index);

    Handle<Object> shore;  // all of them stand on it
    Handle<Object> loadingLeaderboard;
    Handle<Object> loadingLeaderboardFailed;
    Handle<Object> loggedPanel;
    Handle<LongList> leaderboardItems;

    std::vector<Score> scores;
    int chosen = -1;  // whose card offers a heart and a duel
    RoutineId loading;
};
