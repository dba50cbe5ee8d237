// The friends whose score in a level the player has just passed. They can be told, one after the other.
#pragma once

#include <deque>

#include "social/friends/SelectableFriendsRowDialogBase.h"

class FriendsBeatenDialog : public SelectableFriendsRowDialogBase {
  public:
    // Of all who have played the level: whom a score leaves behind that the one before didn't.
    static std::vector<Score> JustPassed(const std::vector<Score>& scores, const std::string& self, int before,
                                         int now);

    static std::vector<Score> PassedByLastLevel(const std::vector<Score>& scores);  // where it is the one chosen

    // The level has ended: it is still the one that was launched last.
    static void Tell(const std::vector<Score>& passed);
    void Show(std::vector<Score> passed, int ownScore);

    void OnShareButtonMsg();
    static void Describe(Class<FriendsBeatenDialog>& c);

  private:
    Handle<Portrait> avatar;  // of the player
    Handle<Label> score;
};
