// What a player has done in the running level. Hears the board, and announces the points earned.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "board/LevelListener.h"

class LevelStats : public LevelListener {
  public:
    // `starsBefore` are those that the level had before this play.
    void Begin(int starsBefore);
    void Clear();

    int GetScore() const { return score; }
    int ScoreBeforeAnimation() const { return scoreBeforeAnimation; }  // when all objectives were met
    int GetLastGameStars() const { return lastGameStars; }
    int GetStatsFor(StatType statType) const;  // scoring calls of that kind
    double GetLevelDuration() const;           // in real seconds

    int WordsFormed() const { return wordsFormed; }
    int NumLettersSpawned() const { return numLettersSpawned; }
    int NumReshuffles() const { return numReshuffles; }
    const std::string& WordsSpelledAsCSV() const { return wordsSpelled; }
    const std::string& WordsSpelledIncorrectlyAsCSV() const { return wordsSpelledIncorrectly; }
    const std::string& WordsSpelledScoresAsCSV() const { return wordsSpelledScores; }

    // Where a place on the board is in the world; set by who shows the board.
    std::function<Vec2(Vec2)> boardToWorld;

    // Counted by the live events.
    int goldenLettersEarned = 0;
    int crewEventLettersEarned = 0;
    int crewEventLettersInGame = 0;  // now on the board
    int winStreakTier = 0;           // 0: none

    void Scored(const ScoreGain& gain) override;
    void CameToRest() override;
    void BecameLetter(const Tile&) override { ++numLettersSpawned; }
    void WordAccepted(std::string_view word) override;
    void WordMatched(std::string_view word) override;
    void WordDoesNotExist(std::string_view word) override;
    void Reached(LevelMoment moment) override;

  private:
    // All that was scored since the board last came to rest.
    struct Move {
        int score = 0;
        Vec2 sumOfPositions;
        int numOfScores = 0;
    };

    std::map<StatType, int> scoringCalls;
    int score = 0;
    int scoreBeforeAnimation = 0;
    int lastGameStars = 0;
    int wordsFormed = 0;
    int numLettersSpawned = 0;
    int numReshuffles = 0;
    double levelTimeStart = 0;
    std::string wordsSpelled;
    std::string wordsSpelledIncorrectly;
    std::string wordsSpelledScores;
    int scoreBeforeWord = 0;
    Move lastMove;
};
