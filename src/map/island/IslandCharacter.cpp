#include "map/island/IslandCharacter.h"

#include "creatures/Character.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Template.h"

static const Registered<IslandCharacter> registered("IslandCharacter");

Object& IslandCharacter::MakeBars(const char* image, Vec2 place) {
    Object& made = Object::Create(image, &Host());
    made.SetPosition(place + Vec2{0, 112});
    made.SetScale(1.62f);
    made.Add<Sprite>().image = image;
    return made;
}

void IslandCharacter::Settle(const IslandPlan& plan, int island) {
    cage.push_back(&MakeBars("cageBack", plan.creature));
    if (Object* made = Template::Make("creatures/Creature", &Host())) {
        creature = made->Get<Character>();
        creature->SetCard(island);
        made->SetPosition(plan.creature);
        made->SetScale(0.88f);
        made->SetActive(true);
    }
    cage.push_back(&MakeBars("cageFront", plan.creature));
}

void IslandCharacter::Show(bool isFreed, bool isSilhouetted) {
    for (const auto& bars : cage) bars->SetActive(!isFreed);
    if (creature) creature->SetSilhouetted(isSilhouetted);
}
