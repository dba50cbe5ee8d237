// What is known of one side of the player or the device at this moment: named values that travel with every event.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "publisher_sdk/base/QVRecord.h"
#include "publisher_sdk/base/Subscribers.h"

namespace Quorvane {

class QVDataState {
  public:
    QVDataState(std::string_view name, std::string_view variant);
    explicit QVDataState(QVRecord stored);
    QVDataState(const QVDataState&) = delete;
    QVDataState& operator=(const QVDataState&) = delete;

    const std::string& Name() const { return name; }
    const std::string& Variant() const { return variant; }
    const std::string& Key() const { return variant.empty() ? name : variant; }
    const std::string& CaptureKey() const { return captureKey; }  // under which events carry its id
    bool Expired() const { return FlagOf(Get("state_expired")).value_or(false); }

    // Of the version that events refer to; empty from a change on until the next event.
    const std::string& Id() const { return id; }
    void SetId(std::string newId);

    const QVRecord& Properties() const { return properties; }
    QVValue Get(std::string_view key) const { return properties.Get(key); }

    // A missing value, and the one that is there already, change nothing.
    void Set(std::string_view key, QVValue value);
    // Several at once, with keys in lower case. Quiet ones are stored, but make no new version of the state.
    enum class Notice { Raise, Quiet };
    void Set(const QVRecord& values, Notice notice);

    Subscribers<QVDataState> HasChanged;

    const std::string& ToString() const;  // the properties as JSON

  private:
    bool Store(std::string_view key, QVValue value);
    void Announce();

    const std::string name;
    const std::string variant;
    const std::string captureKey;

    QVRecord properties;
    std::string id;            // the property "state_id", at hand
    mutable std::string json;  // empty: to be made
};

}  // namespace Quorvane
