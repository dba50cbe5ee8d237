// Stands before the game's first scene while the player's save can't be read or written, or another game plays on it:
// nobody begins anew by mistake. Of damage it tells there, too.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"

class SaveGate : public Component {
  public:
    // The scene to begin with instead of `wanted`, which follows once the way is free.
    static std::string FirstScene(const std::string& wanted);
    static void ForgetLoss();  // of the player's save: nothing more is to be told

    void OnStart() override { Tell(); }

  private:
    void Tell();
    static void TellOfDamage();
    Routine TryAgain();
    static void Pass();

    static inline std::string next;
};
