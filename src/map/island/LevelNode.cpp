/*
 * Shows one level on the map and passes clicks on it to the map. SetLevel has to come first, as
 * the number, the node and the state all derive from the level index. Refresh then works out the
 * whole look anew from the player's progress, and Unlock and OnClick build on the state it leaves.
 * The last level of an island wears a mask instead of its number.
 */
#include "map/island/LevelNode.h"

#include "core/GameConstants.h"
#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "play/launch/Feature.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"

REGISTER(LevelNode);

void LevelNode::Describe(Class<LevelNode>& c) {
    c.Field("look", &LevelNode::look);
    c.Field("glow", &LevelNode::glow);
    c.Field("number", &LevelNode::number);
    c.Field("stars", &LevelNode::stars);
    c.Field("eventMark", &LevelNode::eventMark);
    c.Field("placeOfMask", &LevelNode::placeOfMask);
    c.Handler("OnClick", &LevelNode::OnClick);
}

void LevelNode::SetLevel(int newLevelIndex) {
    levelIndex = newLevelIndex;
    number->SetText(std::to_string(LevelNumber()));
    // The mask has to be there before Refresh, which decides whether it shows as a silhouette.
    if (MapArithmetic::IsLevelAtTheEndOfIsland(levelIndex)) PutOnMask();
    Refresh();
}

// In place of a number.
void LevelNode::PutOnMask() {
    constexpr int aboveStars = 3;
    Host().SetScale(1.25f);
    // With a mask already in place nothing is made, so setting a level again does not stack a
    // second one. If the template yields nothing, the number stays visible.
    Object* made = mask ? nullptr : Template::Make("map/NodeMask", placeOfMask.Get());
    if (!made) return;
    mask = made->Get<CharacterMaskSetter>();
    // Raises all parts by the same amount, which keeps their order among themselves.
    for (Drawable* part : made->GetAllInChildren<Drawable>(Search::All)) part->depth += aboveStars;
    number->Host().SetActive(false);
    mask->Host().SetActive(true);
    mask->SetCard(MapArithmetic::GetIslandIndexForLevel(levelIndex));
}

int LevelNode::Node() const { return MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex); }

void LevelNode::Refresh() {
    // Nodes beyond the last existing level are hidden, so a map may hold more places than there
    // are levels.
    Host().SetActive(LevelNumber() <= GameConstants::NUM_OF_LEVELS);
    const MapProgress& progress = MapViewManager::Instance()->Progress();
    const StatsManager* stats = StatsManager::Find();
    isUnlocked = Node() <= progress.LastUnlockedNodeIndex();
    // The index counts from zero: with 5 levels completed, index 4 is won and index 5 is not.
    // Without stats nothing counts as won.
    const bool isWon = stats && stats->NumOfLevelsCompleted() > levelIndex;
    // The last unlocked node stops being the newest once it is won, even if no further node is
    // unlocked yet. It then gets the look of a finished level and its stars.
    const bool isNewest = Node() == progress.LastUnlockedNodeIndex() && !isWon;
    const bool isHard = LevelsManager::Instance().isHardLevel(LevelNumber());

    if (!isUnlocked) {
        look->image = isHard ? "nodeHardLocked" : "nodeLocked";
        number->outlineColor = Color::FromHex(0x5f6a92);
    } else if (isNewest) {
        look->image = isHard ? "nodeHard" : "nodeCurrent";
        number->outlineColor = Color::FromHex(isHard ? 0x8c2038 : 0x2a7434);
    } else {
        look->image = isHard ? "nodeHardDone" : "nodeDone";
        number->outlineColor = Color::FromHex(isHard ? 0x6b2fa0 : 0xa9500f);
    }
    if (mask) mask->SetSilhouetted(!isUnlocked);
    const int lit = stats && isUnlocked ? stats->GetCachedStarsForLevel(levelIndex) : 0;
    // The stars light up from the first on: with 2 earned, the first two are on and the rest are
    // off. Their images are set even while they are hidden.
    for (std::size_t i = 0; i < stars.size(); ++i) {
        stars[i]->Host().SetActive(isUnlocked && !isNewest);
        stars[i]->image = static_cast<int>(i) < lit ? "hud_starOn" : "hud_starOff";
    }
    const bool isNext = Node() == progress.NextLevelNodeIndexToPlay() && isUnlocked;
    SetGlowing(isNext);
    // Set before the check below, which asks this very image whether there is anything to show.
    eventMark->image = LevelMark();
    eventMark->Host().SetActive(isNext && MapViewManager::Instance()->IsLastUnlockedLevel_LateMapUpdate() &&
                                !eventMark->image.IsPlain());
}

void LevelNode::SetGlowing(bool isGlowing) {
    glow->Host().SetActive(isGlowing);
    // Refresh may run many times, and without this a second pulse would start on the same sprite.
    // Zero means that no tween is known.
    if (glowTween) MyTween::StopAnimation(*glow, glowTween);
    glowTween = 0;
    if (!isGlowing || !IsRunning()) return;
    // A stopped pulse can leave any size behind, so each new one starts from the same scale and
    // swings between 1.05 and 1.3.
    glow->Host().SetScale(1.05f);
    glowTween = MyTween::ScaleTo(*glow, {1.3f, 1.3f}, 0.9f, {.ease = Ease::easeInOutSine, .loop = Loop::pingPong});
}

// Forgets the number of the tween, so that SetGlowing does not try to stop it later. The next
// Refresh while running starts a new pulse.
void LevelNode::OnDisable() { glowTween = 0; }

void LevelNode::Unlock() {
    // Comes first so that the node already has its unlocked picture when it springs up from half
    // its size.
    Refresh();
    look->Host().SetScale(0.5f);
    MyTween::ScaleTo(*look, {1, 1}, 0.5f, {.ease = Ease::easeOutBack});
}

// Goes by the state of the last Refresh, so a click matches what the node shows.
void LevelNode::OnClick() { isUnlocked ? MapViewManager::Instance()->ChooseLevel(Node()) : ShakeHead(*look); }

void LevelNode::ShakeHead(Sprite& locked) {
    // Jumps to the tilted pose at once and lets the elastic ease swing it back to upright. A
    // further call starts from the same tilt.
    locked.Host().SetRotation(9);
    MyTween::RotateTo(locked, 0, 0.6f, {.ease = Ease::easeOutElastic, .coordinateSystem = CoordinateSystem::Local});
}
