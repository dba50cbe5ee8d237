// Those who want to hear of something each time it happens.
//
//     const int subscription = state.HasChanged.Add(WhileAlive(*this, [this] { Refresh(); }));
//     state.HasChanged.Remove(subscription);
#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <utility>

namespace Quorvane {

template <class... Values>
class Subscribers {
  public:
    int Add(std::function<void(const Values&...)> action) {
        all.push_back({++lastNumber, std::move(action)});
        return lastNumber;
    }
    void Remove(int subscription) {
        for (Subscriber& subscriber : all) {
            if (subscriber.number == subscription) subscriber.number = gone;
        }
        Clean();
    }
    bool IsEmpty() const { return all.empty(); }

    // To those who are there now.
    void Raise(const Values&... values) {
        ++depth;
        const std::size_t count = all.size();
        for (std::size_t i = 0; i < count; ++i) {
            if (all[i].number != gone) all[i].action(values...);
        }
        --depth;
        Clean();
    }

  private:
    static constexpr int gone = 0;
    struct Subscriber {
        int number;
        std::function<void(const Values&...)> action;
    };

    // An action that is running must not be destroyed.
    void Clean() {
        if (depth == 0) std::erase_if(all, [](const Subscriber& subscriber) { return subscriber.number == gone; });
    }

    std::deque<Subscriber> all;  // keeps its places while somebody is added
    int lastNumber = 0;
    int depth = 0;
};

}  // namespace Quorvane
