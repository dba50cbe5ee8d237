/*
 * Shows the state of a match as text and the goals of a level as rows. The text is built anew from
 * MultiplayerManager whenever one of three messages comes; the rows are made once, at the start.
 * Tries at the player's word go to the tools' messages instead.
 */
#include "devtools/MatchTrial.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "devtools/CheatsManager.h"
#include "engine/object/Template.h"
#include "play/hud/ObjectiveText.h"
#include "play/launch/LevelLauncher.h"
#include "social/match/MatchResults.h"
#include "social/match/MultiplayerManager.h"
#include "ui/text/StringExtension.h"

REGISTER(MatchTrial);

void MatchTrial::Describe(Class<MatchTrial>& c) {
    c.Field("state", &MatchTrial::state);
    c.Field("rows", &MatchTrial::rows);
}

void MatchTrial::OnStart() {
    using enum NotificationType;
    for (const auto message : {MultiplayerGameChangedState, ReceivedAnagram, UpdateOtherPlayerScore}) {
        NotificationCenter::AddListener({this, &MatchTrial::Tell}, message);
    }
    NotificationCenter::AddListener({this, &MatchTrial::OnDecipheredWord}, DecipheredWord);
    // The messages only come with later events, so the first text is written here.
    Tell();
    ShowResults();
}

void MatchTrial::OnDecipheredWord(const Notification& note) {
    CheatsManager::Instance()->Say(note.Get<bool>() ? "Your word was deciphered" : "A wrong try at your word");
}

// The labels are English, also where the words aren't.
void MatchTrial::Tell() {
    // Each name or word is treated by itself before it is joined to the English label, which stays
    // as it is.
    const auto shown = [](const std::string& text) { return StringExtension::ArabicFix(text); };
    const MultiplayerManager* match = MultiplayerManager::Find();
    if (!match) return state->SetText("Nobody is asked yet");
    std::string text = std::string(NameOf(match->CurrentState()));
    if (match->IsPlayingAMultiplayerGame()) text += Text(", with ", shown(match->OpponentName()));
    if (!match->LastWordSent().empty()) text += Text("\nSent: ", shown(ShownLetters(match->LastWordSent())));
    if (std::string letters = match->WordToDecipher(); !letters.empty()) {
        // Sorted, the letters don't give the word away: "STAR" reads "ARST". Only this local copy
        // changes.
        std::ranges::sort(letters);
        text += Text("\nFind a word of ", shown(ShownLetters(letters)));
    }
    state->SetText(text);
}

// Of the running level, or of the last one.
void MatchTrial::ShowResults() {
    constexpr float step = 110;
    const LevelLauncher& launcher = *LevelLauncher::Instance();
    // Empty if no level is running and there is no last play; the rows are then hidden and none
    // are made.
    const auto play = launcher.IsPlayingALevel() ? launcher.SummarizeRunningLevel() : launcher.LastPlay();
    rows->SetActive(play.has_value());
    if (!play) return;
    float top = 0;
    const auto add = [&](const char* name) {
        Object* row = Template::Make(name, rows.Get());
        // Moves down by 110 for each row that is made: the score row stands at -110, the first
        // goal at -220.
        if (row) row->SetPosition({0, top -= step});
        if (row) row->SetActive(true);
        return row;
    };
    add("social/MatchScoreRow");
    const MultiplayerManager* match = MultiplayerManager::Find();
    for (int i = 0; i < std::ssize(play->result.objectives); ++i) {
        const ObjectiveResult& goal = play->result.objectives[static_cast<std::size_t>(i)];
        Object* row = add("social/MatchGoalRow");
        if (!row) return;
        auto& item = *row->Get<MultiplayerObjectiveGameOverItem>();
        // The result holds what remains, while the row is given what has been reached: 20 wanted
        // with 5 remaining gives 15.
        item.SetObjective(goal.objective, goal.objective.targetValue - goal.remaining);
        // The opponent's value is found by the goal's place in the list, and is 0 where there is
        // no match.
        item.AnimateOpponentValue(match ? match->GetOpponentObjectiveActualValue(i) : 0);
    }
}
