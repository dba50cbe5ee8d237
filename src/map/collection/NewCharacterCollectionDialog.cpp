/*
 * Runs the row of cards: zoom, paging, the counter, and the scene for a creature just freed.
 * OnUpdate drives the state machine from BuildZoom, whose two moving states end themselves through
 * ZoomTowards. An UnlockedCharacter notification shows the dialog and starts ShowFreed, which
 * rolls the row to the card; when the row has come to rest, Introduce plays Freeing, swaps the
 * card and zooms in. KeepLocked holds the creature in its cage while the row rolls, and touch
 * stays off until Introduce is done.
 */
#include "map/collection/NewCharacterCollectionDialog.h"

#include <algorithm>
#include <utility>

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"
#include "map/LevelScenery.h"
#include "map/collection/CharacterCard.h"
#include "map/collection/Freeing.h"
#include "play/features/LevelMapManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/text/Localization.h"

REGISTER(NewCharacterCollectionDialog);

namespace {

constexpr float zoomSeconds = 0.25f;
constexpr float bannerSeconds = 3;
constexpr float bannerLeavesAt = 1400;
constexpr int cardsToPassBy = 5;  // on the way to a freed creature

}  // namespace

void NewCharacterCollectionDialog::Describe(Class<NewCharacterCollectionDialog>& c) {
    c.Field("scaleWhenZoomedIn", &NewCharacterCollectionDialog::scaleWhenZoomedIn);
    c.Field("inNewGui", &NewCharacterCollectionDialog::inNewGui);
    c.Field("cardsAnchor", &NewCharacterCollectionDialog::cardsAnchor);
    c.Field("cardScrollProgress", &NewCharacterCollectionDialog::cardScrollProgress);
    c.Field("arrows", &NewCharacterCollectionDialog::arrows);
    c.Field("newCharacterUnlocked", &NewCharacterCollectionDialog::newCharacterUnlocked);
    c.Field("scenery", &NewCharacterCollectionDialog::scenery);
    c.Handler("OnViewCardsFromMainMenuMsg", &NewCharacterCollectionDialog::OnViewCardsFromMainMenuMsg);
    c.Handler("OnPrevCardMsg", &NewCharacterCollectionDialog::OnPrevCardMsg);
    c.Handler("OnNextCardMsg", &NewCharacterCollectionDialog::OnNextCardMsg);
}

// It has to hear of a freed creature while it is hidden.
void NewCharacterCollectionDialog::OnCreate() {
    _screen = Host().Get<ScreenBase>();
    carousel = Host().Get<CardCarousel>();
    bannerPosition = newCharacterUnlocked->Position();
    for (const auto& card : carousel->Cards()) card->SetScenery(scenery);
    BuildZoom();
    if (inNewGui) return;
    NotificationCenter::AddListener({this, &NewCharacterCollectionDialog::OnUnlockedCharacter},
                                    NotificationType::UnlockedCharacter);
    Host().SetActive(false);
}

// A showing starts afresh, so that a scene cut short leaves neither its callback nor its caged
// creature behind. Cards that show someone count from 1, so a shownNumber of 0 makes the next
// update write the counter.
void NewCharacterCollectionDialog::OnEnable() {
    carousel->isTouchable = true;
    carousel->onSnapAnimationComplete = {};
    _characterIndexToShowAsLocked.reset();
    shownNumber = 0;
    newCharacterUnlocked->SetActive(false);
    arrows->SetScale({Localization::Onwards(), 1});
    NotificationCenter::AddListener({this, &NewCharacterCollectionDialog::OnSelectingLevelForMultiplayer},
                                    NotificationType::SelectingLevelForMultiplayer);
    if (inNewGui) Analytics::Get().SendEvent("View Cards");
}

