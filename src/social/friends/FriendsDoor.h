// Opens what has to do with friends: a list where somebody asks for it, and news of them once the map is free.
#pragma once

#include "core/SingleInstance.h"

class Notification;

class FriendsDoor : public SingleInstance<FriendsDoor> {
  public:
    void OnBegin() override;

  private:
    void OnGameWon() { hasJustWon = true; }
    void OnGameStart() { hasJustWon = false; }
    void OnScores(const Notification& note);
    void OnFriendsJoined(const Notification& note);
    void AskForLives();
    void Invite();

    bool hasJustWon = false;  // and nobody has looked yet at whom the player has passed
};
