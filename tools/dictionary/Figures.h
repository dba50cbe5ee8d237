// How well a language's words serve its players.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// A line for each language.
void PrintFigures(const std::string& home);

// What the word finder shows for random letters, as the player sees it.
std::vector<std::string> SampleHints(const std::string& home, std::string_view language, int count);
