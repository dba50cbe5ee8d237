/*
 * Leads the player through one chest, from the closed lid to the prizes laid out over it. The step
 * goes from Closed to Waiting to Opening to Summary, and the taps that open and close the chest
 * act only in their own step. ChestView plays the chest, ChestPrize each prize, and
 * RewardChestManager pays the debt. Payment and summary can be reached in more than one way, by
 * the opening or by ComeBack, so Pay and ShowSummary each take effect once.
 */
#include "play/chests/UIChestRewardDialog.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/draw/Panel.h"
#include "engine/input/Button.h"
#include "engine/object/Template.h"
#include "engine/time/Clock.h"
#include "play/chests/ChestPrizesScrollAnimation.h"
#include "play/chests/ChestView.h"
#include "play/chests/RewardChestManager.h"
#include "play/hud/InfoBar.h"
#include "play/videos/RewardedVideo.h"
#include "ports/AnalyticsPort.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UIChestRewardDialog);

namespace {

// A flight of 0.5 seconds and 0.25 of settling fit in, so a prize has come to rest before the next
// sets out.
constexpr double betweenPrizes = 0.85;
constexpr double beforeButtons = 0.3;
constexpr float promisedLight = 0.5f;  // while the chest waits for a touch

// Its name in settings and reports.
std::string PlacementOf(ChestType type) {
    switch (type) {
        case ChestType::weeklyChallenge:
            return "weeklyChallenge";
        case ChestType::dailyChallengeReward:
            return "dailyChallengeReward";
        default:
            return "DoubleDailyReward";
    }
}

void ReportDouble(const Debt& chest) {
    const std::vector<ChestPrizeData>& prizes = chest.reward.chest.prizes;
    const std::string placement = PlacementOf(chest.reward.chestMaterial);
    // The placement that most kinds share is reported as daily_reward, and level carries the
    // number of prizes.
    Milestone milestone{.type = placement == "DoubleDailyReward" ? "daily_reward" : placement,
                        .level = static_cast<unsigned>(prizes.size())};
    for (const auto& [item, count] : prizes) milestone.change.push_back({"item", std::string(NameOf(item)), count});
    Analytics::Get().TrackMilestone(milestone);
}

// A chest may wait for long: it keeps a key for each line, with the values that it needs, and these may be keys, too:
// "letterRushChest.text|2|letterRush.leagues.gold".
std::string InTodaysLanguage(const std::string& stored) {
    std::string text;
    for (const std::string& line : RemoteValues::Split(stored, '\n')) {
        std::vector<std::string> parts = RemoteValues::Split(line, '|');
        // Makes sure that parts[1] and parts[2] exist: a line with one value gets an empty third
        // part, and parts beyond the third are dropped.
        parts.resize(3);
        if (!Localization::Exists(parts.front())) return stored;  // of an earlier version
        for (std::string& part : parts) {
            if (Localization::Exists(part)) part = Localization::Get(part);
        }
        text += Text(text.empty() ? "" : "\n", Format(parts[0], {parts[1], parts[2]}));
    }
    return StringExtension::ArabicFix(text);
}

// Buttons pop in, one after the other.
void Reveal(Component& owner, Object& object, float delay = 0) {
    object.SetActive(true);
    object.SetScale(0);
    MyTween::ValueTo(owner, 0, 1, 0.25f,
                     [&object](float t) { object.SetScale(Eased(Ease::easeOutBack, 0.0f, 1.0f, t)); },
                     {.delay = delay, .useRealTime = true});
}

}  // namespace

void UIChestRewardDialog::Describe(Class<UIChestRewardDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("titleText", &UIChestRewardDialog::titleText);
    c.Field("descriptionText", &UIChestRewardDialog::descriptionText);
    c.Field("view", &UIChestRewardDialog::view);
    c.Field("reel", &UIChestRewardDialog::reel);
    c.Field("prizes", &UIChestRewardDialog::prizes);
    c.Field("light", &UIChestRewardDialog::light);
    c.Field("spilled", &UIChestRewardDialog::spilled);
    c.Field("openChestButton", &UIChestRewardDialog::openChestButton);
    c.Field("watchAdButton", &UIChestRewardDialog::watchAdButton);
    c.Field("collectButton", &UIChestRewardDialog::collectButton);
    c.Handler("OnClickOpenChest", &UIChestRewardDialog::OnClickOpenChest);
    c.Handler("OnClickPlayOpenAnimation", &UIChestRewardDialog::OnClickPlayOpenAnimation);
    c.Handler("OnClickDoubleRewards", &UIChestRewardDialog::OnClickDoubleRewards);
    c.Handler("OnClickCloseScreen", &UIChestRewardDialog::OnClickCloseScreen);
}

