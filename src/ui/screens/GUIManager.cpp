/*
 * Builds canvas screens from templates and keeps one canvas per ResourceRef, found by the address
 * of the reference. ShowGUI gets the canvas through GetGUI, which builds it if needed, and then
 * opens the screen; DisableGUI destroys it and forgets the entry. An entry may hold an empty
 * handle after a failed build or a destroyed canvas, so the lookups test the handle too.
 */
#include "ui/screens/GUIManager.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/SRResources.h"

namespace {

std::map<const ResourceRef*, Handle<CanvasLoader>> loadedScreens;

Object* MakeTemplate(const ResourceRef& resource, Object* parent = nullptr) {
    Object* made = Template::Make(resource.path, parent);
    if (made) made->SetName(std::string(resource.name));
    return made;
}

CanvasLoader* Build(const ResourceRef& screenTemplate) {
    Object* canvas = MakeTemplate(SRResources::CanvasScreens::GUI_Generic_Canvas);
    CanvasLoader* loader = canvas ? canvas->Get<CanvasLoader>() : nullptr;
    Object* made = loader ? MakeTemplate(screenTemplate) : nullptr;
    UIScreenBase* screen = made ? made->Get<UIScreenBase>() : nullptr;
    // Any failed step above ends here with the later pointers null. Whatever was made by then is
    // destroyed, so no half-built canvas stays behind.
    if (!screen) {
        Log::Error("Screen \"", screenTemplate.name, "\" can't be shown: its template holds no screen");
        if (made) made->Destroy();
        if (canvas) canvas->Destroy();
        return nullptr;
    }
    canvas->SetName("GUI_Canvas_" + std::string(screenTemplate.name));
    canvas->Persist();
    screen->originTemplate = &screenTemplate;
    // Comes before SetScreenCanvasData, which copies the layer and order of the screen to the
    // panel.
    screen->SetSortingLayer();
    loader->SetScreenCanvasData(*screen);
    if (Object* blocker = MakeTemplate(SRResources::CanvasScreens::GUI_Input_Blocker, made)) {
        // The first among the children of the screen. A blocker that can't be made doesn't stop
        // the screen.
        blocker->SetSiblingIndex(0);
        blocker->SetActive(true);
    }
    // Switched on last, when screen, layer and blocker are in their places.
    canvas->SetActive(true);
    return loader;
}

}  // namespace

CanvasLoader* GUIManager::GetGUI(const ResourceRef& screenTemplate) {
    // The reference stays valid while Build runs, since a std::map doesn't move its entries. After
    // a failure the empty handle remains, and the next call tries again.
    Handle<CanvasLoader>& loaded = loadedScreens[&screenTemplate];
    if (!loaded) loaded = Build(screenTemplate);
    return loaded.Get();
}

UIScreenBase* GUIManager::ShowGUI(const ResourceRef& screenTemplate) {
    CanvasLoader* loader = GetGUI(screenTemplate);
    UIScreenBase* screen = loader ? loader->Screen() : nullptr;
    if (screen && screen->IsClosing()) {
        // Erases the entry, so the second call builds a new screen instead of meeting the closing
        // one again.
        DisableGUI(screenTemplate);
        return ShowGUI(screenTemplate);
    }
    // One that is on its way out is opened again, while one that is open and stays is left alone.
    if (screen && (!screen->IsOpen() || screen->IsHiding())) screen->Open();
    return screen;
}

void GUIManager::DisableGUI(const ResourceRef& screenTemplate) {
    const auto loaded = loadedScreens.find(&screenTemplate);
    if (loaded == loadedScreens.end()) return;
    if (loaded->second) loaded->second->Destroy();
    loadedScreens.erase(loaded);
}

bool GUIManager::IsScreenOpen(const ResourceRef& screenTemplate) {
    const auto loaded = loadedScreens.find(&screenTemplate);
    return loaded != loadedScreens.end() && loaded->second;
}
