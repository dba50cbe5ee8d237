/*
 * Lays lightning, rain and a few clouds over a locked island and clears them away when it opens.
 * Cover builds everything under the host object and fills the list of clouds that Part later
 * moves. SetLocked merely switches the host, while Part animates it and switches it off at the
 * end.
 */
#include "map/island/LockedIslandProp.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "map/island/Coast.h"
#include "map/life/IslandLightning.h"
#include "map/life/Rain.h"
#include "map/life/RumblyCloud.h"
#include "ui/effects/WobbleFX.h"

REGISTER(LockedIslandProp);

void LockedIslandProp::Cover(Vec2 size, Vec2 sight, int islandNumber) {
    // Stays inactive until its fields are filled in, so that the lightning starts with the values
    // of this island.
    Object& lightning = Object::CreateInactive("lightning", &Host());
    lightning.SetPosition({0, size.y * 0.1f});
    Object& bolt = Object::Create("bolt", &lightning);
    bolt.Add<Sprite>().image = "lightningBoltSmall";
    bolt.SetRotation(78);
    IslandLightning& strikes = lightning.Add<IslandLightning>();
    strikes.islandNumber = islandNumber;
    strikes.deltaX = size.x * 0.35f;
    strikes.minIdle = 5;
    strikes.maxIdle = 14;
    lightning.SetActive(true);
    Object::Create("rain", &Host()).Add<Rain>().size = size * 0.8f;

    // Seeded from the island number alone, so the layout belongs to the island and not to the
    // moment.
    Chance chance(islandNumber + 400);
    const std::size_t count = size.x > 1100 ? 3 : 2;
    // The number of attempts is limited because a small island may have no room left. It then ends
    // up with fewer clouds than wanted.
    for (int attempt = 0; attempt < 60 && clouds.size() < count; ++attempt) {
        const Vec2 place = size * Vec2{chance.Between(-0.38f, 0.38f), chance.Between(-0.32f, 0.34f)};
        // Beside a cloud at the origin, (300, 100) is about 316 away and refused, while (300, 200)
        // is about 361 away and accepted.
        const auto isFar = [place](Vec2 other) { return (place - other).Length() > 340; };
        const auto isFarFrom = [&isFar](const Handle<Object>& cloud) { return isFar(cloud->Position()); };
        if (isFar(sight) && std::ranges::all_of(clouds, isFarFrom)) AddCloud(place, chance.Between(1.1f, 1.5f));
    }
}

void LockedIslandProp::AddCloud(Vec2 place, float scale) {
    Object& cloud = Object::Create("cloud", &Host());
    cloud.SetPosition(place);
    // Clouds on the left half are mirrored.
    cloud.SetScale({place.x < 0 ? -scale : scale, scale});
    // The first cloud is the small one, which works because a cloud joins the list at the end of
    // this method.
    cloud.Add<Sprite>().image = clouds.empty() ? "cloudSmall" : "cloudLarge";
    cloud.Get<Sprite>()->color = Color::FromHex(0xdfe6f6);
    cloud.Add<RumblyCloud>();
    WobbleFX& wobble = cloud.Add<WobbleFX>();
    wobble.NOISE_SPEED = 0.25f;
    wobble.MAX_DISPLACEMENT = 50;
    clouds.push_back(&cloud);
}

void LockedIslandProp::SetLocked(bool isLocked) { Host().SetActive(isLocked); }

void LockedIslandProp::Part() {
    constexpr float seconds = 1.8f;
    for (const auto& cloud : clouds) {
        // The start of the drift is read after this, so the cloud leaves from where it stands.
        cloud->Get<WobbleFX>()->SetEnabled(false);
        const float side = cloud->Position().x < 0 ? -1 : 1;
        const float from = cloud->Position().x;
        // The square makes it start slowly: at a share of 0.5 it has moved 155, at the end 620, to
        // the side it already lies on. The handle is captured by value because the tween outlives
        // the loop.
        MyTween::ValueTo(*cloud->Get<Sprite>(), 0, 1, seconds, [cloud, from, side](float share) {
            cloud->SetPosition({from + side * 620 * share * share, cloud->Position().y});
        });
    }
    // The host must carry a Panel, which Cover does not add. It is switched off only after the
    // fade, as the clouds are its children.
    MyTween::ValueTo(*this, 1, 0, seconds, [this](float alpha) { Host().Get<Panel>()->alpha = alpha; },
                     {.ease = Ease::easeInQuad, .OnComplete = [this] { Host().SetActive(false); }});
}
