/*
 * Spells words as tiles and flies them from their cards. FlyOut plans a flight for each letter
 * against the shared clock age, and OnUpdate moves that clock on and places the tiles anew. The
 * first word after a Clear ends in the arch; later ones go on beyond it and shrink to nothing.
 * Clear has to come between two showings, or the next first word wouldn't stay.
 */
#include "play/reports/SentLetters.h"

#include <algorithm>

#include "core/tween/Easing.h"
#include "engine/time/Clock.h"
#include "ui/text/LetterArch.h"

REGISTER(SentLetters);

void SentLetters::Describe(Class<SentLetters>&) {}

void SentLetters::FlyOut(const std::string& word, Vec2 card) {
    constexpr LetterArch arch{.radius = {400, 400}, .widestStep = 23, .longest = 130, .lean = 0.5f};
    constexpr float betweenWords = 0.1f, betweenLetters = 0.04f;
    constexpr float widthInCard = 0.3f, distance = 3.25f;  // of the arch's
    // Words start 0.1 s apart and letters 0.04 s: the second letter of the third word leaves 0.24
    // s after the call if all come in the same frame.
    float start = age + betweenWords * static_cast<float>(words);
    const bool stays = words++ == 0;
    for (const Handle<Object>& tile : arch.Spell(Host(), word)) {
        // The arch has already put the tile in its final place, from which both ends of the flight
        // are worked out. A letter at x 200 starts 60 to the right of the card's middle, so the
        // word is still readable there.
        const Vec2 place = tile->Position();
        flights.push_back({.tile = tile,
                           .from = Host().ToLocal(card) + Vec2{place.x * widthInCard, 0},
                           .to = stays ? place : place * distance,
                           .rotation = tile->Rotation(),
                           .start = start,
                           .stays = stays});
        // Moves the tile to its card at once; otherwise it would show in the arch until the next
        // update.
        Place(flights.back());
        start += betweenLetters;
    }
}

void SentLetters::Clear() {
    for (const Flight& flight : flights) {
        if (flight.tile) flight.tile->Destroy();
    }
    flights.clear();
    words = 0;
    age = 0;
}

// Unscaled time keeps the letters flying while the game's time stands still. Finished flights stay
// in the list and are simply placed at their end again.
void SentLetters::OnUpdate() {
    age += Clock::UnscaledDelta();
    for (const Flight& flight : flights) Place(flight);
}

// Those that don't stay vanish in the distance.
void SentLetters::Place(const Flight& flight) const {
    constexpr float seconds = 0.9f, sizeInCard = 0.34f, size = 0.68f;
    // Before its start a letter waits at 0, on its card, and after 0.9 s it rests at 1.
    const float way = std::clamp((age - flight.start) / seconds, 0.0f, 1.0f);
    const Ease rise = flight.stays ? Ease::easeOutBack : Ease::easeInOutSine;
    const float grown = Eased(Ease::easeInOutSine, sizeInCard, size, way);
    flight.tile->SetPosition(
        {Eased(Ease::easeInOutSine, flight.from.x, flight.to.x, way), Eased(rise, flight.from.y, flight.to.y, way)});
    flight.tile->SetRotation(flight.rotation * way);
    // A letter that leaves keeps its full size for three quarters of the way and then shrinks: at
    // 0.9 it has 0.4 of it, at 1 nothing.
    flight.tile->SetScale(flight.stays ? grown : grown * std::min(1.0f, 4 * (1 - way)));
}
