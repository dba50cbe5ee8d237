// Letter tiles: how a tile becomes one, its multiplier, and the timer that breaks it or turns it to stone.
#pragma once

#include <cstddef>
#include <deque>
#include <vector>

struct Tile;
class TilePuzzleController;

class LetterTiles {
  public:
    explicit LetterTiles(TilePuzzleController& ownLevel) : level(ownLevel) {}

    enum class Notify { No, Yes };
    void ConvertToLetter(Tile& tile, char letter, Notify notify = Notify::Yes);
    char NextLetter();

    void SetMultiplier(Tile& tile, int multiplier);
    void IncreaseMultipliers();
    void CancelTimers();
    enum class Credit { Score, ScoreAndCrew };
    void GiveScoreForRemovingLetter(Tile& tile, Credit credit = Credit::Score);
    void TopUpCrewLetters();
    void Deselect(Tile& tile);  // a word that loses a letter is given up

    void Tick();
    void BreakExpired();  // at every word attempt and every swap
    void CameToRest();
    bool WillChangeToBlocker(const Tile& tile) const;

  private:
    // All flips take the same time, so the first to begin is the first to end.
    struct Flip {
        Tile* tile;
        int tileId;
        int endTick;
    };
    int CrewLettersOnBoard() const;
    void MakeCrewLetter(Tile& tile);
    void FinishFlip(Tile& tile);
    void TickTimer(Tile& tile);

    TilePuzzleController& level;
    std::deque<Flip> flips;
    std::vector<Tile*> timedLetters;  // in the order in which their timers began
};
