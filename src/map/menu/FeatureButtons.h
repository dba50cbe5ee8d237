// The features that have something to show, one below the other at both edges of the map. A feature that is off leaves
// no gap.
#pragma once

#include <map>
#include <string_view>

#include "map/menu/ExpandFeaturesButton.h"

class FeatureButtons : public Component {
  public:
    void OnEnable() override;
    static void Describe(Class<FeatureButtons>& c);

  private:
    Routine KeepShowing();
    void ShowAll();
    FeatureButton* ButtonOf(const Feature& feature, Object& column);

    Handle<ExpandFeaturesButton> fills;  // columns, hung at their upper end
    Handle<ExpandFeaturesButton> ends;
    std::map<std::string_view, Handle<FeatureButton>> buttons;
};
