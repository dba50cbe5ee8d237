#include "engine/storage/Preferences.h"

#include <sqlite3.h>

#include <condition_variable>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <thread>
#include <utility>
#include <variant>

#include "engine/base/Log.h"
#include "engine/time/Clock.h"

namespace {

using Value = std::variant<std::string, int, float>;

struct CloseDatabase {
    void operator()(sqlite3* database) const { sqlite3_close_v2(database); }
};
using Database = std::unique_ptr<sqlite3, CloseDatabase>;

struct FinishStatement {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, FinishStatement>;

bool Run(sqlite3* database, const char* sql) {
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

Statement Prepare(sqlite3* database, const char* sql) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, sql, -1, &statement, nullptr);
    return Statement(statement);
}

Database Connect(const std::string& path) {
    sqlite3* database = nullptr;
    sqlite3_open(path.c_str(), &database);
    sqlite3_busy_timeout(database, 1000);
    return Database(database);
}

// Moves the log into the database file, which waits for the disk: never in a frame.
class Checkpointer {
  public:
    explicit Checkpointer(std::string databasePath) : path(std::move(databasePath)), worker([this] { Work(); }) {}
    ~Checkpointer() {
        {
            const std::scoped_lock lock(mutex);
            isEnding = true;
        }
        wake.notify_one();
        worker.join();
    }
    void Ask() {
        {
            const std::scoped_lock lock(mutex);
            isAsked = true;
        }
        wake.notify_one();
    }

  private:
    void Work() {
        const Database database = Connect(path);
        std::unique_lock lock(mutex);
        while (!isEnding) {
            wake.wait(lock, [this] { return isAsked || isEnding; });
            if (!std::exchange(isAsked, false)) continue;
            lock.unlock();
            sqlite3_wal_checkpoint_v2(database.get(), nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
            lock.lock();
        }
    }

    std::string path;
    std::mutex mutex;
    std::condition_variable wake;
    bool isAsked = false;
    bool isEnding = false;
    std::thread worker;
};

struct Store {
    std::map<std::string, Value, std::less<>> values;
    std::set<std::string, std::less<>> changed;
    Database database;
    std::unique_ptr<Checkpointer> checkpointer;
    int transactions = 0;
};

Store& The() {
    static Store store;
    return store;
}

constexpr int pagesBeforeCheckpoint = 500;

int OnCommit(void*, sqlite3*, const char*, int pages) {
    if (pages >= pagesBeforeCheckpoint && The().checkpointer) The().checkpointer->Ask();
    return SQLITE_OK;
}

// A sound file that can't be had at the moment must stay where it is.
bool IsOnlyOutOfReach(sqlite3* database) {
    switch (sqlite3_errcode(database)) {
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
        case SQLITE_CANTOPEN:
        case SQLITE_PERM:
        case SQLITE_READONLY:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_NOMEM:
            return true;
        default:
            return false;
    }
}

bool ReadAll(sqlite3* database) {
    const bool isReady =
        Run(database, "PRAGMA journal_mode=WAL") && Run(database, "PRAGMA synchronous=NORMAL") &&
        Run(database, "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    if (!isReady) return false;
    const Statement check = Prepare(database, "PRAGMA quick_check(1)");
    const bool isSound = check && sqlite3_step(check.get()) == SQLITE_ROW &&
                         std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(check.get(), 0))) == "ok";
    if (!isSound) return false;

    const Statement rows = Prepare(database, "SELECT key, value FROM preferences");
    if (!rows) return false;
    int step;
    while ((step = sqlite3_step(rows.get())) == SQLITE_ROW) {
        const auto text = [&rows](int column) {
            const auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(rows.get(), column));
            return std::string(bytes ? bytes : "", static_cast<std::size_t>(sqlite3_column_bytes(rows.get(), column)));
        };
        Value& value = The().values[text(0)];
        switch (sqlite3_column_type(rows.get(), 1)) {
            case SQLITE_INTEGER:
                value = sqlite3_column_int(rows.get(), 1);
                break;
            case SQLITE_FLOAT:
                value = static_cast<float>(sqlite3_column_double(rows.get(), 1));
                break;
            default:
                value = text(1);
        }
    }
    return step == SQLITE_DONE;
}

void SetAside(const std::string& path) {
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(Clock::Utc().time_since_epoch()).count();
    std::string aside = Text(path, ".damaged-", seconds);
    for (int i = 2; std::filesystem::exists(aside); ++i) aside = Text(path, ".damaged-", seconds, "-", i);
    std::error_code error;
    std::filesystem::rename(path, aside, error);
    for (const char* companion : {"-wal", "-shm"}) {
        std::error_code ignored;
        std::filesystem::rename(path + companion, aside + companion, ignored);
    }
    Log::Error("Preferences ", path, " are damaged; kept as ", aside, error ? ": " + error.message() : "");
}

