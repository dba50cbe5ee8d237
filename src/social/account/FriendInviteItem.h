// Somebody in a list, to be ticked.
#pragma once

#include <functional>
#include <string>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ui/widgets/Portrait.h"

struct FriendData {
    std::string id;  // at the social network; of who doesn't play yet it is good for a request only
    std::string name;
    std::string picture = {};  // its address, where the network says it
};

class FriendInviteItem : public Component {
  public:
    std::function<void()> onClick;

    void SetFriendData(const FriendData& data);
    void SetSelected(bool isSelected);

    void OnClick() {
        const auto call = onClick;  // it may be set anew meanwhile
        call();
    }
    static void Describe(Class<FriendInviteItem>& c);

  private:
    Handle<Sprite> card;
    Handle<Portrait> portrait;
    Handle<Label> nameText;
    Handle<Object> tick;
};
