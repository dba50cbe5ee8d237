/*
 * Runs a lightning strike as one routine: flash, flickering pictures in place of the mesh, a fall
 * and a getting up. After ShockMsg the creature goes back to idling, after a lost game it walks
 * off the screen. The InGameCharacter on the same object plays the clips and is halted by
 * BeginShock before the flash.
 */
#include "play/crowd/CharacterInShock.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "play/crowd/InGameCharacter.h"
#include "play/endless/EndlessModeManager.h"
#include "ui/effects/FXUtils.h"
#include "ui/sound/SoundManager.h"

REGISTER(CharacterInShock);

namespace {

constexpr float secondsToAPicture = 0.07f;
// They change by turns.
constexpr std::string_view pictures[][2] = {{"pellimoShocked1Inverted", "pellimoShocked1"},
                                            {"pellimoShocked2Inverted", "pellimoShocked2"}};

}  // namespace

void CharacterInShock::Describe(Class<CharacterInShock>& c) {
    c.Field("characterMesh", &CharacterInShock::characterMesh);
    c.Field("picture", &CharacterInShock::picture);
    // InGameCharacter::OnClick broadcasts this very name, so both must change together.
    c.Handler("ShockMsg", &CharacterInShock::ShockMsg);
}

void CharacterInShock::OnCreate() {
    NotificationCenter::AddListener({this, &CharacterInShock::OnGameLost}, NotificationType::GameLost);
}

// A creature switched off in the middle of a flicker would otherwise come back as the picture,
// without its mesh.
void CharacterInShock::OnEnable() { ShowPicture(false); }

void CharacterInShock::ShowPicture(bool isShown) {
    picture->Host().SetActive(isShown);
    characterMesh->SetActive(!isShown);
}

void CharacterInShock::ShockMsg() { Start(Shock(false)); }
void CharacterInShock::OnGameLost() {
    if (IsRunning() && !EndlessModeManager::HasJustPlayedEndlessMode()) Start(Shock(true));
}

Routine CharacterInShock::Shock(bool walksOff) {
    // A lost game reaches the whole crowd at once; the random delay keeps the creatures from being
    // struck in unison.
    co_await Seconds(Random::Between(0, 0.3f));
    if (!walksOff) NotificationCenter::Post(NotificationType::LightningStruckCreature);
    auto& creature = *Host().Get<InGameCharacter>();
    creature.BeginShock();
    if (FXUtils* effects = FXUtils::Find()) {
        effects->CreateLightningFromGod(picture->Host().WorldPosition());
        effects->CreateFlareAt(picture->Host().WorldPosition());
    }
    ShowPicture(true);
    co_await Flicker();
    ShowPicture(false);

    SoundManager::Play(SoundEvent::Animation_Fallback);
    creature.PlayAnimation("FallBack_fallPart");
    co_await Seconds(Random::Between(0.5f, 1));
    creature.PlayAnimation("FallBack_getUpPart");
    if (Random::Value() < 0.25f) {
        co_await Seconds(Random::Between(0.3f, 0.6f));
        creature.PlayAnimation("Nonono");
    }
    co_await Seconds(0.3);
    walksOff ? creature.WalkOffScreen() : creature.Idle(true);
}

Routine CharacterInShock::Flicker() {
    const auto& pair = pictures[Random::Below(2)];
    std::size_t turn = 0;
    // The time is tested before each picture, so the last one runs past the end: with exact waits
    // eight pictures start, at 0 to 0.49 seconds, and the flicker takes 0.56.
    for (const double end = Clock::Now() + SHOCK_TIME; Clock::Now() < end;) {
        picture->image = pair[turn++ % 2];
        picture->Host().SetRotation(Random::Between(-10, 10));
        picture->Host().SetScale(Random::Between(1, 1.2f));
        co_await Seconds(secondsToAPicture);
    }
}
