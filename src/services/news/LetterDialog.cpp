#include "services/news/LetterDialog.h"

#include <algorithm>
#include <array>
#include <utility>

#include "core/tween/Easing.h"
#include "engine/object/Template.h"
#include "engine/time/Clock.h"
#include "play/chests/ChestPrize.h"
#include "play/hud/InfoBar.h"
#include "play/powerups/ThingHome.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(LetterDialog);

namespace {

struct Envelope {
    unsigned above, below;
    unsigned flap, inside;
};
constexpr std::array<Envelope, 3> envelopes{{{0xb497ff, 0x7f58e6, 0x5c39bd, 0x4a2a9c},
                                             {0x8fd0ff, 0x4593ee, 0x2c78cf, 0x1f5ba8},
                                             {0xffc0e2, 0xee74bb, 0xc9529f, 0xa83c83}}};

}  // namespace

void LetterDialog::Describe(Class<LetterDialog>& c) {
    c.Include<UIModalDialog>();
    c.Field("light", &LetterDialog::light);
    c.Field("gifts", &LetterDialog::gifts);
    c.Field("opened", &LetterDialog::opened);
    c.Field("page", &LetterDialog::page);
    c.Field("behind", &LetterDialog::behind);
    c.Field("pocket", &LetterDialog::pocket);
    c.Field("flap", &LetterDialog::flap);
    c.Field("inside", &LetterDialog::inside);
    c.Field("buttonText", &LetterDialog::buttonText);
    c.Handler("OnTake", &LetterDialog::OnTake);
}

void LetterDialog::Set(const ModalDialogInfo& newInfo) {
    info = newInfo;
    const MakersLetter& letter = *info->letter;
    titleText->SetText(info->titleKey);
    descriptionText->SetText(StringExtension::ArabicFix(letter.text));
    constexpr float aroundText = 460;
    const float height = aroundText + descriptionText->PrintedSize().y;
    paper->SetHeight(height, height / 2);
    light->SetActive(!letter.gifts.empty());
    buttonText->SetText(Localization::Get(letter.gifts.empty() ? "button.ok" : "button.claim", true));
    LayOut(letter.gifts);
    Paint();
}

// Each letter keeps its colour when it comes to the front.
void LetterDialog::Paint() {
    const auto paint = [](Sprite& envelope, const Envelope& colors) {
        envelope.SetGradient(Color::FromHex(colors.above), Color::FromHex(colors.below));
    };
    const Envelope& own = envelopes[number % envelopes.size()];
    paint(*pocket, own);
    flap->color = Color::FromHex(own.flap);
    inside->color = Color::FromHex(own.inside);
    for (std::size_t i = 0; i < behind.size(); ++i) {
        behind[i]->Host().SetActive(static_cast<int>(i) < info->letter->othersWaiting);
        paint(*behind[i], envelopes[(number + i + 1) % envelopes.size()]);
    }
}

// In reading order. A single one is larger, more than two get smaller.
void LetterDialog::LayOut(const std::vector<ChestPrizeData>& prizes) {
    constexpr float width = 808, size = 0.95f;
    for (ChestPrize* earlier : gifts->GetAllInChildren<ChestPrize>(Search::All)) earlier->Host().Destroy();
    const auto count = static_cast<float>(prizes.size());
    const float step = (Localization::ReadsFromTheRight() ? -width : width) / std::max(2.0f, count);
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        Object* made = Template::Make("chests/Prize", gifts.Get());
        if (!made) return;
        made->SetActive(true);
        auto* prize = made->Get<ChestPrize>();
        prize->SetPrize(prizes[i]);
        prize->StandAt({step * (static_cast<float>(i) - (count - 1) / 2), 0},
                       size * (count == 1 ? 1.3f : std::min(1.0f, 2.4f / count)));
    }
}

void LetterDialog::OnTake() {
    if (!info || next) return;  // a second tap
    SendGiftsHome();
    if (ModalDialogsManager* manager = ModalDialogsManager::Find()) next = manager->TakeLetter();
    if (!next) return OnOKClickedButtonMsg();
    Stop(turning);
    turning = Start(Turn());
}

void LetterDialog::SendGiftsHome() {
    for (const ChestPrize* gift : gifts->GetAllInChildren<ChestPrize>()) {
        const auto& [item, count] = gift->Prize();
        if (item == VorlandexInventoryItem::coins) {
            InfoBar::LetCome(count, gift->Host().WorldPosition());
        } else {
            ThingHome::Send(gift->Picture(), item);
        }
    }
}

// The letter falls, the next one straightens up, and its page comes out.
Routine LetterDialog::Turn() {
    constexpr float fall = 0.25f, rise = 0.4f, belowScreen = -2000, inEnvelope = -330;
    StandStill();
    for (float passed = 0; passed < fall; passed += Clock::UnscaledDelta()) {
        const float share = passed / fall;
        opened->SetPosition({0, belowScreen * share * share});
        co_await NextFrame();
    }
    OpenNext();
    SoundManager::Play(SoundEvent::PanelIn);
    const Object& envelope = behind.front()->Host();
    for (float passed = 0; passed < rise; passed += Clock::UnscaledDelta()) {
        const float t = Eased(Ease::easeOutBack, 0.0f, 1.0f, passed / rise);
        opened->SetPosition(envelope.Position() * (1 - t));
        opened->SetRotation(envelope.Rotation() * (1 - t));
        page->SetPosition({0, inEnvelope * (1 - t)});
        co_await NextFrame();
    }
    StandStill();
}

void LetterDialog::OpenNext() {
    ++number;
    Set(*std::exchange(next, {}));
}

void LetterDialog::StandStill() {
    opened->SetPosition({});
    opened->SetRotation(0);
    page->SetPosition({});
}

// Another screen may have lain on top while the letters turned.
void LetterDialog::OnEnable() {
    UIModalDialog::OnEnable();
    if (next) OpenNext();
    StandStill();
}
