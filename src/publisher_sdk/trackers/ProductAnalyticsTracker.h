// Shows the makers in charts how the game is played, and what it earns in dollars.
#pragma once

#include <memory>

#include "publisher_sdk/trackers/BaseTracker.h"
#include "publisher_sdk/vendors/ProductAnalytics.h"

namespace Quorvane {

// Keeps a reference to the component given to it, which must outlive the tracker; callbacks that
// wait for consent or for a conversion are bound to that component through WhileAlive.
class ProductAnalyticsTracker : public BaseTracker {
  public:
    explicit ProductAnalyticsTracker(Component& ownOwner) : owner(ownOwner) {}

  protected:
    void TrackerSetup() override;
    IBinOnce<>& TrackerReady() override { return ready; }
    EventHandlers CustomEventDelegates() override;
    void OnStrippedSingletonState(const std::string& stateName, const QVRecord& data) override;
    void OnEvent(const std::string& eventName, const QVRecord& data, const EconomyChange& change) override;
    void ApplyEcon(QVRecord& input, const EconomyChange& change) override;

  private:
    void OnPurchase(const QVRecord& record, const EconomyChange& change);

    Component& owner;
    // False without a key, true once the service has started, open while consent is refused.
    BinOnce<> ready;
    std::unique_ptr<ProductAnalytics> service = ProductAnalytics::Make();
};

}  // namespace Quorvane
