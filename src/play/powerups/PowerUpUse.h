// The power-up that the player is using, from the tap on its button until it is spent or given up. One at a time;
// only jokers may wait in a word while others join them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/Object.h"
#include "levels/GridVector.h"
#include "ports/VorlandexInventoryItem.h"

class LetterForJoker;
class Notification;
class PowerUpInHand;
class TilePuzzleController;
struct PlaceHolder;

class PowerUpUse : public Component {
  public:
    using Item = VorlandexInventoryItem;

    static PowerUpUse* Current();
    static bool HasUse(Item item) { return UseOf(item); }  // in a level

    bool IsRunning() const { return isRunning; }
    static bool IsAnyRunning() { return Current() && Current()->IsRunning(); }  // what isn't urgent waits for its end
    int JokersInWord() const { return jokersInWord; }
    // The letter that waits on its button, or 0 while it is part of the word.
    char KeptLetter() const { return isKeptLetterInWord ? 0 : keptLetter; }
    bool IsKeepingLetter() const { return keptLetter; }
    void SpellKeptLetter();
    // From its button. False where another one is in use.
    bool Begin(Item newItem, Vec2 button = {});
    bool IsUsing(Item one) const { return isRunning && item == one; }
    bool IsLending(Item one) const { return lent == one; }
    // Also while the lent joker still stands in its word.
    bool HasPresentOf(Item one) const { return present == one || lent == one; }

    void OnCreate() override;

  private:
    enum class Answer { None, Confirmed, Cancelled };
    struct Use {
        Item item;
        Routine (PowerUpUse::*run)();
    };
    static const Use uses[];
    static const Use* UseOf(Item item);

    Routine UseOnTile();
    Routine UseOnBoard();
    Routine SweepThreeLines();
    Routine SwitchTwoTiles();
    Routine PlaceJoker();
    Routine KeepLetter();
    Routine FindLongestWord();
    Routine SelectLetters(std::string word);
    bool UseOnWholeBoard(TilePuzzleController& level);

    void ShowHelp(int step, bool canConfirm);
    void Ask(std::string question, bool canConfirm);
    // All but that cell stands in the shade.
    void PutInLight(std::optional<GridVector> cell);
    void LightWhatCanBePicked(const PlaceHolder* first = nullptr);
    bool CanPick(const PlaceHolder& cell, const PlaceHolder* first = nullptr) const;
    PowerUpInHand* Hand() const;
    // Letters don't run out of time during a use, nor while the player decides about a word that was found.
    void HoldLetterTime();
    void ReleaseLetterTime();
    void Spend();
    void End();
    void Abort();

    void OnCancelled() { answer = Answer::Cancelled; }
    void OnFinishedTutorial();
    void OnPickedTile(const Notification& note);
    void OnSwipe(const Notification& note);
    void OnJokerLetter(const Notification& note);
    void OnRemovedJoker(const Notification& note);
    void OnWordAccepted();
    void OnPlayerGoesOn();

    bool isRunning = false;
    bool isTaught = false;  // a tutorial asks for it
    Item item = Item::joker;
    RoutineId routine;

    // What the player has answered since the last question.
    Answer answer = Answer::None;
    PlaceHolder* picked = nullptr;
    std::optional<Vec2> swipe;
    char jokerLetter = 0;
    bool isHoldingLetterTime = false;
    std::optional<std::vector<std::string>> longestWords;  // once they are found

    std::optional<Item> lent;     // by a lesson to who has none, until it is spent
    std::optional<Item> present;  // after that one: more of it come once the board rests
    int jokersInWord = 0;
    char keptLetter = 0;
    bool isKeptLetterInWord = false;
};
