/*
 * Draws a column of group tabs and, beside it, the tools of the chosen group or of a search across
 * groups. ShowGroups and ShowTools throw away their rows and make them anew from DevTools::groups,
 * so nothing in a row outlives a change. Both read the same two things, the static group and the
 * text in wanted, and that text wins while it isn't empty. OnUpdate polls for tools that have
 * changed by themselves. A tap ends in Use, which asks first if the tool destroys something.
 */
#include "devtools/UICheatScreen.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "devtools/CheatsManager.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "engine/time/Clock.h"
#include "play/launch/LevelLauncher.h"
#include "ports/ModalDialogInfo.h"
#include "ui/screens/SRResources.h"
#include "ui/text/StringExtension.h"

REGISTER(UICheatScreen);

namespace {

// Up to 13 tabs keep their full height, as 13 * 102 = 1326; from 14 on they are squeezed to fit
// 1350.
constexpr float heightOfGroups = 1350, groupHeight = 102, headingHeight = 62;
constexpr Vec2 toolStep{358, 112};

// "placeGemPowerUp" has room on two lines.
std::string InWords(std::string_view name) {
    // A space goes only between a small letter and a capital, so a run of capitals stays whole:
    // "showFPS" becomes "show FPS".
    std::string words;
    for (const char letter : name) {
        const bool isNewWord =
            letter >= 'A' && letter <= 'Z' && !words.empty() && words.back() >= 'a' && words.back() <= 'z';
        words += isNewWord ? Text(' ', letter) : std::string(1, letter);
    }
    return words;
}

// Some pictures are drawn in white, for whoever shows them to colour.
void ShowPicture(Sprite& sprite, const Image& picture, float side) {
    constexpr std::string_view white[] = {"iconCheck", "iconCross",   "iconGear",  "iconHelp",
                                          "iconHome",  "iconInfo",    "iconPause", "iconPencil",
                                          "iconPlay",  "iconRestart", "iconShare", "iconVideo"};
    // The other branch sets the plain colour, so a picture with colours of its own isn't tinted by
    // what the template holds.
    const bool isWhite = std::ranges::find(white, picture.Name()) != std::end(white);
    sprite.ShowWithin(picture, side);
    sprite.color = isWhite ? Color::FromHex(0x8a6fe0) : Color{};
}

// Works from a copy of the list, since destroying a child may change the one being walked.
void Clear(const Object& parent) {
    const std::vector<Object*> old(parent.Children().begin(), parent.Children().end());
    for (Object* child : old) child->Destroy();
}

// Without a launcher only groups for Anywhere remain. With one, Game is always here, Level while a
// level is played, and the place left over while none is: the last comparison is true when both
// sides are true or both false.
bool IsHere(const DevToolGroup& group) {
    using enum DevToolGroup::Place;
    if (group.place == Anywhere) return true;
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher) return false;
    return group.place == Game || (group.place == Level) == launcher->IsPlayingALevel();
}

// The names serve ShowTools and OnUpdate as a cheap mark of what is on show. A tool that changes
// in another way, but keeps its name, isn't noticed.
std::vector<std::string> NamesOf(const std::vector<DevTool>& tools) {
    std::vector<std::string> names;
    for (const DevTool& tool : tools) names.push_back(tool.name);
    return names;
}

}  // namespace

void UICheatScreen::Describe(Class<UICheatScreen>& c) {
    c.Include<UIScreenBase>();
    c.Field("groupsAnchor", &UICheatScreen::groupsAnchor);
    c.Field("list", &UICheatScreen::list);
    c.Field("rows", &UICheatScreen::rows);
    c.Field("page", &UICheatScreen::page);
    c.Field("wanted", &UICheatScreen::wanted);
    c.Field("number", &UICheatScreen::number);
    c.Field("text", &UICheatScreen::text);
    c.Field("said", &UICheatScreen::said);
    c.Field("unfolded", &UICheatScreen::unfolded);
    c.Field("folded", &UICheatScreen::folded);
    c.Handler("OnWantedMsg", &UICheatScreen::OnWantedMsg);
    c.Handler("OnFoundMsg", &UICheatScreen::OnFoundMsg);
    c.Handler("OnNumberMsg", &UICheatScreen::OnNumberMsg);
    c.Handler("OnTextMsg", &UICheatScreen::OnTextMsg);
    c.Handler("OnLogMsg", &UICheatScreen::OnLogMsg);
    c.Handler("LockUnlockRaycasts", &UICheatScreen::LockUnlockRaycasts);
}

void UICheatScreen::ShowData() {
    text->shape = StringExtension::ArabicFix;
    number->SetText(CheatsManager::Instance()->number);
    text->SetText(CheatsManager::Instance()->text);
    // The group is remembered from the last visit and may not belong here: one for a level, say,
    // when no level is played. Then the first that does belong is taken, before anything is drawn
    // from it.
    const auto here = std::ranges::find_if(DevTools::groups, IsHere);
    if (!IsHere(DevTools::groups[group])) group = static_cast<std::size_t>(here - DevTools::groups.begin());
    ShowGroups();
    ShowTools();
}

