/*
 * Picks one start boost that is new to the player and asks for a tap on it. ShowLevelInfoTutorial
 * chooses the boost and starts Begin, which after a short wait lets the other boosts rest, puts up
 * frame and bubble and hands over to Point for the moving hand. A boost toggled after that wait
 * stores the seen flag and closes everything. CloseTutorial is the common way back to the neutral
 * state, and both ways in call it first; `explained` and `hasBegun` tell how far things have got.
 */
#include "play/dialogs/LevelInfoTutorial.h"

#include <cmath>
#include <string>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/tween/MyTween.h"
#include "engine/time/Clock.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/InventoryManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/TutorialPort.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LevelInfoTutorial);

namespace {

using Item = VorlandexInventoryItem;

// The back key waits for the end of the explanation.
struct Explaining : TutorialPort {
    bool IsExplainingLevelInfo() const override { return true; }
} explaining;

std::string SeenKey(Item item) { return Text("AlreadySeenLevelInfoTutorialFor", NameOf(item)); }

void TrackMilestone(int levelNumber, unsigned grade) {
    Analytics::Get().GetCurrentState();
    Analytics::Get().TrackMilestone(
        {.type = "ftue", .name = "level", .version = 1, .level = static_cast<unsigned>(levelNumber), .grade = grade});
}

}  // namespace

void LevelInfoTutorial::Describe(Class<LevelInfoTutorial>& c) {
    c.Field("hand", &LevelInfoTutorial::hand);
    c.Field("bubble", &LevelInfoTutorial::bubble);
    c.Field("invitation", &LevelInfoTutorial::invitation);
    c.Field("tail", &LevelInfoTutorial::tail);
    c.Field("frame", &LevelInfoTutorial::frame);
}

void LevelInfoTutorial::OnCreate() {
    NotificationCenter::AddListener({this, &LevelInfoTutorial::OnToggledBoost},
                                    NotificationType::ToggledGameStartPowerup);
    CloseTutorial();
}

bool LevelInfoTutorial::HasAlreadySeenLevelInfoTutorial(Item item) { return QXPrefs::GetInt(SeenKey(item)) == 1; }

// Of several that are new the last one is explained now.
void LevelInfoTutorial::ShowLevelInfoTutorial(int levelNumber, std::span<const Handle<ElementPowerupSelector>> boosts,
                                              Object& newSpeaker, Object& newPlayButton) {
    CloseTutorial();
    level = levelNumber;
    selectors = boosts;
    speaker = newSpeaker;
    playButton = newPlayButton;
    const GameplaySettings& settings = *GameplaySettings::Instance();
    // The walk ends at the first hidden card, so hidden cards have to stand behind the shown ones.
    for (std::size_t i = 0; i < boosts.size() && boosts[i]->Host().IsActive(); ++i) {
        const Item item = boosts[i]->Powerup();
        const int opensAt = settings.getBeginWithPowerupLevelUnlock(item);
        // The first two boosts are explained on the very level that opens them, the others on that
        // level or later. With opensAt 10 and level 12 the second boost is passed over, while the
        // third is due until its flag is set.
        const bool isDue = i < 2 ? levelNumber == opensAt : levelNumber >= opensAt;
        if (isDue && !HasAlreadySeenLevelInfoTutorial(item)) explained = boosts[i];
    }
    if (!explained) return;
    PaintPlayButton(false);
    Port<TutorialPort>::Register(&explaining);
    // `pointing` holds Begin at first and Point later, so one Stop in CloseTutorial ends whichever
    // is running.
    pointing = Start(Begin());
}

// The dialog finds its size first.
Routine LevelInfoTutorial::Begin() {
    co_await Seconds(0.4);
    // From here on a toggled boost counts as explained; one toggled during the wait leaves no seen
    // flag.
    hasBegun = true;
    const Item item = explained->Powerup();
    InventoryManager& inventory = *InventoryManager::Instance();
    // Who has none gets one, so that there is something to tap. Shown again, it gives nothing as
    // long as that one is still there.
    if (inventory.GetItemCount(item) == 0) inventory.AddToItem("explained boost", item, 1);
    for (const auto& boost : selectors) boost->SetResting(boost != explained);
    frame->Host().SetActive(true);
    frame->Host().SetWorldPosition(explained->Host().WorldPosition());
    frame->Host().SetScale(explained->Host().Scale());
    Say();
    TrackMilestone(level, 1);
    const float startOfReading = Localization::ReadsFromTheRight() ? 1 : -1;
    pointing = Start(Point(explained->Host(), {30 * startOfReading, -30}));
}

