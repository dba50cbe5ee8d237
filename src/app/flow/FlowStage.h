// What the screen flow asks of the map, the running level and the dialogs. Each answer here stands in until
// its owner registers a stage that passes the call on; with these alone the flow runs through all its states.
#pragma once

#include <functional>

#include "ports/AnalyticsPort.h"

class Object;

struct FlowStage {
    enum class Dictionary { Loading, Ready, Failed };

    virtual ~FlowStage() = default;

    // The map.
    virtual void LoadCurrentMap() {}
    virtual void HideCurrentMap() {}
    virtual void ClearMoveToNextLevel() {}
    virtual void ClearCalledFromMap() {}

    // The level that is selected or running.
    virtual int LevelIndex() { return 0; }
    virtual Dictionary DictionaryState() { return Dictionary::Ready; }
    virtual bool IsLevelPlayable() { return true; }
    // Pooled things go back to their pools first.
    virtual void RemoveLevel() {}
    // As if it were lost now.
    virtual AnalyticsProperties ReportOnLevel() { return {}; }

    // The player's record.
    virtual int NumOfLevelsCompleted() { return 0; }
    virtual void IncrementLostLevel(int /*levelIndex*/) {}

    // The endless mode.
    virtual bool IsEndlessUnlocked() { return false; }
    virtual bool IsPlayingEndlessMode() { return false; }
    virtual bool HasJustPlayedEndlessMode() { return false; }
    virtual void StartEndlessMode() {}
    virtual void EndEndlessMode() {}

    // Dialogs.
    virtual void ShowPauseScreen(int /*levelNumber*/) {}
    virtual void ShowNoMoreLivesDialog() {}
    virtual void ShowVipMoreInfo() {}
    virtual void ShowFreePowerUpDialogWhenDue(Object* /*powerUpButtons*/, Object* /*handPointer*/) {}

    virtual void CheckClientVersion() {}
    virtual bool NeedsLanguagePack() { return false; }
};

inline FlowStage& Stage() { return Port<FlowStage>::Get(); }
