#include "creatures/CharacterMaskSetter.h"

#include "core/messages/NotificationCenter.h"
#include "core/utils/ShuffleBag.h"
#include "creatures/CreatureFace.h"
#include "creatures/CreatureLook.h"
#include "creatures/CreatureStage.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

static const Registered<CharacterMaskSetter> registered("CharacterMaskSetter");

namespace {

constexpr Color white;
const Color shade = Color::FromHex(0x3b2c6e);

int NextMask() {
    static ShuffleBag<int> bag = [] {
        ShuffleBag<int> all;
        for (int mask = 0; mask < TUTORIAL_MASK_INDEX; ++mask) all.Add(mask);  // only letters
        return all;
    }();
    return bag.Next();
}

void Paint(const Object& object, Color color) { object.Get<Sprite>()->color = color; }

}  // namespace

void CharacterMaskSetter::Describe(Class<CharacterMaskSetter>& c) {
    c.Field("isBlinkingEnabled", &CharacterMaskSetter::isBlinkingEnabled);
    c.Field("isRandomMask", &CharacterMaskSetter::isRandomMask);
    c.Field("maskIndex", &CharacterMaskSetter::maskIndex);
    c.Field("tribe", &CharacterMaskSetter::tribeNumber);
}

Object& CharacterMaskSetter::Model() {
    if (!model) model = Host().FindChild("model");
    return *model;
}

CreatureFace& CharacterMaskSetter::Face() { return *Model().Get<CreatureFace>(); }

void CharacterMaskSetter::OnEnable() {
    Face().isBlinkingEnabled = isBlinkingEnabled;
    isRandomMask ? ChangeMask() : SetMask(maskIndex, tribeNumber);
    // The letter on its belly belongs to the language.
    const Listener dress(this, &CharacterMaskSetter::Dress);
    if (!NotificationCenter::IsAlreadyRegistered(dress, NotificationType::ChangedLanguage)) {
        NotificationCenter::AddListener(dress, NotificationType::ChangedLanguage);
    }
    Model().FindChild("hop/stand/torso/santaHat")->SetActive(false);
}

void CharacterMaskSetter::SetMask(int index, int tribe) {
    if (tribe == -1) tribe = CreatureStage::currentTribe();
    maskIndex = index;
    tribeNumber = tribe;
    Dress();
}

void CharacterMaskSetter::SetMaskAndDisableRandomMaskChoosing(int index, int tribe) {
    isRandomMask = false;
    SetMask(index, tribe);
}

void CharacterMaskSetter::ChangeMask() { SetMask(NextMask()); }

void CharacterMaskSetter::SetSilhouetted(bool silhouetted) {
    isSilhouetted = silhouetted;
    if (tribeNumber != -1) Dress();
}

void CharacterMaskSetter::SetFemaleBody(bool isFemale) {
    Model().FindChild("hop/stand/torso/body")->SetScale(isFemale ? Vec2{0.93f, 1.02f} : Vec2{1.04f, 0.98f});
}

void CharacterMaskSetter::Dress() {
    if (tribeNumber < 1 || tribeNumber > 4) Log::Error("Not handing tribe ", tribeNumber);
    const CreatureLook look = CreatureLook::Of(maskIndex, tribeNumber < 1 || tribeNumber > 4 ? 3 : tribeNumber);
    const Color tone = isSilhouetted ? shade : look.tone;
    const Object& stand = *Model().FindChild("hop/stand");
    const Object& torso = *stand.FindChild("torso");

    for (const char* part : {"torso/body", "torso/armLeft", "torso/armRight", "rear/tail", "footLeft", "footRight"}) {
        Paint(*stand.FindChild(part), tone);
    }
    for (const char* place : {"behind", "crown"}) {
        Object& picture = *torso.FindChild(place)->FindChild("picture");
        picture.SetActive(look.head.isBehind == (place == std::string_view("behind")));
        picture.SetPosition({0, look.head.height - torso.Position().y});
        picture.Get<Sprite>()->image = look.head.image;
        picture.Get<Sprite>()->effect.silhouette = isSilhouetted ? 1 : 0;
        Paint(picture, isSilhouetted ? shade : look.head.isTinted ? look.tone : white);
    }
    stand.FindChild("rear")->SetActive(look.hasTail);
    Face().lids = Lerp(look.tone, white, 0.35f);
    Object& marking = *torso.FindChild("marking");
    marking.SetActive(look.marking && !isSilhouetted);
    if (look.marking) marking.Get<Sprite>()->image = look.marking;
    Paint(marking, look.markingColor);

    torso.FindChild("gaze")->SetActive(!isSilhouetted);
    torso.FindChild("front")->SetActive(!isSilhouetted);
    torso.FindChild("front/letter")->Get<Label>()->SetText(look.letter);
    SetFemaleBody(look.isFemale);
}
