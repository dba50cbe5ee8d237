// A button that unfolds a set of others. They are folded up whenever the button itself comes or goes.
#pragma once

#include <vector>

#include "ui/screens/UITransitions.h"

class ExpandFeaturesButton : public Component {
  public:
    std::vector<Handle<UITransitions>> elements;
    std::vector<Handle<UITransitions>> doNotShowWhenPaused;

    void OnClick();

    void OnStart() override;
    void OnEnable() override { _isExpanded = false; }
    static void Describe(Class<ExpandFeaturesButton>& c);

  private:
    void FoldAtOnce();

    bool _isExpanded = false;
};