bool Write(sqlite3* database, const std::string& key) {
    const auto found = The().values.find(key);
    const bool isDeleted = found == The().values.end();
    const Statement statement = Prepare(database, isDeleted ? "DELETE FROM preferences WHERE key = ?1"
                                                            : "INSERT OR REPLACE INTO preferences VALUES (?1, ?2)");
    if (!statement) return false;
    const auto bindText = [&statement](int index, const std::string& text) {
        sqlite3_bind_text(statement.get(), index, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
    };
    bindText(1, key);
    if (!isDeleted) {
        const Value& value = found->second;
        if (const int* number = std::get_if<int>(&value)) {
            sqlite3_bind_int(statement.get(), 2, *number);
        } else if (const float* fraction = std::get_if<float>(&value)) {
            sqlite3_bind_double(statement.get(), 2, *fraction);
        } else {
            bindText(2, std::get<std::string>(value));
        }
    }
    return sqlite3_step(statement.get()) == SQLITE_DONE;
}

template <class Kind>
void Set(std::string_view key, Kind value) {
    const auto found = The().values.find(key);
    if (found == The().values.end()) {
        The().values.emplace(key, std::move(value));
    } else {
        found->second = std::move(value);
    }
    if (!The().changed.contains(key)) The().changed.emplace(key);
}

template <class Kind>
const Kind* Find(std::string_view key) {
    const auto found = The().values.find(key);
    return found == The().values.end() ? nullptr : std::get_if<Kind>(&found->second);
}

}  // namespace

namespace Preferences {

void Open(const std::string& path) {
    Close();
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    Store& store = The();
    store.database = Connect(path);
    bool isRead = ReadAll(store.database.get());
    if (!isRead && !IsOnlyOutOfReach(store.database.get())) {
        store.values.clear();
        store.database.reset();
        SetAside(path);
        store.database = Connect(path);
        isRead = ReadAll(store.database.get());
    }
    if (!isRead) {
        Log::Error("Preferences can't be kept in ", path, ": ", sqlite3_errmsg(store.database.get()));
        store.values.clear();
        store.database.reset();
        return;
    }
    store.checkpointer = std::make_unique<Checkpointer>(path);
    sqlite3_wal_hook(store.database.get(), OnCommit, nullptr);
}

void Close() {
    Save();
    Store& store = The();
    store.checkpointer.reset();
    store.database.reset();
    store.values.clear();
    store.changed.clear();
}

void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void SetInt(std::string_view key, int value) { Set(key, value); }
void SetFloat(std::string_view key, float value) { Set(key, value); }

std::string GetText(std::string_view key, std::string_view defaultValue) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(defaultValue);
}

int GetInt(std::string_view key, int defaultValue) {
    const int* value = Find<int>(key);
    return value ? *value : defaultValue;
}

float GetFloat(std::string_view key, float defaultValue) {
    const float* value = Find<float>(key);
    return value ? *value : defaultValue;
}

bool Has(std::string_view key) { return The().values.contains(key); }

std::vector<std::string> Keys(std::string_view prefix) {
    std::vector<std::string> keys;
    const auto& values = The().values;
    for (auto it = values.lower_bound(prefix); it != values.end() && it->first.starts_with(prefix); ++it) {
        keys.push_back(it->first);
    }
    return keys;
}

void Delete(std::string_view key) {
    const auto found = The().values.find(key);
    if (found == The().values.end()) return;
    The().values.erase(found);
    The().changed.emplace(key);
}

void DeleteAll() {
    for (const auto& [key, value] : The().values) The().changed.insert(key);
    The().values.clear();
}

bool Save() {
    Store& store = The();
    if (!store.database) return false;
    if (store.changed.empty() || store.transactions > 0) return true;
    sqlite3* database = store.database.get();
    bool isWritten = Run(database, "BEGIN IMMEDIATE");
    for (const std::string& key : store.changed) isWritten = isWritten && Write(database, key);
    isWritten = isWritten && Run(database, "COMMIT");
    if (!isWritten) {
        Log::Error("Preferences were not saved: ", sqlite3_errmsg(database));
        Run(database, "ROLLBACK");
        return false;
    }
    store.changed.clear();
    return true;
}

Transaction::Transaction() { ++The().transactions; }

Transaction::~Transaction() {
    --The().transactions;
    Save();
}

}  // namespace Preferences
