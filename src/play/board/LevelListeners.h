// Passes on what a level tells, to each listener in order.
#pragma once

#include <vector>

#include "board/LevelListener.h"

// Lets several listeners hear one level: it is a LevelListener itself, and its overrides hand each
// message with its arguments to Tell, which calls the same method on the listeners in the order in
// which they were added. A listener can therefore count on those before it having heard the
// message already. A message added to LevelListener needs an override here as well, or it is not
// passed on. The listeners are held as bare pointers, so each has to be removed before it is
// destroyed.
class LevelListeners : public LevelListener {
  public:
    using Is = LevelListener;

    // Duplicates are kept: a listener added twice hears each message twice.
    void Add(LevelListener& listener) { listeners.push_back(&listener); }
    // Takes out each entry with this address, and does nothing when there is none.
    void Remove(LevelListener& listener) { std::erase(listeners, &listener); }

    void EnteredState(TilePuzzleStateID state) override { Tell(&Is::EnteredState, state); }
    void CameToRest() override { Tell(&Is::CameToRest); }

    void CreatedNewTile(const Tile& tile) override { Tell(&Is::CreatedNewTile, tile); }
    void TileFalls(const Tile& tile, const TileFall& fall) override { Tell(&Is::TileFalls, tile, fall); }
    void RemovedColouredTile(const Tile& tile) override { Tell(&Is::RemovedColouredTile, tile); }
    void TakenOffBoard(const Tile& tile) override { Tell(&Is::TakenOffBoard, tile); }
    void TileLeft(const Tile& tile, TileExit exit) override { Tell(&Is::TileLeft, tile, exit); }

    void SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) override {
        Tell(&Is::SwapStarted, a, b, outcome);
    }
    void SwapEnded(const Tile& a, const Tile& b, SwapResult outcome) override { Tell(&Is::SwapEnded, a, b, outcome); }

    void BecameLetter(const Tile& tile) override { Tell(&Is::BecameLetter, tile); }
    void BecameCrewLetter(const Tile& tile) override { Tell(&Is::BecameCrewLetter, tile); }
    void MultiplierChanged(const Tile& tile) override { Tell(&Is::MultiplierChanged, tile); }
    void LetterExpired(const Tile& tile) override { Tell(&Is::LetterExpired, tile); }
    // The span is only a view of the letters, so a listener that needs them later must make its
    // own list.
    void LetterTimeStopped(std::span<Tile* const> letters) override { Tell(&Is::LetterTimeStopped, letters); }
    void SelectedLetterRemoved(const Tile& tile) override { Tell(&Is::SelectedLetterRemoved, tile); }

    void ActivatedSpecialTile(const Tile& tile) override { Tell(&Is::ActivatedSpecialTile, tile); }
    void StripeFired(GridVector cell, bool isHorizontal, TileColor color) override {
        Tell(&Is::StripeFired, cell, isHorizontal, color);
    }
    void BombExploded(GridVector cell, TileColor color, int radius) override {
        Tell(&Is::BombExploded, cell, color, radius);
    }
    void HitByBlast(const Tile& tile, const BlastHit& hit) override { Tell(&Is::HitByBlast, tile, hit); }
    void LightningStruck(const Tile* from, GridVector cell) override { Tell(&Is::LightningStruck, from, cell); }
    void WinStreakStruck(GridVector cell) override { Tell(&Is::WinStreakStruck, cell); }

    void ChainBroke(const PlaceHolder& cell) override { Tell(&Is::ChainBroke, cell); }
    void BlockerHit(const PlaceHolder& cell) override { Tell(&Is::BlockerHit, cell); }
    void JellyHit(const PlaceHolder& cell) override { Tell(&Is::JellyHit, cell); }
    void LetterBecameBlocker(const PlaceHolder& cell) override { Tell(&Is::LetterBecameBlocker, cell); }

    void Scored(const ScoreGain& gain) override { Tell(&Is::Scored, gain); }
    void MovesChanged(int movesLeft) override { Tell(&Is::MovesChanged, movesLeft); }
    void ObjectiveChanged(int index) override { Tell(&Is::ObjectiveChanged, index); }

    void HintShown(std::span<const Tile* const> tiles) override { Tell(&Is::HintShown, tiles); }
    // The text is a view too; whoever keeps the word has to copy it.
    void WordChanged(WordChange change, std::string_view word) override { Tell(&Is::WordChanged, change, word); }
    void WordAccepted(std::string_view word) override { Tell(&Is::WordAccepted, word); }
    void WordMatched(std::string_view word) override { Tell(&Is::WordMatched, word); }
    void WordDoesNotExist(std::string_view word) override { Tell(&Is::WordDoesNotExist, word); }

    void TutorialStepBegan(const TutorialStep& step) override { Tell(&Is::TutorialStepBegan, step); }
    void TutorialStepEnded() override { Tell(&Is::TutorialStepEnded); }
    void TutorialEnded() override { Tell(&Is::TutorialEnded); }
    void WrongWordInTutorial() override { Tell(&Is::WrongWordInTutorial); }

    void Reached(LevelMoment moment) override { Tell(&Is::Reached, moment); }
    void OfferToContinuePlaying() override { Tell(&Is::OfferToContinuePlaying); }
    void LevelEnded(const LevelResult& result) override { Tell(&Is::LevelEnded, result); }

  private:
    // A call through a pointer to a virtual member is still virtual, so the listener's own
    // override runs although the pointer names the method of LevelListener.
    template <class Method, class... Arguments>
    void Tell(Method method, const Arguments&... arguments) {
        // Going by index, with the size read anew each time, holds up when a listener calls Add
        // while it is being told. That can move the vector's storage, which would break iterators;
        // the new listener still hears the message under way.
        for (std::size_t i = 0; i < listeners.size(); ++i) (listeners[i]->*method)(arguments...);
    }

    std::vector<LevelListener*> listeners;
};
