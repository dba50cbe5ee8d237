/*
 * Stores the values in an SQLite database with a write-ahead log and keeps a whole copy beside it.
 * Read claims the file with a lock, reads database and copy, merges their rows by save number, and
 * then connects or, after damage, builds both files anew. Write puts the changed keys into one
 * transaction, each row with the number of its save and a checksum. A commit wakes the Keeper,
 * whose thread moves the log into the database and renews the copy. Read comes before the first
 * Write, because lastSave goes on from the highest number found.
 */
#include "engine/storage/SaveFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <optional>
#include <random>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"

namespace {

struct FinishStatement {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, FinishStatement>;

bool Run(sqlite3* database, const char* sql) {
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

Statement Prepare(sqlite3* database, const char* sql) {
    // Stays null where the SQL doesn't compile, for instance because a column is absent; that is
    // how early tables are recognized.
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, sql, -1, &statement, nullptr);
    return Statement(statement);
}

std::string TextAt(const Statement& row, int column) {
    const auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(row.get(), column));
    return std::string(bytes ? bytes : "", static_cast<std::size_t>(sqlite3_column_bytes(row.get(), column)));
}

// The first column of the first row.
std::optional<std::string> Ask(sqlite3* database, const char* sql) {
    const Statement question = Prepare(database, sql);
    if (!question || sqlite3_step(question.get()) != SQLITE_ROW) return {};
    return TextAt(question, 0);
}

// Nothing stands for a key that was deleted.
using Stored = std::optional<SavedValue>;

Stored StoredAt(const Statement& row, int column) {
    // The value column has no declared type, so a row keeps the kind that was bound, and this
    // tells text, int and float apart.
    switch (sqlite3_column_type(row.get(), column)) {
        case SQLITE_NULL:
            return {};
        case SQLITE_INTEGER:
            return sqlite3_column_int(row.get(), column);
        case SQLITE_FLOAT:
            return static_cast<float>(sqlite3_column_double(row.get(), column));
        default:
            return TextAt(row, column);
    }
}

// Binds a value to its key, its kind and its save. The order and sizes of what is added are part
// of the format: a change makes stored rows fail their check.
std::int64_t Checksum(std::string_view key, const Stored& stored, std::int64_t number) {
    uLong sum = crc32(0, nullptr, 0);
    const auto add = [&sum](const void* bytes, std::size_t size) {
        sum = crc32_z(sum, static_cast<const Bytef*>(bytes), size);
    };
    add(key.data(), key.size());
    add(&number, sizeof number);
    // Int 0 and float 0 have the same four bytes, and only the kind tells them apart; 3 marks a
    // deleted key.
    const auto kind = static_cast<char>(stored ? stored->index() : 3);
    add(&kind, 1);
    if (!stored) return static_cast<std::int64_t>(sum);
    if (const auto* text = std::get_if<std::string>(&*stored)) add(text->data(), text->size());
    if (const int* whole = std::get_if<int>(&*stored)) add(whole, sizeof *whole);
    if (const float* fraction = std::get_if<float>(&*stored)) add(fraction, sizeof *fraction);
    return static_cast<std::int64_t>(sum);
}

// A sound file that can't be had at the moment must stay where it is.
bool IsOnlyOutOfReach(sqlite3* database) {
    // The code is that of the last call on this connection, so ask before running anything else on
    // it.
    switch (sqlite3_errcode(database)) {
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
        case SQLITE_CANTOPEN:
        case SQLITE_PERM:
        case SQLITE_AUTH:
        case SQLITE_READONLY:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_NOMEM:
            return true;
        default:
            return false;
    }
}

class Writer {
  public:
    Writer(sqlite3* database, std::int64_t saveNumber)
        : statement(Prepare(database, "INSERT OR REPLACE INTO preferences VALUES (?1, ?2, ?3, ?4)")),
          number(saveNumber) {}

