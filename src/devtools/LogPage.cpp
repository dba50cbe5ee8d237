/*
 * Shows the Logger's lines from a chosen level upwards, and the last error apart from them.
 * OnUpdate compares version numbers and calls Show when the log has changed; Show copies the
 * lines, and Fill writes the rows from that copy. The handlers of the buttons change the level or
 * clear the log.
 */
#include "devtools/LogPage.h"

#include <algorithm>

#include "devtools/CheatsManager.h"
#include "engine/input/Button.h"
#include "engine/platform/Clipboard.h"
#include "ui/text/StringExtension.h"

REGISTER(LogPage);

namespace {

Color InkOf(LogLevel level) {
    // Indexed by the level's number, so the inks must follow the order of LogLevel.
    constexpr int inks[] = {0x4a3570, 0xb86a00, 0xc8324a};
    return Color::FromHex(inks[static_cast<int>(level)]);
}

// As much as two lines of the page hold.
std::string Beginning(std::string text) {
    constexpr std::size_t most = 130;
    std::ranges::replace(text, '\n', ' ');
    if (text.size() <= most) return text;
    // Bytes of the form 10xxxxxx continue a UTF-8 letter. If a letter takes bytes 129 to 131, byte
    // 130 is one of these, so end falls to 129 and the letter is left out whole.
    std::size_t end = most;
    while ((text[end] & 0xc0) == 0x80) --end;  // within a letter
    return text.substr(0, end) + "…";
}

}  // namespace

void LogPage::Describe(Class<LogPage>& c) {
    c.Field("list", &LogPage::list);
    c.Field("lastError", &LogPage::lastError);
    c.Field("choices", &LogPage::choices);
    c.Handler("OnAllMsg", &LogPage::OnAllMsg);
    c.Handler("OnWarningsMsg", &LogPage::OnWarningsMsg);
    c.Handler("OnErrorsMsg", &LogPage::OnErrorsMsg);
    c.Handler("OnClearMsg", &LogPage::OnClearMsg);
}

void LogPage::OnUpdate() {
    const bool isAtTop = list->window->Host().Get<ScrollView>()->Progress() <= 0;
    // Further down the list shownVersion stays behind, so the page catches up once the reader is
    // back at the top.
    if (isAtTop && shownVersion != CheatsManager::Instance()->log.Version()) Show(level);
}

void LogPage::OnClearMsg() {
    CheatsManager::Instance()->log.Clear();
    Show(level);
}

void LogPage::Show(LogLevel newLevel) {
    const Logger& log = CheatsManager::Instance()->log;
    level = newLevel;
    // Read before the lines: if a worker adds one in between, the page is at worst filled once
    // more than needed. The other way round, the new version would count as shown while its line
    // was missing until the next change.
    shownVersion = log.Version();
    lines = log.Lines(level);
    list->Show(static_cast<int>(lines.size()), [this](Object& row, int line) { Fill(row, line); });
    // The buttons must be listed in the order of the levels, since their index is compared with
    // the level.
    for (std::size_t i = 0; i < choices.size(); ++i) {
        choices[i]->image = static_cast<int>(i) == static_cast<int>(level) ? "buttonAction" : "buttonPaper";
    }
    ShowError();
}

void LogPage::ShowError() {
    std::string text;
    for (const Logger::Line& line : CheatsManager::Instance()->log.LastError()) {
        // The error comes first and stays whole; the lines from before it follow, shortened and in
        // another colour.
        text += text.empty() ? line.text : "\n<color=#8a6fc0>" + Beginning(line.text) + "</color>";
    }
    lastError->color = InkOf(text.empty() ? LogLevel::Info : LogLevel::Error);
    lastError->SetText(StringExtension::ArabicFix(text.empty() ? "No error so far" : text));
}

void LogPage::Fill(Object& row, int line) {
    const Logger::Line& shown = lines[static_cast<std::size_t>(line)];
    auto* label = row.GetInChildren<Label>(Search::All);
    label->SetText(StringExtension::ArabicFix(Beginning(shown.text)));
    label->color = InkOf(shown.level);
    // Holds its own copy of the full text, as the lines may have been replaced by the time of the
    // tap.
    row.Get<Button>()->clicked = [text = shown.text] { Clipboard::SetText(text); };
}
