// Lives beside the game and opens the screen of the tools. It keeps what the developer has typed there, and owns what
// tools begin: a question to a server goes on when the screen is closed.
#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "core/SingleInstance.h"
#include "devtools/Logger.h"
#include "engine/base/Text.h"

class CheatsManager : public SingleInstance<CheatsManager> {
  public:
    static void TEST_ShowCHEATS();
    static void TEST_DisableCHEATS();

    // Closes the screen first.
    void LeaveWith(const std::function<void()>& tool);

    std::string number = "10";  // as typed
    std::string text;           // a player's id at the game server, or a date
    std::optional<int> Number() const;

    Logger log;

    // To the log, and to the foot of the screen.
    template <class... Parts>
    void Say(const Parts&... parts) {
        Keep(Text(parts...));
    }
    const std::deque<std::string>& Said() const { return said; }

    // Tools talk to servers on this machine alone: says so where the address leads elsewhere.
    bool MayAsk(std::string_view address);
    bool MayAskGameServer();

    // As if something had gone wrong in the game.
    void Fail(const std::string& reason);

    void OnBegin() override;
    void OnUpdate() override;

  private:
    void Keep(const std::string& line);

    std::deque<std::string> said;  // the newest last
};