void UICheatScreen::OnUpdate() {
    std::string lines;
    for (const std::string& line : CheatsManager::Instance()->Said()) lines += (lines.empty() ? "" : "\n") + line;
    said->SetText(StringExtension::ArabicFix(lines));
    // A tool may have changed the text, so the field follows the manager. The number has no such
    // way back.
    if (text->text != CheatsManager::Instance()->text) text->SetText(CheatsManager::Instance()->text);
    // Some say how things stand, and what a tool has begun may take a while.
    constexpr int frames = 20;
    // WantedTools builds the whole list again, so it is asked on one frame in twenty. ShowTools
    // stores the new names, which ends the difference after one rebuild.
    if (Clock::Frame() % frames == 0 && NamesOf(WantedTools()) != shownNames) ShowTools();
    ScrollWithWheel();
}

void UICheatScreen::ScrollWithWheel() {
    constexpr float turn = 120;
    ScrollView* ofPage = page->GetInChildren<ScrollView>();
    // A page with a scroll view of its own takes the wheel before the list does.
    ScrollView& shown = ofPage ? *ofPage : *list;
    // Nothing to scroll means a reach of 0, which must not get to the division below.
    if (Input::Wheel() == 0 || shown.reach.y == 0) return;
    // Progress runs from 0 at the top to 1, so a distance is divided by the reach: with a reach of
    // 600, one step of the wheel moves it by 120 / 600 = 0.2.
    shown.SetProgress(std::clamp(shown.Progress() - Input::Wheel() * turn / shown.reach.y, 0.0f, 1.0f));
}

void UICheatScreen::LockUnlockRaycasts() {
    const bool folds = !folded->IsActive();
    for (const auto& part : unfolded) part->SetActive(!folds);
    const std::string_view blocker = SRResources::CanvasScreens::GUI_Input_Blocker.name;
    // The blocker lies outside the parts in unfolded and has to be switched with them, or it would
    // go on catching touches.
    if (Object* below = Host().FindChild(blocker)) below->SetActive(!folds);
    folded->SetActive(folds);
}

void UICheatScreen::OnWantedMsg(const std::string&) {
    // The tabs are redone too, because none is highlighted while there are words to search for.
    ShowGroups();
    ShowTools();
}
// The Return key uses the first that was found.
void UICheatScreen::OnFoundMsg(const std::string& words) {
    // With no words WantedTools would give the chosen group, and Return in an empty field would
    // run its first tool.
    const std::vector<DevTool> found = words.empty() ? std::vector<DevTool>() : WantedTools();
    // Headings are tools without a run, so they are passed over.
    const auto first = std::ranges::find_if(found, [](const DevTool& tool) { return tool.run != nullptr; });
    if (first != found.end()) Use(*first);
}
void UICheatScreen::OnNumberMsg(const std::string& typed) { CheatsManager::Instance()->number = typed; }
// Stored at once, so that OnUpdate finds both texts alike and leaves the field alone during
// typing.
void UICheatScreen::OnTextMsg(const std::string& typed) { CheatsManager::Instance()->text = typed; }

void UICheatScreen::OnLogMsg() {
    // Found by name, so groups may be reordered as long as this one is still called "Log".
    const auto log = std::ranges::find(DevTools::groups, "Log", &DevToolGroup::name);
    Select(static_cast<std::size_t>(log - DevTools::groups.begin()));
}

// ---- the groups

void UICheatScreen::ShowGroups() {
    Clear(*groupsAnchor);
    const auto count = std::ranges::count_if(DevTools::groups, IsHere);
    // Only the groups that are here share the height: 15 of them get 1350 / 15 = 90 each, and
    // their tabs are scaled by 90 / 102.
    const float height = std::min(groupHeight, heightOfGroups / static_cast<float>(count));
    float top = 0;
    for (std::size_t i = 0; i < DevTools::groups.size(); ++i) {
        const DevToolGroup& shown = DevTools::groups[i];
        if (!IsHere(shown)) continue;
        Object* tab = Template::Make("devtools/Group", groupsAnchor.Get());
        if (!tab) return;
        tab->SetName(std::string(shown.name));
        tab->SetPosition({0, top - height / 2});
        tab->SetScale({1, height / groupHeight});
        top -= height;
        tab->Get<Sprite>()->image = i == group && wanted->text.empty() ? "buttonAction" : "buttonPaper";
        ShowPicture(*tab->FindChild("picture")->Get<Sprite>(), shown.picture, 58);
        tab->FindChild("label")->Get<Label>()->SetText(shown.name);
        // The index counts all groups, also those skipped above, because Select uses it on
        // DevTools::groups.
        tab->Get<Button>()->clicked = [this, i] { Select(i); };
        tab->SetActive(true);
    }
}

