// The tools in groups, each a button. What a tool opens lies over this screen, which comes back after it.
#pragma once

#include <vector>

#include "devtools/DevTools.h"
#include "engine/input/ScrollView.h"
#include "engine/input/TextField.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class UICheatScreen : public UIScreenBase {
  public:
    void ShowData() override;
    void OnUpdate() override;
    static void Describe(Class<UICheatScreen>& c);

  private:
    void ShowGroups();
    void Select(std::size_t newGroup);
    void ShowTools();
    void Use(const DevTool& tool);

    void OnNumberMsg(const std::string& text);
    void OnPlayerMsg(const std::string& text);

    Handle<Object> groupsAnchor;
    Handle<ScrollView> list;
    Handle<Object> rows;
    Handle<TextField> number;
    Handle<TextField> player;
    Handle<Label> said;
    std::vector<DevTool> tools;

    static inline std::size_t group = 0;  // stays for the whole run
};