void UIChestRewardDialog::Init(const Debt& newChest) {
    chest = newChest;
    const ChestType type = chest.reward.chestMaterial;
    // Asked once and kept, since for some kinds the answer is drawn and a second call could
    // differ.
    canDouble = RewardChestManager::canDoubleRewards(type);
    const std::string& title = chest.reward.title;
    const std::string& text = chest.reward.text;
    titleText->SetText(title.empty() ? RewardChestManager::getChestPopupTitle(type) : InTodaysLanguage(title));
    descriptionText->SetText(text.empty() ? RewardChestManager::getChestPopupDescription(type)
                                          : InTodaysLanguage(text));
    // A chest may wear the coat of another kind; its words and the loot on the reel still go by
    // its own.
    view->Paint(chest.reward.coat.value_or(type), HoldsCoins());
    view->Bring(chest.reward.company);
    view->Land();
}

// Nothing is resumed where it stopped: waiting begins anew, buttons caught while popping in get
// their full size, and a half-done opening is paid and goes straight to its end.
void UIChestRewardDialog::ComeBack() {
    UIScreenBase::ComeBack();
    if (step == Step::Waiting) waiting = view->Start(view->AskToBeOpened());
    if (step == Step::Summary) {
        for (const Handle<Object>& button : {watchAdButton, collectButton}) button->SetScale(1);
    }
    if (step == Step::Opening) {
        Pay();
        ShowSummary();
    }
}

void UIChestRewardDialog::OnClickOpenChest() {
    if (step != Step::Closed) return;
    step = Step::Waiting;
    openChestButton->SetActive(false);
    light->SetActive(true);
    light->Get<Panel>()->alpha = promisedLight;
    waiting = view->Start(view->AskToBeOpened());
}

void UIChestRewardDialog::OnClickPlayOpenAnimation() {
    if (step != Step::Waiting) return;
    step = Step::Opening;
    // The waiting loop has no end and would go on moving the chest during Shake. It was started on
    // view, so it is stopped there.
    view->Stop(waiting);
    Start(OpenChest());
}

Routine UIChestRewardDialog::OpenChest() {
    co_await view->Shake();
    Start(LightUp());
    view->Burst();
    // Paid before the prizes fly, so the rest of the show can be cut short without holding up the
    // payment.
    Pay();
    // The prizes are made before the first one flies, because PlaceOf and ScaleOfPrizes go by
    // their number.
    MakePrizes();
    co_await RealSeconds(0.3);
    // shown has entries only if the chest has prizes, so prizes[0] exists. The reel shows just
    // that first one; afterwards all that were made fly out.
    if (reel && !shown.empty()) {
        reel->Host().SetActive(true);
        co_await reel->Spin(chest.reward.chestMaterial, chest.reward.chest.prizes[0]);
        co_await RealSeconds(0.4);
        reel->Host().SetActive(false);
    }
    for (std::size_t i = 0; i < shown.size(); ++i) {
        shown[i]->Host().SetActive(true);
        shown[i]->Start(shown[i]->FlyTo(PlaceOf(i), ScaleOfPrizes(), i));
        co_await RealSeconds(betweenPrizes);
    }
    co_await RealSeconds(beforeButtons);
    ShowSummary();
}

Routine UIChestRewardDialog::LightUp() {
    spilled->SetActive(HoldsCoins());
    constexpr float seconds = 0.2f;
    for (float passed = 0; passed < seconds; passed += Clock::UnscaledDelta()) {
        light->Get<Panel>()->alpha = promisedLight + (1 - promisedLight) * passed / seconds;
        co_await NextFrame();
    }
    light->Get<Panel>()->alpha = 1;
}

// The coins fly from the open chest to the purse.
void UIChestRewardDialog::Pay() {
    // The first call wins, whoever makes it. A chest without an id is no stored debt, so there is
    // nothing to settle.
    if (std::exchange(isPaid, true) || chest.id.empty()) return;
    InfoBar::sourceOfCoins = prizes->WorldPosition();
    RewardChestManager::Pay(chest);
}

