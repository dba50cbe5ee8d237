// Numbers that a player could profit from editing: what is stored is salt + value × multiplier.
// A key must always be read with the constants that wrote it, so they stand beside the key and never change.
#pragma once

#include <cstdint>
#include <string>

class SecureIntValue {
  public:
    // The default is stored where the key is absent. A multiplier of 0 makes every value read as 0.
    SecureIntValue(std::string keyName, std::int32_t keySalt, std::int32_t keyMultiplier,
                   std::int32_t defaultValue = 0);

    std::int32_t Value() const;
    // What does not fit the encoded form becomes the nearest value that does.
    void SetValue(std::int32_t value) const;

  private:
    std::string name;
    std::int32_t salt;
    std::int32_t multiplier;
};

class SecureLongValue {
  public:
    SecureLongValue(std::string keyName, std::int32_t keySalt, std::int32_t keyMultiplier,
                    std::int64_t defaultValue = 0);

    std::int64_t Value() const;  // 0 where the stored text is no number
    void SetValue(std::int64_t value) const;

  private:
    std::string name;
    std::int32_t salt;
    std::int32_t multiplier;
};
