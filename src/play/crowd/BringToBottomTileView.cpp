/*
 * Keeps a caged creature on its board tile and hands it over to the crowd at the end. Arrive
 * resets a reused cage and starts the routine that seats the creature in a lift, whose callback
 * drops it back into the cage. While motion is empty, the owner places the cage through Follow;
 * Free fills it, and from then on OnUpdate moves the cage until it lands. Landing hides the cage's
 * own creature, asks the crowd for one in its stead and fades the cage out.
 */
#include "play/crowd/BringToBottomTileView.h"

#include <numbers>

#include "core/pool/Pool.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "creatures/CreatureStage.h"
#include "engine/draw/Panel.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"
#include "play/board/TileView.h"
#include "play/crowd/BringToBottomAnimationProp.h"
#include "play/crowd/InGameCharacterController.h"
#include "ui/effects/FXUtils.h"

REGISTER(BringToBottomTileView);

void BringToBottomTileView::Describe(Class<BringToBottomTileView>& c) {
    PoolObject::Describe(c);
    c.Field("character", &BringToBottomTileView::character);
}

void BringToBottomTileView::Arrive(int newTileId, Vec2 placeOfLift) {
    tileId = newTileId;
    motion.reset();
    // Read once, before the creature first leaves: the lift takes it as a child, so its later
    // parent and position need not be its home.
    if (!cage) {
        cage = character->Host().Parent();
        seat = character->Host().Position();
    }
    HangBack();
    Host().SetScale(1);
    Host().Get<Panel>()->alpha = 1;
    character->Host().SetActive(false);
    Start(Introduce(placeOfLift));
}

// Between the cage's back and its bars.
void BringToBottomTileView::HangBack() {
    Object& creature = character->Host();
    creature.SetParent(cage);
    creature.SetSiblingIndex(1);
    creature.SetPosition(seat);
}

Routine BringToBottomTileView::Introduce(Vec2 placeOfLift) {
    co_await NextFrame();
    character->Host().SetActive(true);
    Pool* lifts = Pool::Get("play/cageLift");
    // Without a lift the creature just appears in its seat, where HangBack has put it.
    if (!lifts) co_return;
    auto& lift = lifts->Spawn<BringToBottomAnimationProp>();
    lift.Host().SetParent(Host().Parent());
    lift.Host().SetPosition(placeOfLift);
    character->Host().SetParent(lift.seat.Get());
    character->Host().SetPosition({});
    lift.Animate([this] { DropIn(); });
}

void BringToBottomTileView::DropIn() {
    Object& creature = character->Host();
    // It keeps its place on the screen while it changes parents, so the bounce starts at the lift
    // and not in the cage.
    creature.SetParent(cage, Keep::WorldPlace);
    creature.SetSiblingIndex(1);
    character->Idle(true);
    MyTween::MoveTo(*character, seat, 0.5f, {.ease = Ease::easeOutBounce, .coordinateSystem = CoordinateSystem::Local});
}

void BringToBottomTileView::Follow(const TileView& tile) {
    const Affine pose = tile.Pose();
    Host().SetPosition({pose.x0, pose.y0});
    Host().SetRotation(std::atan2(pose.b, pose.a) * 180 / std::numbers::pi_v<float>);
    Host().SetScale({std::hypot(pose.a, pose.b), std::hypot(pose.c, pose.d)});
    // Light 0.5 gives 0.7 of the tile's alpha; from 0.8 upwards the cage is as opaque as its tile.
    Host().Get<Panel>()->alpha = tile.Alpha() * std::min(1.0f, 0.2f + tile.Light());  // pale in the shade
}

void BringToBottomTileView::Free(const TileMotion& way, float shore) {
    // A copy, so the cage can travel on without the tile's picture.
    motion = way;
    motion->FallOnTo(shore);
    Host().SetRotation(0);
    Host().SetScale(1);
}

void BringToBottomTileView::OnUpdate() {
    if (!motion || !motion->IsMoving()) return;
    const bool hasLanded = motion->Advance(Clock::Delta());
    Host().SetPosition(motion->Place());
    if (hasLanded) JumpOut();
}

void BringToBottomTileView::JumpOut() {
    const Vec2 place = Host().WorldPosition();
    auto* crowd = World::FindFirst<InGameCharacterController>();
    // Null when no creature of the crowd is resting; the cage then breaks with nobody leaping out.
    if (InGameCharacter* freed = crowd ? crowd->CreateCharacterAtX(place.x, CreatureStage::cardOfLevel()) : nullptr) {
        freed->PlayAnimation("Salto", [freed] { freed->Idle(); });
    }
    character->Host().SetActive(false);
    if (FXUtils* effects = FXUtils::Find()) effects->CreateCageBreakEffect(place);
    Panel* panel = Host().Get<Panel>();
    MyTween::ScaleTo(*this, {1.5f, 1.5f}, 0.3f);
    MyTween::ValueTo(*this, 1, 0, 0.3f, [panel](float alpha) { panel->alpha = alpha; },
                     {.OnComplete = [this] { TakeAway(); }});
}

void BringToBottomTileView::TakeAway() {
    // The cage may be taken away while its creature still hangs in the lift, so the creature is
    // fetched home first.
    HangBack();
    Despawn();
}
