#include "devtools/UICheatScreen.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "devtools/CheatsManager.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/object/Template.h"
#include "play/launch/LevelLauncher.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/StringExtension.h"

static const Registered<UICheatScreen> registered("UICheatScreen");

namespace {

constexpr int groupsInRow = 4, toolsInRow = 3;
constexpr Vec2 groupStep{236, 98}, toolStep{312, 132};

// Row by row, around the middle of the anchor.
Vec2 PlaceOf(int index, int inRow, Vec2 step) {
    const float column = static_cast<float>(index % inRow) - static_cast<float>(inRow - 1) / 2;
    return {column * step.x, (-static_cast<float>(index / inRow) - 0.5f) * step.y};
}

// "placeGemPowerUp" has room on two lines.
std::string InWords(std::string_view name) {
    std::string words;
    for (const char letter : name) {
        const bool isNewWord = letter >= 'A' && letter <= 'Z' && !words.empty() && words.back() != ' ';
        words += isNewWord ? Text(' ', letter) : std::string(1, letter);
    }
    return words;
}

void Clear(const Object& parent) {
    const std::vector<Object*> old(parent.Children().begin(), parent.Children().end());
    for (Object* child : old) child->Destroy();
}

bool IsHere(const DevToolGroup& group) {
    using enum DevToolGroup::Place;
    const LevelLauncher* launcher = LevelLauncher::Find();
    const bool isInLevel = launcher && launcher->IsPlayingALevel();
    return group.place == Anywhere || (group.place == Level) == isInLevel;
}

}  // namespace

void UICheatScreen::Describe(Class<UICheatScreen>& c) {
    c.Include<UIScreenBase>();
    c.Field("groupsAnchor", &UICheatScreen::groupsAnchor);
    c.Field("list", &UICheatScreen::list);
    c.Field("rows", &UICheatScreen::rows);
    c.Field("number", &UICheatScreen::number);
    c.Field("player", &UICheatScreen::player);
    c.Field("said", &UICheatScreen::said);
    c.Handler("OnNumberMsg", &UICheatScreen::OnNumberMsg);
    c.Handler("OnPlayerMsg", &UICheatScreen::OnPlayerMsg);
}

void UICheatScreen::ShowData() {
    number->SetText(CheatsManager::Instance()->number);
    player->SetText(CheatsManager::Instance()->player);
    if (!IsHere(DevTools::groups[group])) group = 0;
    ShowGroups();
    ShowTools();
}

void UICheatScreen::OnUpdate() {
    std::string text;
    for (const std::string& line : CheatsManager::Instance()->Said()) text += (text.empty() ? "" : "\n") + line;
    said->SetText(StringExtension::ArabicFix(text));
    if (player->text != CheatsManager::Instance()->player) player->SetText(CheatsManager::Instance()->player);
}

void UICheatScreen::OnNumberMsg(const std::string& text) { CheatsManager::Instance()->number = text; }
void UICheatScreen::OnPlayerMsg(const std::string& text) { CheatsManager::Instance()->player = text; }

void UICheatScreen::ShowGroups() {
    Clear(*groupsAnchor);
    int place = 0;
    for (std::size_t i = 0; i < DevTools::groups.size(); ++i) {
        if (!IsHere(DevTools::groups[i])) continue;
        Object* tab = Template::Make("devtools/Group", groupsAnchor.Get());
        if (!tab) return;
        tab->SetName(std::string(DevTools::groups[i].name));
        tab->SetPosition(PlaceOf(place++, groupsInRow, groupStep));
        tab->Get<Sprite>()->image = i == group ? "buttonAction" : "buttonPaper";
        tab->GetInChildren<Label>(Search::All)->SetText(DevTools::groups[i].name);
        tab->Get<Button>()->clicked = [this, i] { Select(i); };
        tab->SetActive(true);
    }
}

void UICheatScreen::Select(std::size_t newGroup) {
    group = newGroup;
    ShowGroups();
    ShowTools();
}

void UICheatScreen::ShowTools() {
    Clear(*rows);
    list->SetProgress(0);
    tools = DevTools::groups[group].tools();
    int place = 0;
    for (const DevTool& tool : tools) {
        Object* row = Template::Make("devtools/Tool", rows.Get());
        if (!row) return;
        row->SetName(tool.name);
        row->SetPosition(PlaceOf(place++, toolsInRow, toolStep));
        Sprite& picture = *row->FindChild("picture")->Get<Sprite>();
        if (!tool.picture.IsPlain()) picture.ShowWithin(tool.picture, 84);
        picture.Host().SetActive(!tool.picture.IsPlain());
        auto* label = row->FindChild("label")->Get<Label>();
        label->SetText(InWords(tool.name));
        if (tool.picture.IsPlain()) {
            label->Host().SetPosition({0, 4});
            label->box.x = 270;
            label->align = TextAlign::Center;
        }
        if (!tool.destroys.empty()) label->color = Color::FromHex(0xc8324a);
        row->Get<Button>()->clicked = [this, tool] { Use(tool); };
        row->SetActive(true);
    }
    const float height = static_cast<float>((place + toolsInRow - 1) / toolsInRow) * toolStep.y;
    list->reach = {0, std::max(0.0f, height - list->Host().Get<Panel>()->clipSize.y)};
}

void UICheatScreen::Use(const DevTool& tool) {
    if (tool.destroys.empty()) return tool.run();
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = tool.name,
                                             .textKey = tool.destroys,
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk = tool.run,
                                             .isOkToLeave = true});
}
