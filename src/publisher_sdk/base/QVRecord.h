// Named values in order: an event, a state, a group of settings.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Quorvane {

using QVList = std::vector<std::string>;
using QVValue = std::variant<std::monostate, bool, long long, double, std::string, QVList>;  // the first is "missing"

inline bool IsMissing(const QVValue& value) { return std::holds_alternative<std::monostate>(value); }
bool IsMissingOrEmpty(const QVValue& value);

// As people read them: "True", "12", "0.5". Missing is empty.
std::string TextOf(const QVValue& value);
// Numbers convert into each other, and texts that hold one. None where that can't be.
std::optional<double> NumberOf(const QVValue& value);
std::optional<bool> FlagOf(const QVValue& value);

struct QVProperty {
    std::string key;
    QVValue value;
};

class QVRecord {
  public:
    QVRecord() = default;
    QVRecord(std::initializer_list<QVProperty> all) : properties(all) {}

    const QVValue* Find(std::string_view key) const;
    QVValue Get(std::string_view key) const;
    void Set(std::string_view key, QVValue value);  // in its old place, or at the end
    void Append(std::string_view key, QVValue value) { properties.push_back({std::string(key), std::move(value)}); }
    void Remove(std::string_view key);

    auto begin() const { return properties.begin(); }
    auto end() const { return properties.end(); }
    std::size_t Size() const { return properties.size(); }
    void Reserve(std::size_t count) { properties.reserve(count); }

    // One object on one line, with room for so much more.
    std::string ToJson(std::size_t spare = 0) const;
    static std::optional<QVRecord> FromJson(std::string_view text);

  private:
    std::vector<QVProperty> properties;
};

void AppendJson(std::string& out, const QVValue& value);
void AppendJsonMember(std::string& out, std::string_view key,
                      const QVValue& value);  // with a comma before it if needed

}  // namespace Quorvane
