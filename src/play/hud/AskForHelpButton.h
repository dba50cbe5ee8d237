// Shows the board's letters to friends, who may see the word. It stands locked until the player knows the game, and is
// gone where there is no network of friends.
#pragma once

#include <string>
#include <string_view>

#include "engine/input/Button.h"

class Notification;

class AskForHelpButton : public Component {
  public:
    static constexpr int ASK_FOR_HELP_FROM_FRIEND_MIN_LEVEL_INDEX = 19;
    static constexpr std::string_view seenKey = "hasSeenSpeechBubbleForAskFriendsForHelp";

    Handle<Object> locked;
    Handle<Button> unlocked;

    void OnAskForHelpButtonClickedMsg();

    void OnCreate() override;
    static void Describe(Class<AskForHelpButton>& c);

  private:
    void OnGameStart();
    void OnTutorialStep(const Notification& note);
    static std::string LettersOnBoard();
};
