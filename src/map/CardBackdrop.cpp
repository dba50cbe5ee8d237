/*
 * Recolours the small island picture of a card: Show asks the scenery for the island's colours and
 * landmark and hands them to six sprites. The scenery must have looks and a layout with islands,
 * as both lookups fall back on their entries.
 */
#include "map/CardBackdrop.h"

#include "map/LevelScenery.h"

REGISTER(CardBackdrop);

static const Color haze = Color::FromHex(0xaaa4e2);

void CardBackdrop::Describe(Class<CardBackdrop>& c) {
    c.Field("sky", &CardBackdrop::sky);
    c.Field("cloud", &CardBackdrop::cloud);
    c.Field("sea", &CardBackdrop::sea);
    c.Field("shore", &CardBackdrop::shore);
    c.Field("landmark", &CardBackdrop::landmark);
    c.Field("plant", &CardBackdrop::plant);
}

void CardBackdrop::Show(const LevelScenery& scenery, int island, bool isHazy) {
    const SceneryColors& colors = scenery.ColorsOf(island);
    // Seven tenths of the way to the haze; the landmark and the plant take the haze itself.
    const auto seen = [isHazy](Color color) { return isHazy ? Lerp(color, haze, 0.7f) : color; };
    sky->SetGradient(seen(colors.sky[1]), seen(colors.sky[2]));
    cloud->color = seen(colors.clouds);
    sea->SetGradient(seen(colors.sea[0]), seen(colors.sea[2]));
    shore->SetGradient(seen(colors.turf[0]), seen(colors.turf[1]));
    landmark->image = scenery.LandmarkOf(island);
    landmark->color = isHazy ? haze : Color{};
    plant->image = colors.plant.IsPlain() ? Image("palm") : colors.plant;
    plant->color = landmark->color;
}
