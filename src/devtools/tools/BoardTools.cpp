// What can be tried while a level runs.
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "creatures/Character.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "ui/text/Localization.h"

namespace {

constexpr float step = 200;

void Walk(float way) {
    if (auto* creature = World::FindFirst<Character>()) creature->WalkXBy(way);
}

void TellOfShuffling() {
    NotificationCenter::Post(NotificationType::UI_LevelNotification,
                             Localization::Get("levelNotification.shuffling", true));
}

}  // namespace

std::vector<DevTool> DevTools::BoardTools() {
    return {
        {"No more words", TellOfShuffling, "powerUpIcon_shuffle"},
        {"Creature walks right", [] { Walk(step); }, "iconCreatures"},
        {"Creature walks left", [] { Walk(-step); }, "iconCreatures"},
    };
}
