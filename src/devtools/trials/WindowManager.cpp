/*
 * Makes older dialogs from their templates and keeps them for the next time. GetUI looks up the
 * handle or fills it, and Show works on what it returns. A dialog that turns out to be a
 * UIScreenBase goes its own way: it is opened and closed by its own methods and leaves the map
 * when its closing is complete. The others are shown and hidden through ScreenBase.
 */
#include "devtools/trials/WindowManager.h"

#include <map>

#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "ui/screens/Dialog.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/UIScreenBase.h"

REGISTER(WindowManager);

namespace {

// The key is the address of the ResourceRef, not its name or path. A copy of a reference would
// load a second dialog.
std::map<const ResourceRef*, Handle<ScreenBase>> loadedDialogs;

// Many older dialogs are second templates over the newer screens. Those find here what their canvas gives them, and go
// for good when the player closes them.
void HostNewer(const ResourceRef& dialog_id, UIScreenBase& screen) {
    Object* blocker = Template::Make(SRResources::CanvasScreens::GUI_Input_Blocker.path, &screen.Host());
    if (blocker) {
        // First among the children, before the screen's own content.
        blocker->SetSiblingIndex(0);
        blocker->SetActive(true);
    }
    screen.OnHideComplete.Add([&dialog_id, &screen] {
        // Hiding can also be for a while only, and then the screen is kept. The entry is erased
        // before the screen is destroyed, so the next GetUI makes a new one.
        if (!screen.IsClosing()) return;
        loadedDialogs.erase(&dialog_id);
        screen.Destroy();
    });
}

}  // namespace

void WindowManager::Describe(Class<WindowManager>& c) {
    c.Field("enabledLayerParent", &WindowManager::_enabledLayerParent);
}

ScreenBase* WindowManager::GetUI(const ResourceRef& dialog_id) {
    // The lookup adds an empty handle for a new key. If loading fails it stays empty, and the next
    // call tries again.
    Handle<ScreenBase>& dialog = loadedDialogs[&dialog_id];
    const WindowManager* manager = dialog ? nullptr : Instance();
    if (!manager) return dialog.Get();
    Object* made = Template::Make(dialog_id.path, manager->_enabledLayerParent.Get());
    if (!made) return nullptr;
    dialog = made->Get<ScreenBase>();
    if (!dialog) {
        Log::Error("Dialog \"", dialog_id.name, "\" can't be shown: its template holds no screen");
        made->Destroy();
    }
    if (auto* newer = dynamic_cast<UIScreenBase*>(dialog.Get())) HostNewer(dialog_id, *newer);
    return dialog.Get();
}

void WindowManager::Show(const ResourceRef& dialog_id, int layer, const std::function<void()>& onShow) {
    ScreenBase* dialog = GetUI(dialog_id);
    // If it is showing already, neither the depth is changed nor onShow called.
    if (!dialog || dialog->IsShowing()) return;
    const Handle<Object>& parent = Instance()->_enabledLayerParent;
    Panel* panel = layer == -1 || !parent ? nullptr : parent->Get<Panel>();
    if (panel) panel->depth = layer;
    auto* newer = dynamic_cast<UIScreenBase*>(dialog);
    newer ? newer->Open() : dialog->Show();
    if (onShow) onShow();
}

void WindowManager::Hide(const ResourceRef& dialog_id, bool destroyInmediate, bool manual_close) {
    ScreenBase* screen = GetUI(dialog_id);
    if (!screen) return;
    auto* newer = dynamic_cast<UIScreenBase*>(screen);
    // No erasing here: the handler from HostNewer does that once the screen has closed.
    if (newer && manual_close) return destroyInmediate ? newer->CloseScreenAnimation() : newer->ClosedByPlayerMsg();
    Dialog* dialog = manual_close ? screen->Host().Get<Dialog>() : nullptr;
    // Marked before Hide, so that the hiding can already take it into account.
    if (dialog) dialog->MarkClosedByPlayer();
    screen->Hide(destroyInmediate);
    if (destroyInmediate) loadedDialogs.erase(&dialog_id);
}
