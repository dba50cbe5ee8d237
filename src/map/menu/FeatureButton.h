// The one button with which a feature shows itself on the map: a picture on a disc, and below it a count, the time left
// or the way to its goal.
#pragma once

#include "engine/input/Button.h"
#include "engine/text/Label.h"
#include "play/launch/Feature.h"
#include "ui/text/LabelWithScalingBackground.h"
#include "ui/widgets/ProgressBar.h"

class FeatureButton : public Component {
  public:
    void Show(const Feature& feature, const MapSign& sign);
    void Hop();

    static void Describe(Class<FeatureButton>& c);

  private:
    void ShowBadge(const MapSign& sign);
    void ShowText(const std::string& text, const Image& unit, bool isOnBar);

    Handle<Sprite> picture;
    Handle<Object> halo;  // "collect me"
    Handle<LabelWithScalingBackground> pill;
    Handle<Object> bar;
    Handle<ProgressBar> fill;
    Handle<Label> progress;
    Handle<Sprite> badge;
    Handle<Label> badgeText;
    std::string shown;
};
