// The signs at one edge of the map. Where more are on than fit beside the path, the urgent ones stay outside and the
// rest waits in a paper tile; a tap on it unfolds them all.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "map/menu/FeatureButton.h"

class ExpandFeaturesButton : public Component {
  public:
    struct Element {
        std::string_view feature;
        Handle<FeatureButton> button;
        Image picture = {};
        bool isToCollect = false;
        bool isEnding = false;  // within a day
    };

    Object& Place() const { return *elements; }  // of the signs
    void Show(std::vector<Element> current);
    void ComeIn();  // one after the other, the tile last
    void MoveOne(int turn);

    void OnClick();
    void Fold();

    void OnCreate() override;
    void OnDisable() override;
    static void Describe(Class<ExpandFeaturesButton>& c);

  private:
    void Arrange();
    void ArrangeFolded();
    void ArrangeExpanded();
    void ShowHeld(std::span<const Element> inside);
    std::size_t Room() const;
    float Inwards() const;
    void Slide(float from, float to, std::function<void()> arrived = {});
    std::string KnownKey() const;
    void RememberAll() const;

    std::vector<Element> signs;  // the urgent ones first
    Handle<Object> drawer;       // all of it, to slide in from the edge
    Handle<Object> elements;
    Handle<Object> dismisser;  // a touch beside the panel closes it
    Handle<Sprite> panel;
    Handle<Object> foot;  // folds it again
    Handle<Object> tile;
    std::vector<Handle<Sprite>> held;
    Handle<Object> news;
    bool _isExpanded = false;
    bool isFolding = false;
};
