// The one way to open a canvas screen: GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_SettingsDialog).
#pragma once

#include "ui/screens/ResourceRef.h"
#include "ui/screens/UIScreenBase.h"

class CanvasLoader;

namespace GUIManager {

// The canvas that hosts the screen, made when it isn't there yet; the screen stays hidden. None where its
// template can't be loaded.
CanvasLoader* GetGUI(const ResourceRef& screenTemplate);

// Opens the screen. One that is open already comes back as it is; for one that the player has just closed comes a new
// one.
UIScreenBase* ShowGUI(const ResourceRef& screenTemplate);

template <class Screen>
Screen* ShowGUI(const ResourceRef& screenTemplate) {
    return dynamic_cast<Screen*>(ShowGUI(screenTemplate));
}

// Destroys the canvas with its screen.
void DisableGUI(const ResourceRef& screenTemplate);

// It has a canvas: shown, waiting on the stack, or closed and kept.
bool IsScreenOpen(const ResourceRef& screenTemplate);

}  // namespace GUIManager
