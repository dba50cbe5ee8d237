/*
 * Picks a sound, and often a pitch, for what the level reports. Most calls play at once, but the
 * knock of a new letter is queued and sounds from Advance when its time is up. What is remembered
 * between calls is the current state, the landings of this drop, the count of letters since the
 * board was idle, and the wave that a swap sends out.
 */
#include "play/board/BoardSounds.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "board/TilePuzzleController.h"
#include "engine/time/Clock.h"
#include "play/board/LetterTurn.h"
#include "ui/sound/SoundManager.h"

using enum SoundEvent;

namespace {

// By TileColor.
constexpr std::array stripes{RedStreamTileActivation,   BlueStreamTileActivation,   CyanStreamTileActivation,
                             GreenStreamTileActivation, YellowStreamTileActivation, PurpleStreamTileActivation};
// Needs the same order and length as the stripes: ActivatedSpecialTile checks the colour against
// the stripes alone before it reads either.
constexpr std::array bombs{RedBombTileActivation,   BlueBombTileActivation,   CyanBombTileActivation,
                           GreenBombTileActivation, YellowBombTileActivation, PurpleBombTileActivation};

// A super bomb decides a mixed pair; other mixed pairs count as stripes with a bomb. The order of
// the two tiles makes no difference.
SoundEvent SoundOfCombo(TileMode a, TileMode b) {
    if (a != b) {
        const bool hasSuperBomb = a == TileMode::SuperBomb || b == TileMode::SuperBomb;
        return hasSuperBomb ? TileSwapSuccess : ActivateStreamTileWithBombTile;
    }
    return a == TileMode::Striped ? ActivateStreamTileWithStreamTile
           : a == TileMode::Bomb  ? ActivateBombTileWithBombTile
                                  : ActivateGemWithGem;
}

// A step of the scale that all sounds are tuned to.
float PitchOf(int step) {
    // Semitones above the lowest note, where 12 doubles the pitch: step 2 gives 4 semitones, about
    // 1.26, and step 5 gives 2. Steps outside the table take its first or last note.
    constexpr std::array semitones{0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};
    const auto index = static_cast<std::size_t>(std::clamp(step, 0, static_cast<int>(semitones.size()) - 1));
    return std::exp2(static_cast<float>(semitones[index]) / 12);
}

}  // namespace

void BoardSounds::EnteredState(TilePuzzleStateID newState) {
    state = newState;
    if (state == TilePuzzleStateID::PrefillTiles) letterLandings.clear();
    if (state == TilePuzzleStateID::DropTiles) {
        landings.reset();
        wave.End();
    }
    // Not reset by a drop, so the letters of a chain reaction go on climbing until the board is
    // idle.
    if (state == TilePuzzleStateID::Idle || state == TilePuzzleStateID::PrefillTiles) letters = 0;
}

void BoardSounds::CreatedNewTile(const Tile& tile) {
    if (!tile.IsSpecial()) return;
    if (state == TilePuzzleStateID::MovesLeftState) SoundManager::Play(CreateStreamTileFromMovesLeft);
    if (state == TilePuzzleStateID::ProcessTilesState) SoundManager::Play(SpecialTileAppear);
}

// A patter: what lands together makes one knock.
void BoardSounds::TileFalls(const Tile&, const TileFall& fall) {
    const auto seconds = static_cast<float>((fall.delayTicks + fall.fallTicks) * TilePuzzleController::tickSeconds);
    // Landings after 0.31 and 0.38 seconds share slot 3 and make one knock. From 3.1 seconds on,
    // all share the last slot.
    const auto tenth = std::min(static_cast<std::size_t>(seconds * 10), landings.size() - 1);
    if (!landings.test(tenth)) SoundManager::Play(DropTile, seconds);
    landings.set(tenth);
}

void BoardSounds::TileLeft(const Tile&, TileExit exit) {
    if (exit == TileExit::FreedByFall || exit == TileExit::FreedBySwap) SoundManager::Play(BTB_Freed);
}

void BoardSounds::SwapStarted(const Tile& a, const Tile& b, SwapResult outcome) {
    // Begun for failed swaps, too; BecameLetter measures its steps from here until the next drop
    // ends the wave.
    wave.Begin(a, b);
    if (outcome == SwapResult::Failed) {
        SoundManager::Play(TileSwapFail);
    } else if (outcome == SwapResult::SwappedSpecialTile) {
        SoundManager::Play(SoundOfCombo(a.tileMode, b.tileMode));
    } else {
        SoundManager::Play(TileSwapSuccess);
    }
}

