// Passes a tap on its object on to another one.
#include "engine/object/Object.h"

namespace {

class ClickForwarder : public Component {
  public:
    void OnClick() {
        if (target) target->Send("OnClick");
    }
    static void Describe(Class<ClickForwarder>& c) {
        c.Field("target", &ClickForwarder::target);
        c.Handler("OnClick", &ClickForwarder::OnClick);
    }

  private:
    Handle<Object> target;
};
REGISTER(ClickForwarder);

}  // namespace
