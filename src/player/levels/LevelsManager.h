// The catalogue of levels: the built-in ones under assets/levels, and those that updates have put over or after them.
// Nothing is cached; each question reads the file.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "levels/LevelTemplate.h"
#include "ports/ILiveUpdateable.h"

class Component;

class LevelsManager : public ILiveUpdateable {
  public:
    static LevelsManager& Instance();

    // The private data folder, where updates are kept.
    void SetDataFolder(std::string folder) { dataFolder = std::move(folder); }

    // Set up for the current language. A level that can't be found is empty: LevelValidation tells before a launch.
    LevelTemplate GetLevel(int levelIndex) const;

    bool isHardLevel(int levelNumber);

    // Asks for newer levels, as a routine of the owner. Once a start.
    void CheckForUpdate(Component& owner);
    // Takes over a packed update, whole or not at all.
    void UpdateFrom(std::span<const uint8_t> bytes, Taken taken = {}) override;

    int UpdatedNumOfLevels() const { return updatedNumOfLevels; }  // 0 before any update
    bool isUpdatedWithNewLevels = false;                           // until the map has revealed their islands

    // The number of levels that the player has been told about.
    int LastLevelsCount() const;
    bool IsFirstTimeSeeingNewLevels() const { return isFirstTimeSeeingNewLevels; }
    void SetNewLevelsSeen();

  private:
    bool TakeOver(std::span<const uint8_t> update);
    int CountLevels() const;

    std::string dataFolder = ".";
    std::optional<std::vector<int>> hardLevels;  // none before the first question
    int updatedNumOfLevels = 0;
    bool isFirstTimeSeeingNewLevels = false;
};
