#include "events/wordfest/WordFestEffect.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"
#include "play/hud/ObjectiveText.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(WordFestEffect);

void WordFestEffect::Describe(Class<WordFestEffect>& c) {
    c.Field("wordFestLetters", &WordFestEffect::wordFestLetters);
    c.Field("wordfest_ingame_button", &WordFestEffect::wordfest_ingame_button);
    c.Field("wordFestConfetti", &WordFestEffect::wordFestConfetti);
}

void WordFestEffect::OnCreate() {
    NotificationCenter::AddListener({this, &WordFestEffect::doEffect}, NotificationType::WordFestEffect);
}

// The sign swells while letters come in, and settles after the last one.
void WordFestEffect::OnUpdate() {
    const float speed = button_target > 1 ? 4 : 3;
    button_current = std::lerp(button_current, button_target, std::min(1.0f, Clock::Delta() * speed));
    wordfest_ingame_button->Host().SetScale(button_current);
}

void WordFestEffect::doEffect(const Notification& note) {
    words.emplace_back(note.Get<std::string_view>());
    if (words.size() == 1) Start(EffectSequence());
}

Routine WordFestEffect::EffectSequence() {
    constexpr float betweenLetters = 0.1f, travel = 0.7f;
    constexpr int lettersPerShake = 3, pieces = 30;
    while (!words.empty()) {
        const std::vector<Handle<Object>> tiles = WordCreate(words.front());
        co_await Seconds(0.25 + 0.05 * static_cast<double>(tiles.size()));
        button_target = 1.25f;
        for (int i = 0; i < std::ssize(tiles); ++i) {
            const float delay = betweenLetters * static_cast<float>(i + 1);
            Start(LetterTravel(tiles[static_cast<std::size_t>(i)], delay, i % lettersPerShake == 0));
        }
        co_await Seconds(betweenLetters * static_cast<double>(tiles.size()));
        for (ParticleSystem* confetti : wordFestConfetti->Host().GetAllInChildren<ParticleSystem>()) {
            confetti->Emit(pieces);
            co_await Seconds(0.05);
        }
        co_await Seconds(travel);
        button_target = 1;
        SoundManager::Play(SoundEvent::GameOver_ObjectiveReached);
        wordfest_ingame_button->ShowPoints();
        words.pop_front();
    }
}

// In reading order, and as wide as the screen allows.
std::vector<Handle<Object>> WordFestEffect::WordCreate(const std::string& word) {
    constexpr float distance = 140, widest = 980;
    std::vector<Handle<Object>> tiles;
    const auto count = static_cast<float>(word.size());
    const float size = std::min(1.0f, widest / (distance * count));
    const float direction = Localization::Onwards();
    for (std::size_t i = 0; i < word.size(); ++i) {
        Object* tile = Template::Make("parts/LetterTile", wordFestLetters.Get());
        if (!tile) break;
        tile->FindChild("letter")->Get<Label>()->SetText(ShownLetters(word.substr(i, 1)));
        tile->SetPosition({direction * (static_cast<float>(i) - (count - 1) / 2) * distance * size, 0});
        tile->SetActive(true);
        const auto grow = [shown = Handle<Object>(*tile)](float now) {
            if (shown) shown->SetScale(now);
        };
        MyTween::ValueTo(*this, 0, size, 0.2f, grow,
                         {.delay = 0.05f * static_cast<float>(i), .ease = Ease::easeOutBack});
        tiles.emplace_back(*tile);
    }
    return tiles;
}

Routine WordFestEffect::LetterTravel(Handle<Object> tile, float delay, bool shakes) {
    co_await Seconds(delay);
    if (shakes) NotificationCenter::Post(NotificationType::CameraShake, 3.0f);
    const Vec2 from = tile->WorldPosition(), to = wordfest_ingame_button->Host().WorldPosition();
    const float size = tile->Scale().x;
    MyTween::ValueTo(*this, 0, 1, 0.7f, [tile, from, to, size](float way) {
        if (!tile) return;
        tile->SetWorldPosition(Eased(Ease::easeOutExpo, from, to, way));
        tile->SetScale(size * (1 - 0.6f * way));
        if (way >= 1) tile->Destroy();
    });
}
