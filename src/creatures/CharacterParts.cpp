#include "creatures/CharacterParts.h"

#include "creatures/Character.h"
#include "creatures/CreatureStage.h"

static const Registered<CharacterAnimationOnShow> registeredOnShow("CharacterAnimationOnShow");
static const Registered<CollectionCharacter> registeredCollection("CollectionCharacter");
static const Registered<SelectMaskAccordingToSelectedLevel> registeredSelect("SelectMaskAccordingToSelectedLevel");

void CharacterAnimationOnShow::Describe(Class<CharacterAnimationOnShow>& c) {
    c.Field("animationName", &CharacterAnimationOnShow::animationName);
    c.Field("subsequentAnimationName", &CharacterAnimationOnShow::subsequentAnimationName);
}

void CharacterAnimationOnShow::OnEnable() {
    StopAll();
    Start(Play());
}

Routine CharacterAnimationOnShow::Play() {
    co_await NextFrame();
    Character* character = Host().Get<Character>();
    character->StopSteps();
    character->PlayAnimation(animationName, [this, character] {
        if (!subsequentAnimationName.empty()) character->PlayAnimation(subsequentAnimationName);
    });
}

void CollectionCharacter::SetUnlocked(bool isUnlocked) {
    Host().GetInChildren<Character>(Search::All)->SetSilhouetted(!isUnlocked);
}

void CollectionCharacter::SetCharacterIndex(int maskIndex) {
    Host().GetInChildren<Character>(Search::All)->SetMaskAndDisableRandomMaskChoosing(maskIndex);
}

void SelectMaskAccordingToSelectedLevel::OnEnable() { Host().Get<Character>()->SetCard(CreatureStage::cardOfLevel()); }
