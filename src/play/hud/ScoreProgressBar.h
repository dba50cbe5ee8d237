// The score as a number and as a bar, with a star at each threshold.
#pragma once

#include <span>
#include <vector>

#include "engine/text/Label.h"
#include "ui/widgets/ProgressBar.h"

class Notification;
struct LevelTemplate;

class ScoreProgressBar : public Component {
  public:
    // The gold star stands here; what lies beyond is the bar's round end.
    static constexpr float fullShare = 0.91f;

    Handle<ProgressBar> bar;
    Handle<Label> score;
    Handle<Label> missing;                // up to the bronze star, below it
    std::vector<Handle<Object>> starsOn;  // bronze, silver, gold, each within its dark star
    float length = 340;                   // of the whole bar, from this object's place

    void OnCreate() override;
    static void Describe(Class<ScoreProgressBar>& c);

    // How far along the bar a score is: even steps, but where two stars would touch, the bar stretches between them.
    static float ShareOf(int score, std::span<const int> thresholds);

  private:
    void OnGameStart();
    void OnUpdatedScore(const Notification& note);
    void PlaceStars();
    void LightStars();
    void ShowScore(int value);

    std::vector<int> thresholds;
    int shownScore = 0;
    int newScore = 0;
    int countId = 0;
    int fillId = 0;
};