// Where another dialog only covers it for a while, it comes back, and the results wait.
void NewCharacterCollectionDialog::OnDisable() {
    if (App::isQuitting) return;
    NotificationCenter::RemoveListener({this, &NewCharacterCollectionDialog::OnSelectingLevelForMultiplayer},
                                       NotificationType::SelectingLevelForMultiplayer);
    // Returns before the flag is taken, so the results are still due when the dialog really
    // closes.
    if (_screen && ScreenStack::Older().Holds(*_screen)) return;
    // Taking the flag also clears it, so a freed creature brings up the results once and not at
    // later closings.
    if (!std::exchange(_showGameOverSummaryOnClose, false)) return;
    if (LevelMapManager* levels = LevelMapManager::Find()) levels->ShowResults();
}

void NewCharacterCollectionDialog::OnSelectingLevelForMultiplayer() {
    if (_screen) _screen->Hide(false);
}

void NewCharacterCollectionDialog::OnViewCardsFromMainMenuMsg() {
    if (_screen) _screen->Show();
    Analytics::Get().SendEvent("View Cards");
}

void NewCharacterCollectionDialog::OnUpdate() {
    // Zooms once: the step that brings the 0.5 seconds down to 0 or less toggles, and from then on
    // the first test fails. ShowFreed sets 0 to call this off.
    if (untilFirstZoom > 0 && (untilFirstZoom -= Clock::Delta()) <= 0) ToggleZoom();
    _fsm.Update();
    KeepLocked();
    const int number = carousel->Center().CardNumber();
    if (std::exchange(shownNumber, number) == number) return;
    cardScrollProgress->SetText(Text(number, "/", CardCarousel::NumOfCards()));
}

// Does nothing while touch is off. ShowFreed turns touch off itself and therefore calls the
// carousel directly.
void NewCharacterCollectionDialog::ScrollLeftToCard(int card) {
    if (carousel->isTouchable) carousel->ScrollToCard(card, CardCarousel::SCROLL_LEFT);
}

void NewCharacterCollectionDialog::ScrollRightToCard(int card) {
    if (carousel->isTouchable) carousel->ScrollToCard(card, CardCarousel::SCROLL_RIGHT);
}

// ---- nearer and farther

void NewCharacterCollectionDialog::BuildZoom() {
    using enum CollectionState;
    using Transition = CollectionTransition;
    // Each state gets a single way out: ToggleZoom leads out of the resting states, AnimationDone
    // out of the moving ones. What setUp adds must go in before the state is moved into the
    // machine.
    const auto add = [this](CollectionState id, Transition transition, CollectionState next, auto... setUp) {
        FSMState<Transition, CollectionState> state(id);
        state.AddTransition(transition, next);
        (setUp(state), ...);
        _fsm.AddState(std::move(state));
    };
    const auto begin = [this] {
        carousel->isZooming = true;
        zoomTime = 0;
        scaleBeforeZoom = cardsAnchor->Scale().x;
    };
    add(ZoomedOut, Transition::ToggleZoom, ZoomingIn);
    add(ZoomingIn, Transition::AnimationDone, ZoomedIn, [this, begin](auto& state) {
        state.DoBeforeEntering += begin;
        state.DoBeforeEntering += [this] {
            carousel->snapsAtOnce = true;
            // Puts the row squarely on a card before it grows, without waiting for an animation.
            carousel->Snap();
            for (const auto& card : carousel->Cards()) card->ZoomingIn();
        };
        state.Update += [this] { ZoomTowards(scaleWhenZoomedIn); };
    });
    add(ZoomedIn, Transition::ToggleZoom, ZoomingOut);
    add(ZoomingOut, Transition::AnimationDone, ZoomedOut, [this, begin](auto& state) {
        state.DoBeforeEntering += begin;
        state.DoBeforeEntering += [this] { carousel->snapsAtOnce = false; };
        state.Update += [this] { ZoomTowards(1); };
    });
}

void NewCharacterCollectionDialog::ToggleZoom() { _fsm.PerformTransition(CollectionTransition::ToggleZoom); }

void NewCharacterCollectionDialog::ZoomTowards(float scale) {
    // The share of the zoom that is done, from 0 to 1. A frame of 0.05 seconds adds 0.2, so five
    // of them fill the 0.25 seconds; the cap makes the last scale exact.
    zoomTime = std::min(zoomTime + Clock::Delta() / zoomSeconds, 1.0f);
    cardsAnchor->SetScale(Eased(Ease::easeOutCubic, scaleBeforeZoom, scale, zoomTime));
    if (zoomTime < 1) return;
    carousel->isZooming = false;
    _fsm.PerformTransition(CollectionTransition::AnimationDone);
}

