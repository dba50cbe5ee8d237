// The log on the screen, the newest line first; it stands still while somebody reads further down. A tap on a line
// copies all of it.
#pragma once

#include <vector>

#include "devtools/Logger.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ui/layout/LongList.h"

class LogPage : public Component {
  public:
    void OnAllMsg() { Show(LogLevel::Info); }
    void OnWarningsMsg() { Show(LogLevel::Warning); }
    void OnErrorsMsg() { Show(LogLevel::Error); }
    void OnClearMsg();

    void OnStart() override { Show(LogLevel::Info); }
    void OnUpdate() override;
    static void Describe(Class<LogPage>& c);

  private:
    void Show(LogLevel newLevel);
    void ShowError();
    void Fill(Object& row, int line);

    Handle<LongList> list;
    Handle<Label> lastError;
    std::vector<Handle<Sprite>> choices;  // a button for each level
    std::vector<Logger::Line> lines;
    LogLevel level = LogLevel::Info;
    unsigned shownVersion = 0;
};
