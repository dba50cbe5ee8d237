#include "play/hud/ScoreProgressBar.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "play/board/LevelView.h"
#include "play/hud/StarLight.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/ShownNumber.h"

static const Registered<ScoreProgressBar> registered("ScoreProgressBar");

void ScoreProgressBar::Describe(Class<ScoreProgressBar>& c) {
    c.Field("bar", &ScoreProgressBar::bar);
    c.Field("score", &ScoreProgressBar::score);
    c.Field("starsOn", &ScoreProgressBar::starsOn);
    c.Field("length", &ScoreProgressBar::length);
}

void ScoreProgressBar::OnCreate() {
    NotificationCenter::AddListener({this, &ScoreProgressBar::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &ScoreProgressBar::OnUpdatedScore}, NotificationType::UpdatedScore);
}

void ScoreProgressBar::OnGameStart() {
    const LevelTemplate& level = LevelView::Current()->Level()->levelTemplate;
    thresholds = {level.bronzeThreshold, level.silverThreshold, level.goldThreshold};
    MyTween::StopAnimation(*this, countId);
    MyTween::StopAnimation(*this, fillId);
    newScore = 0;
    ShowScore(0);
    bar->SetValue(0);
    PlaceStars();
}

void ScoreProgressBar::PlaceStars() {
    const float gold = static_cast<float>(std::max(thresholds.back(), 1));
    for (std::size_t i = 0; i < starsOn.size() && i < thresholds.size(); ++i) {
        starsOn[i]->SetActive(false);
        Object& place = *starsOn[i]->Parent();
        const float share = std::clamp(static_cast<float>(thresholds[i]) / gold, 0.0f, 1.0f);
        place.SetPosition({std::round(length * fullShare * share), place.Position().y});
    }
}

void ScoreProgressBar::OnUpdatedScore(const Notification& note) {
    newScore = note.Get<int>();
    MyTween::StopAnimation(*this, countId);
    countId = MyTween::ValueTo(*this, static_cast<float>(shownScore), static_cast<float>(newScore), 0.5f,
                               [this](float value) { ShowScore(static_cast<int>(std::lround(value))); });
    const int gold = thresholds.empty() ? 0 : thresholds.back();
    const float share = gold > 0 ? std::min(1.0f, static_cast<float>(newScore) / static_cast<float>(gold)) : 0;
    MyTween::StopAnimation(*this, fillId);
    fillId =
        MyTween::ValueTo(*this, bar->Value(), share * fullShare, 0.3f, [this](float value) { bar->SetValue(value); });
    LightStars();
}

void ScoreProgressBar::LightStars() {
    for (std::size_t i = 0; i < starsOn.size() && i < thresholds.size(); ++i) {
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
}
