// A short note near the lower edge that goes by itself.
#pragma once

#include <string_view>

#include "ui/screens/UITransitions.h"
#include "ui/text/LabelWithScalingBackground.h"

class Toast : public Component {
  public:
    static void Show(std::string_view text);  // ready for display
    static void Describe(Class<Toast>& c);

  private:
    Routine Run();

    Handle<LabelWithScalingBackground> note;
    Handle<UITransitions> transitions;
};
