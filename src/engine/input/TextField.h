// A line of text that the player types. A tap on it opens the keyboard.
#pragma once

#include <functional>
#include <string>

#include "engine/input/TouchArea.h"

class Label;

class TextField : public TouchArea {
  public:
    std::string text;  // in reading order
    std::string hint;  // shown while there is none
    int maxLength = 20;
    bool isProposal = false;  // the first letter typed takes the place of all
    Handle<Label> label;
    std::string onChange;  // a named handler of the objects above, with the text
    std::string onSubmit;
    // Turns the text into what the label shows, where that differs.
    std::function<std::string(const std::string&)> shape;

    void SetText(std::string newText);
    void SetHint(std::string newHint);
    void SetFocused(bool focused);

    void Click() override;
    void OnUpdate() override;
    void OnEnable() override { Show(); }
    void OnDisable() override { SetFocused(false); }
    static void Describe(Class<TextField>& c);

  private:
    void Show();
    void Tell(const std::string& handler);

    bool isFocused = false;
};
