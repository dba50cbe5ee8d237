/*
 * Settle makes the back bars, the creature and the front bars in that order, so that the creature
 * stands inside its cage, and Show later switches bars and silhouette independently of each other.
 */
#include "map/island/IslandCharacter.h"

#include "creatures/Character.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Template.h"

REGISTER(IslandCharacter);

Object& IslandCharacter::MakeBars(const char* image, Vec2 place, float size) {
    Object& made = Object::Create(image, &Host());
    // The lift shrinks with the bars, so the cage keeps fitting: at size 0.8 it is 89.6 units and
    // the scale 1.296.
    made.SetPosition(place + Vec2{0, 112 * size});
    made.SetScale(1.62f * size);
    made.Add<Sprite>().image = image;
    return made;
}

void IslandCharacter::Settle(const IslandPlan& plan, int island) {
    const float size = plan.IsLarge() ? 0.8f : 1;  // there the landmark is what one sees first
    cage.push_back(&MakeBars("cageBack", plan.creature, size));
    if (Object* made = Template::Make("creatures/Creature", &Host())) {
        creature = made->Get<Character>();
        creature->SetCard(island);
        made->SetPosition(plan.creature);
        made->SetScale(0.88f * size);
        made->SetActive(true);
    }
    cage.push_back(&MakeBars("cageFront", plan.creature, size));
}

void IslandCharacter::Show(bool isFreed, bool isSilhouetted) {
    for (const auto& bars : cage) bars->SetActive(!isFreed);
    if (creature) creature->SetSilhouetted(isSilhouetted);
}
