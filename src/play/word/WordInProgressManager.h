// Shows the word that the level keeps for the player, as a row of letter tiles. It starts on the side where its
// language starts to read.
#pragma once

#include <vector>

#include "play/word/LetterTileInProgress.h"

class Notification;

class WordInProgressManager : public Component {
  public:
    static constexpr float LETTER_OFFSET = 110;  // between the middles of two letters
    static constexpr float LINE_OFFSET = 126;
    static constexpr float APPEAR_ANIM_TIME = 0.15f;
    static constexpr float DISAPPEAR_ANIM_TIME = 0.15f;

    float maxWidth = 600;

    int CurrentWordLength() const { return static_cast<int>(letters.size()); }
    // Of the word that is being accepted, while PreWordMatched is told.
    static int NumOfGoldenTilesInCurrentWord();
    bool IsOpen() const { return isOpen; }  // to touches
    static float PlaceOf(int index, int count, bool startsOnTheRight);
    static Vec2 PlaceInLines(int index, int count, bool startsOnTheRight);  // a long word takes two

    void OnClick();  // beside the letters: submits

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<WordInProgressManager>& c);

  private:
    void OnWordUpdate();
    void OnWordAccepted();
    void OnWordDoesNotExist(const Notification& note);
    void OnWordCancelled() { Clear(0); }
    void OnShakeOffTiles();
    void OnGameStart();
    void OnEnableLetterSelection(const Notification& note);

    void Add(const WordLetter& letter);
    void Arrange();
    Routine ShakeHead();
    void Clear(float delay);

    std::vector<Handle<LetterTileInProgress>> letters;  // in the order of the word
    bool isOpen = true;                                 // no power-up is at work on the word
};
