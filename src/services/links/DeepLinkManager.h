// Follows links: to a screen, a purchase, a gift, a chest or a level. News, messages of campaigns and friends use them.
//
//     islesofletters://store                                  also news, settings, and the name of any Feature
//     islesofletters://buy?sku=coins_3
//     islesofletters://give?item1=5_joker&item2=2_coins       &once=NAME counts once, &expiry=2026.12.24 until that day
//     islesofletters://chest?item1=5_coins_30&item2=2_joker_70
//     islesofletters://open?target_url=level%3D12             or endless%3D1
//
// Other apps can write links, too. Theirs open screens and sell what the shop has at its price; they give something
// only where the settings allow it ("Deep Links"), each link once, and never much a day.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "services/links/DeepLink.h"

class Notification;

enum class LinkOrigin { Inside, Outside };

class DeepLinkManager : public SingleInstance<DeepLinkManager> {
  public:
    static constexpr std::string_view DEEP_LINK_PREFIX = "islesofletters://";  // as in QuorvaneSDKConfig.json
    static constexpr const char* ALREADY_PROCESSED_URLS = "TGGHdfn5867%^745";

    void ProcessUrl(const std::string& url, LinkOrigin origin);

    void JumpToLevelIndex(int levelIndex);
    void JumpToEndless();

    void OnBegin() override;

  private:
    using Step = std::function<void()>;  // what is left to do when all is stored

    void OnProcessDeepLink(const Notification& note);
    void OnFacebookInitialised();
    Routine AskForAppLinks();
    void TakeAppLink(const std::string& url);

    Step Follow(const DeepLink& link, LinkOrigin origin);
    Step Buy(const DeepLink& link, LinkOrigin origin);
    Step Give(const DeepLink& link, LinkOrigin origin);
    Step WinChest(const DeepLink& link, LinkOrigin origin);
    Step Jump(const DeepLink& link);
    Step AfterASecond(Step step);
    static bool HasAlreadyProcessed(const std::string& url);

    bool isAskingForAppLinks = false;
    std::string lastAppLink;  // reported again and again
};
