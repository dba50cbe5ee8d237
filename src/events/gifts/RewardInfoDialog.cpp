/*
 * Presents an owed gift with its name, description and count, and pays the debt when the screen
 * closes. Show() has to run first, as it stores the id that CloseScreen() pays.
 */
#include "events/gifts/RewardInfoDialog.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(RewardInfoDialog);

void RewardInfoDialog::Describe(Class<RewardInfoDialog>& c) { c.Include<ItemDialog>(); }

void RewardInfoDialog::Show(const Debt& gift) {
    debt = gift.id;
    // The debt needs at least one prize, since front() of an empty list is undefined; only the
    // first is shown.
    const VorlandexInventoryItem item = gift.reward.chest.prizes.front().item;
    const std::string name = Localization::Get(Items::NameKey(item));
    ShowItem(item, Localization::Get("dailyReward.title"),
             Text(Format(Localization::Get("dailyReward.gift.description"), {name}), "\n<color=#7d6496><size=80%>",
                  Localization::Get(Items::DescriptionKey(item)), "</size></color>"),
             gift.reward.chest.prizes.front().count);
    SoundManager::Play(SoundEvent::DailyReward);
}

void RewardInfoDialog::CloseScreen() {
    // The animation and the notice depend on the payment, but the screen closes either way.
    if (Owed::Pay(debt)) {
        SendHome();
        NotificationCenter::Post(NotificationType::CollectedReward);
    }
    ItemDialog::CloseScreen();
}
