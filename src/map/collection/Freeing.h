// The moment in which a creature gets out of its cage, told in front of its card: the cage rattles, the lock cracks,
// the creature leaps towards the player and soars home. Steps that wait for game time take longer meanwhile, for the
// clock runs slowly; the beats themselves are counted in real time.
#pragma once

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"

class Character;
class CharacterCard;
class LevelScenery;

class Freeing : public Component {
  public:
    Handle<Panel> picture;  // the creature's island, as large as the screen
    Handle<Object> backdrop;
    Handle<Object> door;
    Handle<Object> lock;
    Handle<Object> leaper;
    Handle<Character> creature;
    Handle<Sprite> flash;

    // The banner unrolls over it and stays. Afterwards this object goes.
    void Play(const LevelScenery& scenery, CharacterCard& cagedCard, Object& banner);

    void OnDisable() override;
    static void Describe(Class<Freeing>& c);

  private:
    Routine Tell(Handle<Object> banner);
    Routine Rattle();
    Routine Leap();
    Routine FadeFlash();
    Routine Unroll(Handle<Object> banner);
    Routine SoarHome();

    Handle<CharacterCard> cardOfCreature;
};
