// Brings the settings from the makers' server into the game. Until the first attempt has ended those of the last run
// hold: by their rules hearts have been refilled since. Then everybody who makes something of them reads them, in the
// order of SettingsTurn. Others that come later wait for the map: no price and no rule changes in a level or under a
// dialog. Only the news come at once.
#pragma once

#include "core/SingleInstance.h"

class DynamicDataManager : public SingleInstance<DynamicDataManager> {
  public:
    void OnBegin() override;

  private:
    void OnVariablesChanged();
    Routine TakeSettings();
    static void TakeNews();

    bool hasSettings = false;
    RoutineId change;
};
