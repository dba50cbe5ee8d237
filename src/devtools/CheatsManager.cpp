/*
 * Opens and closes the tools' screen, by F1 or through the feature "cheats", and gives tools what
 * they share: typed input, short messages and routines to run in. A tool that leaves has the
 * screen closed first and acts a frame later. MayAsk both judges an address and tells the
 * developer of a refusal.
 */
#include "devtools/CheatsManager.h"

#include <stdexcept>

#include "core/net/Servers.h"
#include "core/settings/RemoteValues.h"
#include "devtools/Loopback.h"
#include "devtools/UICheatScreen.h"
#include "engine/base/Utf8.h"
#include "engine/input/Input.h"
#include "play/launch/Feature.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(CheatsManager);

using SRResources::CanvasScreens::GUI_CHEAT_SCREEN;

// None while they wait beneath what a tool has opened.
static UIScreenBase* ShownTools() {
    // GetGUI is asked only for a screen that is open; otherwise the result is null all the way
    // down.
    const CanvasLoader* canvas =
        GUIManager::IsScreenOpen(GUI_CHEAT_SCREEN) ? GUIManager::GetGUI(GUI_CHEAT_SCREEN) : nullptr;
    UIScreenBase* tools = canvas ? canvas->Screen() : nullptr;
    return tools && tools->IsOpen() && !tools->IsHiding() ? tools : nullptr;
}

void CheatsManager::OnBegin() { Features().push_back({.name = "cheats", .open = TEST_ShowCHEATS}); }

void CheatsManager::TEST_ShowCHEATS() { GUIManager::ShowGUI(GUI_CHEAT_SCREEN); }

// The dialog that was open before comes back.
void CheatsManager::TEST_DisableCHEATS() {
    if (UIScreenBase* tools = ShownTools()) tools->ClosedByPlayerMsg();
    GUIManager::DisableGUI(GUI_CHEAT_SCREEN);
}

// Whoever has a key for it has a keyboard, and can type at once what is wanted.
void CheatsManager::OnUpdate() {
    if (!Input::WasKeyPressed("F1")) return;
    // Tools that wait beneath another screen count as not shown, so the key brings them up instead
    // of closing them.
    if (ShownTools()) return TEST_DisableCHEATS();
    if (auto* screen = GUIManager::ShowGUI<UICheatScreen>(GUI_CHEAT_SCREEN)) screen->BeginToFind();
}

// It is there until the end of the frame.
void CheatsManager::LeaveWith(const std::function<void()>& tool) {
    // Takes the tool as a parameter and captures nothing: a coroutine's frame keeps its
    // parameters, while captures would be gone with this lambda when LeaveWith returns.
    const auto run = [](std::function<void()> action) -> Routine {
        co_await NextFrame();
        action();
    };
    TEST_DisableCHEATS();
    Start(run(tool));
}

std::optional<int> CheatsManager::Number() const { return RemoteValues::Parse<int>(number); }

bool CheatsManager::MayAsk(std::string_view address) {
    const bool isHere = IsOnThisMachine(address);
    if (!isHere) Say("Only for a server on this machine: see servers.json");
    return isHere;
}

bool CheatsManager::MayAskGameServer() { return MayAsk(Servers::Url(Servers::gameServer, "")); }

void CheatsManager::Fail(const std::string& reason) {
    // Throws from a routine in the next frame, so that the exception doesn't pass through the tool
    // that called Fail. The reason is a parameter by value, to last until then.
    const auto fail = [](std::string why) -> Routine {
        co_await NextFrame();
        throw std::runtime_error(why);
    };
    Start(fail(reason));
}

void CheatsManager::Keep(const std::string& line) {
    constexpr std::size_t most = 4, longest = 160;
    Log::Info("Tools: ", line);
    // Counted and cut in code points, not in bytes, so that none is split: 200 of them become the
    // first 160 and an ellipsis.
    const std::u32string letters = DecodeUtf8(line);  // the log has the rest
    said.push_back(letters.size() > longest ? EncodeUtf8(letters.substr(0, longest)) + "…" : line);
    // One line is added at a time, so dropping one is enough to hold the limit of four.
    if (said.size() > most) said.pop_front();
}
