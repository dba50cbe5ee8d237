// The player and four crew-mates collect the letters of their crew together. Three chests wait on the way, a fourth for
// the medals that the others give him. Each number belongs to one crew and is stored as it changes.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "events/crew/CrewEventBotManager.h"
#include "play/launch/Feature.h"

class CrewEventManager : public SingleInstance<CrewEventManager> {
  public:
    enum class Chest { Bronze, Silver, Gold, Badges };

    static Feature AsFeature();

    void Open();
    bool Is_active() const;
    bool DoesLevelCount() const;  // the chosen one
    const CrewEventData& Data() const { return *data; }
    TimeWindow Window() const { return data->Iteration(NowOnTheWall()); }
    EventLetter Theme() const { return data->getCurrentEvent(NowOnTheWall()).Letter_variation; }
    std::string getEventTitle() const;  // in reading order, as the next
    std::string getCollectableName() const;
    std::string Say(std::string_view text) const;  // one that speaks of its letters, ready to show

    std::vector<CrewEventBot> CurrentBots();
    Image FaceOf(std::string_view crewMate);
    int TotalTilesWin() const;  // the player's own
    void AddTiles(int letters);
    int getTotalLetterScore();  // of all five
    int TotalBadgesWin() const;
    void AddBadges(int medals);
    int TakeLastCount();  // that the player saw at his last visit; now he sees the total

    bool IsGiven(Chest chest) const;
    std::optional<Chest> pending_gift();
    void CollectChest(Chest chest);     // his from then on; its lid opens at once
    CrewEventBot GiveBadge(int botId);  // as it is then

    void SetInvited();  // to this crew
    void SetKnowsMedals();
    void SetKnowsBonus();

    void OnBegin() override;
    void OnApplicationQuit() override;

  private:
    void Join(LevelStart& start) const;
    void DescribePlay(PlayedLevel& play) const;
    int Gain(const PlayedLevel& play) const;
    void Earn(int letters);
    std::vector<Collected> Stake() const;
    std::optional<MapSign> Sign();
    std::vector<Reminder> Remind() const;
    void ReportState(AnalyticsProperties& player);
    void ParseFromDynamicData();
    void OnViewingMap();
    void Invite() const;
    bool IsInvitationDue() const;
    void UpdateBots();
    bool AreMedalsNew() const;
    void SayGoodbye(int daysUnplayed);
    void LeaveCrewOfEarlierRun();
    std::optional<Chest> NextChestOf(const std::string& crew);
    std::string WinChest(Chest chest, const std::string& crew);  // its name; empty: it was won before
    void WinChestsOf(const std::string& crew);                   // that leaves
    void OnPlayerStartedPlaying();
    bool IsFirstTry() const;
    Routine GiveBonus();  // into the running level: it counts if that is won
    void DressPieces();
    std::string Period() const;
    Collected Letters(int amount) const;
    void Report(std::string_view action, AnalyticsProperties more = {}, const EconomyChange& change = {}) const;

    std::optional<CrewEventData> data;  // none while it is switched off
    CrewEventBotManager bots;
    RoutineId bonus;
};
