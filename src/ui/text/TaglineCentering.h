// Gives the line under the game's title the place and the size that suit each language.
#pragma once

#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"

struct TaglineCenteringOffset {
    std::string language;
    int offsetX = 0;
    int fontSize = 39;
};
void DescribeRecord(auto& r, TaglineCenteringOffset& o) {
    r("language", o.language);
    r("offsetX", o.offsetX);
    r("fontSize", o.fontSize);
}

class Label;

class TaglineCentering : public Component {
  public:
    std::vector<TaglineCenteringOffset> offsets;  // a language without one keeps what stands

    void OnLocalize();

    void OnCreate() override;
    void OnEnable() override { OnLocalize(); }
    static void Describe(Class<TaglineCentering>& c);

  private:
    std::vector<Handle<Label>> _labels;
};
