// Gives one power-up for nothing: with a new level that comes with a present, or as comfort after two losses.
#pragma once

#include "play/powerups/InGamePowerUp.h"
#include "play/powerups/ItemDialog.h"

struct LevelTemplate;

class UIFreePowerupDialog : public ItemDialog {
  public:
    enum class FreePowerupDialogType { Free_Powerup, LongestWord, Retention };

    // Whether the running level has a present that the player hasn't had.
    static bool hasToShowFreePowerupDialog();
    static bool HasGivenLongestWord();  // the comfort after two losses

    void InitAsFreePowerup();
    void InitAsFreeLongestWord();
    // By a text such as "bonus_joker_2". What it names is the player's at once; nonsense opens nothing.
    static void GiveForRetention(std::string_view advisor);
    void InitAsRetention(VorlandexInventoryItem item, int count);
    void OnClickAccept();

    void OnDestroy() override { StopPointing(); }
    static void Describe(Class<UIFreePowerupDialog>& c);

  private:
    FreePowerupDialogType dialogType = FreePowerupDialogType::Free_Powerup;
    int levelIndex = -1;

    void PointAtButton();
    void StopPointing();
    Handle<InGamePowerUp> pointed;  // none where the level has no button for it
};
