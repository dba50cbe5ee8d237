/*
 * Puts the period's text into the key: "CrewEventTiles_{P}" with "7" gives "CrewEventTiles_7".
 */
#include "core/prefs/PeriodKey.h"

#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"

std::string PeriodKey::In(std::string_view period) const { return Text(before, period, after); }

// A period without a stored number reads as atFirst.
int PeriodKey::Read(std::string_view period) const { return QXPrefs::GetInt(In(period), atFirst); }

void PeriodKey::Write(std::string_view period, int value) const {
    QXPrefs::SetInt(In(period), value);
    QXPrefs::Save();
}
