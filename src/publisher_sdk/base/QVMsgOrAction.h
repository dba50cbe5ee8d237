// A message or an action that the makers' campaigns can run in the game, as the game defines it.
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "publisher_sdk/base/QVRecord.h"

namespace Quorvane {

enum class QVActionKind { Message = 1, Action = 2 };  // or both

struct QVArgs {
    QVRecord values;                                           // names with their defaults
    std::vector<std::pair<std::string, std::string>> actions;  // names with the action that they run by default

    QVArgs& AddObjectKVP(std::string_view key, QVValue value) {
        values.Set(key, std::move(value));
        return *this;
    }
    QVArgs& AddActionField(std::string name, std::string defaultAction) {
        actions.emplace_back(std::move(name), std::move(defaultAction));
        return *this;
    }
};

struct QVMsgOrAction {
    std::string ReferenceName;
    QVActionKind Kind = QVActionKind::Action;
    QVArgs Arguments = {};
    std::function<void(const QVRecord& arguments)> Callback = {};
};

}  // namespace Quorvane
