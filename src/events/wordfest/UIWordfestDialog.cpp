#include "events/wordfest/UIWordfestDialog.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "engine/object/Template.h"
#include "events/wordfest/WordFestManager.h"
#include "play/hud/ObjectiveText.h"
#include "player/inventory/Items.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"
#include "ui/utils/Timers.h"

static const Registered<UIWordfestDialog> registered("UIWordfestDialog");

void UIWordfestDialog::Describe(Class<UIWordfestDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("title", &UIWordfestDialog::title);
    c.Field("banner", &UIWordfestDialog::banner);
    c.Field("theme", &UIWordfestDialog::theme);
    c.Field("signs", &UIWordfestDialog::signs);
    c.Field("timer", &UIWordfestDialog::timer);
    c.Field("nextWords", &UIWordfestDialog::nextWords);
    c.Field("timerNextWords", &UIWordfestDialog::timerNextWords);
    c.Field("prizeWon", &UIWordfestDialog::prizeWon);
    c.Field("prizeNext", &UIWordfestDialog::prizeNext);
    c.Field("prizeLater", &UIWordfestDialog::prizeLater);
    c.Field("juggled", &UIWordfestDialog::juggled);
    c.Field("pbar", &UIWordfestDialog::pbar);
    c.Field("celebration", &UIWordfestDialog::celebration);
    c.Field("celebrated", &UIWordfestDialog::celebrated);
    c.Handler("ContinueButton", &UIWordfestDialog::ContinueButton);
}

void UIWordfestDialog::ShowData() {
    WordFestManager* fest = WordFestManager::Instance();
    if (!fest) return;
    StopAll();
    title->SetText(
        StringExtension::ArabicFix(fest->Title().empty() ? Localization::Get("wordFest.title") : fest->Title()));
    celebration->SetActive(false);
    ShowWords();
    ShowPrizes();
    Start(TimeLeft());
    const int scoreBefore = fest->ScoreViewed();
    Start(CheckReward(fest->TakeRewardsToShow(), scoreBefore));
}

// After the end the signs are dark and empty.
void UIWordfestDialog::ShowWords() {
    const Color found = Color::FromHex(0x6eff00), open = Color::FromHex(0xffffff);
    const WordFestManager& fest = *WordFestManager::Instance();
    const bool isOn = fest.is_visible();
    const std::string name = isOn ? fest.Theme() : "";
    banner->SetActive(!name.empty());
    theme->SetText(StringExtension::ArabicFix(name));
    const auto words = isOn ? fest.ActiveWords() : std::vector<WordFestManager::MatchedWords>();
    for (std::size_t i = 0; i < signs.size(); ++i) {
        const bool isLit = i < words.size() && words[i].matches > 0;
        signs[i]->FindChild("lit")->SetActive(isLit);
        signs[i]->FindChild("dark")->SetActive(!isLit);
        signs[i]->FindChild("tick")->SetActive(isLit);
        Label& word = *signs[i]->FindChild("word")->Get<Label>();
        word.SetText(i < words.size() ? StringExtension::ArabicFix(ShownLetters(words[i].word)) : "");
        word.color = isLit ? found : open;
    }
    Juggle(words.empty() ? "" : words.front().word);
}

// The band throws the letters of the first word in an arc over its heads.
void UIWordfestDialog::Juggle(const std::string& word) {
    constexpr Vec2 arc = {200, 176};
    constexpr float degree = 0.0174533f, tileSize = 0.76f;
    while (!juggled->Children().empty()) juggled->Children().front()->DestroyNow();
    const auto count = static_cast<float>(word.size());
    const float step =
        std::min(36.0f, 150 / std::max(1.0f, count)) * (Localization::ReadsFromTheRight() ? 1.0f : -1.0f);
    for (std::size_t i = 0; i < word.size(); ++i) {
        Object* tile = Template::Make("wordfest/Letter", juggled.Get());
        if (!tile) return;
        const float angle = step * ((count - 1) / 2 - static_cast<float>(i));
        tile->SetPosition({arc.x * std::sin(angle * degree), arc.y * std::cos(angle * degree)});
        tile->SetRotation(-angle / 3);
        tile->SetScale(tileSize);
        tile->FindChild("letter")->Get<Label>()->SetText(ShownLetters(word.substr(i, 1)));
        tile->SetActive(true);
    }
}

void UIWordfestDialog::ShowPrize(Object& place, const ChestPrizeData& prize) {
    Sprite& picture = *place.FindChild("picture")->Get<Sprite>();
    picture.ShowWithin(Items::GetSpriteName(prize.item),
                       picture.size.x > 0 ? std::max(picture.size.x, picture.size.y) : 80);
    if (Object* amount = place.FindChild("amount/text")) {
        amount->Get<Label>()->SetText(Items::GetSuffix(prize.item, prize.count));
    }
}

void UIWordfestDialog::ShowPrizes() {
    WordFestManager& fest = *WordFestManager::Instance();
    const int tier = fest.Tier();
    prizeWon->SetActive(tier > 0 && tier <= std::ssize(fest.Data().prizes));
    if (prizeWon->IsActiveSelf()) ShowPrize(*prizeWon, fest.getReward(tier - 1));
    ShowPrize(*prizeNext, fest.getReward(tier));
    prizeLater->SetActive(tier + 1 < std::ssize(fest.Data().prizes));
    if (prizeLater->IsActiveSelf()) ShowPrize(*prizeLater, fest.getReward(tier + 1));
}

Routine UIWordfestDialog::TimeLeft() {
    while (true) {
        const WordFestData& data = WordFestManager::Instance()->Data();
        const Moment now = NowOnTheWall();
        const auto left = static_cast<double>(std::max<long long>(0, (data.window.end - now).count()));
        timer->SetText(UIUtils::FormatTimer(left, "wordFest.days", "wordFest.day", true));
        const long long next = data.IsOn(now) ? data.getTierSecondsLeft(now) : 0;
        nextWords->SetActive(next > 0);
        timerNextWords->SetText(
            UIUtils::FormatTimer("wordFest.nextWords", static_cast<double>(next), "wordFest.days", "wordFest.day"));
        co_await RealSeconds(1);
    }
}

// One prize after the other, each until the player goes on. They are his already.
Routine UIWordfestDialog::CheckReward(std::vector<ChestPrizeData> won, int scoreBefore) {
    const WordFestManager& fest = *WordFestManager::Instance();
    const int gap = fest.Data().getGaps(fest.Tier());
    pbar->Init(won.empty() ? std::min(scoreBefore, gap) : 0, gap, false, true);
    for (const ChestPrizeData& prize : won) {
        ShowPrize(*celebrated, prize);
        celebration->SetActive(true);
        SoundManager::Play(SoundEvent::GameWin);
        MyTween::ValueTo(*this, 0.3f, 1, 0.4f, [this](float size) { celebrated->SetScale(size); },
                         {.ease = Ease::easeOutBack, .useRealTime = true});
        rewardcontinue = false;
        co_await Until([this] { return rewardcontinue; });
        celebration->SetActive(false);
        co_await RealSeconds(0.3);
    }
    co_await RealSeconds(0.5);
    pbar->Init(won.empty() ? std::min(scoreBefore, gap) : 0, fest.Score(), gap);
}
