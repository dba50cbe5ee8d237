// The game's name as a drawing, one for each language: the picture "logo" and the language's name. The elements that
// take the place of its dots hop onto it one after the other.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

struct DrawnName {
    std::string language;
    float tilt = 0;  // degrees
    float scale = 1;
    std::vector<Vec2> elements;  // where they sit on the letters
};
void DescribeRecord(auto& r, DrawnName& name) {
    r("language", name.language);
    r("tilt", name.tilt);
    r("scale", name.scale);
    r("elements", name.elements);
}

class GameName : public Component {
  public:
    std::vector<DrawnName> names;
    std::vector<Handle<Object>> elements;
    bool isArriving = false;  // otherwise the elements sit there already

    void OnLocalize();

    void OnEnable() override;
    static void Describe(Class<GameName>& c);

  private:
    Routine HopOn(Handle<Object> element, float wait);
};
