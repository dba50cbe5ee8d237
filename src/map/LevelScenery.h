// The world behind a running level: sky, sea and shore in the colours of its island, and what grows there.
#pragma once

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/particles/ParticleSystem.h"
#include "map/LevelIslet.h"
#include "map/MapLayout.h"

class Notification;

struct SceneryColors {
    IslandLook look = IslandLook::Meadow;
    std::vector<Color> sky;  // from above: top, middle, horizon
    std::vector<Color> sea;  // from the far end to the near one
    std::vector<Color> sand;
    std::vector<Color> turf;
    Color clouds;
    Color hills;
    Image plant;  // none: palms
    Image drift;  // in the air; none: it is clear
    Color driftColor;
    bool isLit = false;  // its plants are lanterns
};

template <class Visitor>
void DescribeRecord(Visitor& visit, SceneryColors& colors) {
    visit("look", colors.look);
    visit("sky", colors.sky);
    visit("sea", colors.sea);
    visit("sand", colors.sand);
    visit("turf", colors.turf);
    visit("clouds", colors.clouds);
    visit("hills", colors.hills);
    visit("plant", colors.plant);
    visit("drift", colors.drift);
    visit("driftColor", colors.driftColor);
    visit("isLit", colors.isLit);
}

// What rises from some landmarks when the goals are reached: smoke, notes, light.
struct LandmarkDeed {
    Image rising;
    Color color;
    std::vector<Image> landmarks;
};

template <class Visitor>
void DescribeRecord(Visitor& visit, LandmarkDeed& deed) {
    visit("rising", deed.rising);
    visit("color", deed.color);
    visit("landmarks", deed.landmarks);
}

class LevelScenery : public Component {
  public:
    std::vector<SceneryColors> looks;
    Handle<MapLayout> layout;
    Handle<Panel> covered;  // another background, not drawn meanwhile
    Handle<Sprite> highSky;
    Handle<Sprite> lowSky;
    std::vector<Handle<Sprite>> clouds;
    std::vector<Handle<Sprite>> hills;
    std::vector<Handle<Sprite>> waves;  // the farthest first
    Handle<Sprite> swimmer;             // comes by now and then
    Handle<Sprite> deep;                // on tall screens there is more sea
    Handle<LevelIslet> islet;
    std::vector<Handle<Sprite>> sand;  // the last ones lie beside a phone's picture
    std::vector<Handle<Sprite>> turf;
    Handle<Object> palms;
    std::vector<Handle<Sprite>> plants;
    std::vector<Handle<Object>> lights;
    Handle<Sprite> landmark;  // on the shore, where the islet has no room
    std::vector<Handle<Object>> besideLandmark;
    std::vector<Handle<Object>> atLeft;  // what grows at the other end of the shore
    std::vector<Handle<Sprite>> gleams;  // over the landmark, here and there
    Handle<ParticleSystem> drift;
    std::vector<LandmarkDeed> deeds;
    Handle<ParticleSystem> deed;

    void Show(int levelIndex);

    const SceneryColors& ColorsOf(int island) const;
    Image LandmarkOf(int island) const { return PlanOf(island).landmark; }

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { OnGameStart(); }  // now the board is there
    void OnDisable() override;
    static void Describe(Class<LevelScenery>& c);

  private:
    void OnGameStart();
    void OnEncouragePlayer(const Notification& note);
    void Gleam();
    void Celebrate();
    const IslandPlan& PlanOf(int island) const;
    void Paint(const SceneryColors& colors);
    bool SettleIslet() const;
    void FitLandmark(int island);
    void PlaceLandmark(bool isAfloat);
    void ClearTheView();
};
