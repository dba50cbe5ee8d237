// A level's place on the map: locked, won with its stars, or the one to play now.
#pragma once

#include <vector>

#include "creatures/CharacterMaskSetter.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class LevelNode : public Component {
  public:
    // From the template.
    Handle<Sprite> look;
    Handle<Sprite> glow;
    Handle<Label> number;
    std::vector<Handle<Sprite>> stars;
    Handle<Sprite> eventMark;  // on the level that counts for an event
    Handle<Object> placeOfMask;

    void SetLevel(int newLevelIndex);
    int LevelNumber() const { return levelIndex + 1; }
    int Node() const;

    // As the player's progress says.
    void Refresh();
    void Unlock();   // with a jump
    void OnClick();  // opens the level; a locked one only shakes its head
    static void ShakeHead(Sprite& locked);
    void OnDisable() override;
    static void Describe(Class<LevelNode>& c);

  private:
    void PutOnMask();
    void SetGlowing(bool isGlowing);

    Handle<CharacterMaskSetter> mask;  // of the creature that this level frees
    int levelIndex = 0;
    int glowTween = 0;
    bool isUnlocked = false;
};
