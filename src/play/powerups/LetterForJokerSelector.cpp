/*
 * Lays out a pooled button for each letter of the language when a joker asks for one, and gives
 * the buttons back when the choice is over or a game starts. A click reaches it as a message from
 * the letter, and it then clears the mark on the others. In a tutorial it can leave a single
 * letter pressable.
 */
#include "play/powerups/LetterForJokerSelector.h"

#include <algorithm>
#include <string>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/pool/Pool.h"
#include "engine/input/Button.h"
#include "engine/object/World.h"
#include "levels/Letters.h"
#include "levels/LevelTutorial.h"
#include "ui/text/Localization.h"

REGISTER(LetterForJokerSelector);

namespace {

constexpr int columns = 6;
constexpr float spacing = 155;

// Letters are coded in an order of their own; Arabic readers look for theirs from alif to ya, with the hamzas after.
std::string InReadersOrder(const Letters& letters) {
    std::string order(letters.Alphabet());
    if (!Localization::ReadsFromTheRight()) return order;
    std::ranges::sort(order, {}, [&letters](char letter) {
        const std::string shown = letters.GetCharacterToDisplay(letter);
        // False sorts before true, so letters from alif on come first. In UTF-8 the hamza forms
        // U+0621 to U+0626 lie before alif, U+0627, which makes the first part true and moves them
        // to the end.
        return std::pair(shown < "ا", shown);
    });
    return order;
}

}  // namespace

void LetterForJokerSelector::Describe(Class<LetterForJokerSelector>& c) {
    c.Field("letterAnchor", &LetterForJokerSelector::letterAnchor);
}

void LetterForJokerSelector::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &LetterForJokerSelector::OnShow}, ShowLettersForJokerPowerup);
    NotificationCenter::AddListener({this, &LetterForJokerSelector::OnHide}, HideLettersForJokerPowerup);
    NotificationCenter::AddListener({this, &LetterForJokerSelector::OnHide}, GameStart);
    NotificationCenter::AddListener({this, &LetterForJokerSelector::OnSelected}, SelectedJokerLetter);
    NotificationCenter::AddListener({this, &LetterForJokerSelector::OnTutorialStep}, ShowNextTutorialStep);
    Host().SetActive(false);
}

void LetterForJokerSelector::OnShow() {
    const std::string alphabet = InReadersOrder(Letters::Of(Localization::Language()));
    Pool* pool = Pool::Get("play/jokerLetter", 30);
    if (!pool) return;
    const float side = Localization::Onwards();
    // Rounds up, so that a last row that isn't full still counts: 28 letters give (28 + 5) / 6 = 5
    // rows.
    const int rows = (static_cast<int>(alphabet.size()) + columns - 1) / columns;
    int index = 0;
    for (const char letter : alphabet) {
        auto& added = pool->Spawn<LetterForJoker>();
        // Centres the grid on the anchor. Six columns run from -2.5 to 2.5, and five rows from 2
        // down to -2. The row needs the whole-number division: letter 7 has index 7, so column 1
        // of row 1. Only x is multiplied by side below, so a negative side fills the rows from the
        // right.
        const Vec2 place{static_cast<float>(index % columns) - (columns - 1) / 2.0f,
                         static_cast<float>(rows - 1) / 2 - static_cast<float>(index / columns)};
        added.Host().SetParent(letterAnchor.Get());
        added.Host().SetPosition({side * spacing * place.x, spacing * place.y});
        added.SetLetter(letter);
        added.Host().SetName(Text("jokerLetter", static_cast<int>(letter)));
        // A tutorial may have locked this button in an earlier use, and the pool hands it back as
        // it was.
        if (auto* button = added.Host().Get<Button>()) button->isInteractable = true;
        _letters.push_back(added);
        ++index;
    }
    Host().Get<ScreenBase>()->Show();
}

const Object* LetterForJokerSelector::Find(char letter) {
    const auto* selector = World::FindFirst<LetterForJokerSelector>();
    if (!selector) return nullptr;
    // A handle may be empty, so it is tested before its letter is read. The result is null when
    // there is no selector or no such letter.
    const auto found =
        std::ranges::find_if(selector->_letters, [letter](const auto& one) { return one && one->Letter() == letter; });
    return found == selector->_letters.end() ? nullptr : &(*found)->Host();
}

void LetterForJokerSelector::DisableAllExcept(char letter) {
    for (const auto& one : _letters) {
        if (auto* button = one ? one->Host().Get<Button>() : nullptr) button->isInteractable = one->Letter() == letter;
    }
}

void LetterForJokerSelector::OnHide() {
    if (!Host().IsActive()) return;
    // The list is emptied before the letters go back to the pool, so Find and OnSelected can't
    // meet one that is already given back.
    for (const auto& letter : std::exchange(_letters, {})) {
        if (letter) letter->Despawn();
    }
    Host().Get<ScreenBase>()->Hide(false);
}

void LetterForJokerSelector::OnTutorialStep(const Notification& note) {
    const auto* step = note.Get<const TutorialStep*>();
    if (step->actionType == TutorialStep::ActionType::PointToJokerLetter) {
        // Only the first letter of the step's word stays pressable: for "cat" that is c. The lock
        // works on letters already laid out, and OnShow unlocks them, so the step has to come
        // after showing.
        DisableAllExcept(step->exactWord[Localization::Language()][0]);
    }
}

void LetterForJokerSelector::OnSelected(const Notification& note) {
    for (const auto& letter : _letters) {
        if (letter && letter.Get() != note.Get<LetterForJoker*>()) letter->Deselect();
    }
}
