// The collection of creatures. The main menu has one of its screens for it; after a level that frees a creature it
// opens by itself, looks for the card of the newcomer and lets it in, and then gives way to the results.
#pragma once

#include <optional>

#include "core/states/FSMSystem.h"
#include "engine/object/Object.h"
#include "map/collection/CardCarousel.h"

class Label;
class LevelScenery;
class Notification;
class ScreenBase;

enum class CollectionState { Null, ZoomedOut, ZoomingIn, ZoomedIn, ZoomingOut };
enum class CollectionTransition { Null, ToggleZoom, AnimationDone };

class NewCharacterCollectionDialog : public Component {
  public:
    float scaleWhenZoomedIn = 1.6f;
    bool inNewGui = false;  // a screen of the main menu: it never opens itself

    CollectionState Zoom() const { return _fsm.CurrentStateID(); }

    void OnViewCardsFromMainMenuMsg();
    void OnPrevCardMsg() { ScrollLeftToCard(carousel->CenterCard() - 1); }
    void OnNextCardMsg() { ScrollRightToCard(carousel->CenterCard() + 1); }
    void ScrollLeftToCard(int card);
    void ScrollRightToCard(int card);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Class<NewCharacterCollectionDialog>& c);

  private:
    void OnUnlockedCharacter(const Notification& note);
    void OnSelectingLevelForMultiplayer();

    void BuildZoom();
    void ToggleZoom();
    void ZoomTowards(float scale);

    Routine ShowFreed(int card);
    Routine Introduce();
    void KeepLocked();
    void ShowBanner();

    Handle<CardCarousel> carousel;
    Handle<Object> cardsAnchor;
    Handle<Label> cardScrollProgress;
    Handle<Object> arrows;
    Handle<Object> newCharacterUnlocked;
    Handle<LevelScenery> scenery;
    Handle<ScreenBase> _screen;  // none in the main menu

    FSMSystem<CollectionTransition, CollectionState> _fsm{"CardsCollection"};
    float untilFirstZoom = 0.5f;
    float zoomTime = 0;
    float scaleBeforeZoom = 1;

    int shownNumber = 0;

    Vec2 bannerPosition;
    std::optional<int> _characterIndexToShowAsLocked;
    bool _showGameOverSummaryOnClose = false;
};
