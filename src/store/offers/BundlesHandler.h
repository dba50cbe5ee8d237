// Decides which bundles wait on the map: at most one that a level has brought, and one of the calendar. Each has its
// button there, and comes up by itself now and then.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "core/SingleInstance.h"
#include "play/launch/Feature.h"
#include "store/offers/BundleInfoData.h"
#include "store/offers/UIBundleDialog.h"

class BundlesHandler : public SingleInstance<BundlesHandler> {
  public:
    static Feature AsFeature(BundleFamily family);

    const BundleInfoData* ActiveBundle(BundleFamily family) const;
    void Open(BundleFamily family) const;

    void OnBegin() override;

  private:
    void ReadSettings();
    void OnViewingMap();
    void CheckBundles();
    void CheckBundles(BundleFamily family);
    void Queue(BundleFamily family) const;
    std::vector<std::string> Products() const;
    const BundleInfoData* FindBundle(std::string_view product) const;
    void OnConsumed(const Offer& bought);
    OfferPage PageOf(const BundleInfoData& bundle) const;

    std::map<BundleFamily, std::vector<BundleInfoData>> bundles;
    std::map<BundleFamily, std::optional<BundleInfoData>> active;
    bool hasSettings = false;
    bool hasSeenMap = false;
    bool hasGreeted = false;  // with the bundle of the calendar
};
