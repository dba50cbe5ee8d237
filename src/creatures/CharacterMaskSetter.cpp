/*
 * Gives a creature's shared parts the body, colours, head wear and letter of one mask and tribe.
 * SetMask stores the pair and calls Dress, which asks CreatureLook for the look and hands it to
 * the parts and to the CreatureFace on the model. Enabling and a change of language lead to Dress
 * as well, and so does a new silhouette once a tribe is known. Dress reads the stored mask, tribe,
 * borrowed letter and silhouette, so these must be set before it runs.
 */
#include "creatures/CharacterMaskSetter.h"

#include "core/messages/NotificationCenter.h"
#include "core/utils/ShuffleBag.h"
#include "creatures/CreatureFace.h"
#include "creatures/CreatureLook.h"
#include "creatures/CreatureStage.h"
#include "engine/animation/Animation.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

REGISTER(CharacterMaskSetter);

namespace {

constexpr Color white;
const Color shade = Color::FromHex(0x3b2c6e);

// Of the first friend, above the ground.
constexpr float heightOfHips = 20;  // where the torso begins
constexpr float heightOfShoulders = 113;
constexpr std::pair<const char*, float> aboveTheHead[] = {{"overhead", 272}, {"santaHat", 192}};

constexpr float sizeOfLetter = 44;

// The bag is static, so all creatures that choose at random draw from the same one.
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

Object& CharacterMaskSetter::Torso() { return *Model().FindChild("hop/stand/torso"); }

CreatureFace& CharacterMaskSetter::Face() { return *Model().Get<CreatureFace>(); }

void CharacterMaskSetter::OnEnable() {
    Face().isBlinkingEnabled = isBlinkingEnabled;
    // A random mask overwrites maskIndex and also takes the tribe of the current map, whatever
    // tribe was set before.
    isRandomMask ? ChangeMask() : SetMask(maskIndex, tribeNumber);
    // The letter on its belly belongs to the language.
    const Listener dress(this, &CharacterMaskSetter::Dress);
    // This runs at each enabling, so without the check Dress could be registered a second time.
    if (!NotificationCenter::IsAlreadyRegistered(dress, NotificationType::ChangedLanguage)) {
        NotificationCenter::AddListener(dress, NotificationType::ChangedLanguage);
    }
    Torso().FindChild("santaHat")->SetActive(false);
}

void CharacterMaskSetter::SetMask(int index, int tribe) {
    if (tribe == -1) tribe = CreatureStage::currentTribe();
    // A borrowed letter lasts while the mask stays the same; another mask brings its own letter
    // back.
    if (index != maskIndex) borrowedLetter.clear();
    maskIndex = index;
    tribeNumber = tribe;
    Dress();
}

void CharacterMaskSetter::SetMaskAndDisableRandomMaskChoosing(int index, int tribe) {
    isRandomMask = false;
    SetMask(index, tribe);
}

void CharacterMaskSetter::SetLetter(std::string_view letter) {
    // maskIndex is set first so that SetMask sees no change and keeps the borrowed letter. For a
    // letter that nobody wears the mask becomes 27, and the belly shows that letter instead of the
    // question mark.
    maskIndex = CreatureLook::MaskOf(letter);
    borrowedLetter = letter;
    SetMaskAndDisableRandomMaskChoosing(maskIndex);
}

void CharacterMaskSetter::ChangeMask() { SetMask(NextMask()); }

void CharacterMaskSetter::SetSilhouetted(bool silhouetted) {
    isSilhouetted = silhouetted;
    // Until the first mask is set the tribe is -1 and there is nothing to dress; the flag then
    // waits for the next Dress.
    if (tribeNumber != -1) Dress();
}

void CharacterMaskSetter::SetFemaleBody(bool isFemale) {
    for (const char* part : {"body", "marking"}) {
        Torso().FindChild(part)->SetScale(isFemale ? Vec2{0.93f, 1.02f} : Vec2{1.04f, 0.98f});
    }
}

void CharacterMaskSetter::Dress() {
    if (tribeNumber < 1 || tribeNumber > 4) Log::Error("Not handing tribe ", tribeNumber);
    // CreatureLook::Of indexes its tables by tribe, so a number outside 1 to 4 gets the look of
    // tribe 3, while tribeNumber keeps its value.
    const CreatureLook look = CreatureLook::Of(maskIndex, tribeNumber < 1 || tribeNumber > 4 ? 3 : tribeNumber);
    PutTogether(look.body);
    PaintFur(look);
    PutOnHead(look);
    Face().Wear(look);
    Torso().FindChild("gaze")->SetActive(!isSilhouetted);
    Torso().FindChild("front")->SetActive(!isSilhouetted);
    Torso().FindChild("front/letter")->Get<Label>()->SetText(borrowedLetter.empty() ? look.letter : borrowedLetter);
    // Each Dress sets the build anew, so a direct call of SetFemaleBody lasts until the next one.
    SetFemaleBody(look.isFemale);
}

// Another body is wider or higher: what it carries moves along.
void CharacterMaskSetter::PutTogether(const CreatureBody& body) {
    const Object& torso = Torso();
    torso.FindChild("body")->Get<Sprite>()->image = body.image;
    Object& front = *torso.FindChild("front");
    // Places are relative to the torso, which begins at the hips: a belly at 62 goes to 42. x is
    // kept because CreatureFace::Turn slides the front sideways.
    front.SetPosition({front.Position().x, body.belly - heightOfHips});
    front.FindChild("belly")->SetScale(body.bellySize);
    front.FindChild("letter")->Get<Label>()->size = sizeOfLetter * body.bellySize;
    for (const auto& [arm, side] : {std::pair{"armLeft", -1}, {"armRight", 1}}) {
        // On the round body, with shoulders 62 and lift -24, the left shoulder is at (-62, 105)
        // above the ground and at (-62, 85) within the torso.
        const Vec2 shoulder{body.shoulders * static_cast<float>(side), heightOfShoulders + body.lift / 3};
        Model().Get<Animation>()->RestAt(*torso.FindChild(arm), shoulder - Vec2{0, heightOfHips});
    }
    for (const auto& [place, height] : aboveTheHead) {
        torso.FindChild(place)->SetPosition({0, height - heightOfHips + body.lift});
    }
}

void CharacterMaskSetter::PaintFur(const CreatureLook& look) {
    const Object& stand = *Model().FindChild("hop/stand");
    for (const char* part : {"torso/body", "torso/armLeft", "torso/armRight", "rear/tail", "footLeft", "footRight"}) {
        Paint(*stand.FindChild(part), isSilhouetted ? shade : look.tone);
    }
    stand.FindChild("rear")->SetActive(look.hasTail);
    Object& marking = *stand.FindChild("torso/marking");
    marking.SetActive(look.marking && !isSilhouetted);
    if (look.marking) marking.Get<Sprite>()->image = look.marking;
    Paint(marking, look.markingColor);
}

void CharacterMaskSetter::PutOnHead(const CreatureLook& look) {
    const HeadWear& head = look.head;
    for (const char* place : {"behind", "crown"}) {
        Object& picture = *Torso().FindChild(place)->FindChild("picture");
        // Both places get the same picture, and isBehind decides which of them is seen. The
        // string_view makes this compare the text rather than two pointers.
        picture.SetActive(head.isBehind == (place == std::string_view("behind")));
        picture.SetPosition({0, head.height + look.body.lift - heightOfHips});
        picture.SetScale(look.body.headSize);
        picture.Get<Sprite>()->image = head.image;
        picture.Get<Sprite>()->effect.silhouette = isSilhouetted ? 1 : 0;
        Paint(picture, isSilhouetted ? shade : head.isTinted ? look.tone : white);
    }
}
