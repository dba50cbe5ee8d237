// What a score is earned for. The letter kinds follow 'a' to 'z', then the seven symbols of the letter code.
#pragma once

#include <string_view>

enum class StatType {
    Match3,
    Match4,
    Match5,
    Stream,
    Bomb,
    Gem,
    DoubleStreamCombo,
    StreamBombCombo,
    DoubleBombCombo,
    StreamGemCombo,
    BombGemCombo,
    DoubleGemCombo,
    MoveBonus,
    Jelly,
    Blocker,
    Letter_A,
    Letter_Z = Letter_A + 25,
    SpecialLetter_1,
    SpecialLetter_7 = SpecialLetter_1 + 6
};

inline StatType GetStatTypeForLetter(char letter) {
    constexpr std::string_view symbols = "!@#$%^&";
    const size_t symbol = symbols.find(letter);
    const int first = static_cast<int>(symbol == symbols.npos ? StatType::Letter_A : StatType::SpecialLetter_1);
    return static_cast<StatType>(first + (symbol == symbols.npos ? letter - 'a' : static_cast<int>(symbol)));
}
