// A pack for those who have just come to know the game, sold once and for a while. Its time begins only when somebody
// switches it on.
#pragma once

#include "core/SingleInstance.h"
#include "core/time/Windows.h"
#include "play/launch/Feature.h"
#include "store/catalogue/BundleData.h"

class StarterPackManager : public SingleInstance<StarterPackManager> {
  public:
    static constexpr const char* currentProductID = "bundle_starter2_discount80";
    static constexpr int DEFAULT_DURATION = 1440;  // minutes

    static Feature AsFeature();

    static bool isPackAvailable();
    static std::optional<Moment> EndTime();
    static void setEndTime();  // its time begins now
    static void Open();
    static void JoinBundles(std::vector<BundleData>& shelf);  // on the shelves of the shop, first of all
    static void SwitchOn();                                   // for this player, whatever he has played and bought

    void OnBegin() override;

  private:
    void OnViewingMap();
};
