/*
 * Slides a single banner in, lets it stand and slides it out again. A level message sets the text,
 * remembers the present position and rewinds the age; OnUpdate then works out the position from
 * the age alone. It counts unscaled time, so the banner also moves while the game clock is slowed
 * or stopped.
 */
#include "play/popups/LevelNotification.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LevelNotification);

namespace {

constexpr float slideTime = 0.5f;
constexpr float leavesAfter = 1.4f;

}  // namespace

void LevelNotification::Describe(Class<LevelNotification>& c) {
    c.Field("label", &LevelNotification::label);
    c.Field("feast", &LevelNotification::feast);
    c.Field("offScreenPos", &LevelNotification::offScreenPos);
    c.Field("targetPos", &LevelNotification::targetPos);
}

void LevelNotification::OnCreate() {
    NotificationCenter::AddListener({this, &LevelNotification::OnLevelNotification},
                                    NotificationType::UI_LevelNotification);
    NotificationCenter::AddListener({this, &LevelNotification::OnGameStart}, NotificationType::GameStart);
}

void LevelNotification::OnEnable() {
    // At 1.9 seconds the way out is complete, so OnUpdate holds the banner off screen until a
    // message sets the age to 0.
    age = slideTime + leavesAfter;
    Host().SetPosition(offScreenPos);
}

// A new text takes over from where the banner is. That the goals are reached comes with each round of bonuses: it is
// news once.
void LevelNotification::OnLevelNotification(const Notification& note) {
    const auto text = note.Get<std::string_view>();
    const bool isOfGoals = text == Localization::Get("levelNotification.objectivesMet", true);
    // The flag is touched only by the text about the goals, and a repeat returns before it can
    // disturb the banner on show.
    if (isOfGoals && std::exchange(hasToldOfGoals, true)) return;
    label->SetText(StringExtension::ToUpper(text));
    if (feast) feast->SetActive(isOfGoals);
    start = Host().Position();
    age = 0;
}

void LevelNotification::OnUpdate() {
    age += Clock::UnscaledDelta();
    if (age < leavesAfter) {
        Host().SetPosition(Eased(Ease::easeOutCubic, start, targetPos, std::min(age / slideTime, 1.0f)));
    } else {
        const float share = std::min((age - leavesAfter) / slideTime, 1.0f);
        Host().SetPosition(Eased(Ease::easeInBack, targetPos, offScreenPos, share));
    }
}
