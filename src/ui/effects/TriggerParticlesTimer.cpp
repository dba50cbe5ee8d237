// Fires the particles beside it again and again, each time at another height and with the bang of a firework.
#include "engine/base/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"
#include "ui/sound/SoundManager.h"

namespace {

class TriggerParticlesTimer : public Component {
  public:
    void OnEnable() override { triggerTime = delay; }

    void OnUpdate() override {
        triggerTime -= Clock::Delta();
        if (triggerTime > 0) return;
        triggerTime = interval;
        Host().SetPosition({Host().Position().x, Random::Between(minY, maxY)});
        if (auto* particles = Host().Get<ParticleSystem>()) {
            particles->Clear();
            particles->Play();
            particles->Emit(particles->burst);
        }
        SoundManager::Play(SoundEvent::Firework);
    }

    static void Describe(Class<TriggerParticlesTimer>& c) {
        c.Field("delay", &TriggerParticlesTimer::delay);
        c.Field("interval", &TriggerParticlesTimer::interval);
        c.Field("minY", &TriggerParticlesTimer::minY);
        c.Field("maxY", &TriggerParticlesTimer::maxY);
    }

  private:
    float delay = 0;     // seconds before the first
    float interval = 0;  // seconds between them; without any it fires in every frame
    float minY = -0.6f;
    float maxY = 0;
    float triggerTime = 0;
};
REGISTER(TriggerParticlesTimer);

}  // namespace
