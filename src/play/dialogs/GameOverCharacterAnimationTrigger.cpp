/*
 * Picks the creature's animation by the result of the last play, and does nothing without a
 * Character on the same object, a launcher or a last play.
 */
#include "play/dialogs/GameOverCharacterAnimationTrigger.h"

#include "creatures/Character.h"
#include "play/launch/LevelLauncher.h"

static const Registered<GameOverCharacterAnimationTrigger> registered("GameOverCharacterAnimationTrigger");

void GameOverCharacterAnimationTrigger::OnEnable() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    auto* character = Host().Get<Character>();
    if (!character || !launcher || !launcher->LastPlay()) return;
    if (launcher->LastPlay()->result.won) {
        // Dance is handed over as a callback; called on the next line it would start at once.
        character->PlayAnimation("Happy", [character] { character->Dance(); });
    } else {
        character->PlayAnimation("Nonono");
    }
}
