// A box that opens a list of texts to choose from.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"
#include "engine/text/Label.h"

class ElementCustomDropdown : public Component {
  public:
    using Shown = std::function<std::string(const std::string& value)>;

    // `shown` turns a value into what the player reads.
    void Init(std::vector<std::string> allValues, std::string value, Shown shown,
              std::function<void(const std::string&)> onChange);

    void onShowDropdown();
    void onCloseDropdown();
    // The closed box keeps its text until the next Init: the change may still fail.
    void OnSelectValue(int index);

    static void Describe(Class<ElementCustomDropdown>& c);

  private:
    void FillRows();

    std::vector<Handle<Object>> rows;  // each with a "text" and a "mark"
    Handle<Object> panel;
    Handle<Label> currentValueText;
    std::vector<std::string> values;
    std::string currentValue;
    Shown show;
    std::function<void(const std::string&)> onValueChange;
};

// One line of the list; -1 is the space around it, which closes it.
class DropdownRow : public Component {
  public:
    int index = 0;

    void OnClick();
    static void Describe(Class<DropdownRow>& c);
};
