/*
 * Hands the sound that the template chose to SoundManager: with its delay when the object is
 * enabled, without one on a click.
 */
#include "ui/sound/PlaySound.h"

#include "ui/sound/SoundManager.h"

REGISTER(PlaySound);
REGISTER(UIClickSound);

void PlaySound::OnEnable() { SoundManager::Play(soundEvent, delay); }

void PlaySound::Describe(Class<PlaySound>& c) {
    c.Field("soundEvent", &PlaySound::soundEvent);
    c.Field("delay", &PlaySound::delay);
}

void UIClickSound::OnClick() { SoundManager::Play(sound); }

void UIClickSound::Describe(Class<UIClickSound>& c) {
    c.Field("sound", &UIClickSound::sound);
    c.Handler("OnClick", &UIClickSound::OnClick);
}
