// A text on a picture that is as wide as the text needs, if need be with a small picture beside it.
#pragma once

#include <string_view>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class LabelWithScalingBackground : public Component {
  public:
    float margin = 40;  // on each side

    void SetText(std::string_view s, const Image& unit = {});
    static void Describe(Class<LabelWithScalingBackground>& c);

  private:
    Handle<Label> _label;
    Handle<Sprite> _background;
    Handle<Sprite> icon;
};