// In the picture, where the speaker stood; title and goals stay free.
void LevelInfoTutorial::Say() {
    constexpr float aside = 222;
    constexpr Vec2 beside{182, -284};
    const float side = Localization::ReadsFromTheRight() ? 1 : -1;  // where reading starts
    Object& words = bubble->Host();
    // The bubble takes its place from the speaker, so this comes before the speaker slides away.
    // Reading from the left, side is -1: the bubble moves by {-182, -284}, the tail goes to a
    // positive x with a turn of 90, and the speaker slides to 222.
    words.SetWorldPosition(speaker->WorldPosition());
    words.SetPosition(words.Position() + Vec2{side * beside.x, beside.y});
    tail->SetPosition({-side * std::abs(tail->Position().x), tail->Position().y});
    tail->SetRotation(-side * 90);
    MoveSpeaker(-side * aside);
    const std::string sentence = Text("levelInfoTutorial.", NameOf(explained->Powerup()), ".step");
    invitation->SetText(StringExtension::ArabicFix(Localization::Get(sentence + "2")));
    speech = Start(bubble->Say(sentence + "1", false));
}

void LevelInfoTutorial::MoveSpeaker(float x) {
    // A slide still under way has to stop, or two of them would set x in the same frames. The new
    // one starts where the speaker is now.
    MyTween::StopAnimation(*this, speakerSlide);
    speakerSlide = MyTween::ValueTo(*this, speaker->Position().x, x, 0.3f,
                                    [this](float place) {
                                        if (speaker) speaker->SetPosition({place, speaker->Position().y});
                                    },
                                    {.ease = Ease::easeInOutSine});
}

// Gold is what the player does next.
void LevelInfoTutorial::PaintPlayButton(bool isNext) {
    if (!playButton) return;
    playButton->Get<Sprite>()->image = isNext ? "buttonAction" : "buttonViolet";
    playButton->FindChild("label")->Get<Label>()->color = isNext ? Color::FromHex(0x5a2a10) : Color{};
}

void LevelInfoTutorial::OnToggledBoost() {
    if (!hasBegun) return;
    // Stored before CloseTutorial, which clears `explained`. `level` survives it, so the milestone
    // below still has its number.
    QXPrefs::SetInt(SeenKey(explained->Powerup()), 1);
    QXPrefs::Save();
    MoveSpeaker(0);
    CloseTutorial();
    TrackMilestone(level, 2);
}

void LevelInfoTutorial::CloseTutorial() {
    Stop(pointing);
    Stop(speech);
    // Button and port are touched only if a boost was being explained. Otherwise this call, which
    // also comes from OnCreate and OnDisable, would clear a port that somebody else has
    // registered.
    if (explained) {
        for (const auto& boost : selectors) {
            if (boost) boost->SetResting(false);
        }
        PaintPlayButton(true);
        Port<TutorialPort>::Register(nullptr);
    }
    explained = {};
    selectors = {};
    hasBegun = false;
    if (bubble) bubble->Host().SetActive(false);
    if (frame) frame->Host().SetActive(false);
    if (hand) hand->color.a = 0;
}

void LevelInfoTutorial::ShowEndGameTutorial(const Object& button) {
    CloseTutorial();
    // Borrows the hand alone: `hasBegun` stays false, so a boost toggled meanwhile sets no flag.
    // The const_cast is for the handle; Point only reads the target's position.
    pointing = Start(Point(const_cast<Object&>(button), {60, -60}));
}

Routine LevelInfoTutorial::Point(Handle<Object> target, Vec2 offset) {
    constexpr float period = 1;
    constexpr float nearest = 0.3f;  // what it points at stays readable
    constexpr float tilt = 56;       // clear of the button below
    co_await Seconds(0.6);
    const float side = offset.x < 0 ? -1 : 1;
    Object& picture = hand->Host();
    picture.SetScale({side, 1});
    picture.SetPosition({side * std::abs(picture.Position().x), picture.Position().y});
    picture.Parent()->SetRotation(side * tilt);
    hand->color.a = 1;
    for (float age = 0; target; age += Clock::UnscaledDelta()) {
        const float share = age / period;
        // Folds time into a way there and a way back, one period each: share 0.5 gives 0.5, and
        // share 1.5 gives 1.5, which the next line turns into 2 - 1.5 = 0.5. With `nearest` added,
        // the offset is scaled by 0.3 to 1.3, so 30 units become 9 to 39.
        const float there = share - 2 * std::floor(share / 2);
        const float distance = Eased(Ease::easeInOutCubic, 0.0f, 1.0f, there > 1 ? 2 - there : there);
        hand->Host().Parent()->SetWorldPosition(target->WorldPosition() + offset * (nearest + distance));
        co_await NextFrame();
    }
}
