/*
 * Shows a log of any length with just enough rows to fill the view. Refresh takes a copy of the
 * lines at the chosen level whenever the log's version has moved on. FillRows then runs each frame
 * and hands rows that have scrolled out of sight to the lines coming in.
 */
#include "devtools/log/LogPage.h"

#include <algorithm>
#include <cmath>

#include "devtools/CheatsManager.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/platform/Clipboard.h"
#include "ui/text/StringExtension.h"

static const Registered<LogPage> registered("LogPage");

namespace {

constexpr float step = 66;

Color InkOf(LogLevel level) {
    // The level is the index, so the colours must keep the order of LogLevel, and a new level
    // needs one too.
    constexpr int inks[] = {0x4a3570, 0xb86a00, 0xc8324a};
    return Color::FromHex(inks[static_cast<int>(level)]);
}

// As much as two lines of the page hold.
std::string Beginning(std::string text) {
    constexpr std::size_t most = 130;
    std::ranges::replace(text, '\n', ' ');
    if (text.size() <= most) return text;
    // Counts bytes, and text[end] is the first one dropped. If a letter of two bytes fills 129 and
    // 130, end goes back to 129 and the whole letter is left out.
    std::size_t end = most;
    while ((text[end] & 0xc0) == 0x80) --end;  // within a letter
    return text.substr(0, end) + "…";
}

}  // namespace

void LogPage::Describe(Class<LogPage>& c) {
    c.Field("list", &LogPage::list);
    c.Field("content", &LogPage::content);
    c.Field("lastError", &LogPage::lastError);
    c.Field("choices", &LogPage::choices);
    c.Handler("OnAllMsg", &LogPage::OnAllMsg);
    c.Handler("OnWarningsMsg", &LogPage::OnWarningsMsg);
    c.Handler("OnErrorsMsg", &LogPage::OnErrorsMsg);
    c.Handler("OnClearMsg", &LogPage::OnClearMsg);
}

void LogPage::OnStart() {
    // One more than fit, for the lines cut at both edges: a view of 800 gives 13 + 1 = 14.
    const int count = static_cast<int>(std::ceil(list->Host().Get<Panel>()->clipSize.y / step)) + 1;
    for (int i = 0; i < count; ++i) {
        Object* made = Template::Make("devtools/LogLine", content.Get());
        if (!made) return;
        rows.push_back({.place = *made, .label = made->GetInChildren<Label>(Search::All)});
        // Keeps the row's index and looks up its line at the tap, since rows change lines as they
        // move.
        made->Get<Button>()->clicked = [this, i] {
            Clipboard::SetText(lines[static_cast<std::size_t>(rows[static_cast<std::size_t>(i)].line)].text);
        };
    }
    Refresh();
}

void LogPage::OnUpdate() {
    if (shownVersion != CheatsManager::Instance()->log.Version()) Refresh();
    FillRows();
}

void LogPage::OnClearMsg() { CheatsManager::Instance()->log.Clear(); }

void LogPage::Show(LogLevel newLevel) {
    level = newLevel;
    list->SetProgress(0);
    Refresh();
}

void LogPage::Refresh() {
    const Logger& log = CheatsManager::Instance()->log;
    shownVersion = log.Version();
    lines = log.Lines(level);
    list->reach = {0, std::max(0.0f, static_cast<float>(lines.size()) * step - list->Host().Get<Panel>()->clipSize.y)};
    // The same number may now mean another text, so each row is made to fill itself again.
    for (Row& row : rows) row.line = -1;
    for (std::size_t i = 0; i < choices.size(); ++i) {
        choices[i]->image = static_cast<int>(i) == static_cast<int>(level) ? "buttonAction" : "buttonPaper";
    }
    ShowError();
    FillRows();
}

void LogPage::ShowError() {
    std::string text;
    for (const Logger::Line& line : CheatsManager::Instance()->log.LastError()) {
        // The first line stands in full; those after it are shortened and paler.
        text += text.empty() ? line.text : "\n<color=#8a6fc0>" + Beginning(line.text) + "</color>";
    }
    lastError->color = InkOf(text.empty() ? LogLevel::Info : LogLevel::Error);
    lastError->SetText(StringExtension::ArabicFix(text.empty() ? "No error so far" : text));
}

void LogPage::FillRows() {
    const int first = std::max(0, static_cast<int>(list->Progress() * list->reach.y / step));
    const int count = static_cast<int>(rows.size());
    for (int line = first; line < first + count; ++line) {
        Row& row = rows[static_cast<std::size_t>(line % count)];
        if (row.line == line) continue;
        row.line = line;
        const bool isThere = line < std::ssize(lines);
        row.place->SetActive(isThere);
        if (!isThere) continue;
        const Logger::Line& shown = lines[static_cast<std::size_t>(line)];
        row.place->SetPosition({0, (-static_cast<float>(line) - 0.5f) * step});
        row.label->SetText(StringExtension::ArabicFix(Beginning(shown.text)));
        row.label->color = InkOf(shown.level);
    }
}
