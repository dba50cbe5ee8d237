// Outcomes that come once. Whoever asks before is called when it comes, in the order of asking; whoever asks later
// is called at once.
//
//     sdk.OnDeviceRegistrationComplete().OnCompleted(WhileAlive(*this, [this] { ShowDeviceId(); }));
//
// The one who knows the outcome holds a Once or BinOnce and completes it; everybody else sees the I-side of it.
#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <variant>
#include <vector>

#include "engine/object/Component.h"

namespace Quorvane {

struct Nothing {};

// The action, as long as the component is there.
template <class Action>
auto WhileAlive(Component& owner, Action action) {
    return [ handle = Handle<Component>(owner), action = std::move(action) ]<class... Values>(
        const Values&... values) requires std::invocable<const Action&, const Values&...> {
        if (handle) action(values...);
    };
}

template <class Value = Nothing>
class IOnce {
  public:
    IOnce() = default;
    IOnce(const IOnce&) = delete;
    IOnce& operator=(const IOnce&) = delete;

    bool Completed() const { return result.has_value(); }
    const std::optional<Value>& Result() const { return result; }

    // The action may take the result.
    template <class Action>
    IOnce& OnCompleted(Action action) {
        std::function<void(const Value&)> callback;
        if constexpr (std::invocable<const Action&, const Value&>) {
            callback = std::move(action);
        } else {
            callback = [action = std::move(action)](const Value&) { action(); };
        }
        if (result) {
            callback(*result);
        } else {
            waiting.push_back(std::move(callback));
        }
        return *this;
    }

  protected:
    void Complete(Value value) {
        if (result) return;
        result.emplace(std::move(value));
        const auto callbacks = std::exchange(waiting, {});
        for (const auto& callback : callbacks) callback(*result);
    }
    void Replace(Value value) { result.emplace(std::move(value)); }

  private:
    std::optional<Value> result;
    std::vector<std::function<void(const Value&)>> waiting;
};

template <class Value = Nothing>
class Once : public IOnce<Value> {
  public:
    Once() = default;
    static std::unique_ptr<Once> PreCompleted(Value value = {}) {
        auto once = std::make_unique<Once>();
        once->Complete(std::move(value));
        return once;
    }

    void Complete(Value value = {}) { IOnce<Value>::Complete(std::move(value)); }  // the first time counts
    // Completes with the other one, which must not outlive this.
    void Bind(IOnce<Value>& other) {
        other.OnCompleted([this](const Value& value) { Complete(value); });
    }
};

// How something ended, well or badly.
template <class Good, class Bad>
struct BinResult {
    std::variant<Good, Bad> outcome;
    bool Status() const { return outcome.index() == 0; }
};

template <class Good, class Bad>
class BinOnce;

template <class Good = Nothing, class Bad = Nothing>
class IBinOnce : public IOnce<BinResult<Good, Bad>> {
  public:
    bool False() const { return this->Completed() && !this->Result()->Status(); }

    // After a bad end, too, if a later attempt succeeds.
    template <class Action>
    IBinOnce& OnTrue(Action action) {
        OnFalse([this, action] { afterAll.OnCompleted(action); });
        return On<0>(std::move(action));
    }
    template <class Action>
    IBinOnce& OnFalse(Action action) {
        return On<1>(std::move(action));
    }

    // Ends as this one does, with another value.
    template <class Mapper>
    auto MapOnTrue(Mapper mapper) {
        using Mapped = std::invoke_result_t<Mapper, const Good&>;
        auto mapped = std::make_shared<BinOnce<Mapped, Nothing>>();
        OnTrue([mapped, mapper = std::move(mapper)](const Good& value) { mapped->CompleteTrue(mapper(value)); });
        OnFalse([mapped] { mapped->CompleteFalse(); });
        return mapped;
    }

  protected:
    Once<Good> afterAll;

  private:
    template <std::size_t index, class Action>
    IBinOnce& On(Action action) {
        this->OnCompleted([action = std::move(action)](const BinResult<Good, Bad>& ended) {
            const auto* value = std::get_if<index>(&ended.outcome);
            if (!value) return;
            if constexpr (std::invocable<const Action&, decltype(*value)>) {
                action(*value);
            } else {
                action();
            }
        });
        return *this;
    }
};

template <class Good = Nothing, class Bad = Nothing>
class BinOnce : public IBinOnce<Good, Bad> {
  public:
    void CompleteTrue(Good value = {}) { End<0>(std::move(value)); }
    void CompleteFalse(Bad value = {}) { End<1>(std::move(value)); }

    void TurnTrue(Good value = {}) {
        if (!this->False()) return CompleteTrue(std::move(value));
        this->Replace({std::variant<Good, Bad>(std::in_place_index<0>, value)});
        this->afterAll.Complete(std::move(value));
    }

  private:
    template <std::size_t index, class Value>
    void End(Value value) {
        this->Complete({std::variant<Good, Bad>(std::in_place_index<index>, std::move(value))});
    }
};

}  // namespace Quorvane
