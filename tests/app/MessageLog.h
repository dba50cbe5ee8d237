// Hears every message and notes its name, so that a test can follow the order of events.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/messages/NotificationCenter.h"

class MessageLog {
  public:
    MessageLog() {
        for (int i = 0; i < notificationTypeCount; ++i) {
            NotificationCenter::AddListener({this, &MessageLog::Hear}, static_cast<NotificationType>(i));
        }
    }
    ~MessageLog() { NotificationCenter::RemoveReceiver(this); }

    std::vector<std::string> Take() { return std::exchange(names, {}); }
    void Add(std::string event) { names.push_back(std::move(event)); }

  private:
    void Hear(const Notification& note) { names.emplace_back(NameOf(note.type)); }

    std::vector<std::string> names;
};
