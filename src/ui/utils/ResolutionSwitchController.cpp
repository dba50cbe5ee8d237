/*
 * Loads the pictures of the class HD when the game begins, and tells the player when the disk is
 * too full for those of SHD. The choice between the classes is one static flag, so the static
 * questions need no instance, while loading atlases needs the instance's list of names.
 */
#include "ui/utils/ResolutionSwitchController.h"

#include "core/downloads/SHDLoader.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/draw/Atlas.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/Localization.h"

REGISTER(ResolutionSwitchController);

void ResolutionSwitchController::Describe(Class<ResolutionSwitchController>& c) {
    c.Field("referenceAtlases", &ResolutionSwitchController::referenceAtlases);
}

void ResolutionSwitchController::OnBegin() {
    const Vec2 screen = Window::Size();
    Log::Info("Screen resolution is ", static_cast<int>(screen.x), "x", static_cast<int>(screen.y));
    Log::Info("SYSTEM MEMORI SIZE: ", Device::MemoryInMegabytes());
    SwitchToAtlasWithSuffix("HD", true);
}

// Without the class SHD this is false, and the loader isn't asked.
bool ResolutionSwitchController::isSHDButAtlasesNotReady() { return IsSHD() && !SHDLoader::HasDownloadedAllAtlases(); }

void ResolutionSwitchController::WarnOfFullDisk(std::uint64_t freeBytes) {
    constexpr const char* seenKey = "AlreadySeenLowDiskSpaceForSHDWarning";
    constexpr std::uint64_t megabytes = 150;
    // The shift binds before the comparison: 150 << 20 is 157,286,400 bytes, and exactly that much
    // free space is enough.
    if (!isSHDButAtlasesNotReady() || freeBytes >= megabytes << 20 || QXPrefs::GetInt(seenKey) != 0) return;
    // Noted and saved before the dialog is posted, so that later calls stay silent.
    QXPrefs::SetInt(seenKey, 1);
    QXPrefs::Save();
    const std::string text = Format(Localization::Get("notEnoughDiskSpaceForSHD.text"), {Text(megabytes)});
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "notEnoughDiskSpaceForSHD.title", .textKey = text});
}

void ResolutionSwitchController::SwitchToAtlasWithSuffix(std::string_view suffix, bool forceChange) {
    if (!forceChange) return;
    // A missing variant is logged there, and the pictures stay.
    for (const std::string& name : referenceAtlases) Atlas::Load(Atlas::defaultFolder, name + std::string(suffix));
}
