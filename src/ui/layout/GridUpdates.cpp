/*
 * Two separate triggers for grids: a ViewingMap notification arranges those below after 0.1
 * seconds, and enabling an item switches on a grid found among its parents.
 */
#include "ui/layout/GridUpdates.h"

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Grid.h"
#include "ui/utils/UIUtils.h"

namespace {
const Registered<UIGridReposition> registeredReposition("UIGridReposition");
const Registered<UpdateGridOnEnable> registeredUpdate("UpdateGridOnEnable");
}  // namespace

void UIGridReposition::OnCreate() {
    NotificationCenter::AddListener({this, &UIGridReposition::OnViewingMap}, NotificationType::ViewingMap);
}

void UIGridReposition::OnViewingMap() {
    constexpr float untilMapStands = 0.1f;
    // The grids are looked up when the delay ends, so ones added meanwhile are included.
    const auto arrange = [this] {
        for (Grid* grid : Host().GetAllInChildren<Grid>()) grid->Arrange();
    };
    Start(UIUtils::DelayedActionCoroutine(arrange, untilMapStands));
}

void UpdateGridOnEnable::OnEnable() {
    if (Grid* grid = Host().GetInParents<Grid>()) grid->SetEnabled(true);
}
