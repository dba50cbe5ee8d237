#include "engine/run/Frame.h"

#include "engine/net/Http.h"
#include "engine/object/World.h"
#include "engine/run/Scenes.h"
#include "engine/time/Clock.h"
#include "engine/time/RoutineRunner.h"

void RunFrame(double seconds) {
    Clock::BeginFrame(seconds);
    RunFrameSteps(FramePhase::Begin);
    World::RunStarts();  // of a scene that has just woken: all of it has started before anybody hears anything
    RunFrameSteps(FramePhase::Input);
    Http::Step();
    World::FixedUpdate(Clock::Delta());
    World::RunStarts();
    World::Update();
    RoutineRunner::Game().Step();
    RunFrameSteps(FramePhase::Animate);
    World::LateUpdate();
    RunFrameSteps(FramePhase::Draw);
    RoutineRunner::Game().EndFrame();
    Scenes::Step();
    World::DeleteDestroyed();
}
