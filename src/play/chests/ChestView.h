// A chest as it stands on the beach: all kinds have one shape, and a coat of their own.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "ports/RewardChest.h"

class ParticleSystem;

class ChestView : public Component {
  public:
    void Paint(ChestType type, bool holdsCoins);
    void Bring(ChestFriend company);

    void Land();              // from above, and throws up sand
    Routine AskToBeOpened();  // ajar and glowing; hops under a hand that shows where to touch
    Routine Shake();          // something wants out; at the end it holds its breath
    void Burst();
    void StandOpen();

    void OnCreate() override;
    void OnDisable() override;

    static void Describe(Class<ChestView>& c);

  private:
    Routine Squash();
    Routine Hop();
    Routine Tap();
    void SetAjar(bool isAjar);
    Routine SwingLid();
    Routine StepOut();
    void StandBeside();
    void ShowArms(bool isOn);  // they lie on the lid otherwise

    Vec2 rest;
    Vec2 lidShut;
    Vec2 finger;

    std::vector<Handle<Sprite>> coats;
    std::vector<Handle<Sprite>> trims;
    Handle<Object> lid;                   // closed, seen from the front
    Handle<Object> open;                  // swung up, with what lies below it
    std::vector<Handle<Object>> coins;    // what is seen only where there are some
    std::vector<Handle<Object>> friends;  // in the order of ChestFriend
    std::vector<Handle<Sprite>> paws;     // on the edge of the lid
    Handle<Object> bubble;
    Handle<Object> guest;
    Handle<Sprite> gleam;  // through the gap, before it opens
    Handle<Object> crack;  // the light below a lid that stands ajar
    Handle<Object> call;   // says that the chest wants a touch
    Handle<Object> hand;
    Handle<ParticleSystem> rings;  // from its finger
    std::vector<Handle<ParticleSystem>> sand;
    std::vector<Handle<ParticleSystem>> fountains;
};
