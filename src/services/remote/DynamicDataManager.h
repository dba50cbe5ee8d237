// Brings the settings from the makers' server into the game, once a start. Until the attempt has ended the built-in
// ones hold; then everybody who makes something of them reads them, in the order of SettingsTurn.
#pragma once

#include "core/SingleInstance.h"

class DynamicDataManager : public SingleInstance<DynamicDataManager> {
  public:
    void OnBegin() override;

  private:
    // What changes later in a run reaches those who ask for single values, and nobody else.
    void OnVariablesChanged();
};
