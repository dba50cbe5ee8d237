/*
 * Lists the letters of the library's inbox, with buttons to read and delete them.
 * SampleInbox::Show makes a row from a template for each message, and the row's SampleInboxMessage
 * fills in texts, picture and buttons. The inbox stays the only holder of state: a button changes
 * it there, then has the whole list made again.
 */
#include "devtools/publisher/SampleInbox.h"

#include <algorithm>
#include <chrono>

#include "core/downloads/RemoteImage.h"
#include "engine/base/Text.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/storage/Files.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "ui/text/StringExtension.h"

namespace Quorvane {
namespace {

REGISTER(SampleInboxMessage);
REGISTER(SampleInbox);

constexpr float step = 244;

std::string DateOf(long long secondsSince1970) {
    // Whole days are counted in UTC, and the month comes first: 86400 gives 1/2/1970.
    const std::chrono::sys_seconds time{std::chrono::seconds(secondsSince1970)};
    const std::chrono::year_month_day date{std::chrono::floor<std::chrono::days>(time)};
    return Text(static_cast<unsigned>(date.month()), '/', static_cast<unsigned>(date.day()), '/',
                static_cast<int>(date.year()));
}

}  // namespace

void SampleInboxMessage::Describe(Class<SampleInboxMessage>& c) {
    c.Field("title", &SampleInboxMessage::title);
    c.Field("subtitle", &SampleInboxMessage::subtitle);
    c.Field("deliveryDate", &SampleInboxMessage::deliveryDate);
    c.Field("readBtn", &SampleInboxMessage::readBtn);
    c.Field("deleteBtn", &SampleInboxMessage::deleteBtn);
    c.Field("image", &SampleInboxMessage::image);
}

void SampleInboxMessage::SetupInboxMessage(const InboxMessage& message) {
    title->SetText(StringExtension::ArabicFix(message.Title));
    subtitle->SetText(StringExtension::ArabicFix(message.Subtitle));
    deliveryDate->SetText(DateOf(message.DeliveryTimeStamp));
    readBtn->Host().SetActive(!message.IsRead);
    // The id is copied because the message is only lent for this call, while the button is pressed
    // later.
    readBtn->clicked = [this, id = message.MessageId] {
        QuorvaneSDK::Inbox().ReadMessage(id);
        Host().GetInParents<SampleInbox>()->Show();
    };
    deleteBtn->clicked = [this, id = message.MessageId] {
        QuorvaneSDK::Inbox().DeleteMessage(id);
        Host().GetInParents<SampleInbox>()->Show();
    };
    ShowPicture(message);
}

void SampleInboxMessage::ShowPicture(const InboxMessage& message) {
    // A picture already on the device comes first; the address is used if there is no path or the
    // file can't be read.
    if (const auto file = message.ImagePath.empty() ? std::nullopt : Files::Read(message.ImagePath)) {
        // Kept in the member so that the picture lives on with the row that shows it.
        picture = RemotePicture::Read(*file, message.ImagePath);
        if (picture) image->ShowWithin(picture->image, image->size.x);
    } else if (!message.ImageUrl.empty()) {
        image->Host().Get<RemoteImage>()->Show(message.ImageUrl);
    }
}

void SampleInbox::Describe(Class<SampleInbox>& c) {
    c.Field("list", &SampleInbox::list);
    c.Field("content", &SampleInbox::content);
    c.Field("count", &SampleInbox::count);
}

void SampleInbox::OnStart() {
    // Bound to this component's life, as the library goes on after the page is closed. The event
    // tells only of changes, so the first list is shown by hand.
    QuorvaneSDK::Inbox().OnInboxChanged.Add(WhileAlive(*this, [this](int) { Show(); }));
    Show();
}

void SampleInbox::Show() {
    // Copied, because destroying a row may change the list of children.
    const std::vector<Object*> old(content->Children().begin(), content->Children().end());
    for (Object* row : old) row->Destroy();
    const AppInbox& inbox = QuorvaneSDK::Inbox();
    count->SetText(Text(inbox.GetUnreadMessagesCount(), " unread of ", inbox.GetTotalMessageCount()));
    float top = 0;
    for (const InboxMessage& message : inbox.InboxMessages()) {
        Object* row = Template::Make("devtools/Letter", content.Get());
        if (!row) return;
        // Rows are placed by their centres: -122, -366 and so on.
        row->SetPosition({0, top - step / 2});
        top -= step;
        row->SetActive(true);
        row->Get<SampleInboxMessage>()->SetupInboxMessage(message);
    }
    // What doesn't fit can be scrolled: 5 letters take 1220, so a view of 1000 leaves 220.
    list->reach = {0, std::max(0.0f, -top - list->Host().Get<Panel>()->clipSize.y)};
}

}  // namespace Quorvane
