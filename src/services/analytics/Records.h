// The game's values in the words of the publisher's library.
#pragma once

#include "ports/AnalyticsPort.h"
#include "publisher_sdk/base/EconomyChange.h"
#include "publisher_sdk/base/QVRecord.h"

// The lambda is compiled for every type that AnalyticsValue can hold, so a type added there needs
// a matching QVValue constructor.
inline Quorvane::QVValue ToQVValue(const AnalyticsValue& value) {
    return std::visit([](const auto& known) { return Quorvane::QVValue(known); }, value);
}

// Goes through Set, key by key, with the values converted by ToQVValue.
inline Quorvane::QVRecord ToRecord(const AnalyticsProperties& properties) {
    Quorvane::QVRecord record;
    for (const auto& [key, value] : properties) record.Set(key, ToQVValue(value));
    return record;
}

// Copies item by item in the same order; an empty change stays empty.
inline Quorvane::EconomyChange ToChange(const EconomyChange& change) {
    Quorvane::EconomyChange converted;
    for (const ItemChange& item : change) converted.Add({item.type, item.name, item.value});
    return converted;
}
