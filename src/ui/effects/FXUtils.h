// Short effects for the whole game. They know no rule of it: callers say where, in the world, and in which colour.
// What an effect looks like is written in the template "parts/Effects".
#pragma once

#include <string_view>

#include "core/SingleInstance.h"
#include "engine/base/Geometry.h"

class FXUtils : public SingleInstance<FXUtils> {
  public:
    void CreateLightning(Vec2 source, Vec2 destination);
    void CreateLightningFromGod(Vec2 destination);
    void CreateLightningFromWinStreak(Vec2 destination);
    void CreateSparksFromOutOfScreen(Vec2 destination);

    void CreateFlareAt(Vec2 place, Color color = {});
    void CreateFlareAt(Vec2 place, Color color, float delay);  // seconds

    void CreateBombExplosion(Vec2 source, Color color);
    void CreateBigBombExplosion(Vec2 source, Color color);
    void CreateStripeEffect(Vec2 source, Color color, bool isHorizontal);

    void CreateLetterExplosion(Vec2 place);
    void CreateLetterTileBreakEffect(Vec2 place);
    void CreateLetterTileCrewEventEffect(Vec2 place, Color color);
    void CreateBlockerDustEffect(Vec2 place);
    void CreateChainExplosion(Vec2 place);
    void CreateFrostEffect(Vec2 place);
    void CreateCageBreakEffect(Vec2 place);
    void CreateArrivalEffect(Vec2 place);  // of something that flew there

    // They burst out at the source and are drawn to the destination.
    void SpawnParticles(Vec2 source, Vec2 destination, Color color);
    void FireFireworks(float time, float shortestInterval, float longestInterval);  // seconds
    void CreateBat(Vec2 place);
    void ShowGodRays(bool isOn);

    static void Describe(Class<FXUtils>& c);

  private:
    void Emit(std::string_view system, Vec2 place, int count, Color color = {}, float angle = 0);
    void EmitSweep(std::string_view system, Vec2 source, Color color, bool isHorizontal);
    void Explode(Vec2 source, Color color, float shake);
    Routine FlareLater(Vec2 place, Color color, float delay);
    Routine Fireworks(float time, float shortestInterval, float longestInterval);
    Vec2 PlaceOf(std::string_view child) const;
    float LightOfNextStripe();

    double timeOfLastStripe = -1;
    int stripesInARow = 0;
};
