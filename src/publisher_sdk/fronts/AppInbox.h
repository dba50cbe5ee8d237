// Letters that campaigns have left on this device, gifts among them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/QVRecord.h"
#include "publisher_sdk/base/Subscribers.h"

namespace Quorvane {

class CampaignService;

struct InboxMessage {
    std::string MessageId;
    std::optional<QVRecord> MessageData;  // nothing where it can't be read
    std::string Title;
    std::string Subtitle;
    long long DeliveryTimeStamp = 0;  // seconds
    std::string ImageUrl;
    std::string ImagePath;
    bool IsRead = false;

    void Read() { IsRead = true; }  // without telling the device
    std::string ToString() const;
};

class AppInbox : public Component {
  public:
    const std::vector<InboxMessage>& InboxMessages() const { return messages; }
    int GetUnreadMessagesCount() const;
    int GetTotalMessageCount() const;

    void ReadMessage(const std::string& messageId);
    void DeleteMessage(const std::string& messageId);

    // Gets them all anew. The phone calls it when something has changed.
    void OnInboxUpdate();
    Subscribers<int> OnInboxChanged;  // how many are unread

    void OnCreate() override;
    static void Describe(Class<AppInbox>& c) { c.Handler("OnInboxUpdate", &AppInbox::OnInboxUpdate); }

  private:
    CampaignService& Service() const;
    void RetrieveInboxMessages();

    std::vector<InboxMessage> messages;  // one for each id
};

}  // namespace Quorvane
