// Where each transition leads from one state. Value 0 of both enumerations means none.
#pragma once

#include <utility>
#include <vector>

template <class Transition, class StateID>
class TransitionMap {
  public:
    // The first mapping of a transition stays.
    void Add(Transition transition, StateID target) {
        if (transition == Transition{} || target == StateID{} || Find(transition) != StateID{}) return;
        targets.emplace_back(transition, target);
    }

    StateID Find(Transition transition) const {
        for (const auto& [known, target] : targets) {
            if (known == transition) return target;
        }
        return {};
    }

  private:
    std::vector<std::pair<Transition, StateID>> targets;
};
