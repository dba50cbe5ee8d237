/*
 * Shows the current language's logo and sets the elements on its letters, either at once or
 * hopping in one by one. OnEnable has to run OnLocalize first, because HopOn takes the position it
 * finds as the place to land.
 */
#include "ui/text/GameName.h"

#include <algorithm>

#include "core/tween/Easing.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"

REGISTER(GameName);

void GameName::Describe(Class<GameName>& c) {
    c.Field("names", &GameName::names);
    c.Field("elements", &GameName::elements);
    c.Field("isArriving", &GameName::isArriving);
    c.Handler("OnLocalize", &GameName::OnLocalize);
}

void GameName::OnLocalize() {
    const std::string& language = Localization::Language();
    Host().Get<Sprite>()->image = "logo" + language;
    const auto name = std::ranges::find(names, language, &DrawnName::language);
    // Without an entry for the language the picture has changed already, but tilt, scale and
    // elements stay as they were.
    if (name == names.end()) return;
    Host().SetRotation(name->tilt);
    Host().SetScale(name->scale);
    for (std::size_t i = 0; i < elements.size(); ++i) {
        // Elements for which this language has no place are hidden.
        elements[i]->SetActive(i < name->elements.size());
        if (i < name->elements.size()) elements[i]->SetPosition(name->elements[i]);
    }
}

void GameName::OnEnable() {
    OnLocalize();
    if (!isArriving) return;
    float wait = 0.35f;
    for (const Handle<Object>& element : elements) {
        Start(HopOn(element, wait));
        wait += 0.14f;
    }
}

Routine GameName::HopOn(Handle<Object> element, float wait) {
    constexpr float time = 0.35f, height = 90;
    const Vec2 place = element->Position();
    element->SetScale(0.01f);
    co_await RealSeconds(wait);
    // The handle is tested in each round, as the element may be gone after a wait.
    for (float age = 0; element && age < time; age += Clock::UnscaledDelta()) {
        const float way = age / time;
        element->SetScale(Eased(Ease::easeOutBack, 0.01f, 1.0f, way));
        // The hop is a parabola: 0 at both ends and, at half way, 4 * 90 * 0.5 * 0.5 = 90.
        element->SetPosition(place + Vec2{0, 4 * height * way * (1 - way)});
        co_await NextFrame();
    }
    if (!element) co_return;
    // The loop ends without drawing way = 1, so the exact end values are set here.
    element->SetScale(1);
    element->SetPosition(place);
}
