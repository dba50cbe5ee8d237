// The leagues of the letter rush, from the lowest.
#pragma once

enum class LetterRushLeague { copper, bronze, silver, gold, diamond };
