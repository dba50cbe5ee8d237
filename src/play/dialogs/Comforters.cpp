/*
 * Plays a small scene from the moment it is enabled until CheerUp ends it. Comfort runs as a
 * routine: the loser shakes its head, after 0.75 s the umbrella opens and the light comes up, and
 * 0.6 s later the mug appears. From then on the two keep looking at each other.
 */
#include "play/dialogs/Comforters.h"

#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "creatures/CreatureFace.h"
#include "engine/draw/Sprite.h"
#include "engine/particles/ParticleSystem.h"

REGISTER(Comforters);

void Comforters::Describe(Class<Comforters>& c) {
    c.Field("loser", &Comforters::loser);
    c.Field("helper", &Comforters::helper);
    c.Field("umbrella", &Comforters::umbrella);
    c.Field("mug", &Comforters::mug);
    c.Field("warmth", &Comforters::warmth);
}

void Comforters::OnEnable() { Start(Comfort()); }

Routine Comforters::Comfort() {
    constexpr float arrival = 0.75f;
    Sprite& light = *warmth->Get<Sprite>();
    light.color.a = 0;
    // Folded to a narrow strip before it is hidden, so that it does not appear at full size when
    // it is switched on again.
    umbrella->SetScale({0.12f, 0.5f});
    for (ParticleSystem* splash : umbrella->GetAllInChildren<ParticleSystem>(Search::All)) splash->Play();
    umbrella->SetActive(false);
    mug->SetActive(false);
    loser->PlayAnimation("Nonono");
    co_await RealSeconds(arrival);
    umbrella->SetActive(true);
    const Handle<Object> canopy = umbrella;
    // Width grows from 0.12 and height from 0.5, both to 1; easeOutBack carries them a little past
    // it before they settle.
    MyTween::ValueTo(
        *this, 0, 1, 0.35f,
        [canopy](float way) {
            canopy->SetScale({Eased(Ease::easeOutBack, 0.12f, 1.0f, way), Eased(Ease::easeOutBack, 0.5f, 1.0f, way)});
        },
        {.useRealTime = true});
    MyTween::ValueTo(*this, 0, 1, 0.9f, [&light](float alpha) { light.color.a = alpha; }, {.useRealTime = true});
    co_await RealSeconds(0.6);
    mug->SetActive(true);
    loser->IdleWith("HoldOut");
    loser->Face().SetMouthMsg("sad");
    // Does not end by itself; CheerUp stops it. The mouth stays sad for the first 1.2 s and smiles
    // from then on, while both gazes are aimed anew at each turn.
    while (true) {
        loser->Face().LookAt(helper->Host().WorldPosition());
        helper->Face().LookAt(loser->Host().WorldPosition());
        co_await Seconds(1.2);
        loser->Face().SetMouthMsg("smile");
    }
}

void Comforters::CheerUp() {
    // Has to come first: a routine still waiting would go on to bring the mug back and make the
    // loser sad again.
    StopAll();
    for (ParticleSystem* splash : umbrella->GetAllInChildren<ParticleSystem>()) splash->Stop();
    mug->SetActive(false);
    loser->IdleWith("");
    loser->Hop();
    helper->Face().SetMouthMsg("open");
}
