// The letters of words that were sent fly out of their cards and over the reader's head. Those of the first word stay
// there, in an arch around this object.
#pragma once

#include <string>
#include <vector>

#include "engine/object/Object.h"

class SentLetters : public Component {
  public:
    void FlyOut(const std::string& word, Vec2 card);  // a place in the world
    void Clear();

    void OnUpdate() override;
    static void Describe(Class<SentLetters>& c);

  private:
    struct Flight {
        Handle<Object> tile;
        Vec2 from;
        Vec2 to;
        float rotation;
        float start;
        bool stays;
    };
    void Place(const Flight& flight) const;

    std::vector<Flight> flights;
    int words = 0;
    float age = 0;
};
