/*
 * Shows how far the streak has come: a flame sized by the tier, lit dots, and a row of cards with
 * the presents of the steps. ShowData reads the tier from WinStreakManager and passes it to the
 * flame and the cards. When the countdown ends it runs again if a new period is on, and otherwise
 * the screen closes.
 */
#include "events/streak/WinStreakDialog.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "events/streak/WinStreakManager.h"
#include "ui/text/Localization.h"

REGISTER(WinStreakDialog);

void WinStreakDialog::Describe(Class<WinStreakDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("flame", &WinStreakDialog::flame);
    c.Field("embers", &WinStreakDialog::embers);
    c.Field("steps", &WinStreakDialog::steps);
    c.Field("cards", &WinStreakDialog::cards);
    c.Field("timeLeft", &WinStreakDialog::timeLeft);
}

void WinStreakDialog::ShowData() {
    WinStreakManager* streak = WinStreakManager::Instance();
    if (!streak) return;
    // Also keeps the dialog from coming by itself again in this period, even if the player opened
    // it from the map.
    streak->SetDialogSeen();
    ShowFlame(streak->getTier());
    ShowCards(streak->getTier());
    // The next period begins with a cold brazier, at once or after some days.
    timeLeft->ShowUntil(NowUtc() + std::chrono::seconds(streak->SecondsLeft()),
                        [this] { WinStreakManager::Instance()->Is_active() ? ShowData() : CloseScreen(); });
}

void WinStreakDialog::ShowFlame(int tier) {
    // Indexed by the tier, which getTier keeps within 0 to 3. Tier 2 lights the first two dots and
    // grows the flame to 1.
    constexpr float sizes[] = {0, 0.75f, 1, 1.25f};
    flame->SetActive(tier > 0);
    embers->SetActive(tier == 0);
    for (int step = 0; step < std::ssize(steps); ++step) {
        steps[static_cast<std::size_t>(step)]->image = step < tier ? "streakStepOn" : "streakStepOff";
    }
    if (tier == 0) return;
    MyTween::ValueTo(*this, 0.2f, sizes[tier], 0.5f, [this](float size) { flame->SetScale(size); },
                     {.delay = 0.2f, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
}

// The first one stands where reading begins. Together they keep within the paper.
void WinStreakDialog::ShowCards(int tier) {
    using enum WinStreakRewardGroup::Look;
    constexpr float gap = 22;
    constexpr float room = 890;
    const WinStreakManager& streak = *WinStreakManager::Instance();
    std::vector<float> widths;
    // Needs at least one card: with none, size() - 1 would wrap around and front() would have
    // nothing to return.
    float all = gap * static_cast<float>(cards.size() - 1);
    for (int card = 1; card <= std::ssize(cards); ++card) {
        // At tier 1 the cards are Now, Next and Later. At tier 0 the first is already Next.
        const auto look = card < tier ? Past : card == tier ? Now : card == tier + 1 ? Next : Later;
        widths.push_back(cards[static_cast<std::size_t>(card - 1)]->Init(card, look, streak.getPowerUps(card)));
        all += widths.back();
    }
    cards.front()->Host().Parent()->SetScale(std::min(1.0f, room / all));
    const float direction = Localization::Onwards();
    float place = -all / 2;
    for (std::size_t card = 0; card < cards.size(); ++card) {
        // Widths of 250, 250 and 190 make 734 with the gaps, so the centres lie at -242, 30 and
        // 272 before the direction is applied. The parent's scale shrinks the whole row, so the
        // places are reckoned unscaled.
        cards[card]->Host().SetPosition({direction * (place + widths[card] / 2), 0});
        place += widths[card] + gap;
    }
}
