// The coins that a level's new stars bring into the piggy bank, shown when the player goes on from the results.
#pragma once

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "play/launch/PlayedLevel.h"

class PiggyBankPanel : public Component {
  public:
    Handle<Panel> panel;
    Handle<Sprite> piggy;
    Handle<Label> coinsText;
    Handle<Label> floatingText;

    // The suns pop as their coins fall.
    void Show(const PlayedLevel& play, std::vector<Handle<Object>> shownSuns);

    void OnCreate() override;
    static void Describe(Class<PiggyBankPanel>& c);

  private:
    Routine BankAll(std::vector<BankedCoins> banked);
    Routine PopSun(Handle<Object> sun);
    Routine HopPiggy(bool isFull);
    Routine TravelCoins(int coins);
    void ShowContent(float coins);

    std::vector<Handle<Object>> suns;
    float PiggyBankPreviousCoins = 0;
    Vec2 placeOfPiggy;
    Vec2 placeOfText;  // from which it rises
};
