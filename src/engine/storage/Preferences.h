// What the game remembers from run to run: values under text keys. A change is there at once, and safe on
// disk when Save returns, even if the process is killed in the next moment. One Save is all or nothing.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Preferences {

// What stands between the game and its file. Nothing stops working meanwhile.
enum class Trouble {
    None,
    Unsaved,     // the disk refuses: what changes is kept here and goes along with the next save that it takes
    Unreadable,  // there is a file, but it can't be had at the moment: these values are not the player's
    InUse        // another game plays on it: nothing is written
};

// What had happened to the file while nobody looked.
enum class Damage {
    None,
    Mended,  // the copy had what the file had lost
    Lost     // neither could be read whole: what is missing is gone, both are kept under other names
};

// Reads the file, or begins an empty one. After damage the newest good value of each key is found in the file and its
// copy; what is damaged is kept under another name. Without a file everything works and is forgotten at the end.
Trouble Open(const std::string& path);
void Close();  // saves first

Trouble CurrentTrouble();
Damage FoundDamage();  // when the file was opened
Trouble TryAgain();    // saves, or reads the file anew where it could not be read; what is left of the trouble

// A key holds one kind at a time: reading another kind gives the default.
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
std::string GetText(std::string_view key, std::string_view defaultValue = {});
int GetInt(std::string_view key, int defaultValue = 0);
float GetFloat(std::string_view key, float defaultValue = 0);

bool Has(std::string_view key);
std::vector<std::string> Keys(std::string_view prefix);  // all that begin so, in the order of the alphabet
void Delete(std::string_view key);
void DeleteAll();

// False where the disk refused; the changes stay and go along with the next Save.
bool Save();
// Also outlives a power cut. It waits for the disk: only for what somebody outside is told, who then forgets his part,
// and for a level that has just been won.
bool SaveForGood();

// While one lives, Save waits. At its end everything changed meanwhile is saved as one.
class Transaction {
  public:
    Transaction();
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;
};

}  // namespace Preferences