void UICheatScreen::Select(std::size_t newGroup) {
    group = newGroup;
    // Emptied before the redraw: words left in the field would outweigh the new group.
    wanted->SetText("");
    ShowGroups();
    ShowTools();
}

// ---- its tools

std::vector<DevTool> UICheatScreen::WantedTools() const {
    const DevToolGroup& shown = DevTools::groups[group];
    // A group may have no tools function at all, only a page.
    if (wanted->text.empty()) return shown.tools ? shown.tools() : std::vector<DevTool>();
    std::vector<DevTool> found;
    for (const DevToolGroup& one : DevTools::groups) {
        // A search leaves out groups that don't belong here, so it can't offer a tool whose tab is
        // missing.
        if (!IsHere(one)) continue;
        for (DevTool& tool : DevTools::Matching(one, wanted->text)) found.push_back(std::move(tool));
    }
    return found;
}

void UICheatScreen::ShowTools() {
    const std::vector<DevTool> tools = WantedTools();
    const std::vector<std::string> names = NamesOf(tools);
    // Must be read before shownNames is replaced and the rows are cleared.
    const float place = names.size() == shownNames.size() ? list->Progress() : 0;  // only a name has changed
    shownNames = names;
    Clear(*rows);
    ShowPage();
    float top = 0;
    int column = 0;
    for (const DevTool& tool : tools) {
        if (!tool.run) {
            // A heading starts below a half-filled row. For tool, heading, tool, tool: the first
            // tool is centred at -56, the heading at -143, the other two at -230, and top ends at
            // -286.
            if (std::exchange(column, 0) == 1) top -= toolStep.y;
            AddHeading(tool, top);
            top -= headingHeight;
            continue;
        }
        // Column 0 is centred at -179 and column 1 at 179.
        AddTool(tool, {(static_cast<float>(column) - 0.5f) * toolStep.x, top - toolStep.y / 2});
        if (column == 1) top -= toolStep.y;
        column = 1 - column;
    }
    // A last row with one tool still takes its full height.
    if (column == 1) top -= toolStep.y;
    list->reach = {0, std::max(0.0f, -top - list->Host().Get<Panel>()->clipSize.y)};
    // Progress is a share of the reach, so it is set after it.
    list->SetProgress(place);
}

void UICheatScreen::ShowPage() {
    Clear(*page);
    // Searching hides the page, since the results come from many groups.
    const char* name = wanted->text.empty() ? DevTools::groups[group].page : nullptr;
    if (Object* made = name ? Template::Make(name, page.Get()) : nullptr) made->SetActive(true);
}

void UICheatScreen::AddHeading(const DevTool& heading, float top) {
    Object* row = Template::Make("devtools/Heading", rows.Get());
    if (!row) return;
    // Takes the upper edge and places the centre, whereas AddTool is given the centre.
    row->SetPosition({0, top - headingHeight / 2});
    row->GetInChildren<Label>(Search::All)->SetText(heading.name);
    row->SetActive(true);
}

void UICheatScreen::AddTool(const DevTool& tool, Vec2 place) {
    Object* row = Template::Make("devtools/Tool", rows.Get());
    if (!row) return;
    row->SetName(tool.name);
    row->SetPosition(place);
    Sprite& picture = *row->FindChild("picture")->Get<Sprite>();
    if (!tool.picture.IsPlain()) ShowPicture(picture, tool.picture, 70);
    picture.Host().SetActive(!tool.picture.IsPlain());
    auto* label = row->FindChild("label")->Get<Label>();
    label->SetText(StringExtension::ArabicFix(InWords(tool.name)));
    // Without a picture the label moves into its room and becomes wider.
    if (tool.picture.IsPlain()) {
        label->Host().SetPosition({0, 4});
        label->box.x = 312;
    }
    if (!tool.destroys.empty()) label->color = Color::FromHex(0xc8324a);
    // The tool is copied, as the list it came from ends with ShowTools.
    row->Get<Button>()->clicked = [this, tool] { Use(tool); };
    row->SetActive(true);
}

// Said first: so each touch has an answer, and the log tells what followed.
void UICheatScreen::Use(const DevTool& tool) {
    // Holds its own copy, since the dialog may call it after the button and its tool are gone.
    const auto run = [tool] {
        CheatsManager::Instance()->Say("> ", tool.name);
        tool.leaves ? CheatsManager::Instance()->LeaveWith(tool.run) : tool.run();
    };
    // The text in destroys is both the sign that a question is needed and the question itself. If
    // the player cancels, nothing is said or run.
    if (tool.destroys.empty()) return run();
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = tool.name,
                                             .textKey = tool.destroys,
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk = run,
                                             .isOkToLeave = true});
}
