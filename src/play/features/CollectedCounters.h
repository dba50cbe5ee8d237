// What the running level has brought to events so far: for each of them a letter in its colours and how many there are.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class CollectedCounters : public Component {
  public:
    void OnCreate() override;
    static void Describe(Class<CollectedCounters>& c);

  private:
    void Begin();
    void KeepCrowdClear() const;
    void Count();
    Routine CountSoon();
    void OnGlow() { Start(CountSoon()); }
    void Clear();
    void Glow(std::size_t place);

    std::vector<Handle<Object>> places;
    std::vector<Handle<Sprite>> tiles;
    std::vector<Handle<Label>> amounts;
    std::vector<Handle<Sprite>> glows;
    std::vector<int> shown;
};
