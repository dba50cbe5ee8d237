// The file behind the preferences: a database, and beside it a second good copy that is renewed at calm moments.
// Each value carries a checksum and the number of the save that wrote it: whatever is damaged, the newest good value
// of each key is found in one of the two.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <variant>

struct sqlite3;

using SavedValue = std::variant<std::string, int, float>;
using SavedValues = std::map<std::string, SavedValue, std::less<>>;

class SaveFile {
  public:
    explicit SaveFile(std::string filePath);
    ~SaveFile();

    enum class Reading {
        Done,        // also of a new player, who has no file yet
        Mended,      // it was damaged, and its copy had the rest
        Lost,        // both were damaged, and are kept: what could still be read is there
        OutOfReach,  // there is a file, but the system doesn't hand it over: it stays as it is
        InUse        // another game plays on it: what it holds can be read, never written
    };
    Reading Read(SavedValues& values);

    // Whether it can be written, as far as is known. A disk that refuses now may take the next save.
    bool IsWritable() const { return database != nullptr; }

    // All the keys that changed, or none. A key without a value is deleted.
    bool Write(const SavedValues& values, const std::set<std::string, std::less<>>& changed);

    // Waits until the disk has all that was written: the system alone may keep it to itself for half a minute.
    bool Sync();

  private:
    struct CloseDatabase {
        void operator()(sqlite3* database) const;
    };
    using Database = std::unique_ptr<sqlite3, CloseDatabase>;
    struct Contents;
    class Keeper;

    bool Claim();
    bool Connect();
    bool Replace(const SavedValues& values);
    void SetAside() const;
    std::string CopyPath() const { return path + ".copy"; }

    static Database Open(const std::string& path, int flags);
    static Database InMemory(std::string bytes);
    static std::string BytesOf(sqlite3* database);
    static bool Create(sqlite3* database);
    static bool WriteAll(sqlite3* database, const SavedValues& values, std::int64_t number);
    static Contents ReadAll(sqlite3* database);
    static Contents ReadMain(const std::string& path);

    std::string path;
    int claim = -1;                // the lock that tells other games to stay away
    std::int64_t lastSave = 0;     // its number
    std::int64_t lastSynced = -1;  // the last one that outlives a power cut
    bool mustBeReplaced = false;   // damaged: the next save writes it anew as a whole
    Database database;
    std::unique_ptr<Keeper> keeper;
};