void UIChestRewardDialog::MakePrizes() {
    if (!shown.empty()) return;
    for (const ChestPrizeData& prize : chest.reward.chest.prizes) {
        Object* made = Template::Make("chests/Prize", prizes.Get());
        auto* picture = made ? made->Get<ChestPrize>() : nullptr;
        // Stopping here instead of skipping one keeps shown[i] and prizes[i] the same prize, on
        // which OnClickDoubleRewards relies.
        if (!picture) return;
        picture->SetPrize(prize);
        shown.emplace_back(*picture);
    }
}

// Where the opening ends, also when it was cut short.
void UIChestRewardDialog::ShowSummary() {
    if (std::exchange(step, Step::Summary) == Step::Summary) return;
    view->StandOpen();
    if (reel) reel->Host().SetActive(false);
    light->SetActive(true);
    light->Get<Panel>()->alpha = 1;
    spilled->SetActive(HoldsCoins());
    // The opening may have been cut short during Shake, before there were prizes; once they are
    // made, this does nothing.
    MakePrizes();
    for (std::size_t i = 0; i < shown.size(); ++i) {
        if (shown[i]->Host().IsActive()) continue;
        shown[i]->Host().SetActive(true);
        shown[i]->StandAt(PlaceOf(i), ScaleOfPrizes());
    }
    // Whether doubling is on was settled in Init; whether a video can be watched is asked only
    // now.
    const bool offersDouble = canDouble && CanWatchVideo();
    if (offersDouble) Reveal(*this, *watchAdButton);
    Reveal(*this, *collectButton, offersDouble ? 0.2f : 0);
}

bool UIChestRewardDialog::HoldsCoins() const {
    return std::ranges::count(chest.reward.chest.prizes, VorlandexInventoryItem::coins, &ChestPrizeData::item) > 0;
}

// In reading order, on an arc over the chest. A single one is larger, more than three stand closer.
Vec2 UIChestRewardDialog::PlaceOf(std::size_t prize) const {
    const auto count = static_cast<float>(shown.size());
    const float fromMiddle = static_cast<float>(prize) - (count - 1) / 2;
    // The row is at most 800 wide: three stand 330 apart, at -330, 0 and 330; five stand 200
    // apart, from -400 to 400.
    const float x = fromMiddle * std::min(330.0f, 800 / std::max(1.0f, count - 1));
    const float side = Localization::Onwards();
    // Each unit from the middle lowers a prize by 0.3: of three, the outer ones stand at 591 and
    // the middle one at 690.
    return {side * x, (count == 1 ? 650.0f : 690.0f) - std::abs(x) * 0.3f};
}

float UIChestRewardDialog::ScaleOfPrizes() const {
    const auto count = static_cast<float>(shown.size());
    // Three still have full size, as 1.1 is capped; four come to 0.825.
    return count == 1 ? 1.35f : std::min(1.0f, 3.3f / count);
}

void UIChestRewardDialog::OnClickDoubleRewards() {
    Button* button = watchAdButton->Get<Button>();
    // Locks the button until the video answers, so further taps in between do nothing.
    if (!std::exchange(button->isInteractable, false)) return;
    // The dialog can be gone when the answer comes, so a handle is captured and tested first.
    const auto then = [self = Handle<UIChestRewardDialog>(*this)](bool hasPaid) {
        if (!self) return;
        self->watchAdButton->SetActive(!hasPaid);
        self->watchAdButton->Get<Button>()->isInteractable = true;
        if (!hasPaid) return;
        const std::vector<ChestPrizeData>& contents = self->chest.reward.chest.prizes;
        // Changes only the numbers on show, such as 50 to 100; the second helping was handed to
        // WatchVideo as contents.
        for (std::size_t i = 0; i < self->shown.size(); ++i) self->shown[i]->CountUpTo(2 * contents[i].count);
    };
    ReportDouble(chest);
    WatchVideo(PlacementOf(chest.reward.chestMaterial),
               {.reason = Text("double of ", chest.reason), .contents = chest.reward.chest.prizes}, then);
}

void UIChestRewardDialog::OnClickCloseScreen() {
    if (step == Step::Summary) CloseScreen();
}

void UIChestRewardDialog::CloseScreen() {
    // Does nothing after an opening; it matters when the screen is closed before the lid has
    // opened.
    Pay();
    UIScreenBase::CloseScreen();
    NotificationCenter::Post(NotificationType::ChestDialogClosed, chest.reward.chestMaterial);
}
