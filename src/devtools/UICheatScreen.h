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
    void BeginToFind() { wanted->SetFocused(true); }
    // Folded up, it lets the player's touches through to the game.
    void LockUnlockRaycasts();

    void ShowData() override;
    void OnUpdate() override;
    static void Describe(Class<UICheatScreen>& c);

  private:
    void ShowGroups();
    void Select(std::size_t newGroup);
    std::vector<DevTool> WantedTools() const;
    void ShowTools();
    void ShowPage();
    void AddHeading(const DevTool& heading, float top);
    void AddTool(const DevTool& tool, Vec2 place);
    void Use(const DevTool& tool);
    void ScrollWithWheel();

    void OnWantedMsg(const std::string&);
    void OnFoundMsg(const std::string& words);
    void OnNumberMsg(const std::string& text);
    void OnTextMsg(const std::string& text);
    void OnLogMsg();

    Handle<Object> groupsAnchor;
    Handle<ScrollView> list;
    Handle<Object> rows;
    Handle<Object> page;  // of a group that has no tools
    Handle<TextField> wanted;
    Handle<TextField> number;
    Handle<TextField> text;
    Handle<Label> said;
    std::vector<Handle<Object>> unfolded;
    Handle<Object> folded;
    std::vector<std::string> shownNames;

    static inline std::size_t group = 0;  // stays for the whole run
};
