// Stands in for the company on a desk: writes down what it is told.
#pragma once

#include <optional>

#include "engine/object/Component.h"
#include "publisher_sdk/vendors/AttributionService.h"

namespace Quorvane {

class LocalAttribution : public AttributionService {
  public:
    explicit LocalAttribution(Component& ownOwner) : owner(ownOwner) {}

    // What it finds out after the start; nothing: nobody sent the player.
    static inline std::optional<Attribution> answer;

    void Start(const AttributionSetup& setup) override;
    std::string DeviceId() const override { return "a-desk"; }
    void Track(const AttributionEvent& event) override;

  private:
    Routine Answer();

    Component& owner;
};

}  // namespace Quorvane