    bool Write(const std::string& key, const Stored& stored) {
        if (!statement) return false;
        sqlite3_reset(statement.get());
        // A reset keeps the old bindings. Without this a deleted key, for which nothing is bound,
        // would get the value of the key before it.
        sqlite3_clear_bindings(statement.get());
        BindText(1, key);
        if (stored) {
            if (const auto* text = std::get_if<std::string>(&*stored)) BindText(2, *text);
            if (const int* whole = std::get_if<int>(&*stored)) sqlite3_bind_int(statement.get(), 2, *whole);
            if (const float* part = std::get_if<float>(&*stored)) sqlite3_bind_double(statement.get(), 2, *part);
        }
        sqlite3_bind_int64(statement.get(), 3, number);
        sqlite3_bind_int64(statement.get(), 4, Checksum(key, stored, number));
        return sqlite3_step(statement.get()) == SQLITE_DONE;
    }

  private:
    void BindText(int index, const std::string& text) {
        // SQLITE_STATIC leaves the text where it is: it must live until the step at the end of
        // Write.
        sqlite3_bind_text(statement.get(), index, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
    }
    Statement statement;
    std::int64_t number;
};

// A free name beside the file for what is damaged.
std::string NameForDamaged(const std::string& path) {
    const auto seconds = Clock::UtcSeconds();
    std::string name = Text(path, ".damaged-", seconds);
    for (int i = 2; Files::Exists(name); ++i) name = Text(path, ".damaged-", seconds, "-", i);
    return name;
}

bool IsEmptyOrMissing(const std::string& path) {
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    return error == std::errc::no_such_file_or_directory || (!error && size == 0);
}

}  // namespace

struct SaveFile::Contents {
    enum class State { Missing, OutOfReach, Damaged, Sound };
    struct Row {
        // Empty for a deleted key. Its row stays, so that an older copy can't bring the value
        // back: a deletion in save 9 beats a value of save 7.
        Stored stored;
        std::int64_t number;
    };

    State state = State::Missing;
    std::map<std::string, Row, std::less<>> rows;
    std::int64_t lastSave = 0;
    std::string owner;  // a number drawn when the file was made; its copy has the same

    // False where the file breaks off.
    bool Take(const Statement& from) {
        if (!from) return false;
        int step;
        while ((step = sqlite3_step(from.get())) == SQLITE_ROW) {
            const std::string key = TextAt(from, 0);
            const Row row{StoredAt(from, 1), sqlite3_column_int64(from.get(), 2)};
            const bool hasChecksum = sqlite3_column_type(from.get(), 3) != SQLITE_NULL;  // an early version had none
            if (hasChecksum && sqlite3_column_int64(from.get(), 3) != Checksum(key, row.stored, row.number)) {
                // A bad row is left out and the reading goes on, so that it costs one value and
                // not those after it.
                state = State::Damaged;
            } else {
                Take(key, row);
            }
        }
        return step == SQLITE_DONE;
    }

    // The newer one of each stays.
    void Take(const std::string& key, const Row& row) {
        const auto [place, isNew] = rows.try_emplace(key, row);
        if (!isNew && place->second.number < row.number) place->second = row;
        lastSave = std::max(lastSave, row.number);
    }
};

// Works beside the frames, with a connection of its own: moves the log into the database file and renews the copy.
class SaveFile::Keeper {
  public:
    Keeper(std::string databasePath, std::string pathOfCopy)
        : path(std::move(databasePath)), copyPath(std::move(pathOfCopy)), worker([this] { Work(); }) {}
    ~Keeper() {
        {
            const std::scoped_lock lock(mutex);
            isEnding = true;
        }
        wake.notify_one();
        worker.join();
    }

    // SQLite calls this on the thread that has committed, so it only takes notes for the worker.
    static int OnCommit(void* keeper, sqlite3*, const char*, int pagesInLog) {
        static_cast<Keeper*>(keeper)->Hear(pagesInLog);
        return SQLITE_OK;
    }

