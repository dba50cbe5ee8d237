/*
 * Pays coins once for a login, and shows the sum on a label until then. Label and payment both
 * take the sum from Coins, so promise and gift follow the same remote value, and both go by the
 * same mark in QXPrefs.
 */
#include "social/account/SocialIncentive.h"

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "ports/AnalyticsPort.h"

namespace {

constexpr const char* loginPaidKey = "AlreadyGotSocialIncentiveReward";

// "+10" beside a button, until they are paid.
class SocialCoinIncentiveLabel : public Component {
  public:
    void OnEnable() override {
        label->SetText(Text("+", SocialIncentive::Coins()));
        // Looked at only on enabling: a label that already shows isn't hidden by Pay itself.
        if (SocialIncentive::IsPaid()) Host().SetActive(false);
    }
    static void Describe(Class<SocialCoinIncentiveLabel>& c) { c.Field("label", &SocialCoinIncentiveLabel::label); }

  private:
    Handle<Label> label;
};

REGISTER(SocialCoinIncentiveLabel);

}  // namespace

int SocialIncentive::Coins() {
    return Items::GiftOf(RemoteValues::Get<int>("Social", "facebookLoginCoinIncentive", 10));
}

bool SocialIncentive::IsPaid() { return QXPrefs::GetInt(loginPaidKey) == 1; }

void SocialIncentive::Pay() {
    InventoryManager* inventory = InventoryManager::Find();
    // Without an inventory nothing is paid or marked, so a later call can still pay.
    if (!inventory || IsPaid()) return;
    inventory->Exchange("first login", {{VorlandexInventoryItem::coins, Coins()}},
                        [] { QXPrefs::SetInt(loginPaidKey, 1); });
    Analytics::Get().TrackConnect(Coins());
}
