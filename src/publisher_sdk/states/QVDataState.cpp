/*
 * Holds named values and tells subscribers when one really changes. Both forms of Set go through
 * Store; a change that is announced also takes away the id, so that the next event needs a new
 * one. `id` and `json` repeat what `properties` holds, so each write has to keep them in step.
 */
#include "publisher_sdk/states/QVDataState.h"

#include "engine/base/Text.h"
#include "publisher_sdk/base/QVLogger.h"

namespace Quorvane {

QVDataState::QVDataState(std::string_view stateName, std::string_view stateVariant)
    : QVDataState(QVRecord{
          {"state_name", std::string(stateName)},
          {"state_variant", stateVariant.empty() ? QVValue() : QVValue(std::string(stateVariant))},
          {"state_expired", false},
      }) {}

// Members are initialised in the order of their declaration: name and variant are read before
// `stored` is moved away, the id afterwards from `properties`. Reordering the fields would break
// this.
QVDataState::QVDataState(QVRecord stored)
    : name(TextOf(stored.Get("state_name"))),
      variant(TextOf(stored.Get("state_variant"))),
      captureKey("state_id_" + name),
      properties(std::move(stored)),
      id(TextOf(properties.Get("state_id"))) {}

void QVDataState::SetId(std::string newId) {
    id = std::move(newId);
    properties.Set("state_id", id.empty() ? QVValue() : QVValue(id));
    json.clear();
}

bool QVDataState::Store(std::string_view key, QVValue value) {
    if (IsMissing(value)) return false;
    const QVValue* old = properties.Find(key);
    if (old && *old == value) return false;
    properties.Set(key, std::move(value));
    json.clear();
    return true;
}

void QVDataState::Set(std::string_view key, QVValue value) {
    if (Store(key, std::move(value))) Announce();
}

void QVDataState::Set(const QVRecord& values, Notice notice) {
    bool hasChanged = false;
    for (const auto& [key, value] : values) {
        if (std::holds_alternative<QVList>(value)) {
            QVLogger::LogWarning(Text("data states do not support collections, ignoring ", key));
        } else {
            // With |= Store runs for each value, even after one has changed; || would skip the
            // rest.
            hasChanged |= Store(ToLower(key), value);
        }
    }
    if (hasChanged && notice == Notice::Raise) Announce();
}

// Events must not name the old version any more.
void QVDataState::Announce() {
    // The id goes first, so subscribers already see the state without one.
    SetId({});
    HasChanged.Raise(*this);
}

const std::string& QVDataState::ToString() const {
    if (json.empty()) json = properties.ToJson();
    return json;
}

}  // namespace Quorvane
