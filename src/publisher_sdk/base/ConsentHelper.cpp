/*
 * Keeps each consent as a number in the preferences and tells the subscribers of changes. SetValue
 * stores before it raises anything, so a callback that asks for Value sees the new one.
 */
#include "publisher_sdk/base/ConsentHelper.h"

#include <memory>

#include "engine/storage/Preferences.h"

namespace Quorvane {

bool Consent::IsSet() const { return Preferences::Has(key); }
bool Consent::Value() const { return Preferences::GetInt(key) != 0; }

void Consent::SetValue(bool isGiven) {
    Preferences::SetInt(key, isGiven);
    Preferences::Save();
    if (isGiven) {
        given.Raise();
    } else {
        OnRevoked.Raise();
    }
    OnChanged.Raise(isGiven);
}

int Consent::OnGiven(std::function<void()> action) {
    if (Value()) {
        action();
        return 0;
    }
    // Add returns the number only after the action is built, so both share a place for it.
    const auto number = std::make_shared<int>();
    *number = given.Add([this, number, action = std::move(action)] {
        given.Remove(*number);
        action();
    });
    return *number;
}

Consent& ConsentHelper::Data() {
    static Consent consent("qv.data");
    return consent;
}

Consent& ConsentHelper::AdTargeting() {
    static Consent consent("qv.ads");
    return consent;
}

}  // namespace Quorvane
