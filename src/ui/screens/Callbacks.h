// Whoever wants to know of something that happens to a screen.
#pragma once

#include <functional>
#include <utility>
#include <vector>

template <class... Arguments>
class Callbacks {
  public:
    void Add(std::function<void(Arguments...)> callback) { all.push_back(std::move(callback)); }
    // For this time only.
    void AddOnce(std::function<void(Arguments...)> callback) { once.push_back(std::move(callback)); }
    void Clear() {
        all.clear();
        once.clear();
    }

    // A callback may add others: they hear the next call.
    void operator()(Arguments... arguments) {
        const auto now = all;
        for (const auto& callback : now) callback(arguments...);
        for (const auto& callback : std::exchange(once, {})) callback(arguments...);
    }

  private:
    std::vector<std::function<void(Arguments...)>> all;
    std::vector<std::function<void(Arguments...)>> once;
};
