/*
 * Keeps a list of tile copies on their way from a board cell to a counter or another place. The
 * level's callbacks add flights, OnUpdate ages and removes them, and Draw works out each pose from
 * the age alone. Letters of a word take two steps: WordAccepted stores them, and ObjectiveChanged
 * or SendGoldenLetters sends them off later, so it has to come first.
 */
#include "play/hud/ObjectiveFlights.h"

#include "board/TilePuzzleController.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "levels/ObjectiveTraits.h"
#include "play/board/BoardLayout.h"
#include "play/board/BoardView.h"
#include "play/board/LevelView.h"
#include "play/hud/HudUIScreen.h"
#include "ui/effects/FXUtils.h"
#include "ui/effects/Painter.h"

REGISTER(ObjectiveFlights);

namespace {

constexpr float flightSeconds = 1;

const TilePuzzleController& Level() { return *LevelView::Current()->Level(); }

Ease AnyEase() {
    constexpr std::array eases{Ease::easeOutQuad, Ease::easeOutQuint, Ease::easeOutSine, Ease::linear};
    return eases[static_cast<std::size_t>(Random::Below(static_cast<int>(eases.size())))];
}

}  // namespace

void ObjectiveFlights::Describe(Class<ObjectiveFlights>& c) { c.Include<Drawable>(); }

// Creatures walk away on their own.
float ObjectiveFlights::SecondsOfFlight(LevelObjectiveType type) {
    return TraitsOf(type).counted == Counted::FreedCreatures ? 0 : flightSeconds;
}

// The last level may have been left before they arrived.
void ObjectiveFlights::EnteredState(TilePuzzleStateID state) {
    if (state == TilePuzzleStateID::PrefillTiles) flights.clear();
}

void ObjectiveFlights::RemovedColouredTile(const Tile& tile) {
    if (!Level().IsShuffling()) FlyTo(LevelObjectiveType::RemoveColouredTiles, tile);
}

void ObjectiveFlights::ActivatedSpecialTile(const Tile& tile) { FlyTo(ActivationOf(tile.tileMode), tile); }

void ObjectiveFlights::FlyTo(LevelObjectiveType type, const Tile& tile) {
    // Counts the objectives that do not match as well, because it is also the index of the counter
    // in the HUD.
    int index = 0;
    for (const LevelObjective& objective : Level().levelTemplate.objectives) {
        if (objective.type == type && CountsColor(objective, tile.tileColor)) Fly(tile, index);
        ++index;
    }
}

// They are gone from the board when the word is counted.
void ObjectiveFlights::WordAccepted(std::string_view) {
    word.clear();
    for (const Tile* tile : Level().tilesForRemoval) {
        // Stored as copies, since the letters are used after this call.
        if (tile->isLetterPartOfLastWord) word.push_back(*tile);
    }
}

void ObjectiveFlights::ObjectiveChanged(int index) {
    const LevelObjective& objective = Level().levelTemplate.objectives[static_cast<std::size_t>(index)];
    // The other kinds do not take their flights from the stored word.
    if (TraitsOf(objective.type).counted != Counted::Words) return;
    for (const Tile& letter : word) Fly(letter, index);
}

int ObjectiveFlights::SendGoldenLetters(Vec2 place) {
    constexpr float secondsBetween = 0.05f;
    int count = 0;
    for (const Tile& letter : word) {
        if (!letter.isGolden) continue;
        // The age starts below zero, at -0.8 for the first letter and -0.85 for the second. Draw
        // skips such ages, so the first waits 0.8 seconds, flies for one and arrives after
        // secondsOfGoldenFlight.
        flights.push_back({.tile = letter,
                           .from = BoardLayout::PlaceOf(letter.currentHolder->gridCoord),
                           .to = Host().ToLocal(place),
                           .eases = {Ease::easeInOutQuad, Ease::easeOutQuad},
                           .age = flightSeconds - secondsOfGoldenFlight - secondsBetween * static_cast<float>(count)});
        ++count;
    }
    return count;
}

void ObjectiveFlights::Fly(const Tile& tile, int objective) {
    const HudUIScreen* hud = HudUIScreen::Current();
    const Object* counter = hud ? hud->PlaceOfObjective(objective) : nullptr;
    // Without a counter there is no goal, and without a holder no cell to start from.
    if (!counter || !tile.currentHolder) return;
    flights.push_back({.tile = tile,
                       .from = BoardLayout::PlaceOf(tile.currentHolder->gridCoord),
                       .to = Host().ToLocal(counter->WorldPosition()),
                       .eases = {AnyEase(), AnyEase()}});
}

void ObjectiveFlights::OnUpdate() {
    FXUtils* effects = FXUtils::Find();
    for (Flight& flight : flights) {
        flight.age += Clock::Delta();
        // Whatever passes this age is erased right below, so each flight makes its arrival effect
        // no more than once.
        if (effects && flight.age >= flightSeconds) effects->CreateArrivalEffect(Host().ToWorld(flight.to));
    }
    std::erase_if(flights, [](const Flight& flight) { return flight.age >= flightSeconds; });
}

Affine ObjectiveFlights::PoseOf(const Flight& flight, float age) {
    const float share = std::clamp(age / flightSeconds, 0.0f, 1.0f);
    const Vec2 place{Eased(flight.eases[0], flight.from.x, flight.to.x, share),
                     Eased(flight.eases[1], flight.from.y, flight.to.y, share)};
    // Full size for the first half of the way, then shrinking: half size at a share of 0.75,
    // nothing at the goal.
    const float size = std::min(1.0f, 2 - 2 * share);
    return Affine::Make(place, 0, {size, size});
}

void ObjectiveFlights::Draw(Batcher& batcher) {
    TilePainter* tiles = Host().Parent()->Get<BoardView>()->Tiles();
    if (!tiles) return;
    Painter painter(batcher);
    for (const Flight& flight : flights) {
        // Each leaves two fading pictures of itself behind.
        for (const int behind : {2, 1, 0}) {
            // The oldest picture comes first, so the tile itself lies on top. They trail by 0.09
            // and 0.045 seconds, at strengths 0.175 and 0.35, and are left out until the flight is
            // old enough to have been there.
            const float age = flight.age - 0.045f * static_cast<float>(behind);
            if (age >= 0) tiles->DrawCopy(painter, flight.tile, PoseOf(flight, age), behind == 0 ? 1 : 0.35f / behind);
        }
    }
}
