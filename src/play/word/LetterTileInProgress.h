// One letter of the row. A tap takes it back; with an accepted word it flies home to its tile on the board.
#pragma once

#include "core/pool/PoolObject.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "levels/GridVector.h"

class LevelView;
struct Tile;

class LetterTileInProgress : public PoolObject {
  public:
    static constexpr float ANIMATION_UP_TIME = 0.4f;
    static constexpr float ANIMATION_SLAM_TIME = 0.25f;
    static constexpr float DELAY_TIME_PER_TILE = 0.05f;

    Handle<Label> txtLetter;
    Handle<Label> txtLetterPoints;
    Handle<Sprite> tileSprite;
    int letterIndex = 0;

    void Show(char letter, int index, const Tile* source);
    void SetLetter(char letter);
    void MarkAsJoker();
    bool IsJoker() const { return isJoker; }

    void Shrink(float delay);
    void FlyHome(int index, int count, const LevelView& level);  // of a word of so many
    void Blush();                                                // the word is wrong

    void OnClick();
    void OnSpawnMsg() override;
    static void Describe(Class<LetterTileInProgress>& c);

  private:
    Routine Fly(float delay, Vec2 top, float size, Vec2 target);

    GridVector home;
    bool hasHome = false;
    bool isEnabled = true;
    bool isJoker = false;
};
