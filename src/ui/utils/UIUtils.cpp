/*
 * Helpers without state of their own: they report problems through dialogs, switch whole groups of
 * widgets, and fade or tint single ones. The tweens they start write straight into the widget's
 * colour, and the id they return lets a caller stop one. FadeCover builds on this to replace a
 * fade that is still running.
 */
#include "ui/utils/UIUtils.h"

#include "core/messages/NotificationCenter.h"
#include "engine/input/TouchArea.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr std::string_view firstMultiplayerLevel = "30";
constexpr float dimmed = 0.5f;

}  // namespace

void UIUtils::ShowServerError(std::string_view error) {
    // The details go to the analytics only; the player's message doesn't contain them.
    Port<AnalyticsPort>::Get().SendEvent("Server error", {{"error", std::string(error)}});
    ModalDialogsManager::Say("serverError");
}

void UIUtils::MultiplayerNotPlayableYet() {
    const std::string text = Format(Localization::Get("multiplayer.locked.text"), {firstMultiplayerLevel});
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "multiplayer.menuButton", .textKey = text});
}

void UIUtils::EnableWidgets(Object& widgetContainer, bool isEnabled) {
    EnableWidgetColliders(widgetContainer, isEnabled);
    // Sets the alpha outright: after enabling, each widget found is at 1, whatever it had before
    // it was dimmed.
    SetWidgetsAlpha(widgetContainer, isEnabled ? 1 : dimmed);
}

void UIUtils::EnableWidgetColliders(Object& widgetContainer, bool isEnabled) {
    for (TouchArea* area : widgetContainer.GetAllInChildren<TouchArea>()) area->SetEnabled(isEnabled);
}

void UIUtils::SetWidgetsAlpha(Object& widgetContainer, float newAlpha) {
    for (Drawable* widget : widgetContainer.GetAllInChildren<Drawable>()) widget->color.a = newAlpha;
}

// The function is taken by value, so the coroutine keeps its own copy while it waits. It must not
// be empty, as it is called unchecked.
Routine UIUtils::DelayedActionCoroutine(std::function<void()> onComplete, float delay) {
    co_await Seconds(delay);
    onComplete();
}

int UIUtils::FadeTo(Drawable& widget, float newAlpha, float time, ValueOptions options) {
    // No tween starts here: the alpha stays as it is, and the OnComplete in the options isn't
    // called.
    if (!widget.Host().IsActive()) return 0;
    return MyTween::ValueTo(
        widget, widget.color.a, newAlpha, time, [&widget](float alpha) { widget.color.a = alpha; }, std::move(options));
}

int UIUtils::ColorTo(Drawable& widget, Color newColor, float time, ValueOptions options) {
    if (!widget.Host().IsActive()) return 0;
    // A copy, because the tween overwrites the widget's colour at each step and has to blend from
    // a fixed start.
    const Color start = widget.color;
    return MyTween::ValueTo(
        widget, 0, 1, time, [&widget, start, newColor](float t) { widget.color = Lerp(start, newColor, t); },
        std::move(options));
}

int UIUtils::FadeCover(Object& covering, Drawable& sheet, float newAlpha, float time, int runningFade,
                       bool useRealTime) {
    // Two fades would both write the sheet's alpha. The new one starts from the alpha reached so
    // far, so nothing jumps.
    if (runningFade != 0) MyTween::StopAnimation(sheet, runningFade);
    // Keeps a reference to the covering object, which therefore has to outlive the fade.
    const auto complete = [&covering, newAlpha] {
        if (newAlpha == 0) covering.SetActive(false);
    };
    return FadeTo(sheet, newAlpha, time, {.OnComplete = complete, .useRealTime = useRealTime});
}
