/*
 * Spreads a level's goals over a grid of cards, the score on the first and the objectives after it
 * in their order. ShowPromise and ShowReport both assign the goals through SetGoals, let each card
 * draw itself, and end in Arrange, which places the cards and works out height. ShowProgress
 * gathers the numbers of a running level and passes them on as a report.
 */
#include "play/dialogs/GoalCards.h"

#include <algorithm>

#include "board/TilePuzzleController.h"
#include "core/tween/MyTween.h"
#include "ui/text/Localization.h"

REGISTER(GoalCards);

static constexpr float gap = 14;

void GoalCards::Describe(Class<GoalCards>& c) {
    c.Field("cards", &GoalCards::cards);
    c.Field("width", &GoalCards::width);
}

void GoalCards::ShowPromise(const LevelTemplate& level) {
    SetGoals(level);
    const bool isFlat = count > 3;
    for (std::size_t i = 0; i < count; ++i) cards[i]->ShowPromise(CardWidth(), isFlat);
    // The longest sentence decides how large all are written.
    const auto shown = std::span(cards).first(count);
    // Cards that would fit their words at 36, 31 and 34 are all written at 31. front() needs at
    // least one card; the score goal alone makes count 1.
    float size = shown.front()->words->size;
    for (const Handle<GoalCard>& card : shown) size = std::min(size, card->words->Layout().usedSize);
    for (const Handle<GoalCard>& card : shown) card->words->size = size;
    Arrange(isFlat ? GoalCard::flatHeight : GoalCard::promiseHeight);
}

// The numbers must follow the order of the cards, score first. If there are fewer numbers than
// cards, the cards beyond them keep what they showed.
void GoalCards::ShowReport(const LevelTemplate& level, std::span<const int> remaining, bool isOver) {
    SetGoals(level);
    for (std::size_t i = 0; i < count && i < remaining.size(); ++i) {
        cards[i]->ShowReport(CardWidth(), remaining[i], isOver);
    }
    Arrange(GoalCard::reportHeight);
}

void GoalCards::ShowProgress(const TilePuzzleController& level) {
    // A threshold of 2000 and a score of 1500 leave 500. A score past the threshold goes below
    // zero, which the card takes as met.
    std::vector<int> remaining = {level.levelTemplate.bronzeThreshold - level.progress.Score()};
    for (const auto& objective : level.progress.objectives.All()) remaining.push_back(objective.Remaining());
    ShowReport(level.levelTemplate, remaining, false);
}

void GoalCards::SetGoals(const LevelTemplate& level) {
    // One more than the objectives, for the score. Goals that find no card are left out.
    count = std::min(cards.size(), level.objectives.size() + 1);
    for (std::size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Host().SetActive(i < count);
        if (i >= count) continue;
        i == 0 ? cards[i]->SetScore(level.bronzeThreshold) : cards[i]->SetObjective(level.objectives[i - 1]);
    }
}

// A single card is as wide as one of two.
float GoalCards::CardWidth() const {
    const auto columns = static_cast<float>(std::max<std::size_t>(Columns(), 2));
    // Each column counts one gap, and the added gap makes up for the last: with a width of 700,
    // two columns give 343 each, and 343 + 14 + 343 is 700 again.
    return (width + gap) / columns - gap;
}

void GoalCards::Arrange(float rowHeight) {
    const std::size_t columns = Columns();
    const float side = Localization::ReadsFromTheRight() ? 1 : -1;
    for (std::size_t i = 0; i < count; ++i) {
        // Two columns give 0.5 and -0.5. Read from the left, side turns them round, so the first
        // card stands left of the middle; read from the right it stands on the right.
        const float fromMiddle = static_cast<float>(columns - 1) / 2 - static_cast<float>(i % columns);
        const float row = static_cast<float>(i / columns) + 0.5f;
        cards[i]->Host().SetPosition({side * fromMiddle * (CardWidth() + gap), -row * rowHeight});
    }
    // Rounds up to whole rows: three cards in two columns take two.
    height = rowHeight * static_cast<float>((count + columns - 1) / std::max<std::size_t>(columns, 1));
}

void GoalCards::PopUp(float delay) {
    // Hidden cards are scaled as well, but they come last and so delay none of the visible ones. A
    // delay of 0.2 starts the cards at 0.2, 0.25, 0.3 and so on, and each stays at scale 0 until
    // its turn.
    for (const Handle<GoalCard>& card : cards) {
        card->Host().SetScale(0);
        MyTween::ScaleTo(*card, {1, 1}, 0.3f,
                         {.delay = delay, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
        delay += 0.05f;
    }
}
