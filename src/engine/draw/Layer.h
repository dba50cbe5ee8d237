// A drawing layer by its name. What lies in a later layer is drawn above all earlier ones.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"

struct FieldContext;

class Layer {
  public:
    Layer() = default;  // the layer of what lies above in the tree
    Layer(std::string_view name);
    Layer(const char* name) : Layer(std::string_view(name)) {}

    const std::string& Name() const;
    bool IsSet() const { return index != 0; }
    int Rank() const;  // a layer that is not in the list lies at the bottom
    friend bool operator==(const Layer&, const Layer&) = default;

    // The game's layers, from the bottom.
    static void SetOrder(const std::vector<std::string_view>& names);

  private:
    int index = 0;
};

bool Read(const Json& json, Layer& value, FieldContext& context);
