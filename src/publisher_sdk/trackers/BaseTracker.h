// Passes events on to an outside service, together with the states that have changed: without what only the publisher's
// own servers can use, and nothing at all once the player has refused.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "publisher_sdk/base/Once.h"
#include "publisher_sdk/events/IAnalytics.h"

namespace Quorvane {

class BaseTracker {
  public:
    using States = std::vector<QVStateStore::StatePointer>;
    using EventHandler = std::function<void(const QVRecord& record, const EconomyChange& change)>;
    using EventHandlers = std::map<std::string, EventHandler, std::less<>>;

    virtual ~BaseTracker() = default;
    void Initialize(IAnalytics& events);  // both live as long as the library

  protected:
    virtual void TrackerSetup() {}
    // Ends badly where the service can't start: then all is dropped, until it can. What happens before waits for it.
    virtual IBinOnce<>& TrackerReady() = 0;
    // Events that go another way than OnEvent. One without a handler goes nowhere.
    virtual EventHandlers CustomEventDelegates() = 0;

    virtual void OnStrippedSingletonState(const std::string& stateName, const QVRecord& data) = 0;
    virtual void OnStrippedVariantState(const std::string& /*stateName*/, const QVRecord& /*data*/) {}
    virtual void OnEvent(const std::string& eventName, const QVRecord& data, const EconomyChange& change) = 0;
    // A missing value drops the key.
    virtual QVValue AttributeModification(std::string_view /*keyName*/, QVValue keyValue) { return keyValue; }
    virtual void ApplyEcon(QVRecord& input, const EconomyChange& change);

    QVRecord StripBlacklistedEventData(const QVRecord& input);

    // "hard_coins": -100. What stands there twice is added up.
    static QVRecord Flatten(const EconomyChange& change);

  private:
    void Forward(const std::string& name, const QVRecord& record, const EconomyChange& change, const States& states);
    void ForwardState(const QVDataState& state);
    QVRecord StripBlacklistedData(const QVRecord& input, bool (*isBlacklisted)(std::string_view key));

    EventHandlers handlers;
};

}  // namespace Quorvane
