// The lives of an endless game: a bridge that reaches as far as there are hearts, and creeps on with each round won.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/object/Object.h"

class Notification;

class EndlessBridge : public Component {
  public:
    Handle<Object> bridge;
    std::vector<Handle<Object>> bridgePositionMarkers;  // from no life to all
    std::vector<Handle<Sprite>> livesSprites;           // each on the pile of its life

    static EndlessBridge* Current();

    Vec2 PlaceOfLife(int life) const;  // in the world; counted from 1

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<EndlessBridge>& c);

  private:
    void OnLifeGained(const Notification& note);
    Vec2 PlaceFor(int lives, int wonRounds) const;
    void MoveTo(int lives, int wonRounds);
    void ShowHearts(int lives, int wonRounds);

    int shownLives = 0;
    int shownRounds = 0;  // won in a row
    int slide = 0;
    float age = 0;  // of the blinking
};
