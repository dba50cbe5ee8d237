// All data states, kept from run to run. Each event carries the ids of their versions, and a version that is new
// travels along once.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/Subscribers.h"
#include "publisher_sdk/states/QVDataState.h"
#include "publisher_sdk/states/QVSStream.h"

namespace Quorvane {

class QVStateStore : public Component {
  public:
    using StatePointer = std::shared_ptr<QVDataState>;

    static QVStateStore* Find() { return living.Get(); }

    // Made on first use. A variant is found by itself, so no two names may share one.
    QVDataState& GetState(std::string_view name, std::string_view variant = {});
    QVDataState& operator[](std::string_view name) { return GetState(name); }
    // Empty where there is no such state or value; makes none.
    QVValue Value(std::string_view state, std::string_view property) const;

    // It travels once more, as expired, and is then forgotten. None where there is no such state.
    StatePointer RemoveState(std::string_view name, std::string_view variant = {});
    // All variants of that name but those to keep.
    std::vector<StatePointer> RemoveVariantsByDiff(std::string_view name,
                                                   const std::function<bool(std::string_view variant)>& isKept);
    // Another player: only what is true of the device stays.
    void Reset();

    using Ids = std::vector<std::pair<std::string, std::string>>;  // "state_id_device", and the id
    struct Capture {
        const Ids& ids;
        const std::string& idsJson;         // the same as members of a JSON object, each after a comma
        std::vector<StatePointer> changed;  // since the last one
    };
    Capture CaptureStates();
    Subscribers<> StoreWillCapture;

    void SaveSoon() { saveAt = 0; }  // in the next frame

    void OnCreate() override;
    void OnUpdate() override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnApplicationQuit() override { SaveIfDue(); }

  private:
    static constexpr double secondsBeforeSave = 5;
    static constexpr double never = 1e300;

    StatePointer FindState(std::string_view wanted) const;
    void Adopt(StatePointer state);
    void Change();
    void SaveIfDue();

    static inline Handle<QVStateStore> living;
    std::unique_ptr<QVSStream> file;
    std::vector<StatePointer> states;
    Ids ids;  // also of states that are gone
    std::string idsJson;
    bool hasNews = true;
    double saveAt = never;
};

}  // namespace Quorvane
