// The letters that campaigns have left on this device, as the publisher's library knows them. In the game they open by
// themselves as they come.
#pragma once

#include <vector>

#include "core/downloads/RemotePicture.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Button.h"
#include "engine/input/ScrollView.h"
#include "engine/text/Label.h"
#include "publisher_sdk/fronts/AppInbox.h"

namespace Quorvane {

class SampleInboxMessage : public Component {
  public:
    void SetupInboxMessage(const InboxMessage& message);
    static void Describe(Class<SampleInboxMessage>& c);

  private:
    void ShowPicture(const InboxMessage& message);

    Handle<Label> title;
    Handle<Label> subtitle;
    Handle<Label> deliveryDate;
    Handle<Button> readBtn;  // of an unread one
    Handle<Button> deleteBtn;
    Handle<Sprite> image;
    PictureRef picture;  // from a file
};

class SampleInbox : public Component {
  public:
    void Show();

    void OnStart() override;
    static void Describe(Class<SampleInbox>& c);

  private:
    Handle<ScrollView> list;
    Handle<Object> content;
    Handle<Label> count;
};

}  // namespace Quorvane
