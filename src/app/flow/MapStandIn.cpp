#include "app/flow/MapStandIn.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/Object.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<MapStandIn> registered("MapStandIn");

void MapStandIn::Describe(Class<MapStandIn>& c) {
    c.Field("map", &MapStandIn::map);
    c.Field("levelNumber", &MapStandIn::levelNumber);
    c.Handler("OnNextLevelClickedMsg", &MapStandIn::OnNextLevelClickedMsg);
}

void MapStandIn::OnCreate() {
    Port<FlowStage>::Register(this);
    NotificationCenter::AddListener({this, &MapStandIn::OnSelectedMapNode}, NotificationType::UI_SelectedMapNode);
    NotificationCenter::AddListener({this, &MapStandIn::OnLaunchLevel}, NotificationType::LaunchLevel);
}

void MapStandIn::OnDestroy() { Port<FlowStage>::Register(nullptr); }

int MapStandIn::NumOfLevelsCompleted() { return QXPrefs::GetInt("numOfLevelsCompleted"); }

void MapStandIn::LoadCurrentMap() {
    if (levelNumber) {
        const std::string number = std::to_string(NumOfLevelsCompleted() + 1);
        levelNumber->SetText(StringExtension::ArabicFix(Format(Localization::Get("levelInfo.levelNumber"), {number})));
    }
    if (map) map->SetActive(true);
}

void MapStandIn::HideCurrentMap() {
    if (map) map->SetActive(false);
}

void MapStandIn::OnNextLevelClickedMsg() {
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, NumOfLevelsCompleted());
}

void MapStandIn::OnSelectedMapNode(const Notification& note) {
    levelIndex = note.Get<int>();
    NotificationCenter::Post(NotificationType::PlayLevelButtonClicked);
}

void MapStandIn::OnLaunchLevel() {
    NotificationCenter::Post(NotificationType::GameStart);
    NotificationCenter::Post(NotificationType::PlayerStartedPlaying);
}
