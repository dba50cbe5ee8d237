// Switches off the texts of a list that lie wholly outside of its panel.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"

class Label;

class ScrollViewTextHider : public Component {
  public:
    void OnEnable() override { isCollected = false; }
    void OnLateUpdate() override;

  private:
    void Collect();
    void Check();
    float Scrolled() const;

    Handle<ScrollView> scrollView;
    std::vector<Handle<Label>> textMeshes;
    float yCache = 0;
    unsigned seenVersion = 0;
    bool isCollected = false;
};