  private:
    using Time = std::chrono::steady_clock;
    static constexpr int pagesBeforeCheckpoint = 500;
    static constexpr auto calm = std::chrono::seconds(3);  // without a save
    static constexpr auto longestWait = std::chrono::seconds(30);

    void Hear(int pagesInLog) {
        {
            const std::scoped_lock lock(mutex);
            lastCommit = Time::now();
            // Only the first commit after a copy sets firstCommit; if each did, steady saves could
            // put the copy off for ever.
            if (!std::exchange(isCopyDue, true)) firstCommit = lastCommit;
            isCheckpointDue = isCheckpointDue || pagesInLog >= pagesBeforeCheckpoint;
        }
        wake.notify_one();
    }

    void Work() {
        const Database source = SaveFile::Open(path, SQLITE_OPEN_READWRITE);
        std::unique_lock lock(mutex);
        while (!isEnding || isCopyDue) {
            // Three seconds after the last commit, but at most thirty after the first: with a
            // commit each second from 0 on, the copy is due at 30.
            const auto copyTime = std::min(lastCommit + calm, firstCommit + longestWait);
            if (std::exchange(isCheckpointDue, false)) {
                lock.unlock();
                // PASSIVE moves what it can without waiting for readers or writers, so a save
                // isn't held up.
                sqlite3_wal_checkpoint_v2(source.get(), nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
                lock.lock();
            } else if (isCopyDue && (isEnding || Time::now() >= copyTime)) {
                // Cleared before the lock is let go, so that a commit during the copying asks for
                // another.
                isCopyDue = false;
                lock.unlock();
                RenewCopy(source.get());
                lock.lock();
            } else if (isCopyDue) {
                wake.wait_until(lock, copyTime);
            } else {
                wake.wait(lock);
            }
        }
    }

    // Only what has proved sound may take the place of a good copy.
    void RenewCopy(sqlite3* source) const {
        // One transaction around both, so that the bytes copied are of the very state that was
        // checked, though saves go on.
        if (!Run(source, "BEGIN")) return;
        if (ReadAll(source).state == Contents::State::Sound) {
            Files::Write(copyPath, BytesOf(source));
        } else {
            Log::Error("Preferences ", path, " have been damaged; the copy stays as it is");
        }
        Run(source, "COMMIT");
    }

    std::string path;
    std::string copyPath;
    std::mutex mutex;
    std::condition_variable wake;
    Time::time_point firstCommit = Time::now();  // since the copy was renewed
    Time::time_point lastCommit = firstCommit;
    bool isCopyDue = true;
    bool isCheckpointDue = false;
    bool isEnding = false;
    // Declared last, so that all it uses exists before the thread starts.
    std::thread worker;
};

// ---- databases

void SaveFile::CloseDatabase::operator()(sqlite3* open) const { sqlite3_close_v2(open); }

SaveFile::Database SaveFile::Open(const std::string& path, int flags) {
    sqlite3* database = nullptr;
    sqlite3_open_v2(path.c_str(), &database, flags, nullptr);
    sqlite3_busy_timeout(database, 1000);
    return Database(database);
}

SaveFile::Database SaveFile::InMemory(std::string bytes) {
    Database database = Open(":memory:", SQLITE_OPEN_READWRITE);
    constexpr std::size_t versions = 18;  // 1: without a log, which would be a file of its own
    // The bytes may come from a database with a log and then say so in their header, at 18 and 19;
    // input too short for that is left alone.
    if (bytes.size() > versions + 1) bytes[versions] = bytes[versions + 1] = 1;
    auto* memory = static_cast<unsigned char*>(sqlite3_malloc64(std::max<std::size_t>(bytes.size(), 1)));
    if (!memory) return database;
    std::memcpy(memory, bytes.data(), bytes.size());
    const auto size = static_cast<sqlite3_int64>(bytes.size());
    // SQLite owns the memory from here on, also where this call fails.
    sqlite3_deserialize(database.get(), "main", memory, size, size, SQLITE_DESERIALIZE_FREEONCLOSE);
    return database;
}

std::string SaveFile::BytesOf(sqlite3* database) {
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, decltype(&sqlite3_free)> bytes(sqlite3_serialize(database, "main", &size, 0),
                                                                        sqlite3_free);
    return bytes ? std::string(reinterpret_cast<const char*>(bytes.get()), static_cast<std::size_t>(size))
                 : std::string();
}

bool SaveFile::Create(sqlite3* database) {
    // Shifting keeps the number within 31 bits, as user_version is signed, and the last bit keeps
    // it from 0, which files without an owner have: 8 becomes 4, then 5.
    const std::string owner = Text("PRAGMA user_version=", std::random_device()() >> 1 | 1);
    return Run(database,
               "CREATE TABLE preferences (key TEXT PRIMARY KEY, value, save INTEGER, checksum INTEGER) WITHOUT "
               "ROWID") &&
           Run(database, owner.c_str());
}

bool SaveFile::WriteAll(sqlite3* database, const SavedValues& values, std::int64_t number) {
    Writer writer(database, number);
    return std::ranges::all_of(values, [&](const auto& pair) { return writer.Write(pair.first, pair.second); });
}

// ---- reading

SaveFile::Contents SaveFile::ReadAll(sqlite3* database) {
    Contents contents;
    const auto tables = Ask(database, "SELECT count(*) FROM sqlite_master WHERE name = 'preferences'");
    // Only a clear "0" means that the table is missing. Where the question failed, tables is
    // empty, and what follows tells damage from a file out of reach.
    if (tables == "0") return contents;
    contents.state = Contents::State::Sound;
    const bool isSound = tables && Ask(database, "PRAGMA quick_check(1)") == "ok";
    if (!isSound && IsOnlyOutOfReach(database)) {
        contents.state = Contents::State::OutOfReach;
        return contents;
    }
    contents.owner = Ask(database, "PRAGMA user_version").value_or("0");
    // Rows of an early table get number 0, so that a numbered one in the copy wins, and no
    // checksum to compare.
    const bool isEarly = !Prepare(database, "SELECT checksum FROM preferences");
    const bool isWhole = contents.Take(Prepare(
        database, isEarly ? "SELECT key, value, 0, NULL FROM preferences" : "SELECT * FROM preferences ORDER BY key"));
    // From the other end up to where the damage begins.
    if (!isWhole && !isEarly) contents.Take(Prepare(database, "SELECT * FROM preferences ORDER BY key DESC"));
    if (!isSound || !isWhole) contents.state = Contents::State::Damaged;
    return contents;
}

// As well as the disk allows. A full one has no room for the log's shared memory, a read-only one for any new file.
SaveFile::Contents SaveFile::ReadMain(const std::string& path) {
    Contents contents;
    if (IsEmptyOrMissing(path)) return contents;
    struct Way {
        int flags;
        const char* setting;
    };
    // In exclusive mode the log's index is held in the process's own memory, so the second way
    // needs no file for it.
    for (const Way way : {Way{SQLITE_OPEN_READWRITE, "PRAGMA journal_mode"},
                          Way{SQLITE_OPEN_READWRITE, "PRAGMA locking_mode=EXCLUSIVE"},
                          Way{SQLITE_OPEN_READONLY, "PRAGMA journal_mode"}}) {
        const Database database = Open(path, way.flags);
        Run(database.get(), way.setting);
        contents = ReadAll(database.get());
        const bool isLocked = sqlite3_errcode(database.get()) == SQLITE_BUSY;
        if (contents.state != Contents::State::OutOfReach || isLocked) return contents;
    }
    // Read as plain bytes only if the log is empty, because saves that are still in it would be
    // missing without notice.
    const auto bytes = IsEmptyOrMissing(path + "-wal") ? Files::Read(path) : std::nullopt;
    return bytes ? ReadAll(InMemory(*bytes).get()) : contents;
}

SaveFile::Reading SaveFile::Read(SavedValues& values) {
    using enum Contents::State;
    const bool isOurs = Claim();
    Contents found = ReadMain(path);
    if (found.state == OutOfReach) {
        Log::Error("Preferences ", path, " are out of reach");
        return Reading::OutOfReach;
    }
    const auto copyBytes = Files::Read(CopyPath());
    const Contents copy = copyBytes ? ReadAll(InMemory(*copyBytes).get()) : Contents();
    // Another owner means that the file was made anew; its save numbers can't be compared with
    // those of the copy.
    const bool isCopyOfAnother = found.state == Sound && found.owner != copy.owner;
    // Whoever has a copy has played, also where nothing else is left of it.
    const bool isDamaged = found.state == Damaged || (found.state == Missing && copyBytes);
    const bool isLost = isDamaged && copy.state != Sound;
    // A sound file can be behind: a power cut may take saves that the copy already has. With 10 in
    // the file and 12 in the copy, rows of 11 and 12 come back.
    const bool needsCopy = found.state != Sound || (copy.lastSave > found.lastSave && !isCopyOfAnother);
    if (needsCopy) {
        for (const auto& [key, row] : copy.rows) found.Take(key, row);
    }
    // Deletions drop out only now, after they have won against older values.
    for (const auto& [key, row] : found.rows) {
        if (row.stored) values[key] = *row.stored;
    }
    lastSave = found.lastSave;
    if (!isOurs) return Reading::InUse;

    // Set before Replace is tried, so that a failed one is repeated by the next Write. With no
    // file and no copy nothing is replaced, and Connect begins anew.
    mustBeReplaced = isDamaged || (needsCopy && !copy.rows.empty());
    if (isLost && copyBytes) Files::Write(NameForDamaged(CopyPath()), *copyBytes);
    if (mustBeReplaced) {
        Log::Error("Preferences ", path, " are damaged; ", values.size(), " values were found in them and their copy");
        Replace(values);
    } else {
        Connect();
    }
    return isLost ? Reading::Lost : isDamaged ? Reading::Mended : Reading::Done;
}

// ---- writing

// Goes with the process, however it ends. Where not even this file can be made, nobody can write.
bool SaveFile::Claim() {
    if (claim < 0) claim = open((path + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Only EWOULDBLOCK means that another game holds the lock. Where the file system knows no such
    // locks, the error is another one and the game may write.
    return claim < 0 || flock(claim, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool SaveFile::Connect() {
    Database opened = Open(path, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
    const auto tables = Ask(opened.get(), "SELECT count(*) FROM sqlite_master WHERE name = 'preferences'");
    // SELECT * and the insert rely on the order key, value, save, checksum, so the missing columns
    // are added in this order.
    const bool isEarly = tables == "1" && !Prepare(opened.get(), "SELECT checksum FROM preferences");
    // The journal mode can't change within a transaction, so it comes before BEGIN. If a later
    // step fails, opened is closed and what was begun is rolled back. NORMAL doesn't sync the log
    // at each commit, which is why Sync exists.
    const bool isReady = tables && Ask(opened.get(), "PRAGMA journal_mode=WAL") == "wal" &&
                         Run(opened.get(), "PRAGMA synchronous=NORMAL") && Run(opened.get(), "BEGIN IMMEDIATE") &&
                         (tables == "1" || Create(opened.get())) &&
                         (!isEarly || (Run(opened.get(), "ALTER TABLE preferences ADD COLUMN save INTEGER") &&
                                       Run(opened.get(), "ALTER TABLE preferences ADD COLUMN checksum INTEGER"))) &&
                         Run(opened.get(), "COMMIT");
    if (!isReady) {
        Log::Error("Preferences can't be kept in ", path, ": ", sqlite3_errmsg(opened.get()));
        return false;
    }
    database = std::move(opened);
    keeper = std::make_unique<Keeper>(path, CopyPath());
    // Takes the place of SQLite's automatic checkpoint, so moving the log is the Keeper's work. No
    // commit may follow on this connection once the keeper is gone.
    sqlite3_wal_hook(database.get(), &Keeper::OnCommit, keeper.get());
    return true;
}

// What was saved from damage is safe in the copy before the damaged file leaves its place.
bool SaveFile::Replace(const SavedValues& values) {
    // Both connections end before the file moves, and no late copy can fall over the new one.
    keeper.reset();
    database.reset();
    const Database made = Open(":memory:", SQLITE_OPEN_READWRITE);
    // All rows get one number above those found before. Deleted keys need no row, since file and
    // copy are both replaced.
    const bool isMade = Create(made.get()) && WriteAll(made.get(), values, ++lastSave);
    const std::string bytes = BytesOf(made.get());
    if (!isMade || bytes.empty() || !Files::Write(CopyPath(), bytes)) return false;
    SetAside();
    if (!Files::Write(path, bytes) || !Connect()) return false;
    mustBeReplaced = false;
    return true;
}

void SaveFile::SetAside() const {
    if (!Files::Exists(path)) return;
    const std::string aside = NameForDamaged(path);
    // The log goes along under the matching name: left behind, it would stand beside the new
    // database as if it were its own.
    for (const char* part : {"", "-wal", "-shm"}) {
        std::error_code ignored;
        std::filesystem::rename(path + part, aside + part, ignored);
    }
    Log::Error("The damaged file is kept as ", aside);
}

bool SaveFile::Write(const SavedValues& values, const std::set<std::string, std::less<>>& changed) {
    if (mustBeReplaced) return Replace(values);
    if (!database && !(Claim() && Connect())) return false;
    bool isWritten = Run(database.get(), "BEGIN IMMEDIATE");
    if (isWritten) {
        Writer writer(database.get(), lastSave + 1);
        isWritten = std::ranges::all_of(changed, [&](const std::string& key) {
            const auto found = values.find(key);
            return writer.Write(key, found == values.end() ? Stored() : Stored(found->second));
        });
    }
    if (isWritten && Run(database.get(), "COMMIT")) {
        ++lastSave;
        return true;
    }
    Log::Error("Preferences were not saved: ", sqlite3_errmsg(database.get()));
    // Asked before ROLLBACK, which sets a code of its own. Damage leads to a new file at once; a
    // disk that merely refuses leaves the old one.
    mustBeReplaced = !IsOnlyOutOfReach(database.get());
    Run(database.get(), "ROLLBACK");
    return mustBeReplaced && Replace(values);
}

// The log is all that a save writes. What has left it for the database was synced on the way.
bool SaveFile::Sync() {
    if (!database) return false;
    if (lastSynced == lastSave) return true;
    sqlite3_file* log = nullptr;
    // The handle belongs to SQLite, so it is synced but not closed.
    sqlite3_file_control(database.get(), "main", SQLITE_FCNTL_JOURNAL_POINTER, &log);
    if (!log || !log->pMethods || log->pMethods->xSync(log, SQLITE_SYNC_NORMAL) != SQLITE_OK) {
        Log::Error("Preferences ", path, " may not outlive a power cut");
        return false;
    }
    lastSynced = lastSave;
    return true;
}

SaveFile::SaveFile(std::string filePath) : path(std::move(filePath)) {
    std::error_code ignored;  // then opening says why
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    // Earlier versions let everybody read it.
    constexpr auto others = std::filesystem::perms::group_all | std::filesystem::perms::others_all;
    std::filesystem::permissions(path, others, std::filesystem::perm_options::remove, ignored);
}

SaveFile::~SaveFile() {
    // The keeper ends first, with its last copy; the lock goes last, so that nobody else begins
    // while this still writes.
    keeper.reset();
    database.reset();
    if (claim >= 0) close(claim);
}
