/*
 * Keeps debts in the preferences: all chests in one text, each other debt under a key of its own.
 * Add writes a record, Open lists the records by number, and Pay hands the prizes to Buy with
 * Strike as `alsoStore`, so that the record goes and the paid mark comes in the same moment as the
 * prizes. The mark stays behind and makes Add refuse that id from then on.
 */
#include "player/inventory/Owed.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <optional>

#include "core/prefs/QXPrefs.h"
#include "core/utils/JsonArrayHelper.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "player/inventory/Offer.h"
#include "player/inventory/RewardInfoJson.h"

namespace {

// Each debt has a key of its own, and leaves another one behind when it is paid.
constexpr std::string_view openPrefix = "owed ";
constexpr std::string_view paidPrefix = "paid ";
constexpr const char* chestsKey = "chestsQueue";  // all chests in one text, which earlier versions read too
constexpr const char* numberKey = "owedNumber";   // of the last debt

struct DebtRecord {
    int number = 0;  // in the order in which they were owed
    Debt debt;
};

// Records and NewId share this counter, so gaps are normal and only the order matters: a debt
// named "video #17" may be stored with number 18.
int NextNumber() {
    const int number = QXPrefs::GetInt(numberKey) + 1;
    QXPrefs::SetInt(numberKey, number);
    return number;
}

// Whether it is a chest is not written, since the place of the record tells that when it is read.
Json Write(const DebtRecord& entry) {
    Json json = ToJson(entry.debt.reward);
    json["id"] = entry.debt.id;
    json["reason"] = entry.debt.reason;
    json["number"] = entry.number;
    if (entry.debt.waits) json["waits"] = true;
    return json;
}

// Chests of earlier versions have no name.
DebtRecord Read(const Json& json, bool isChest) {
    // Records without a number get 0 and so come first in Open. RewardInfoFromJson throws on a
    // damaged reward, which ReadOther catches.
    return {json.value("number", 0),
            {json.value("id", ""), json.value("reason", "chest"), RewardInfoFromJson(json), isChest,
             json.value("waits", false)}};
}

void StoreChests(const std::vector<DebtRecord>& chests) {
    std::vector<Json> records;
    for (const DebtRecord& entry : chests) records.push_back(Write(entry));
    QXPrefs::SetString(chestsKey, JsonArrayHelper::GetJsonFromArray(records));
}

std::vector<DebtRecord> Chests() {
    std::vector<DebtRecord> chests;
    JsonArrayHelper::ForEachRecord(QXPrefs::GetString(chestsKey),
                                   [&](const Json& json) { chests.push_back(Read(json, true)); });
    bool isNamed = true;
    for (DebtRecord& entry : chests) {
        // Reading can write: a chest without an id gets one, and it is stored at once. Otherwise
        // each reading would invent another name, and an id handed out by Open would not be found
        // by Pay.
        if (!entry.debt.id.empty()) continue;
        isNamed = false;
        entry.debt.id = Owed::NewId("chest");
    }
    if (!isNamed) {
        StoreChests(chests);
        QXPrefs::Save();
    }
    return chests;
}

// None both for a missing record and for one that can't be read; the latter is logged and stays
// stored.
std::optional<DebtRecord> ReadOther(const std::string& key) {
    const std::string text = QXPrefs::GetString(key);
    if (text.empty()) return {};
    try {
        return Read(ParseJson(text), false);
    } catch (const std::exception& error) {
        Log::Error("Can't read what is ", key, ": ", error.what());
        return {};
    }
}

std::optional<Debt> Find(std::string_view id) {
    // The debt's own key takes one lookup, so it is tried before all the chests are read.
    if (const auto other = ReadOther(Text(openPrefix, id))) return other->debt;
    for (const DebtRecord& chest : Chests()) {
        if (chest.debt.id == id) return chest.debt;
    }
    return {};
}

void TakeOut(const Debt& debt) {
    if (debt.isChest) {
        std::vector<DebtRecord> chests = Chests();
        std::erase_if(chests, [&](const DebtRecord& entry) { return entry.debt.id == debt.id; });
        StoreChests(chests);
    } else {
        QXPrefs::DeleteKey(Text(openPrefix, debt.id));
    }
}

// Runs within the exchange of Pay. Cancel calls TakeOut alone and so leaves no paid mark.
void Strike(const Debt& debt) {
    TakeOut(debt);
    QXPrefs::SetInt(Text(paidPrefix, debt.id), 1);
}

}  // namespace

std::string Owed::NewId(std::string_view kind) { return Text(kind, " #", NextNumber()); }

bool Owed::IsKnown(std::string_view id) { return QXPrefs::HasKey(Text(paidPrefix, id)) || Find(id); }

bool Owed::Add(const Debt& debt) {
    if (debt.id.empty() || IsKnown(debt.id)) return false;
    // Holds the raised counter and the new record together, so that neither is stored without the
    // other.
    Preferences::Transaction together;
    const DebtRecord entry{NextNumber(), debt};
    if (debt.isChest) {
        std::vector<DebtRecord> chests = Chests();
        chests.push_back(entry);
        StoreChests(chests);
    } else {
        QXPrefs::SetString(Text(openPrefix, debt.id), JsonText(Write(entry)));
    }
    return true;
}

bool Owed::Pay(std::string_view id) {
    const std::optional<Debt> debt = Find(id);
    // Without price or product the offer is a pure gift. If the exchange is refused, Strike has no
    // effect and the debt stays open.
    return debt && Buy({.reason = debt->reason, .contents = debt->reward.chest.prizes}, [&] { Strike(*debt); });
}

void Owed::Cancel(std::string_view id) {
    Preferences::Transaction together;
    if (const std::optional<Debt> debt = Find(id)) TakeOut(*debt);
}

// The mark alone is not enough: the answer is true only if SaveForGood succeeds as well.
bool Owed::IsPaid(std::string_view id) { return QXPrefs::HasKey(Text(paidPrefix, id)) && Preferences::SaveForGood(); }

std::vector<Debt> Owed::Open() {
    std::vector<DebtRecord> entries = Chests();
    for (const std::string& key : Preferences::Keys(openPrefix)) {
        if (const auto other = ReadOther(key)) entries.push_back(*other);
    }
    // Chests and other debts were gathered separately, so only their numbers restore the common
    // order.
    std::ranges::stable_sort(entries, {}, &DebtRecord::number);
    std::vector<Debt> debts;
    for (DebtRecord& entry : entries) debts.push_back(std::move(entry.debt));
    return debts;
}
