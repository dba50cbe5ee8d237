#include "ui/sound/PlaySound.h"

#include "ui/sound/SoundManager.h"

static const Registered<PlaySound> playSound("PlaySound");
static const Registered<ReproduceSound> reproduceSound("ReproduceSound");
static const Registered<UIClickSound> uiClickSound("UIClickSound");
static const Registered<PlayUISound> playUISound("PlayUISound");

void PlaySound::OnEnable() { SoundManager::Play(soundEvent, delay); }

void PlaySound::Describe(Class<PlaySound>& c) {
    c.Field("soundEvent", &PlaySound::soundEvent);
    c.Field("delay", &PlaySound::delay);
}

void ReproduceSound::OnEnable() { SoundManager::Play(event_sound); }

void ReproduceSound::Describe(Class<ReproduceSound>& c) { c.Field("event_sound", &ReproduceSound::event_sound); }

void UIClickSound::OnClick() { SoundManager::Play(sound); }

void UIClickSound::Describe(Class<UIClickSound>& c) {
    c.Field("sound", &UIClickSound::sound);
    c.Handler("OnClick", &UIClickSound::OnClick);
}

void PlayUISound::OnClick() { SoundManager::Play(soundEvent); }

void PlayUISound::Describe(Class<PlayUISound>& c) {
    c.Field("soundEvent", &PlayUISound::soundEvent);
    c.Handler("OnClick", &PlayUISound::OnClick);
}