void BoardSounds::BecameLetter(const Tile& tile) {
    // These letters are dealt, not earned by a move, so they neither sound nor count.
    if (state == TilePuzzleStateID::PrefillTiles || state == TilePuzzleStateID::ShuffleTiles) return;
    // Letters that come at the same clock time share a step: three at once and one later bring the
    // count to 2. If it was reset at that very time it stays 0, which PitchOf raises to its lowest
    // note.
    if (std::exchange(timeOfLastLetter, Clock::Now()) != Clock::Now()) ++letters;
    const auto steps = static_cast<float>(wave.StepsTo(tile.currentHolder->gridCoord));
    // Distance adds a semitone for each step: the second group, 3 steps away, sounds 2 + 3
    // semitones up, about 1.33.
    const float pitch = PitchOf(letters - 1) * std::exp2(steps / 12);
    // The wave's part of this delay is the one BoardView gives to the turn of the tile; change
    // both together, or sound and picture part.
    letterLandings.push_back({LetterTurn::landsAfter + steps * SwapWave::secondsForEach, pitch});
    if (tile.isGolden) SoundManager::Play(GoldenLetterAppear);
}

// Letters knock as they land.
void BoardSounds::Advance(float seconds) {
    for (Landing& landing : letterLandings) {
        landing.secondsLeft -= seconds;
        if (landing.secondsLeft <= 0) SoundManager::PlayWithPitch(LetterSelected, landing.pitch);
    }
    // The same condition as above, so that a landing which has just sounded is gone before the
    // next frame.
    std::erase_if(letterLandings, [](const Landing& landing) { return landing.secondsLeft <= 0; });
}

void BoardSounds::BecameCrewLetter(const Tile&) { SoundManager::Play(GoldenLetterAppear); }

void BoardSounds::ActivatedSpecialTile(const Tile& tile) {
    const auto color = static_cast<std::size_t>(tile.tileColor);
    // Catches colours without a sound of their own; a negative value turns into a huge one here
    // and is caught as well.
    if (color >= stripes.size()) {
        SoundManager::Play(GemActivation);
    } else {
        SoundManager::Play(tile.tileMode == TileMode::Striped ? stripes[color] : bombs[color]);
    }
}

void BoardSounds::ChainBroke(const PlaceHolder&) { SoundManager::PlayWithPitch(RemoveBlocker, 1.5f); }
void BoardSounds::BlockerHit(const PlaceHolder& cell) {
    SoundManager::PlayWithPitch(RemoveBlocker, cell.tiersLeft == 0 ? 1.0f : 1.25f);
}

void BoardSounds::JellyHit(const PlaceHolder& cell) {
    // Hits that leave some jelly are silent.
    if (cell.jellyTiers == 0) SoundManager::PlayWithPitch(DropTile, 1.5f);
}

void BoardSounds::LetterBecameBlocker(const PlaceHolder&) { SoundManager::PlayWithPitch(RemoveBlocker, 0.7f); }

void BoardSounds::WordChanged(WordChange change, std::string_view word) {
    const auto length = static_cast<int>(word.size());
    // Reads the last letter, so the word must not be empty when a letter is new.
    if (change == WordChange::NewLetter) SoundManager::PlayLetterSound(word.back(), length);
    if (change == WordChange::LetterTakenBack) {
        SoundManager::PlayWithPitch(LetterSelected, 1 + 0.1f * static_cast<float>(length));
    }
}

void BoardSounds::WordAccepted(std::string_view) { SoundManager::Play(SoundEvent::WordMatched); }
void BoardSounds::WordDoesNotExist(std::string_view) { SoundManager::Play(WordNotMatched); }

void BoardSounds::Reached(LevelMoment moment) {
    switch (moment) {
        case LevelMoment::MovesBonus:
            return SoundManager::Play(AngelicSound);
        case LevelMoment::ShakeOffTiles:
        case LevelMoment::ShakeOffMatch3Tiles:
            return SoundManager::Play(EndOfLevelExplosion);
        case LevelMoment::Won:
            SoundManager::Play(GameWin);
            return SoundManager::Play(SuccessJingle);
        case LevelMoment::Lost:
            return SoundManager::Play(GameLose);
        default:
            return;
    }
}
