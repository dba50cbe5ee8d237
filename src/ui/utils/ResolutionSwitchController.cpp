#include "ui/utils/ResolutionSwitchController.h"

#include "engine/draw/Atlas.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"

static const Registered<ResolutionSwitchController> registered("ResolutionSwitchController");

void ResolutionSwitchController::Describe(Class<ResolutionSwitchController>& c) {
    c.Field("referenceAtlases", &ResolutionSwitchController::referenceAtlases);
}

void ResolutionSwitchController::OnBegin() {
    const Vec2 screen = Window::Size();
    Log::Info("Screen resolution is ", static_cast<int>(screen.x), "x", static_cast<int>(screen.y));
    Log::Info("SYSTEM MEMORI SIZE: ", Device::MemoryInMegabytes());
    SwitchToAtlasWithSuffix("HD", true);
}

void ResolutionSwitchController::SwitchToAtlasWithSuffix(std::string_view suffix, bool forceChange) {
    if (!forceChange) return;
    // A missing variant is logged there, and the pictures stay.
    for (const std::string& name : referenceAtlases) Atlas::Load(Atlas::defaultFolder, name + std::string(suffix));
}
