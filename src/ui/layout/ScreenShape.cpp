#include "ui/layout/ScreenShape.h"

#include <algorithm>
#include <cmath>

#include "core/App.h"
#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/utils/DeviceOrientationChecker.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/UiFrame.h"
#include "engine/platform/Window.h"

namespace {

const Registered<ScaleModifier> scaleModifier("ScaleModifier");
const Registered<ScaleToFitScreen> scaleToFitScreen("ScaleToFitScreen");
const Registered<ScaleToFitScreenWidth> scaleToFitScreenWidth("ScaleToFitScreenWidth");
const Registered<ScaleToFitScreenHeight> scaleToFitScreenHeight("ScaleToFitScreenHeight");
const Registered<ScaleToFitCustomWidth> scaleToFitCustomWidth("ScaleToFitCustomWidth");
const Registered<FixCloseButtonPositionToTopRight> closeButton("FixCloseButtonPositionToTopRight");
const Registered<SuperWideUiRootFixer> rootFixer("SuperWideUiRootFixer");
const Registered<ChangeUIRootHeightAccordingToOrientation> rootHeight("ChangeUIRootHeightAccordingToOrientation");
const Registered<EnableOnlyForSpecificOrientation> specificOrientation("EnableOnlyForSpecificOrientation");
const Registered<ScreenSizeMonitor> screenSizeMonitor("ScreenSizeMonitor");

constexpr float tablet = 0.75f;
constexpr float phone = 0.5625f;
constexpr float frameHeight = 1024;

float Aspect(Vec2 screen) { return screen.x / screen.y; }

}  // namespace

void ScaleModifier::Describe(Class<ScaleModifier>& c) { c.Field("scale", &ScaleModifier::scale); }

void ScaleModifier::OnCreate() {
    const bool isTablet = std::abs(Aspect(Window::Size()) - tablet) < 1e-5f;
    if (!isTablet) Host().SetScale(scale);
}

void ScaleToFitScreen::Describe(Class<ScaleToFitScreen>& c) {
    c.Field("useAlternateMethod", &ScaleToFitScreen::useAlternateMethod);
}

float ScaleToFitScreen::ScaleFor(Vec2 screen, bool useAlternateMethod) {
    const float usual = GameConstants::IsSuperWide(screen) && !useAlternateMethod ? phone : tablet;
    return std::max(Aspect(screen) / usual, usual / Aspect(screen));
}

void ScaleToFitScreen::OnUpdate() { Host().SetScale(ScaleFor(Window::Size(), useAlternateMethod)); }

void ScaleToFitScreenWidth::Describe(Class<ScaleToFitScreenWidth>& c) {
    c.Field("useAlternateMethod", &ScaleToFitScreenWidth::useAlternateMethod);
}

float ScaleToFitScreenWidth::ScaleFor(Vec2 screen, bool useAlternateMethod) {
    constexpr float roundedSides = 80;
    const bool isNarrow = GameConstants::IsSuperWide(screen) && !useAlternateMethod;
    return isNarrow ? (screen.x - roundedSides) / screen.y / phone : Aspect(screen) / tablet;
}

void ScaleToFitScreenWidth::OnUpdate() { Host().SetScale(ScaleFor(Window::Size(), useAlternateMethod)); }

void ScaleToFitScreenHeight::Describe(Class<ScaleToFitScreenHeight>& c) {
    c.Field("root", &ScaleToFitScreenHeight::root);
}

void ScaleToFitScreenHeight::OnStart() {
    if (root && GameConstants::IsSuperWide(Window::Size())) Host().SetScale(root->Size().y / frameHeight);
}

void ScaleToFitCustomWidth::Describe(Class<ScaleToFitCustomWidth>& c) {
    c.Field("maxWidth", &ScaleToFitCustomWidth::maxWidth);
    c.Field("adjustScaling", &ScaleToFitCustomWidth::adjustScaling);
}

void ScaleToFitCustomWidth::OnStart() {
    NotificationCenter::AddListener({this, &ScaleToFitCustomWidth::OnWordMatchAnimationComplete},
                                    NotificationType::WordMatchAnimationComplete);
}

float ScaleToFitCustomWidth::Width() const {
    Rect area;
    if (!FindWorldBounds(Host(), area)) return 0;
    const Object* parent = Host().Parent();
    return area.Size().x / (parent ? std::abs(parent->WorldTransform().a) : 1);
}

void ScaleToFitCustomWidth::OnLateUpdate() {
    constexpr float step = 0.9f;
    if (!adjustScaling || Host().Children().empty()) {
        adjustScaling = false;
        if (Host().Scale() != Vec2{1, 1}) Host().SetScale(1);
    } else if (Width() > maxWidth) {
        Host().SetScale(Host().Scale() * step);
    }
}

void FixCloseButtonPositionToTopRight::Describe(Class<FixCloseButtonPositionToTopRight>& c) {
    c.Field("offsetX", &FixCloseButtonPositionToTopRight::offsetX);
}

void FixCloseButtonPositionToTopRight::OnUpdate() {
    const float halfWidth = Aspect(Window::Size()) * frameHeight / 2;
    Host().SetPosition({halfWidth - offsetX, Host().Position().y});
}

void SuperWideUiRootFixer::OnCreate() {
    UiFrame* root = Host().Get<UiFrame>();
    if (root && GameConstants::IsSuperWide(Window::Size())) root->reference = {fittedWidth, 0};
}

void ChangeUIRootHeightAccordingToOrientation::OnEnable() {
    NotificationCenter::AddListener({this, &ChangeUIRootHeightAccordingToOrientation::OnOrientationChanged},
                                    NotificationType::OrientationChanged);
}

void ChangeUIRootHeightAccordingToOrientation::OnDisable() {
    if (!App::isQuitting) NotificationCenter::RemoveReceiver(this);
}

void ChangeUIRootHeightAccordingToOrientation::OnOrientationChanged() {
    const float lying = std::trunc(frameHeight / Aspect(Window::Size()));
    if (UiFrame* root = Host().Get<UiFrame>()) {
        root->reference.y = DeviceOrientationChecker::IsPortrait ? frameHeight : lying;
    }
}

void EnableOnlyForSpecificOrientation::Describe(Class<EnableOnlyForSpecificOrientation>& c) {
    c.Field("isForPortraitOnly", &EnableOnlyForSpecificOrientation::isForPortraitOnly);
}

void EnableOnlyForSpecificOrientation::OnStart() {
    NotificationCenter::AddListener({this, &EnableOnlyForSpecificOrientation::Apply},
                                    NotificationType::OrientationChanged);
    Apply();
}

void EnableOnlyForSpecificOrientation::Apply() {
    Host().SetActive(DeviceOrientationChecker::IsPortrait == isForPortraitOnly);
}

void ScreenSizeMonitor::OnStart() { Record(); }

void ScreenSizeMonitor::OnUpdate() {
    if (Window::Size() != lastSize) Record();
}

void ScreenSizeMonitor::Record() {
    lastSize = Window::Size();
    NotificationCenter::Post(NotificationType::ScreenSizeChanged);
}
