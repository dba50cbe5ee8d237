/*
 * Sets the screens in a row, one screen width apart, and moves the camera along it. Everything
 * hangs on place: Slide and JumpTo change it, and Arrange turns it into positions on enable and in
 * each late update, so a new window size or reading direction is taken up at once. A slide ends in
 * JumpTo, which leaves only the target active.
 */
#include "map/menu/NewGuiManager.h"

#include <algorithm>

#include "engine/draw/Panel.h"
#include "engine/draw/UiFrame.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"

REGISTER(NewGuiManager);

namespace {

// Store is -2, News -1, Map 0, Leaderboard 1 and Pellimos 2.
float PlaceOf(MenuScreen screen) { return static_cast<float>(screen) - static_cast<float>(MenuScreen::Map); }

}  // namespace

void NewGuiManager::Describe(Class<NewGuiManager>& c) {
    c.Field("Store", &NewGuiManager::Store);
    c.Field("News", &NewGuiManager::News);
    c.Field("LeaderBoard", &NewGuiManager::LeaderBoard);
    c.Field("Pellimos", &NewGuiManager::Pellimos);
    c.Field("cam", &NewGuiManager::cam);
    c.Field("transitionDuration", &NewGuiManager::transitionDuration);
}

// Each screen is as wide as the device's, and shows nothing beyond its edges.
void NewGuiManager::Arrange() {
    const Vec2 size = Host().GetInParents<UiFrame>()->Size();
    // A negative step mirrors screens and camera alike: at a width of 1000, News stands at -1000,
    // or at 1000 when read from the right.
    const float step = Localization::ReadsFromTheRight() ? -size.x : size.x;
    const auto roots = Roots();
    for (std::size_t i = 0; i < roots.size(); ++i) {
        // The map's entry in Roots is empty, so it is passed over here.
        if (!roots[i] || !roots[i]->IsActive()) continue;
        roots[i]->SetPosition({PlaceOf(static_cast<MenuScreen>(i)) * step, 0});
        if (Panel* panel = roots[i]->Get<Panel>()) panel->clipSize = size;
    }
    cam->SetPosition({place * step, 0});
}

void NewGuiManager::JumpTo(MenuScreen screen) {
    StopAll();
    isSliding = false;
    place = PlaceOf(screen);
    const auto roots = Roots();
    for (std::size_t i = 0; i < roots.size(); ++i) {
        if (roots[i]) roots[i]->SetActive(i == static_cast<std::size_t>(screen));
    }
    Arrange();
}

void NewGuiManager::SlideTo(MenuScreen screen, std::function<void()> onArrive) {
    isSliding = true;
    // The target must be active before the camera moves, since Arrange leaves inactive screens
    // unplaced.
    if (const Handle<Object> root = Roots()[static_cast<std::size_t>(screen)]) root->SetActive(true);
    Start(Slide(screen, std::move(onArrive)));
}

Routine NewGuiManager::Slide(MenuScreen screen, std::function<void()> onArrive) {
    const float from = place;
    for (float share = 0; share < 1;) {
        co_await NextFrame();
        share = std::min(1.0f, share + Clock::Delta() / transitionDuration);
        // Eases in and out: a quarter of the time covers about 0.16 of the way, half the time
        // covers half.
        place = Lerp(from, PlaceOf(screen), share * share * (3 - 2 * share));
    }
    JumpTo(screen);
    onArrive();
}

// If a slide is cut off here, a flag left on would make the info bar refuse every further change
// of screen.
void NewGuiManager::OnDisable() { isSliding = false; }
