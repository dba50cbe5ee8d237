// The crowd that watched the level dances at its feast: the same creatures, no more than were there.
#pragma once

#include <vector>

#include "engine/object/Object.h"

class Character;

class ShoreDancers : public Component {
  public:
    std::vector<Handle<Character>> dancers;

    void KeepMiddleFree(bool isTaken) const;  // something lies on the shore

    void OnEnable() override;
    static void Describe(Class<ShoreDancers>& c);
};
