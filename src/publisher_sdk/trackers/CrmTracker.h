// Lets the makers' campaigns know what the player does, so that they can answer to it.
#pragma once

#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/trackers/BaseTracker.h"

namespace Quorvane {

class CrmTracker : public BaseTracker {
  public:
    explicit CrmTracker(Campaigns& ownCampaigns) : campaigns(ownCampaigns) {}

  protected:
    IBinOnce<>& TrackerReady() override { return campaigns.CrmInitialized(); }
    EventHandlers CustomEventDelegates() override;
    void OnStrippedSingletonState(const std::string& stateName, const QVRecord& data) override;
    void OnStrippedVariantState(const std::string& stateName, const QVRecord& data) override;
    void OnEvent(const std::string& eventName, const QVRecord& data, const EconomyChange& change) override;
    QVValue AttributeModification(std::string_view keyName, QVValue keyValue) override;

  private:
    void OnPurchase(const QVRecord& record, const EconomyChange& change);

    Campaigns& campaigns;
};

}  // namespace Quorvane
