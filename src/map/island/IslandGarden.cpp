/*
 * Chooses where the landmark and the plants of an island stand and makes a sprite for each. Grow
 * copies the plan, has a small island filled by random tries and a large one by groves, sorts the
 * result by height and puts it down. Both ways ask the ground and the path, which must therefore
 * be shaped and led before. The sprites stay in greenery, so that SetMist can tint them later.
 */
#include "map/island/IslandGarden.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Sprite.h"
#include "engine/object/Template.h"
#include "map/island/IslandGround.h"
#include "map/island/MapPath.h"

REGISTER(IslandGarden);

namespace {

constexpr float room = 52000;  // for each thing on a small island, in square units

// Things rise above the place where they stand.
Vec2 MiddleOf(Vec2 place, float radius) { return place + Vec2{0, radius * 0.7f}; }

}  // namespace

// The landmark finds its place first, the others fill what is left.
std::vector<IslandGarden::Thing> IslandGarden::FindPlaces(const IslandGround& ground, const MapPath& path) const {
    const IslandStyle& style = StyleOf(plan.look);
    std::vector<Thing> found;
    // Distances are taken from the raised middle rather than the foot: a radius of 80 lifts it by
    // 56 units. Only the test for grass uses the foot, with less than half the radius.
    const auto isFree = [&](Vec2 place, float radius) {
        const Vec2 middle = MiddleOf(place, radius);
        const auto isClear = [&](Vec2 other, float distance) { return (middle - other).Length() > distance; };
        const auto isClearOf = [&](const Thing& thing) {
            return isClear(MiddleOf(thing.place, thing.radius), radius + thing.radius);
        };
        return ground.IsInland(place, radius * 0.4f) && path.DistanceTo(middle) > radius + 14 &&
               std::ranges::all_of(plan.nodes, [&](Vec2 node) { return isClear(node, radius + 64); }) &&
               std::ranges::all_of(found, isClearOf) && isClear(plan.creature + Vec2{0, 90}, radius + 100);
    };

    Chance chance(plan.coast + 70);
    // The quotient is cut down: 600 by 400 units give 240000 / 52000, so 4 things. The 500 tries
    // end the search where the rest finds no room.
    const auto most = static_cast<std::size_t>(plan.size.x * plan.size.y / room);
    for (int attempt = 0; attempt < 500 && found.size() < most; ++attempt) {
        const Vec2 place = plan.size * Vec2{chance.Between(-0.45f, 0.45f), chance.Between(-0.42f, 0.45f)};
        if (found.empty()) {
            if (isFree(place, 80)) found.push_back({place, plan.landmark, 1.35f, 80});
        } else if (isFree(place, 42)) {
            const Image& plant = style.plants[static_cast<std::size_t>(chance.Below(3))];
            // A plant is tested with 42 but kept with 32, so the test asks for 74 units to another
            // plant and 122 to the landmark.
            found.push_back({place, plant, chance.Between(0.75f, 1.1f), 32});
        }
    }
    return found;
}

// On a large island one kind stands close together, with some of another kind in front.
std::vector<IslandGarden::Thing> IslandGarden::PlantGroves(const IslandGround& ground, const MapPath& path) const {
    constexpr Vec2 largest{470, 480};
    const Picture* picture = plan.landmark.Get();
    const Vec2 size = picture ? picture->size : largest;
    // The tightest limit wins: a picture of 200 by 300 gets min(2.7, 2.35, 1.6) = 1.6. Without a
    // picture the size is the limit itself and the scale 1.
    const float scale = std::min({2.7f, largest.x / size.x, largest.y / size.y});
    std::vector<Thing> things{{plan.hill + Vec2{0, -22}, plan.landmark, scale, 0}};

    Chance chance(plan.coast + 70);
    const auto& kinds = StyleOf(plan.look).plants;
    for (std::size_t i = 0; i < plan.groves.size(); ++i) {
        const int count = 5 + chance.Below(4);
        for (int k = 0; k < count; ++k) {
            constexpr float turn = 2.4f, distance = 52;  // as seeds lie in a flower
            const float angle = turn * static_cast<float>(k) + static_cast<float>(i);
            // The root keeps the density even while the spiral grows: the first plant lies about
            // 28 units from the middle, the eighth about 140, both before the height is flattened.
            const Vec2 aside = Vec2{std::cos(angle), std::sin(angle) * 0.6f} * (distance * std::sqrt(k + 0.3f));
            const Vec2 place = plan.groves[i] + aside;
            const bool isFree =
                std::ranges::all_of(plan.nodes, [&](Vec2 node) { return (place - node).Length() > 84; });
            if (!isFree || !ground.IsInland(place, 4) || path.DistanceTo(place) < 46) continue;
            const bool isInFront = aside.y < -30;
            things.push_back({place, kinds[(i + isInFront) % kinds.size()], chance.Between(0.8f, 1.35f), 0});
        }
    }
    return things;
}

// Those in front are drawn last.
void IslandGarden::Grow(const IslandPlan& newPlan, const IslandGround& ground, const MapPath& path) {
    plan = newPlan;
    std::vector<Thing> things = plan.IsLarge() ? PlantGroves(ground, path) : FindPlaces(ground, path);
    std::ranges::sort(things, std::ranges::greater{}, [](const Thing& thing) { return thing.place.y; });
    Chance chance(plan.coast);
    for (const Thing& thing : things) Put(thing, chance.Below(2) == 0);
}

void IslandGarden::Put(const Thing& thing, bool isMirrored) {
    Object& made = Object::Create(thing.image.Name(), &Host());
    made.SetPosition(thing.place);
    made.SetScale(Vec2{isMirrored ? -thing.scale : thing.scale, thing.scale});
    Sprite& sprite = made.Add<Sprite>();
    sprite.image = thing.image;
    sprite.pivot = {0.5f, 0.12f};
    greenery.push_back(&sprite);

    const char* visitors = StyleOf(plan.look).visitors;
    if (!visitors || !(thing.image == plan.landmark)) return;
    if (Object* guests = Template::Make(visitors, &Host())) {
        // The template's own position serves as an offset from the foot of the landmark.
        guests->SetPosition(thing.place + guests->Position());
        guests->SetActive(true);
    }
}

void IslandGarden::SetMist(float mist) {
    for (const auto& plant : greenery) {
        plant->effect.grey = 0.5f * mist;
        plant->color = Lerp(Color{}, Color::FromHex(0xb9c8fa), mist);
    }
}
