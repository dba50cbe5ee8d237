/*
 * Lays the bundle cards out in a row and slides that row until the chosen page rests in view. Show
 * builds the cards and puts the row in place at once, while TurnTo merely changes the page and
 * leaves it to OnUpdate to ease the row there. Each touch is judged once: it either moves the row
 * by hand or is passed on to the ScrollView around.
 */
#include "store/shelves/BundlePages.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/input/ScrollView.h"
#include "engine/object/Template.h"
#include "engine/platform/Window.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"

REGISTER(BundlePages);

void BundlePages::Describe(Class<BundlePages>& c) {
    c.Field("row", &BundlePages::row);
    c.Field("dotRow", &BundlePages::dotRow);
    c.Field("dots", &BundlePages::dots);
    c.Field("distance", &BundlePages::distance);
}

void BundlePages::Show(std::span<const BundleData> bundles) {
    for (const Handle<StoreOfferCard>& card : cards) {
        if (card) card->Host().Destroy();
    }
    cards.clear();
    for (const BundleData& bundle : bundles) {
        Object* made = Template::Make("store/Bundle", row.Get());
        if (!made) return;
        // The size before the push is the new card's index, so the cards stand 0, 1040 and 2080
        // from the row's origin with the default distance.
        made->SetPosition({Localization::Onwards() * distance * static_cast<float>(cards.size()), 0});
        made->SetActive(true);
        cards.push_back(made->Get<StoreOfferCard>());
        cards.back()->Init(bundle);
    }
    // The page outlives a refill; TurnTo pulls it back if there are fewer cards now. The row is
    // then set directly, as otherwise OnUpdate would slide it.
    TurnTo(page);
    row->SetPosition({-Localization::Onwards() * distance * static_cast<float>(page), 0});
}

void BundlePages::TurnTo(int newPage) {
    // Without cards the upper bound would be -1, below the lower one, which std::clamp doesn't
    // allow.
    page = std::clamp(newPage, 0, std::max(0, PageCount() - 1));
    ShowDots();
}

void BundlePages::ShowDots() {
    constexpr float step = 32;
    dotRow->SetActive(PageCount() > 1);
    const int shown = std::min(PageCount(), static_cast<int>(dots.size()));
    for (int i = 0; i < static_cast<int>(dots.size()); ++i) {
        Object& dot = dots[static_cast<std::size_t>(i)]->Host();
        dot.SetActive(i < shown);
        // Centres the dots that are shown: three stand at -32, 0 and 32, two at -16 and 16.
        dot.SetPosition(
            {Localization::Onwards() * step * (static_cast<float>(i) - static_cast<float>(shown - 1) / 2), 0});
        dots[static_cast<std::size_t>(i)]->color = i == page ? Color::FromHex(0xfff6e6) : Color::FromHex(0xd9822b);
    }
    if (auto* pill = dotRow->Get<Sprite>()) pill->size.x = 24 + step * static_cast<float>(shown);
}

void BundlePages::OnPress(bool isDown) {
    isHeld = isDown;
    // Cleared on the press and not on the release, so that OnDragEnd still finds both, whichever
    // of the two comes first.
    if (isDown) {
        way = Way::Unknown;
        dragged = {};
    }
    if (auto* list = Host().GetInParents<ScrollView>()) list->OnPress(isDown);
}

void BundlePages::OnDrag(Vec2 pixels) {
    constexpr float decided = 0.01f;  // of the screen's height
    dragged += pixels;
    // The sum since the press counts, not the single step, so a trembling finger decides nothing.
    // Once set, the way holds until the next press.
    if (way == Way::Unknown && dragged.Length() > decided * Window::Size().y) {
        way = std::abs(dragged.x) > std::abs(dragged.y) && PageCount() > 1 ? Way::Across : Way::Along;
    }
    if (way == Way::Along) {
        if (auto* list = Host().GetInParents<ScrollView>()) list->OnDrag(pixels);
    } else if (way == Way::Across) {
        // Screen pixels for one unit of the row: at 0.5, a drag of 10 pixels moves it by 20 units.
        // The lower bound keeps the division from zero.
        const float unit = Camera::MainToScreen().a * Host().WorldTransform().a;
        row->SetPosition(row->Position() + Vec2{pixels.x / std::max(unit, 0.001f), 0});
    }
}

void BundlePages::OnDragEnd() {
    constexpr float turns = 0.06f;  // of the screen's width
    // On a screen 1000 pixels wide, less than 60 keeps the page, and OnUpdate brings the row back.
    if (way != Way::Across || std::abs(dragged.x) < turns * Window::Size().x) return;
    TurnTo(page + (dragged.x * Localization::Onwards() < 0 ? 1 : -1));
}

void BundlePages::OnUpdate() {
    if (isHeld) return;
    const float rest = -Localization::Onwards() * distance * static_cast<float>(page);
    const float x = row->Position().x;
    if (x == rest) return;
    // The exponent makes the pace independent of the frame rate: at 60 frames a second about 18%
    // of the way left is covered in each. It would never quite arrive, hence the jump within half
    // a unit, which also lets the test above end the work.
    const float next = Lerp(x, rest, 1 - std::exp(-12 * Clock::UnscaledDelta()));
    row->SetPosition({std::abs(next - rest) < 0.5f ? rest : next, 0});
}
