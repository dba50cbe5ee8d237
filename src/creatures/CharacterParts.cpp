/*
 * Passes on what a collection card or the selected level asks for to the Character that wears the
 * mask.
 */
#include "creatures/CharacterParts.h"

#include "creatures/Character.h"
#include "creatures/CreatureStage.h"

REGISTER(CollectionCharacter);
REGISTER(SelectMaskAccordingToSelectedLevel);

void CollectionCharacter::SetUnlocked(bool isUnlocked) {
    Host().GetInChildren<Character>(Search::All)->SetSilhouetted(!isUnlocked);
}

// No tribe is passed, so the default one applies.
void CollectionCharacter::SetCharacterIndex(int maskIndex) {
    Host().GetInChildren<Character>(Search::All)->SetMaskAndDisableRandomMaskChoosing(maskIndex);
}

void SelectMaskAccordingToSelectedLevel::OnEnable() { Host().Get<Character>()->SetCard(CreatureStage::cardOfLevel()); }
