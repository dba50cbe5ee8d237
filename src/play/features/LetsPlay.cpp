/*
 * Closes the screen around the button and, outside a level, has the map choose one; a screen
 * already hiding ignores further taps.
 */
#include "play/features/LetsPlay.h"

#include "engine/object/Object.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/UIScreenBase.h"

REGISTER(LetsPlay);

void LetsPlay::OnLetsPlayMsg() {
    auto* screen = Host().GetInParents<UIScreenBase>();
    if (!screen || screen->IsHiding()) return;
    screen->CloseScreen();
    if (!Port<ScreenFlowPort>::Get().IsInLevel()) Port<MapPort>::Get().ChooseLevelToPlay();
}
