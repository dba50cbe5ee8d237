// One letter of the row. A tap takes it back; with an accepted word it flies home to its tile on the board.
#pragma once

#include "board/LetterSelection.h"
#include "core/pool/PoolObject.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class LevelView;

class LetterTileInProgress : public PoolObject {
  public:
    static constexpr float ANIMATION_UP_TIME = 0.4f;
    static constexpr float ANIMATION_SLAM_TIME = 0.25f;
    static constexpr float DELAY_TIME_PER_TILE = 0.05f;

    Handle<Label> txtLetter;
    Handle<Label> txtLetterPoints;
    Handle<Sprite> tileSprite;
    int letterIndex = 0;

    void Show(const WordLetter& newLetter);
    const WordLetter& Letter() const { return letter; }
    bool IsJoker() const { return !letter.tile; }

    void Appear();
    void Shrink(float delay);
    void FlyToShelf(int index, int count, Object& shelf);        // and stays there
    void FlyHome(int index, int count, const LevelView& level);  // of a word of so many
    void Blush();                                                // the word is wrong

    void OnClick();
    void OnCreate() override;
    void OnSpawnMsg() override;
    static void Describe(Class<LetterTileInProgress>& c);

  private:
    Routine Fly(float delay, Vec2 top, float size, Vec2 target);

    WordLetter letter;
    bool isEnabled = true;
};
