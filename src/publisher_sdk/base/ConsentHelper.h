// What the player has agreed to. Kept from run to run; unset until somebody has asked.
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "publisher_sdk/base/Subscribers.h"

namespace Quorvane {

class Consent {
  public:
    explicit Consent(std::string preferenceKey) : key(std::move(preferenceKey)) {}

    bool IsSet() const;
    bool Value() const;  // false while unset
    bool IsRefused() const { return IsSet() && !Value(); }
    void SetValue(bool isGiven);

    // Once: now if it is given, else when it will be. The number takes the action back before that.
    int OnGiven(std::function<void()> action);
    void RemoveOnGiven(int number) { given.Remove(number); }

    Subscribers<bool> OnChanged;  // after every set, also to the same
    Subscribers<> OnRevoked;

  private:
    const std::string key;
    Subscribers<> given;
};

namespace ConsentHelper {

Consent& Data();         // to the collection of data: without it nothing is sent
Consent& AdTargeting();  // to advertising that knows the player

}  // namespace ConsentHelper
}  // namespace Quorvane
