// Names that nobody else has. They are never drawn from a seeded source: two runs must not share one.
#pragma once

#include <string>

std::string NewGuid();             // 32 lower-case digits
std::string NewGuidWithHyphens();  // 36, in groups
