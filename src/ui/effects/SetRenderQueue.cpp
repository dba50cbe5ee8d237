// Draws what a shared template brings, particles above all, at a chosen place among the widgets.
#include "engine/draw/Drawable.h"
#include "engine/draw/Panel.h"

namespace {

constexpr int queueOfWidgets = 3000;

class SetRenderQueue : public Component {
  public:
    void OnStart() override {
        auto* drawable = Host().Get<Drawable>();
        if (!drawable) return;
        drawable->depth = renderQueue - queueOfWidgets;
        const auto* panel = Host().GetInParents<Panel>();
        if (sortOrder == 0 || !panel) return;
        if (!drawable->layer.IsSet()) drawable->layer = panel->EffectiveLayer();
        drawable->order = sortOrder;
    }

    static void Describe(Class<SetRenderQueue>& c) {
        c.Field("renderQueue", &SetRenderQueue::renderQueue);
        c.Field("sortOrder", &SetRenderQueue::sortOrder);
    }

  private:
    int renderQueue = queueOfWidgets;
    int sortOrder = 0;  // counts before the queue
};
REGISTER(SetRenderQueue);

}  // namespace
