#include "map/island/LockedIslandProp.h"

#include "core/tween/MyTween.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "map/island/Coast.h"
#include "map/life/IslandLightning.h"
#include "map/life/Rain.h"
#include "map/life/RumblyCloud.h"
#include "ui/effects/WobbleFX.h"

static const Registered<LockedIslandProp> registered("LockedIslandProp");

void LockedIslandProp::Cover(Vec2 size, int islandNumber) {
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

    Chance chance(islandNumber + 400);
    const int count = size.x > 1100 ? 8 : 4;
    for (int i = 0; i < count; ++i) {
        const float row = (static_cast<float>(i) + 0.5f) / static_cast<float>(count) - 0.5f;
        const float side = i % 2 == 0 ? -1 : 1;
        Object& cloud = Object::Create("cloud", &Host());
        cloud.SetPosition({side * size.x * chance.Between(0.16f, 0.4f), row * size.y * -0.9f});
        cloud.SetScale(Vec2{side, 1} * chance.Between(0.95f, 1.4f));
        cloud.Add<Sprite>().image = i % 3 == 0 ? "cloudSmall" : "cloudLarge";
        cloud.Get<Sprite>()->color = Color::FromHex(0xdfe6f6);
        cloud.Add<RumblyCloud>();
        WobbleFX& wobble = cloud.Add<WobbleFX>();
        wobble.NOISE_SPEED = 0.25f;
        wobble.MAX_DISPLACEMENT = 50;
        clouds.push_back(&cloud);
    }
}

void LockedIslandProp::SetLocked(bool isLocked) { Host().SetActive(isLocked); }

void LockedIslandProp::Part() {
    constexpr float seconds = 1.8f;
    for (const auto& cloud : clouds) {
        cloud->Get<WobbleFX>()->SetEnabled(false);
        const float side = cloud->Position().x < 0 ? -1 : 1;
        const float from = cloud->Position().x;
        MyTween::ValueTo(*cloud->Get<Sprite>(), 0, 1, seconds, [cloud, from, side](float share) {
            cloud->SetPosition({from + side * 620 * share * share, cloud->Position().y});
        });
    }
    MyTween::ValueTo(*this, 1, 0, seconds, [this](float alpha) { Host().Get<Panel>()->alpha = alpha; },
                     {.ease = Ease::easeInQuad, .OnComplete = [this] { Host().SetActive(false); }});
}
