/*
 * Counts the score up, fills the bar and lights a star at each threshold that is reached.
 * OnGameStart takes the thresholds from the level, clears the displays and places the stars;
 * OnUpdatedScore then moves number and bar towards the new score. ShareOf gives both the places of
 * the stars and the filling, so a score equal to a threshold fills the bar up to its star.
 */
#include "play/hud/ScoreProgressBar.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "play/board/LevelView.h"
#include "play/hud/StarLight.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(ScoreProgressBar);

void ScoreProgressBar::Describe(Class<ScoreProgressBar>& c) {
    c.Field("bar", &ScoreProgressBar::bar);
    c.Field("score", &ScoreProgressBar::score);
    c.Field("missing", &ScoreProgressBar::missing);
    c.Field("starsOn", &ScoreProgressBar::starsOn);
    c.Field("length", &ScoreProgressBar::length);
}

void ScoreProgressBar::OnCreate() {
    NotificationCenter::AddListener({this, &ScoreProgressBar::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &ScoreProgressBar::OnUpdatedScore}, NotificationType::UpdatedScore);
}

void ScoreProgressBar::OnGameStart() {
    const LevelTemplate& level = LevelView::Current()->Level()->levelTemplate;
    // Comes before ShowScore, which needs the bronze threshold for the number that is missing.
    thresholds = {level.bronzeThreshold, level.silverThreshold, level.goldThreshold};
    // Animations left from the game before would write over the zeros below.
    MyTween::StopAnimation(*this, countId);
    MyTween::StopAnimation(*this, fillId);
    newScore = 0;
    ShowScore(0);
    bar->SetValue(0);
    PlaceStars();
}

float ScoreProgressBar::ShareOf(int score, std::span<const int> thresholds) {
    constexpr float widthOfStar = 0.19f;
    // The thresholds must rise, with gold last. Without a gold threshold above zero there is
    // nothing to divide by.
    if (thresholds.empty() || thresholds.back() <= 0) return 0;
    const auto gold = static_cast<float>(thresholds.back());
    const std::size_t last = thresholds.size() - 1;
    float above = 1;
    auto scoreAbove = gold;
    if (static_cast<float>(score) >= gold) return 1;
    // The test comes before the step down, so the loop begins just below gold, ends after index 0
    // and does not wrap round.
    for (std::size_t i = last; i-- > 0;) {
        const auto threshold = static_cast<float>(thresholds[i]);
        // Each star stands at its share of gold, but at least 0.19 before the star above. With
        // 500, 900 and 1000, silver moves from 0.9 to 0.81 and bronze stays at 0.5.
        const float place = std::clamp(threshold / gold, 0.0f, std::max(above - widthOfStar, 0.0f));
        if (score >= thresholds[i]) {
            // With the same thresholds, 700 is halfway from bronze to silver and gives 0.655. The
            // lower limit of 1 prevents a division by zero where two thresholds are equal.
            const float way = (static_cast<float>(score) - threshold) / std::max(scoreAbove - threshold, 1.0f);
            return Lerp(place, above, way);
        }
        above = place;
        scoreAbove = threshold;
    }
    // Below bronze the way is even from the start: 250 of 500 gives 0.25. A negative score counts
    // as 0.
    return above * std::max(static_cast<float>(score), 0.0f) / std::max(scoreAbove, 1.0f);
}

void ScoreProgressBar::PlaceStars() {
    for (std::size_t i = 0; i < starsOn.size() && i < thresholds.size(); ++i) {
        starsOn[i]->SetActive(false);
        Object& place = *starsOn[i]->Parent();
        // With a length of 340, gold stands at 340 * 0.91, rounded to 309; read from the right it
        // is mirrored to 31.
        const float way = std::round(length * fullShare * ShareOf(thresholds[i], thresholds));
        place.SetPosition({Localization::ReadsFromTheRight() ? length - way : way, place.Position().y});
    }
    if (!starsOn.empty()) {
        missing->Host().SetPosition({starsOn.front()->Parent()->Position().x, missing->Host().Position().y});
    }
}

void ScoreProgressBar::OnUpdatedScore(const Notification& note) {
    if (!IsRunning()) return;  // the endless mode has no use for it
    newScore = note.Get<int>();
    MyTween::StopAnimation(*this, countId);
    // Starts from the number now on display and not from the last target, so a score that arrives
    // during a count does not make it jump.
    countId = MyTween::ValueTo(*this, static_cast<float>(shownScore), static_cast<float>(newScore), 0.5f,
                               [this](float value) { ShowScore(static_cast<int>(std::lround(value))); });
    const float share = ShareOf(newScore, thresholds);
    MyTween::StopAnimation(*this, fillId);
    fillId =
        MyTween::ValueTo(*this, bar->Value(), share * fullShare, 0.3f, [this](float value) { bar->SetValue(value); });
    LightStars();
}

void ScoreProgressBar::LightStars() {
    for (std::size_t i = 0; i < starsOn.size() && i < thresholds.size(); ++i) {
        // The active star is itself the memory that it was won, so it strikes once until
        // PlaceStars switches it off. The test uses the new score, so the star does not wait for
        // the count.
        if (newScore < thresholds[i] || starsOn[i]->IsActiveSelf()) continue;
        const bool isGold = i + 1 == thresholds.size();
        SoundManager::Play(isGold ? SoundEvent::GotThirdStarDuringGame : SoundEvent::GotStarDuringGame);
        starsOn[i]->SetActive(true);
        if (auto* light = starsOn[i]->Get<StarLight>()) light->Strike();
    }
}

void ScoreProgressBar::ShowScore(int value) {
    shownScore = value;
    score->SetText(GroupedDigits(value));
    // With bronze at 500, a score of 420 leaves 80; from 500 on the label is empty.
    const int left = thresholds.empty() ? 0 : thresholds.front() - value;
    missing->SetText(left > 0 ? GroupedDigits(left) : "");
}
