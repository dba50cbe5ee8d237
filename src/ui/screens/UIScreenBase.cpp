/*
 * Opens a screen by switching it on, starting its transitions and then filling it with data.
 * Closing goes through the protocol, and once the hide is complete the canvas is disabled by its
 * template. The protocol also hears when the screen is enabled, disabled or starts to hide.
 */
#include "ui/screens/UIScreenBase.h"

#include <utility>

#include "core/App.h"
#include "engine/base/Log.h"
#include "ui/screens/GUIManager.h"

void UIScreenBase::Describe(Class<UIScreenBase>& c) {
    c.Field("sortingLayer", &UIScreenBase::sortingLayerEnum);
    c.Field("orderInLayer", &UIScreenBase::orderInLayer);
    c.Field("canvasScaleWidth", &UIScreenBase::canvasScaleWidth);
    c.Field("canvasScaleHeight", &UIScreenBase::canvasScaleHeight);
    c.Field("needsInfoBar", &UIScreenBase::needsInfoBar);
    c.Handler("CloseScreen", &UIScreenBase::CloseScreen);
    c.Handler("ClosedByPlayerMsg", &UIScreenBase::ClosedByPlayerMsg);
}

void UIScreenBase::SetSortingLayer() {
    const auto index = static_cast<std::size_t>(sortingLayerEnum);
    // The enum's values index all, not drawingOrder: GUI_Screens_Popups is 8 and gives
    // GUI_Popups_Screen, where drawingOrder has GUI_Loading. An index out of range leaves the
    // layer as it was.
    if (index < SRSortingLayers::all.size()) sortingLayer = SRSortingLayers::all[index];
}

void UIScreenBase::Open() {
    AnimationIn();
    ShowData();
}

void UIScreenBase::AnimationIn() {
    Host().SetActive(true);
    Show();
}

void UIScreenBase::CloseScreenAnimation() {
    // A second call while closing would add the callback below twice.
    if (std::exchange(isClosing, true)) return;
    // By then another may have been made from the same template.
    OnHideComplete.AddOnce([self = Handle<UIScreenBase>(this)] {
        if (!self) return;
        self->isClosing = false;
        if (self->originTemplate) GUIManager::DisableGUI(*self->originTemplate);
    });
    ClosedByPlayerMsg();
}

void UIScreenBase::ClosedByPlayerMsg() {
    protocol.CloseByPlayer();
    if (onDialogClosed) onDialogClosed();
}

void UIScreenBase::OnCreate() {
    OnHideStarting.Add([this](bool destroyImmediately) { protocol.OnHideStarting(destroyImmediately); });
    // isHiding is already false here, so OnDisable does not complete the hide; the protocol just
    // leaves and enters anew.
    OnTurnedAround.Add([this] {
        OnDisable();
        OnEnable();
    });
}

void UIScreenBase::OnEnable() {
    Log::Info("ON ENABLE: ", Host().Name());
    protocol.OnEnable(*this, needsInfoBar);
}

void UIScreenBase::OnDisable() {
    Log::Info("ON DISABLE: ", Host().Name());
    ScreenBase::OnDisable();
    protocol.OnDisable(needsInfoBar);
}
