// The moment in which a creature gets out of its cage, told in front of its card: the cage rattles, the lock cracks,
// the creature leaps towards the player and soars home. Steps that wait for game time take longer meanwhile, for the
// clock runs slowly; the beats themselves are counted in real time.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/particles/ParticleSystem.h"

class Character;
class CardCarousel;
class CharacterCard;
class LevelScenery;

class Freeing : public Component {
  public:
    Handle<Panel> picture;  // the creature's island, as large as the screen
    Handle<Object> backdrop;
    Handle<Object> door;
    std::vector<Handle<Object>> lockParts;  // where they fly to
    Handle<ParticleSystem> splinters;
    Handle<Sprite> trail;  // of light, from the cage to the creature
    Handle<Object> leaper;
    Handle<Character> creature;
    Handle<Sprite> flash;

    // Of the card in the middle. The banner unrolls over it and stays. Afterwards this object goes.
    void Play(const LevelScenery& scenery, CardCarousel& row, Object& banner);

    void OnDisable() override;
    static void Describe(Class<Freeing>& c);

  private:
    Routine Tell(Handle<Object> banner);
    Routine Rattle();
    void LightCards(float strain);  // 0: as ever
    Routine Leap();
    Routine BreakLock();
    Routine FadeFlash();
    Routine Unroll(Handle<Object> banner);
    Routine SoarHome();

    Handle<CardCarousel> cards;
    Handle<CharacterCard> cardOfCreature;
};