// ---- a creature that was just freed

void NewCharacterCollectionDialog::OnUnlockedCharacter(const Notification& note) {
    // OnEnable clears the callback and the index of the caged creature, so ShowFreed may set them
    // only once the dialog is showing.
    _showGameOverSummaryOnClose = true;
    _screen->Show();
    Start(ShowFreed(note.Get<int>()));
}

// From afar the row rolls past a few others to the card, where the creature still sits in its cage.
Routine NewCharacterCollectionDialog::ShowFreed(int card) {
    carousel->isTouchable = false;
    untilFirstZoom = 0;
    co_await NextFrame();
    if (Zoom() == CollectionState::ZoomedIn) ToggleZoom();
    const int first = CardCarousel::GetCardIndexIncrementedBy(card, cardsToPassBy);
    Log::Info("Jumping to card ", first);
    carousel->JumpToCard(first);
    _characterIndexToShowAsLocked = card;
    // In place before the scroll begins, so that its end can't be missed.
    carousel->onSnapAnimationComplete = [this] { Start(Introduce()); };
    carousel->ScrollToCard(card, CardCarousel::SCROLL_LEFT);
}

void NewCharacterCollectionDialog::KeepLocked() {
    if (!_characterIndexToShowAsLocked) return;
    for (const auto& card : carousel->Cards()) {
        // The index counts from 0 and the cards from 1: index 7 is card number 8. A card filled
        // from the player's progress would show the creature free already, hence the check on each
        // update.
        if (card->CardNumber() - 1 == *_characterIndexToShowAsLocked && card->IsUnlocked()) {
            card->SetCardForCharacter(*_characterIndexToShowAsLocked, false);
        }
    }
}

// Its new card flies in over the old one; a moment later it falls into the picture itself.
Routine NewCharacterCollectionDialog::Introduce() {
    // From here on KeepLocked must not turn the new card into a locked one as well.
    _characterIndexToShowAsLocked.reset();
    // An earlier showing left the banner at a height of 1400, and Freeing unrolls it where it
    // stands.
    newCharacterUnlocked->SetPosition(bannerPosition);
    if (Object* freeing = scenery ? Template::Make("collection/Freeing", &Host()) : nullptr) {
        freeing->Get<Freeing>()->Play(*scenery, *carousel, *newCharacterUnlocked);
    }
    // This is game time, which Freeing slows. At half speed the wait takes about one real second,
    // up to the crack. The next 0.5 gains only 0.165 during the 1.1 seconds of the slow leap, so
    // ShowBanner comes about 2.5 real seconds after the start, when Freeing is nearly over.
    // Without Freeing it comes after one second.
    co_await Seconds(0.5);
    CharacterCard& fresh = carousel->CoverCenter();
    MyTween::ScaleFrom(fresh, {3, 3}, 0.5f, {.ease = Ease::easeInCubic});
    fresh.DropUnlockedCharacterIntoCard();
    co_await Seconds(0.5);
    ShowBanner();
    carousel->ReplaceCenter();
    co_await Seconds(1);
    ToggleZoom();
    carousel->isTouchable = true;
}

void NewCharacterCollectionDialog::ShowBanner() {
    // Place, scale and visibility are set again because without scenery no Freeing has unrolled
    // the banner. The ease starts slowly: after half of the 3 seconds the banner has gone a
    // quarter of its way.
    newCharacterUnlocked->SetPosition(bannerPosition);
    newCharacterUnlocked->SetScale(1);
    newCharacterUnlocked->SetActive(true);
    MyTween::ValueTo(*this, bannerPosition.y, bannerLeavesAt, bannerSeconds,
                     [this](float y) {
                         newCharacterUnlocked->SetPosition({bannerPosition.x, y});
                     },
                     {.ease = Ease::easeInQuad});
}
