/*
 * Holds the data states in memory, restores them from a file at the start and stamps those without
 * an id when an event captures them. Adopted states report their changes to Change, which marks
 * news for CaptureStates and sets the time of the next save. OnUpdate saves when that time has
 * come, while loss of focus and quitting save at once if anything is pending. An expired state
 * stays in the list until a capture that has news removes it.
 */
#include "publisher_sdk/states/QVStateStore.h"

#include <algorithm>

#include "engine/base/Guid.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"

namespace Quorvane {
namespace {

constexpr std::string_view versionKey = "state_ver_check";
constexpr std::string_view statesOfTheDevice[] = {"device", "game", "attribution"};

}  // namespace

void QVStateStore::OnCreate() {
    living = this;
    Files::Delete(QVSStream::PathOf("states"));  // of an older layout
    file = std::make_unique<QVSStream>("states_v4");
    // Compared before the next line stores the current version, or the two would never differ.
    const bool isNewVersion = Preferences::GetText(versionKey) != QVSDKVersion::version;
    Preferences::SetText(versionKey, QVSDKVersion::version);
    for (const std::string& line : file->Read()) {
        auto properties = QVRecord::FromJson(line);
        if (!properties) {
            QVLogger::LogWarning("a state could not be deserialized");
            continue;
        }
        const auto state = std::make_shared<QVDataState>(*std::move(properties));
        // Without an id the state counts as changed at the next capture, so a new library version
        // sends its states again.
        if (isNewVersion) state->SetId({});
        // The first of two lines with the same key wins.
        if (FindState(state->Key())) {
            QVLogger::LogWarning(Text("2 states share key ", state->Key()));
        } else {
            Adopt(state);
        }
    }
}

QVStateStore::StatePointer QVStateStore::FindState(std::string_view wanted) const {
    const auto found = std::ranges::find_if(states, [wanted](const auto& state) { return state->Key() == wanted; });
    return found == states.end() ? nullptr : *found;
}

// Marks news but sets no time to save: the next capture gives a state without an id its own and
// then asks for the save.
void QVStateStore::Adopt(StatePointer state) {
    state->HasChanged.Add([this](const QVDataState&) { Change(); });
    states.push_back(std::move(state));
    hasNews = true;
}

void QVStateStore::Change() {
    hasNews = true;
    // The earlier time stays: changes at 100 s and 103 s are both saved at 105 s. So a steady run
    // of changes can't put off the save, nor undo SaveSoon.
    saveAt = std::min(saveAt, Clock::RealNow() + secondsBeforeSave);
}

QVDataState& QVStateStore::GetState(std::string_view name, std::string_view variant) {
    if (name.empty()) {
        // Shared by all calls without a name, and not in the list, so it is neither captured nor
        // saved.
        static QVDataState nobodys("", "");
        QVLogger::LogError("stateName cannot be null");
        return nobodys;
    }
    if (const StatePointer state = FindState(variant.empty() ? name : variant)) return *state;
    Adopt(std::make_shared<QVDataState>(name, variant));
    // The list holds pointers, so the reference outlives growth of the list, but not the removal
    // of the state unless someone else shares it.
    return *states.back();
}

QVValue QVStateStore::Value(std::string_view state, std::string_view property) const {
    const StatePointer found = FindState(state);
    return found ? found->Get(property) : QVValue();
}

QVStateStore::StatePointer QVStateStore::RemoveState(std::string_view name, std::string_view variant) {
    const StatePointer state = FindState(variant.empty() ? name : variant);
    if (!state) return {};
    // The lookup goes by variant alone, so the name is checked here lest a variant of another
    // state expires.
    if (state->Name() != name) {
        QVLogger::LogWarning(Text("could not expire variant ", variant, "because stateName does not match!"));
        return {};
    }
    // Only marked: the state must stay in the list for the next capture to find it.
    state->Set("state_expired", true);
    return state;
}

std::vector<QVStateStore::StatePointer> QVStateStore::RemoveVariantsByDiff(
    std::string_view name, const std::function<bool(std::string_view variant)>& isKept) {
    std::vector<StatePointer> expired;
    for (const StatePointer& state : states) {
        if (state->Name() != name) continue;
        const std::string& variant = state->Variant();
        if (variant.empty()) {
            QVLogger::LogWarning(Text("could not remove state ", name, "because it is not a variant"));
        } else if (!isKept(variant)) {
            state->Set("state_expired", true);
            expired.push_back(state);
        }
    }
    return expired;
}

void QVStateStore::Reset() {
    std::erase_if(states, [](const StatePointer& state) {
        return std::ranges::find(statesOfTheDevice, state->Key()) == std::end(statesOfTheDevice);
    });
    // Makes those that were missing, so all three exist after a reset.
    for (const std::string_view name : statesOfTheDevice) GetState(name);
    // Forgets the ids of the former player's states too; Change then makes the next capture
    // rebuild both lists.
    ids.clear();
    Change();
}

QVStateStore::Capture QVStateStore::CaptureStates() {
    // Comes first, so that what subscribers change now still gets into this capture.
    StoreWillCapture.Raise();
    // ids and idsJson are references, so they show what is filled in below, and change with a
    // later capture or reset.
    Capture capture{ids, idsJson, {}};
    // Without news the lists of ids stand as they are, and no state is reported as changed.
    if (!std::exchange(hasNews, false)) return capture;

    // One id serves all states that changed between two captures.
    const std::string newId = NewGuid();
    for (const StatePointer& state : states) {
        if (state->Id().empty()) {
            state->SetId(newId);
            capture.changed.push_back(state);
        }
        const auto entry = std::ranges::find(ids, state->CaptureKey(), &Ids::value_type::first);
        if (entry == ids.end()) {
            ids.emplace_back(state->CaptureKey(), state->Id());
        } else {
            entry->second = state->Id();
        }
    }
    idsJson.clear();
    for (const auto& [name, id] : ids) AppendJsonMember(idsJson, name, id);
    // Only after their ids are listed. The pointers in changed keep such states alive for the
    // caller.
    std::erase_if(states, [](const StatePointer& state) { return state->Expired(); });
    if (!capture.changed.empty()) SaveSoon();
    return capture;
}

void QVStateStore::OnUpdate() {
    if (Clock::RealNow() >= saveAt) SaveIfDue();
}

void QVStateStore::OnApplicationFocus(bool hasFocus) {
    if (!hasFocus) SaveIfDue();
}

void QVStateStore::SaveIfDue() {
    // Clearing the time first makes a second call do nothing until the next change.
    if (std::exchange(saveAt, never) == never) return;
    std::string lines;
    // One state to a line, as Read expects; a control character within one would make Read drop
    // it.
    for (const StatePointer& state : states) lines += state->ToString() + "\n";
    file->Overwrite(std::move(lines));
}

}  // namespace Quorvane
