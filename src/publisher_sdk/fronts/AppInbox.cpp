/*
 * Keeps a list of the campaign service's letters and passes reading and deleting on to that
 * service. Whenever the service reports a change, the list is built anew and the subscribers get
 * the unread count. The service belongs to Campaigns, whose OnCreate must have made it before this
 * component's OnCreate runs.
 */
#include "publisher_sdk/fronts/AppInbox.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "publisher_sdk/fronts/Campaigns.h"

namespace Quorvane {

std::string InboxMessage::ToString() const {
    return Text(MessageId, " ", MessageData ? MessageData->ToJson() : "null", " ", Title, " ", Subtitle, " ",
                ImagePath);
}

CampaignService& AppInbox::Service() const { return Host().Get<Campaigns>()->Service(); }

void AppInbox::OnCreate() {
    Service().onInboxChanged = [this] { OnInboxUpdate(); };
    RetrieveInboxMessages();
}

// Both counts come from the service, not from the list here.
int AppInbox::GetUnreadMessagesCount() const { return Service().UnreadLetters(); }
int AppInbox::GetTotalMessageCount() const { return Service().TotalLetters(); }

void AppInbox::RetrieveInboxMessages() {
    messages.clear();
    Service().RetrieveLetters([this](const CampaignLetter& letter) {
        // Of letters with the same id the first one stays.
        if (std::ranges::find(messages, letter.messageId, &InboxMessage::MessageId) != messages.end()) return;
        messages.push_back(
            {.MessageId = letter.messageId,
             .MessageData = letter.messageData.empty() ? QVRecord() : QVRecord::FromJson(letter.messageData),
             .Title = letter.title,
             .Subtitle = letter.subtitle,
             .DeliveryTimeStamp = letter.deliveryTimeStamp,
             .ImageUrl = letter.imageUrl,
             .ImagePath = letter.imagePath,
             .IsRead = letter.isRead});
    });
}

void AppInbox::ReadMessage(const std::string& messageId) {
    const auto message = std::ranges::find(messages, messageId, &InboxMessage::MessageId);
    // An unknown or already read message ends here, without a call to the service.
    if (message == messages.end() || message->IsRead) return;
    message->Read();
    Service().ReadLetter(messageId);
}

void AppInbox::DeleteMessage(const std::string& messageId) {
    const std::string id = messageId;  // it may be that of the message itself
    std::erase_if(messages, [&id](const InboxMessage& message) { return message.MessageId == id; });
    // The service is told even where the list had no such message.
    Service().RemoveLetter(id);
}

void AppInbox::OnInboxUpdate() {
    RetrieveInboxMessages();
    if (!OnInboxChanged.IsEmpty()) OnInboxChanged.Raise(GetUnreadMessagesCount());
}

}  // namespace Quorvane
