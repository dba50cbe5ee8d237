// A decoration elsewhere in the tree that comes and goes with this object.
#include "engine/object/Object.h"

namespace {

class DisplayFX : public Component {
  public:
    void OnEnable() override {
        if (Stars) Stars->SetActive(active);
    }
    void OnDisable() override {
        if (Stars && active) Stars->SetActive(false);
    }
    static void Describe(Class<DisplayFX>& c) {
        c.Field("Stars", &DisplayFX::Stars);
        c.Field("active", &DisplayFX::active);
    }

  private:
    Handle<Object> Stars;
    bool active = false;  // off: the decoration stays hidden
};
REGISTER(DisplayFX);

}  // namespace
