/*
 * Shows one objective with what is left of it, and puts a mark in place of the number once nothing
 * is. SetObjective starts afresh at once, while Update waits in a routine and then adds a pulse.
 * Both end in ShowRemaining.
 */
#include "play/hud/ObjectiveHudItem.h"

#include "core/tween/MyTween.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/ShownNumber.h"

REGISTER(ObjectiveHudItem);

void ObjectiveHudItem::Describe(Class<ObjectiveHudItem>& c) {
    c.Field("icon", &ObjectiveHudItem::icon);
    c.Field("remainingLabel", &ObjectiveHudItem::remainingLabel);
    c.Field("passed", &ObjectiveHudItem::passed);
}

void ObjectiveHudItem::SetObjective(const LevelObjective& objective, int remaining) {
    ++game;
    icon->Show(objective);
    passed->SetActive(false);
    ShowRemaining(remaining);
}

void ObjectiveHudItem::Update(int remaining, float delay) { Start(UpdateLater(remaining, delay, game)); }

Routine ObjectiveHudItem::UpdateLater(int remaining, float delay, int ownGame) {
    if (delay > 0) co_await Seconds(delay);
    // An update that was still waiting when SetObjective ran again holds an older number and ends
    // here, so it cannot overwrite the new count.
    if (ownGame != game) co_return;
    // Asked before ShowRemaining turns the mark on; afterwards the mark would be active and the
    // sound would be skipped.
    if (remaining <= 0 && !passed->IsActive()) SoundManager::Play(SoundEvent::GameOver_ObjectiveReached);
    ShowRemaining(remaining);
    Host().SetScale(1.5f);
    MyTween::ScaleTo(*this, {1, 1}, 0.5f);
}

// The mark stays once it shows.
void ObjectiveHudItem::ShowRemaining(int remaining) {
    remainingLabel->SetText(remaining > 0 ? TwoDigits(remaining) : "");
    if (remaining <= 0) passed->SetActive(true);
}
