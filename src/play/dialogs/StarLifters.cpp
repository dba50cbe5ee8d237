/*
 * Times a falling star and its catcher together. Celebrate starts a LookUp for each friend and,
 * for each earned star, the fall, its sound and a Catch, all reckoned from the same wait. LookUp
 * keeps the eyes on the star's place and dims the pale star there, which Catch hides once the real
 * one has arrived.
 */
#include "play/dialogs/StarLifters.h"

#include <algorithm>

#include "creatures/Character.h"
#include "creatures/CreatureFace.h"
#include "engine/draw/Sprite.h"
#include "play/hud/StarLight.h"
#include "ui/sound/SoundManager.h"

REGISTER(StarLifters);

void StarLifters::Describe(Class<StarLifters>& c) {
    c.Field("friends", &StarLifters::friends);
    c.Field("stars", &StarLifters::stars);
    c.Field("fireworks", &StarLifters::fireworks);
    c.Field("twinkles", &StarLifters::twinkles);
}

void StarLifters::Celebrate(std::size_t earned, float interval) {
    constexpr SoundEvent sounds[] = {SoundEvent::GameOver_Star1, SoundEvent::GameOver_Star2,
                                     SoundEvent::GameOver_Star3};
    // LookUp never ends by itself, so without this a second call would leave the old loops running
    // beside the new ones.
    StopAll();
    twinkles->Stop();
    for (std::size_t i = 0; i < std::min(stars.size(), friends.size()); ++i) {
        const bool isEarned = i < earned;
        friends[i]->IdleWith("");
        stars[i]->SetActive(isEarned);
        Start(LookUp(i));
        if (!isEarned) continue;
        // With an interval of 0.5 the stars start at 0.5, 1 and 1.5 seconds. The sound waits for
        // fallTime as well and so falls on the landing.
        const float wait = interval * static_cast<float>(i + 1);
        stars[i]->Get<StarLight>()->Strike(wait);
        SoundManager::Play(sounds[std::min(i, std::size(sounds) - 1)], wait + StarLight::fallTime);
        Start(Catch(i, wait));
    }
}

Routine StarLifters::Catch(std::size_t index, float wait) {
    constexpr float reach = 0.12f;  // the arms are up before the star is there
    const Handle<Character> creature = friends[index];
    Sprite* pale = stars[index]->Parent()->Get<Sprite>();
    co_await RealSeconds(wait + StarLight::fallTime - reach);
    // The friend may be gone after the wait, hence the handle and this check.
    if (!creature) co_return;
    creature->PlayAnimation(
        "Catch", [creature] { creature->IdleWith("HoldUp"); }, false, reach);
    co_await RealSeconds(reach);
    pale->color.a = 0;
    fireworks[index]->Emit(2);
    twinkles->Play();
}

Routine StarLifters::LookUp(std::size_t index) {
    Object& place = *stars[index]->Parent();
    place.Get<Sprite>()->color.a = 0.55f;
    while (true) {
        friends[index]->Face().LookAt(place.WorldPosition());
        co_await Seconds(1);
    }
}
