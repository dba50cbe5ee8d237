// Shows the older root dialogs, each made from its template when it is first asked for.
#pragma once

#include <functional>

#include "core/SingleInstance.h"
#include "ui/screens/ResourceRef.h"
#include "ui/screens/ScreenBase.h"

class WindowManager : public SingleInstance<WindowManager> {
  public:
    // None where its template can't be loaded.
    static ScreenBase* GetUI(const ResourceRef& dialog_id);
    template <class T>
    static T* GetUI(const ResourceRef& dialog_id) {
        ScreenBase* dialog = GetUI(dialog_id);
        return dialog ? dialog->Host().Get<T>() : nullptr;
    }

    // `layer` is the depth of the panel that all of them share; -1 leaves it.
    static void Show(const ResourceRef& dialog_id, int layer = -1, const std::function<void()>& onShow = {});
    // `manual_close`: the player did it, and what waits below comes back.
    static void Hide(const ResourceRef& dialog_id, bool destroyInmediate, bool manual_close);

    static void Describe(Class<WindowManager>& c);

  private:
    Handle<Object> _enabledLayerParent;
};
