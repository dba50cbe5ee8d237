// The walk clip's steps can be heard.
#include "engine/object/ClassInfo.h"
#include "ui/sound/SoundManager.h"

namespace {

class CharacterSoundAnimationTriggers : public Component {
  public:
    void PlayFootstepSoundMsg() { SoundManager::PlayWithRandomPitch(SoundEvent::Animation_Footstep, 0.35f); }
    static void Describe(Class<CharacterSoundAnimationTriggers>& c) {
        // Clips reach the method by this string; after a change here, a clip that still calls the
        // old name would no longer find its handler.
        c.Handler("PlayFootstepSoundMsg", &CharacterSoundAnimationTriggers::PlayFootstepSoundMsg);
    }
};
REGISTER(CharacterSoundAnimationTriggers);

}  // namespace
