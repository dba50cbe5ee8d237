/*
 * Stores numbers in the preferences as salt + value × multiplier and reverses that on reading.
 * Both classes share Encode and Decode, and differ in that the 64-bit one keeps its number as
 * text. Each SetValue also saves at once.
 */
#include "core/prefs/SecureValue.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/base/ParseNumber.h"

namespace {

// A wrapped product would decode to another number, for instance to a wrong balance of coins.
template <class Number>
Number Encode(const std::string& name, Number value, std::int32_t salt, std::int32_t multiplier) {
    using Wide = __int128;
    // Avoids the division by zero below. Decode answers 0 for such a key whatever is stored.
    if (multiplier == 0) return salt;
    constexpr Wide least = std::numeric_limits<Number>::min();
    constexpr Wide most = std::numeric_limits<Number>::max();
    // These are the smallest and largest values whose encoded form still fits Number. With int,
    // salt 100 and multiplier 1000, the highest is 2147483, stored as 2147483100, and a value of
    // 3000000 is cut down to it.
    Wide lowest = (least - salt) / multiplier;
    Wide highest = (most - salt) / multiplier;
    // A negative multiplier turns the order round, and clamp needs the lower bound first.
    if (lowest > highest) std::swap(lowest, highest);
    const Wide fitting = std::clamp<Wide>(value, lowest, highest);
    if (fitting != value) Log::Error("\"", name, "\" can't hold ", value, ": the nearest value is kept");
    return static_cast<Number>(fitting * multiplier + salt);
}

template <class Number>
Number Decode(Number stored, std::int32_t salt, std::int32_t multiplier) {
    if (multiplier == 0) return 0;
    // Widened before the subtraction, which could overflow in Number. With salt 7 and multiplier
    // 3, a stored 22 gives 5, and so does 23, as the division drops the remainder.
    return static_cast<Number>((static_cast<__int128>(stored) - salt) / multiplier);
}

}  // namespace

SecureIntValue::SecureIntValue(std::string keyName, std::int32_t keySalt, std::int32_t keyMultiplier,
                               std::int32_t defaultValue)
    : name(std::move(keyName)), salt(keySalt), multiplier(keyMultiplier) {
    // Only an absent key gets the default, so constructing the object again leaves a stored value
    // alone.
    if (!QXPrefs::HasKey(name)) SetValue(defaultValue);
}

// The salt is the encoded form of 0, so a key deleted since construction reads as 0.
std::int32_t SecureIntValue::Value() const { return Decode(QXPrefs::GetInt(name, salt), salt, multiplier); }

void SecureIntValue::SetValue(std::int32_t value) const {
    QXPrefs::SetInt(name, Encode(name, value, salt, multiplier));
    QXPrefs::Save();
}

SecureLongValue::SecureLongValue(std::string keyName, std::int32_t keySalt, std::int32_t keyMultiplier,
                                 std::int64_t defaultValue)
    : name(std::move(keyName)), salt(keySalt), multiplier(keyMultiplier) {
    if (!QXPrefs::HasKey(name)) SetValue(defaultValue);
}

std::int64_t SecureLongValue::Value() const {
    const std::string text = QXPrefs::GetString(name, std::to_string(salt));
    std::int64_t stored = 0;
    if (!ParseNumber(text, stored)) {
        Log::Error("\"", name, "\" holds \"", text, "\", which is no number");
        return 0;
    }
    return Decode(stored, salt, multiplier);
}

void SecureLongValue::SetValue(std::int64_t value) const {
    QXPrefs::SetString(name, std::to_string(Encode(name, value, salt, multiplier)));
    QXPrefs::Save();
}
