/*
 * Shows the hunt in two screens: an invitation, and the way with its chests, stones and explorer.
 * Both read TreasureHuntData when they are shown and share a countdown that closes them at the end
 * of the hunt. The way is drawn in legs, one to each chest, and PlaceOnWay turns a share of a leg
 * into a position for the stones and the explorer alike.
 */
#include "events/treasurehunt/UITreasureHuntProgressDialog.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Template.h"
#include "engine/time/Clock.h"
#include "events/treasurehunt/TreasureHuntData.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(UITreasureHuntProgressDialog);
REGISTER(UITreasureHuntInterstitialDialog);

namespace {

// The screen closes with the hunt.
void CountDown(Countdown& timeLeft, UIScreenBase& screen) {
    // Without a hunt there are 0 seconds left, which ends the countdown too. The screen is held by
    // reference, so the countdown mustn't outlive it.
    const auto secondsLeft = [] {
        const TreasureHuntData* hunt = TreasureHuntData::Instance();
        return hunt ? hunt->SecondsLeft() : 0;
    };
    timeLeft.Show(secondsLeft, [&screen] { screen.CloseScreen(); });
}

}  // namespace

// ---- the way

void UITreasureHuntProgressDialog::Describe(Class<UITreasureHuntProgressDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("missions", &UITreasureHuntProgressDialog::missions);
    c.Field("ways", &UITreasureHuntProgressDialog::ways);
    c.Field("stones", &UITreasureHuntProgressDialog::stones);
    c.Field("explorer", &UITreasureHuntProgressDialog::explorer);
    c.Field("timeLeft", &UITreasureHuntProgressDialog::timeLeft);
}

void UITreasureHuntProgressDialog::ShowData() {
    CountDown(*timeLeft, *this);
    const TreasureHuntData* hunt = TreasureHuntData::Instance();
    if (!hunt) return;
    timeOpened = Clock::Now();
    // Missions, ways and chests share their order, bronze, silver and gold, so there may be no
    // more than three of each.
    for (std::size_t i = 0; i < missions.size(); ++i) {
        const TreasureHuntData::Chest& chest = hunt->Chests()[i];
        missions[i]->Init(hunt->Progress(), chest.levels, {chest.prizes});
    }
    LayStones(hunt->Progress());
}

// The last step of each way is its chest. Long ways have room for five stones only.
void UITreasureHuntProgressDialog::LayStones(int progress) {
    constexpr int mostStones = 5;
    // ShowData may run again on the same screen, and the old stones would lie beneath the new.
    for (Object* stone : stones->Children()) stone->Destroy();
    Vec2 place = PlaceOnWay(0, 0);
    int before = 0;
    for (std::size_t leg = 0; leg < ways.size(); ++leg) {
        const int target = TreasureHuntData::Instance()->Chests()[leg].levels;
        // At least 1, should a chest not lie beyond the one before it; such a leg gets no stones.
        const int steps = std::max(1, target - before);
        // A leg of five steps has four stones and the chest. One of fifteen has room for five, so
        // each stands for 2.5 steps.
        const int count = std::min(steps - 1, mostStones);
        for (int i = 1; i <= count; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(count + 1);
            // Rounded down, a stone between two steps is done with the earlier one: the first of
            // five on a leg of fifteen lies at 2.5 and is done after two. On legs still to come
            // the left side is negative and nothing is done.
            const bool isDone = static_cast<float>(progress - before) >= std::floor(share * static_cast<float>(steps));
            Object* stone = Template::Make(isDone ? "treasure/StoneDone" : "treasure/StoneAhead", stones.Get());
            if (!stone) return;
            stone->SetPosition(PlaceOnWay(leg, share));
            stone->SetActive(true);
            if (isDone) place = PlaceOnWay(leg, share);
        }
        // The chest itself has no stone, so the explorer is put at the end of the leg here. Later
        // legs may move him further.
        if (progress >= target) place = PlaceOnWay(leg, 1);
        before = target;
    }
    explorer->SetPosition(place);
}

Vec2 UITreasureHuntProgressDialog::PlaceOnWay(std::size_t leg, float share) const {
    const auto& corners = ways[leg]->Children();
    // Each stretch between two corners takes an equal share, however long it is. With four
    // corners, a share of 0.5 gives 1.5, halfway from corner 1 to corner 2.
    const float place = share * static_cast<float>(corners.size() - 1);
    // At a share of 1 there is no corner after the last, so the last stretch is used to its end. A
    // way needs two corners at least.
    const auto corner = std::min(static_cast<std::size_t>(place), corners.size() - 2);
    return Lerp(corners[corner]->Position(), corners[corner + 1]->Position(), place - static_cast<float>(corner));
}

void UITreasureHuntProgressDialog::CloseScreen() {
    // Sent for the countdown's closing as well, as that calls this override. The time is in whole
    // seconds since ShowData.
    Analytics::Get().SendEvent("lte_check", {{"lte_clicked", "treasure hunt"},
                                             {"time_spent", static_cast<int>(std::lround(Clock::Now() - timeOpened))}});
    UIScreenBase::CloseScreen();
}

// ---- the invitation

void UITreasureHuntInterstitialDialog::Describe(Class<UITreasureHuntInterstitialDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("timeLeft", &UITreasureHuntInterstitialDialog::timeLeft);
    c.Handler("OnClickGo", &UITreasureHuntInterstitialDialog::OnClickGo);
}

void UITreasureHuntInterstitialDialog::ShowData() {
    CountDown(*timeLeft, *this);
    const TreasureHuntData* hunt = TreasureHuntData::Instance();
    if (!hunt) return;
    Analytics::Get().SendEvent("lte_interstitial", {{"lte_name", "treasure hunt"},
                                                    {"lte_time_period", static_cast<int>(hunt->SecondsLeft())}});
}

void UITreasureHuntInterstitialDialog::OnClickGo() {
    // A second tap while the screen goes away would otherwise open the hunt again.
    if (IsHiding()) return;
    CloseScreen();
    GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_TreasureHuntProgressDialog);
}
