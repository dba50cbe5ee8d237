/*
 * Explains one start boost in two spoken steps, and can also just point a hand at a button.
 * ShowLevelInfoTutorial picks the boost, Begin locks the selectors after a short wait, and
 * NextStep moves on: by the continue button from step 1, by a toggled boost from step 2. A set
 * explained handle means that an explanation is under way. CloseTutorial is the common way back to
 * rest, whether the lesson was completed, replaced or disabled.
 */
#include "play/lessons/LevelInfoTutorial.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/tween/Easing.h"
#include "engine/time/Clock.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/TutorialPort.h"

static const Registered<LevelInfoTutorial> registered("LevelInfoTutorial");

namespace {

using Item = VorlandexInventoryItem;

// The back key waits for the end of the explanation.
struct Explaining : TutorialPort {
    bool IsExplainingLevelInfo() const override { return true; }
} explaining;

std::string SeenKey(Item item) { return Text("AlreadySeenLevelInfoTutorialFor", NameOf(item)); }

// Grade 1 goes out when step 2 begins, grade 2 when the boost was toggled and the lesson is
// complete.
void TrackMilestone(int levelNumber, unsigned grade) {
    Analytics::Get().GetCurrentState();
    Analytics::Get().TrackMilestone(
        {.type = "ftue", .name = "level", .version = 1, .level = static_cast<unsigned>(levelNumber), .grade = grade});
}

}  // namespace

void LevelInfoTutorial::Describe(Class<LevelInfoTutorial>& c) {
    c.Field("hand", &LevelInfoTutorial::hand);
    c.Field("bubble", &LevelInfoTutorial::bubble);
    c.Field("frame", &LevelInfoTutorial::frame);
    c.Handler("OnClickedContinueButtonMsg", &LevelInfoTutorial::OnClickedContinueButtonMsg);
}

void LevelInfoTutorial::OnCreate() {
    NotificationCenter::AddListener({this, &LevelInfoTutorial::OnToggledBoost},
                                    NotificationType::ToggledGameStartPowerup);
    CloseTutorial();
}

bool LevelInfoTutorial::HasAlreadySeenLevelInfoTutorial(Item item) { return QXPrefs::GetInt(SeenKey(item)) == 1; }

// Of several that are new the last one is explained now.
void LevelInfoTutorial::ShowLevelInfoTutorial(int levelNumber, std::span<const Handle<ElementPowerupSelector>> boosts,
                                              Object& goals) {
    // Has to come before the assignments below, because it empties selectors and explained.
    CloseTutorial();
    level = levelNumber;
    selectors = boosts;
    below = goals;
    const GameplaySettings& settings = *GameplaySettings::Instance();
    for (std::size_t i = 0; i < boosts.size() && boosts[i]->Host().IsActive(); ++i) {
        const Item item = boosts[i]->Powerup();
        const int opensAt = settings.getBeginWithPowerupLevelUnlock(item);
        // The first two boosts are due only at the very level that opens them, the third at any
        // level from there on. With an opening level of 12, level 13 is too late for the first two
        // but not for the third.
        const bool isDue = i < 2 ? levelNumber == opensAt : levelNumber >= opensAt;
        if (isDue && !HasAlreadySeenLevelInfoTutorial(item)) explained = boosts[i];
    }
    if (!explained) return;
    // Stays registered until CloseTutorial puts nullptr in its place.
    Port<TutorialPort>::Register(&explaining);
    pointing = Start(Begin());
}

// The dialog finds its size first.
Routine LevelInfoTutorial::Begin() {
    co_await Seconds(0.4);
    // In step 1 no boost can be toggled; NextStep frees only the explained one in step 2.
    for (const auto& boost : selectors) boost->button->isInteractable = false;
    frame->Host().SetActive(true);
    frame->Host().SetWorldPosition(explained->Host().WorldPosition());
    frame->Host().SetScale(explained->Host().Scale());
    NextStep();
}

void LevelInfoTutorial::NextStep() {
    if (!explained) return;
    const Item item = explained->Powerup();
    ++currentStep;
    if (currentStep == 3) {
        // The item was copied above because CloseTutorial clears explained. This is the only place
        // that stores the key, so a lesson closed earlier comes again.
        QXPrefs::SetInt(SeenKey(item), 1);
        QXPrefs::Save();
        CloseTutorial();
        return TrackMilestone(level, 2);
    }
    Say(currentStep);
    if (currentStep < 2) return;
    InventoryManager& inventory = *InventoryManager::Instance();
    // Step 2 ends only by toggling the boost, so a player who owns none gets one.
    if (inventory.GetItemCount(item) == 0) inventory.AddToItem("explained boost", item, 1);
    explained->button->isInteractable = true;
    Stop(pointing);
    pointing = Start(Point(explained->Host(), {30, -30}));
    TrackMilestone(level, 1);
}

void LevelInfoTutorial::Say(int step) {
    constexpr Vec2 toItsMiddle{0, 146};
    Object& speaker = bubble->Host();
    speaker.SetWorldPosition({Host().WorldPosition().x, below->WorldPosition().y});
    // The height comes from the goals in world space; the shift of 146 is then added in the
    // bubble's own parent space.
    speaker.SetPosition(speaker.Position() + toItsMiddle);
    Stop(speech);
    // The last argument is true only in step 1, the one step that a continue click can end.
    speech = Start(bubble->Say(Text("levelInfoTutorial.", NameOf(explained->Powerup()), ".step", step), step == 1));
}

void LevelInfoTutorial::OnClickedContinueButtonMsg() {
    if (currentStep == 1) NextStep();
}

void LevelInfoTutorial::OnToggledBoost() {
    if (currentStep == 2) NextStep();
}

void LevelInfoTutorial::CloseTutorial() {
    Stop(pointing);
    Stop(speech);
    if (explained) {
        // Undoes the locking done by Begin, but boosts that are locked by themselves stay so.
        for (const auto& boost : selectors) {
            if (boost) boost->button->isInteractable = !boost->IsLocked();
        }
        Port<TutorialPort>::Register(nullptr);
    }
    // Cleared only after the block above, which needs both.
    explained = {};
    selectors = {};
    currentStep = 0;
    if (bubble) bubble->Host().SetActive(false);
    if (frame) frame->Host().SetActive(false);
    if (hand) hand->color.a = 0;
}

void LevelInfoTutorial::ShowEndGameTutorial(const Object& button) {
    // With explained empty, no boost is disabled and the port is left alone; only the hand runs.
    CloseTutorial();
    pointing = Start(Point(const_cast<Object&>(button), {60, -60}));
}

Routine LevelInfoTutorial::Point(Handle<Object> target, Vec2 offset) {
    constexpr float period = 1;
    constexpr float nearest = 0.3f;  // what it points at stays readable
    co_await Seconds(0.6);
    hand->color.a = 1;
    // Ends once the target handle is empty. Unscaled time keeps the hand moving at any game speed.
    for (float age = 0; target; age += Clock::UnscaledDelta()) {
        const float share = age / period;
        // Folds time into a way there and back of two seconds: at 1.5 seconds there is 1.5, which
        // turns into 0.5 on the way back. The hand thus swings between 0.3 and 1.3 times the
        // offset.
        const float there = share - 2 * std::floor(share / 2);
        const float distance = Eased(Ease::easeInOutCubic, 0.0f, 1.0f, there > 1 ? 2 - there : there);
        hand->Host().Parent()->SetWorldPosition(target->WorldPosition() + offset * (nearest + distance));
        co_await NextFrame();
    }
}
