#include "events/wordfest/WordFestEffect.h"

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Utf8.h"
#include "engine/object/Template.h"
#include "events/wordfest/WordFestManager.h"
#include "play/board/LevelView.h"
#include "play/hud/ObjectiveText.h"
#include "ui/text/Localization.h"

static const Registered<WordFestEffect> registered("WordFestEffect");

void WordFestEffect::Describe(Class<WordFestEffect>& c) {
    c.Field("wordFestLetters", &WordFestEffect::wordFestLetters);
    c.Field("sign", &WordFestEffect::sign);
    c.Field("points", &WordFestEffect::points);
}

void WordFestEffect::Play(std::string word, const std::string& scoreBefore) {
    const LevelView* view = LevelView::Current();
    if (!view) return;
    WordFestEffect* effect = World::FindFirst<WordFestEffect>();
    if (!effect) {
        Object* made = Template::Make("wordfest/Effect", view->Host().Parent());
        if (!made) return;
        effect = made->Get<WordFestEffect>();
        effect->points->SetText(scoreBefore);
        made->SetActive(true);
    }
    effect->words.push_back(std::move(word));
}

Routine WordFestEffect::EffectSequence() {
    constexpr float betweenLetters = 0.1f, travel = 0.7f;
    co_await NextFrame();  // the first word comes with the creation
    while (!words.empty()) {
        const std::vector<Handle<Object>> tiles = WordCreate(words.front());
        words.pop_front();
        co_await Seconds(0.25 + 0.05 * static_cast<double>(tiles.size()));
        float delay = 0;
        for (const Handle<Object>& tile : tiles) Start(LetterTravel(tile, delay += betweenLetters));
        co_await Seconds(delay + travel);
        points->SetText(WordFestManager::Instance()->ShownScore());
        MyTween::ValueTo(*this, 1.25f, 1, 0.5f, [this](float size) { sign->SetScale(size); },
                         {.ease = Ease::easeOutBack});
        co_await Seconds(1.5);
    }
    Host().Destroy();
}

// In reading order, and as wide as the screen allows.
std::vector<Handle<Object>> WordFestEffect::WordCreate(const std::string& word) {
    constexpr float distance = 122, widest = 960;
    std::vector<Handle<Object>> tiles;
    const auto count = static_cast<float>(word.size());
    const float size = std::min(1.0f, widest / (distance * count));
    const float direction = Localization::ReadsFromTheRight() ? -1.0f : 1.0f;
    for (std::size_t i = 0; i < word.size(); ++i) {
        Object* tile = Template::Make("wordfest/Letter", wordFestLetters.Get());
        if (!tile) break;
        tile->FindChild("letter")->Get<Label>()->SetText(ShownLetters(word.substr(i, 1)));
        tile->SetPosition({direction * (static_cast<float>(i) - (count - 1) / 2) * distance * size, 0});
        tile->SetActive(true);
        MyTween::ValueTo(*this, 0, size, 0.2f,
                         [shown = Handle<Object>(*tile)](float now) {
                             if (shown) shown->SetScale(now);
                         },
                         {.delay = 0.05f * static_cast<float>(i), .ease = Ease::easeOutBack});
        tiles.push_back(*tile);
    }
    return tiles;
}

Routine WordFestEffect::LetterTravel(Handle<Object> tile, float delay) {
    co_await Seconds(delay);
    const Vec2 from = tile->Position();
    const Vec2 to = sign->Position() - wordFestLetters->Position();
    MyTween::ValueTo(*this, 0, 1, 0.7f, [tile, from, to](float way) {
        if (!tile) return;
        tile->SetPosition(Eased(Ease::easeOutExpo, from, to, way));
        if (way >= 1) tile->Destroy();
    });
}
