// The log on the screen, the newest line first. A tap on a line copies all of it.
#pragma once

#include <vector>

#include "devtools/log/Logger.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/input/ScrollView.h"
#include "engine/text/Label.h"

class LogPage : public Component {
  public:
    void OnAllMsg() { Show(LogLevel::Info); }
    void OnWarningsMsg() { Show(LogLevel::Warning); }
    void OnErrorsMsg() { Show(LogLevel::Error); }
    void OnClearMsg();

    void OnStart() override;
    void OnUpdate() override;
    static void Describe(Class<LogPage>& c);

  private:
    void Show(LogLevel newLevel);
    void Refresh();
    void ShowError();
    void FillRows();

    struct Row {
        Handle<Object> place;
        Handle<Label> label;
        int line = -1;  // that it shows
    };

    Handle<ScrollView> list;
    Handle<Object> content;
    Handle<Label> lastError;
    std::vector<Handle<Sprite>> choices;  // a button for each level
    std::vector<Row> rows;                // as many as can be seen; they move along
    std::vector<Logger::Line> lines;
    LogLevel level = LogLevel::Info;
    unsigned shownVersion = 0;
};
