// What the running level has brought to events so far: for each of them its sign and how many there are.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class Notification;

class CollectedCounters : public Component {
  public:
    // Over those that show.
    Vec2 NextPlace() const;

    void OnCreate() override;
    static void Describe(Class<CollectedCounters>& c);

  private:
    void Begin();
    void KeepCrowdClear() const;
    void Count();
    Routine CountSoon();
    void OnGlow() { Start(CountSoon()); }
    void OnCrewLetterBroke(const Notification& note);
    void Clear();
    void Glow(std::size_t place);
    std::size_t NumberShown() const;
    Vec2 PlaceOf(std::size_t number) const;

    std::vector<Handle<Object>> places;
    std::vector<Handle<Sprite>> signs;
    std::vector<Handle<Label>> amounts;
    std::vector<Handle<Sprite>> glows;
    std::vector<int> shown;
};
