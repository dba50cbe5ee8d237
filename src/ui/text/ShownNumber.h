// Numbers as players read them.
#pragma once

#include <string>

std::string TwoDigits(int number);      // "05"
std::string GroupedDigits(int number);  // "1,250", with the separator of the language
