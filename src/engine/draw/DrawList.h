// Everything that shows or can be touched, from the bottom to the top. Drawing reads it forwards, touches backwards.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Layer.h"

class Camera;
class Drawable;
class Object;
class Panel;

class DrawList {
  public:
    struct Item {
        std::uint64_t key;    // layer, order, panel depth, widget depth
        std::uint32_t place;  // in the tree
        Drawable* drawable;
        Panel* panel;
        bool takesTouches;
        bool isVeil;
    };

    // As the world stands now. Valid until the tree changes.
    static const std::vector<Item>& Items();
    static Layer LayerOf(const Item& item);

  private:
    static void Collect(Object& object, Panel* panel);
    static void CollectComponents(Object& object, Panel*& panel);
};
