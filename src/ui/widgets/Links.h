// Buttons that lead out of the screen they are on.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"
#include "ui/screens/ScreenBase.h"

// To a page of the web; without a connection the player is told. Without an address there is no link.
class InGameWebLink : public Component {
  public:
    std::string url;
    std::string setting;  // that holds the address, among those of "Social"

    void OnClick();
    void OnEnable() override;
    static void Describe(Class<InGameWebLink>& c);
};

// To those who made the game.
class CreditsButton : public Component {
  public:
    Handle<ScreenBase> creditsScreen;

    void OnClick();
    static void Describe(Class<CreditsButton>& c);
};
