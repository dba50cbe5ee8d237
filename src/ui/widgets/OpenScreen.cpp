/*
 * Looks up a screen by its name when the message arrives and has GUIManager show it.
 */
#include "ui/widgets/OpenScreen.h"

#include "engine/base/Log.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(OpenScreenOnClick);

void OpenScreenOnClick::Describe(Class<OpenScreenOnClick>& c) {
    c.Field("screen", &OpenScreenOnClick::screen);
    c.Handler("OnOpenScreenMsg", &OpenScreenOnClick::OnOpenScreenMsg);
}

void OpenScreenOnClick::OnOpenScreenMsg() {
    if (const ResourceRef* resource = ResourceRef::Find(screen)) {
        GUIManager::ShowGUI(*resource);
    } else {
        // The name is plain text, so a misspelt one comes to light only here, at the click.
        Log::Error("There is no screen \"", screen, "\" in ui/screens/SRResources.h");
    }
}
