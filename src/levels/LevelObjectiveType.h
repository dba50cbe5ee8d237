// The kinds of objectives; names and numbers are stored in level files.
#pragma once

#include "engine/base/EnumNames.h"

// Gives each goal that a level can set a number and a matching text. The numbers come from
// position alone, counted from 0, so FindSpecificWord is 7. A new kind belongs at the end, since
// one put in between would shift those behind it and change what stored numbers mean.
enum class LevelObjectiveType {
    RemoveBringToBottomTiles,
    NOT_SUPPORTED_YET_RemoveBlockerTiles,
    RemoveColouredTiles,
    NumOfXLetterWords,
    NumOfWordsWithLetter,
    NumOfWordsStartingWithLetter,
    NOT_SUPPORTED_YET_DoNotLoseXLetters,
    FindSpecificWord,
    ActivateStreamTiles,
    ActivateBombTiles,
    ActivateGemTiles,
    NumOfWordsWithTwoLetters
};

// The spellings are paired with the enumerators by hand. A kind that is added or renamed above has
// to be changed here too, as nothing in this table follows the enum by itself.
template <>
inline constexpr EnumMember<LevelObjectiveType> enumMembers<LevelObjectiveType>[] = {
    {LevelObjectiveType::RemoveBringToBottomTiles, "RemoveBringToBottomTiles"},
    {LevelObjectiveType::NOT_SUPPORTED_YET_RemoveBlockerTiles, "NOT_SUPPORTED_YET_RemoveBlockerTiles"},
    {LevelObjectiveType::RemoveColouredTiles, "RemoveColouredTiles"},
    {LevelObjectiveType::NumOfXLetterWords, "NumOfXLetterWords"},
    {LevelObjectiveType::NumOfWordsWithLetter, "NumOfWordsWithLetter"},
    {LevelObjectiveType::NumOfWordsStartingWithLetter, "NumOfWordsStartingWithLetter"},
    {LevelObjectiveType::NOT_SUPPORTED_YET_DoNotLoseXLetters, "NOT_SUPPORTED_YET_DoNotLoseXLetters"},
    {LevelObjectiveType::FindSpecificWord, "FindSpecificWord"},
    {LevelObjectiveType::ActivateStreamTiles, "ActivateStreamTiles"},
    {LevelObjectiveType::ActivateBombTiles, "ActivateBombTiles"},
    {LevelObjectiveType::ActivateGemTiles, "ActivateGemTiles"},
    {LevelObjectiveType::NumOfWordsWithTwoLetters, "NumOfWordsWithTwoLetters"}};
