// Runs functions on the fixed steps of game time (World::fixedStep), for what may not depend on how often a frame
// comes.
#pragma once

#include <functional>
#include <list>
#include <vector>

#include "core/SingleInstance.h"

struct FixedCoroutine {
    std::function<void(FixedCoroutine&)> run;  // on each step, until somebody stops it
    int delayTicks = 0;                        // steps that it still waits
};

class FixedCoroutineManager : public SingleInstance<FixedCoroutineManager> {
  public:
    FixedCoroutine& Add(FixedCoroutine routine);
    void Stop(const FixedCoroutine& routine);  // from the next step on

    void RunAfterDelay(std::function<void()> action, double seconds);
    void RunOnNextTick(std::function<void()> action);  // at once; its place is free again with the next step

    int Ticks() const { return ticks; }  // since the start

    void OnFixedUpdate() override;

  private:
    std::list<FixedCoroutine> active;  // in the order added: they stay where they are while others come
    std::vector<const FixedCoroutine*> stopped;
    int ticks = 0;
};
