/*
 * Holds the values of one open file in memory and passes them to a SaveFile. Setting and deleting
 * alter values and note the key in changed; Save hands both over and empties changed only after a
 * successful write, so a refused change is offered again. Open begins with a fresh Store, and the
 * trouble it finds there decides whether Save may write at all.
 */
#include "engine/storage/Preferences.h"

#include <set>
#include <utility>

#include "engine/storage/SaveFile.h"

namespace {

struct Store {
    std::string path;
    SavedValues values;
    // Keys set or deleted since the last save that succeeded. One that is absent from values was
    // deleted.
    std::set<std::string, std::less<>> changed;
    std::unique_ptr<SaveFile> file;
    Preferences::Trouble trouble = Preferences::Trouble::None;
    Preferences::Damage damage = Preferences::Damage::None;
    int transactions = 0;
};

Store& The() {
    static Store store;
    return store;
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
    // Null for an absent key and for one of another kind alike.
    return found == The().values.end() ? nullptr : std::get_if<Kind>(&found->second);
}

}  // namespace

namespace Preferences {

Trouble Open(const std::string& path) {
    Close();
    Store& store = The();
    store.path = path;
    store.file = std::make_unique<SaveFile>(path);
    switch (store.file->Read(store.values)) {
        case SaveFile::Reading::OutOfReach:
            return store.trouble = Trouble::Unreadable;
        case SaveFile::Reading::InUse:
            return store.trouble = Trouble::InUse;
        case SaveFile::Reading::Mended:
            store.damage = Damage::Mended;
            break;
        case SaveFile::Reading::Lost:
            store.damage = Damage::Lost;
            break;
        case SaveFile::Reading::Done:
            break;
    }
    return store.trouble = store.file->IsWritable() ? Trouble::None : Trouble::Unsaved;
}

void Close() {
    Save();
    // Transactions still alive will count down in their destructors; in a fresh Store 0 would
    // become -1.
    const int transactions = The().transactions;
    The() = {};
    The().transactions = transactions;
}

Trouble CurrentTrouble() { return The().trouble; }

Damage FoundDamage() { return The().damage; }

Trouble TryAgain() {
    // Open empties the Store first, and with it the path, so it gets a copy.
    if (The().trouble == Trouble::Unreadable) return Open(std::string(The().path));
    Save();
    return The().trouble;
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
    // Keys are ordered, so those with the prefix stand side by side: for "level" the walk passes
    // "level1" and "level2" and ends at "music".
    for (auto it = values.lower_bound(prefix); it != values.end() && it->first.starts_with(prefix); ++it) {
        keys.push_back(it->first);
    }
    return keys;
}

void Delete(std::string_view key) {
    const auto found = The().values.find(key);
    if (found == The().values.end()) return;
    The().values.erase(found);
    // Without this note Save wouldn't write the deletion, and the value would return at the next
    // start.
    The().changed.emplace(key);
}

void DeleteAll() {
    for (const auto& [key, value] : The().values) The().changed.insert(key);
    The().values.clear();
}

bool Save() {
    Store& store = The();
    if (!store.file || store.trouble == Trouble::Unreadable || store.trouble == Trouble::InUse) return false;
    if (store.transactions > 0) return true;
    // After Unsaved a write is tried even without changes, so that the trouble ends once the disk
    // takes one.
    if (store.changed.empty() && store.trouble == Trouble::None) return true;
    const bool isSaved = store.file->Write(store.values, store.changed);
    store.trouble = isSaved ? Trouble::None : Trouble::Unsaved;
    if (isSaved) store.changed.clear();
    return isSaved;
}

// Within a transaction Save returns true without writing, so the count must be zero as well.
bool SaveForGood() { return Save() && The().transactions == 0 && The().file->Sync(); }

Transaction::Transaction() { ++The().transactions; }

Transaction::~Transaction() {
    --The().transactions;
    Save();
}

}  // namespace Preferences
