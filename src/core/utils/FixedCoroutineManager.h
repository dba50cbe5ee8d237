// Runs callbacks on the fixed steps of game time.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/SingleInstance.h"

struct FixedCoroutine {
    std::function<void(FixedCoroutine&)> run;
    int delayTicks = 0;  // steps that it still waits
};

class FixedCoroutineManager : public SingleInstance<FixedCoroutineManager> {
  public:
    // At each step, once its delay is over, until it is stopped. It may stop itself and start others.
    FixedCoroutine& Run(std::function<void(FixedCoroutine&)> run, int delayTicks = 0);
    void Stop(const FixedCoroutine& routine);

    void RunAfterDelay(std::function<void()> action, float seconds);
    void RunOnNextTick(const std::function<void()>& action);  // within this call

    int Ticks() const { return ticks; }

    void OnFixedUpdate() override;

  private:
    std::vector<std::unique_ptr<FixedCoroutine>> active;
    std::vector<const FixedCoroutine*> stopped;  // taken out at the next step
    int ticks = 0;
};
