/*
 * Shows the word fair: its signs with the words to find, the band, the timers, and the prizes won
 * since the last look. ShowData first puts up the state the player last saw and then starts
 * routines that lead from there to the present one, so he can watch what has changed. CheckReward
 * celebrates prizes one by one and only then lets showActiveWords light new finds or swap the
 * words. When the words change or the fair ends with the screen open, the countdowns call
 * ShowNextWords or ShowWhetherOn.
 */
#include "events/wordfest/UIWordfestDialog.h"

#include <algorithm>
#include <cmath>

#include "core/tween/MyTween.h"
#include "engine/base/Random.h"
#include "play/hud/ObjectiveText.h"
#include "player/inventory/Items.h"
#include "ports/ScreenFlowPort.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/LetterArch.h"
#include "ui/text/StringExtension.h"

REGISTER(UIWordfestDialog);

namespace {

const Color activeColor = Color::FromHex(0x6eff00);
const Color inactiveColor = Color::FromHex(0xffffff);

std::string Shown(const std::string& word) { return StringExtension::ArabicFix(ShownLetters(word)); }

Label& WordOn(const Object& sign) { return *sign.FindChild("word")->Get<Label>(); }

void Light(const Object& sign, bool isLit) {
    sign.FindChild("lit")->SetActive(isLit);
    sign.FindChild("dark")->SetActive(!isLit);
}

// Compares the words and their order but not the matches, so a word found meanwhile doesn't make
// the list a new one.
bool HaveSameWords(const std::vector<WordFestManager::MatchedWords>& a,
                   const std::vector<WordFestManager::MatchedWords>& b) {
    return std::ranges::equal(a, b, {}, &WordFestManager::MatchedWords::word, &WordFestManager::MatchedWords::word);
}

}  // namespace

void UIWordfestDialog::Describe(Class<UIWordfestDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("title", &UIWordfestDialog::title);
    c.Field("banner", &UIWordfestDialog::banner);
    c.Field("theme", &UIWordfestDialog::theme);
    c.Field("scenery", &UIWordfestDialog::scenery);
    c.Field("ownBackground", &UIWordfestDialog::ownBackground);
    c.Field("fireworks", &UIWordfestDialog::fireworks);
    c.Field("signs", &UIWordfestDialog::signs);
    c.Field("onlyWhileOn", &UIWordfestDialog::onlyWhileOn);
    c.Field("afterwards", &UIWordfestDialog::afterwards);
    c.Field("timer", &UIWordfestDialog::timer);
    c.Field("nextWords", &UIWordfestDialog::nextWords);
    c.Field("timerNextWords", &UIWordfestDialog::timerNextWords);
    c.Field("prizes", &UIWordfestDialog::prizes);
    c.Field("prizeWon", &UIWordfestDialog::prizeWon);
    c.Field("prizeNext", &UIWordfestDialog::prizeNext);
    c.Field("prizeLater", &UIWordfestDialog::prizeLater);
    c.Field("juggled", &UIWordfestDialog::juggled);
    c.Field("pbar", &UIWordfestDialog::pbar);
    c.Field("celebration", &UIWordfestDialog::celebration);
    c.Field("celebrationLight", &UIWordfestDialog::celebrationLight);
    c.Field("celebrated", &UIWordfestDialog::celebrated);
    c.Handler("ContinueButton", &UIWordfestDialog::ContinueButton);
}

void UIWordfestDialog::ShowData() {
    WordFestManager* fest = WordFestManager::Instance();
    if (!fest) return;
    // ShowData also runs on coming back. Routines of the last showing would go on beside the new
    // ones and move the same signs and prizes.
    StopAll();
    // Held until OnDisable lets go of it. On the map there is no level to pause.
    if (!Port<ScreenFlowPort>::Get().IsViewingMap()) pause.emplace("word fest");
    celebration->SetActive(false);
    title->SetText(StringExtension::ArabicFix(fest->getTitle()));
    ShowScenery();

    const std::vector<ChestPrizeData> won = fest->CheckForRewards();
    WordFestManager::Seen seen = fest->Look();
    // At the first look nothing has been seen yet. The present words then count as seen but not
    // found, so that those already found light up before the player's eyes.
    if (seen.words.empty()) {
        seen.words = fest->ActiveWords();
        for (MatchedWords& word : seen.words) word.matches = 0;
    }
    // With no banner seen before, the present one is shown at once and there is nothing to fade.
    const std::string name = fest->getBannerTitle(), before = seen.banner.empty() ? name : seen.banner;
    banner->SetActive(!name.empty());
    theme->SetText(StringExtension::ArabicFix(before));
    if (name != before) Start(wordTransition(theme, StringExtension::ArabicFix(name)));
    // After the end the list is empty, which blanks the signs and the band's arch.
    ShowWords(fest->is_visible() ? seen.words : std::vector<MatchedWords>());
    DropSigns();
    CountDown();
    Start(Fireworks());
    Start(CheckReward(won, seen));
    // Comes last because the lines above switch banner and timers by their own rules, and a fair
    // that is over must hide them again.
    ShowWhetherOn();
}

// Its prizes are the player's already: a celebration that was interrupted has no end.
void UIWordfestDialog::ComeBack() {
    UIScreenBase::ComeBack();
    ShowData();
}

void UIWordfestDialog::OnDisable() {
    pause.reset();
    UIScreenBase::OnDisable();
}

// ---- the fair

void UIWordfestDialog::ShowScenery() {
    constexpr float height = 1920;
    const Image background = WordFestManager::Instance()->OwnBackground();
    // A plain image means that the fair has no background of its own, and the usual scenery stays.
    scenery->SetActive(background.IsPlain());
    ownBackground->Host().SetActive(!background.IsPlain());
    if (!background.IsPlain()) ownBackground->ShowWithin(background, height);
}

void UIWordfestDialog::DropSigns() {
    constexpr float height = 420;
    // The signs hang on a common parent, which is moved as a whole; there has to be at least one
    // sign. It runs in real time, as do the other tweens here, since this screen may have paused
    // the game.
    const Handle<Object> ropes(*signs.front()->Parent());
    MyTween::ValueTo(*this, height, 0, 0.7f,
                     [ropes](float y) {
                         ropes->SetPosition({0, y});
                     },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
}

// The band throws the letters of a word in an arch over its heads.
void UIWordfestDialog::Juggle(const std::string& word) {
    // The old letters must go at once: the loop below runs until there are no children, and with a
    // delayed removal it would not come to an end.
    constexpr LetterArch arch{.radius = {214, 186}, .widestStep = 36, .longest = 170, .lean = 1 / 3.0f, .size = 0.8f};
    while (!juggled->Children().empty()) juggled->Children().front()->DestroyNow();
    arch.Spell(*juggled, ShownLetters(word));
}

void UIWordfestDialog::CountDown() {
    const auto untilEnd = [] { return WordFestManager::Instance()->SecondsLeft(); };
    const auto tier = [] { return WordFestManager::Instance()->Data().getTimeTier(NowOnTheWall()); };
    // Remembers the tier whose words are on the signs. Once the tier changes, SecondsToNextWords
    // may already count towards the words after that; returning 0 ends this countdown instead.
    // With tier 2 shown, it ends as soon as the tier is 3.
    const auto untilNextWords = [untilEnd, tier, shown = tier()] {
        const bool isTheSame = untilEnd() > 0 && tier() == shown;
        return isTheSame ? WordFestManager::Instance()->SecondsToNextWords() : 0;
    };
    timer->Show(untilEnd, [this] { ShowWhetherOn(); });
    // Zero if no further words are coming, and then their timer stays hidden.
    const bool areMoreToCome = untilNextWords() > 0;
    nextWords->SetActive(areMoreToCome);
    if (areMoreToCome) timerNextWords->Show(untilNextWords, [this] { ShowNextWords(); });
}

// They come while the player looks at the old ones.
void UIWordfestDialog::ShowNextWords() {
    WordFestManager& fest = *WordFestManager::Instance();
    // The last words may run out together with the fair.
    if (!fest.is_visible()) return ShowWhetherOn();
    const std::string name = fest.getBannerTitle();
    banner->SetActive(!name.empty());
    Start(wordTransition(theme, StringExtension::ArabicFix(name)));
    // Look still gives the words seen before, and they differ from the active ones, so all signs
    // change.
    showActiveWords(fest.Look().words);
    // Set up again, because the old countdown remembers the old tier and would stay at 0.
    CountDown();
}

// The fair may end while the player looks at it.
void UIWordfestDialog::ShowWhetherOn() {
    const bool isOn = WordFestManager::Instance()->is_visible();
    for (const Handle<Object>& part : onlyWhileOn) part->SetActive(isOn);
    for (const Handle<Object>& part : afterwards) part->SetActive(!isOn);
    // While the fair is on, the three parts below are left alone; each has its own condition
    // elsewhere.
    if (isOn) return;
    banner->SetActive(false);
    nextWords->SetActive(false);
    prizes->SetActive(false);
}

Routine UIWordfestDialog::Fireworks() {
    // Has no end of its own and runs until the routines are stopped.
    while (true) {
        co_await RealSeconds(Random::Between(1.5f, 4));
        Burst(*fireworks[static_cast<std::size_t>(Random::Below(static_cast<int>(fireworks.size())))]);
    }
}

void UIWordfestDialog::Burst(Object& firework) {
    MyTween::ValueTo(*this, 0, 1, 0.9f,
                     [shown = Handle<Object>(firework)](float way) {
                         if (!shown) return;
                         // Grows from 0.15 to full size. The colour is quicker and is full
                         // halfway: at 0.25 of the way the alpha is 0.5.
                         shown->SetScale(0.15f + 0.85f * way);
                         shown->Get<Sprite>()->color.a = std::min(1.0f, 2 * way);
                     },
                     {.ease = Ease::easeOutExpo, .useRealTime = true});
}

// ---- words

void UIWordfestDialog::ShowWords(const std::vector<MatchedWords>& words) {
    // Goes through all signs and not all words, so that signs without a word are emptied and
    // darkened.
    for (std::size_t i = 0; i < signs.size(); ++i) {
        const bool isFound = i < words.size() && words[i].matches > 0;
        Light(*signs[i], isFound);
        signs[i]->FindChild("tick")->SetActive(isFound);
        WordOn(*signs[i]).SetText(i < words.size() ? Shown(words[i].word) : "");
        WordOn(*signs[i]).color = isFound ? activeColor : inactiveColor;
    }
    Juggle(words.empty() ? "" : words.front().word);
}

void UIWordfestDialog::showActiveWords(const std::vector<MatchedWords>& seen) {
    const std::vector<MatchedWords> words = WordFestManager::Instance()->ActiveWords();
    for (std::size_t i = 0; i < std::min(signs.size(), words.size()); ++i) {
        // New words replace every sign, while the same words only light those found since the last
        // look.
        if (!HaveSameWords(seen, words)) {
            // The first fade is over when the function runs, so lights and ticks change while the
            // word can't be seen. Each sign calls it for the whole list, and doing so again
            // changes nothing. The words are copied, as the routine goes on after this method
            // returns.
            Start(wordTransition(Handle<Label>(WordOn(*signs[i])), Shown(words[i].word),
                                 [this, words] { ShowWords(words); }));
        } else if (words[i].matches > 0 && seen[i].matches == 0) {
            // Lists with the same words are equally long, so seen[i] is there.
            Start(LightUp(i));
        }
    }
}

// The bulbs flicker before they stay on.
Routine UIWordfestDialog::LightUp(std::size_t sign) {
    const Handle<Object> shown = signs[sign];
    WordOn(*shown).color = activeColor;
    co_await RealSeconds(0.5);
    // Has to end with true, or the sign of a found word would stay dark. The five changes take 0.4
    // seconds.
    for (const bool isLit : {true, false, true, false, true}) {
        Light(*shown, isLit);
        co_await RealSeconds(0.08);
    }
    SoundManager::Play(SoundEvent::GameOver_ObjectiveReached);
    // There may be fewer fireworks than signs: with three of them, sign 5 sets off number 2.
    Burst(*fireworks[sign % fireworks.size()]);
    const Handle<Object> tick(*shown->FindChild("tick"));
    tick->SetActive(true);
    MyTween::ValueTo(*this, 0, 1, 0.4f, [tick](float size) { tick->SetScale(size); },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
}

// Takes its arguments by value, because the routine goes on after the caller has returned and
// references could dangle.
Routine UIWordfestDialog::wordTransition(Handle<Label> text, std::string destination, std::function<void()> meanwhile) {
    const auto fade = [this, text](float from, float to) {
        MyTween::ValueTo(*this, from, to, 1, [text](float alpha) { text->color.a = alpha; }, {.useRealTime = true});
    };
    fade(1, 0);
    // A little longer than the fade of one second, so the two fades don't both set the alpha.
    co_await RealSeconds(1.1);
    if (meanwhile) meanwhile();
    text->SetText(destination);
    fade(0, 1);
}

// ---- prizes

void UIWordfestDialog::ShowPrize(Object& place, const ChestPrizeData& prize) {
    Sprite& picture = *place.FindChild("picture")->Get<Sprite>();
    // Fits the new picture into the longer side of the old one, so the size set in the layout
    // decides.
    picture.ShowWithin(Items::GetSpriteName(prize.item), std::max(picture.size.x, picture.size.y));
    // The amount is optional: a place without that child shows just the picture.
    if (Object* amount = place.FindChild("amount/text")) {
        amount->Get<Label>()->SetText(Items::AmountOf(prize));
    }
}

void UIWordfestDialog::ShowPrizes(const std::optional<ChestPrizeData>& won, const ChestPrizeData& next) {
    const WordFestManager& fest = *WordFestManager::Instance();
    const std::vector<ChestPrizeData>& listed = fest.Data().prizes;
    // Tiers count from 0. At tier 2 the prizes 0 and 1 are won, 2 is next and 3 comes later; past
    // the end of the list the later place is hidden.
    const auto later = static_cast<std::size_t>(fest.Tier() + 1);
    prizeWon->SetActive(won.has_value());
    if (won) ShowPrize(*prizeWon, *won);
    ShowPrize(*prizeNext, next);
    prizeLater->SetActive(later < listed.size());
    if (later < listed.size()) ShowPrize(*prizeLater, listed[later]);
}

// The prizes are the player's already. He sees one after the other, and then how far the next one is.
Routine UIWordfestDialog::CheckReward(std::vector<ChestPrizeData> won, WordFestManager::Seen seen) {
    WordFestManager& fest = *WordFestManager::Instance();
    // Counts the prizes in won already, so the gaps below are reckoned back from it.
    const int tier = fest.Tier();
    // At tier 0 this wraps to a huge number; the test of tier > 0 below keeps it from being used.
    const auto before = static_cast<std::size_t>(tier - 1);
    const bool hasMore = fest.is_visible() && !fest.Data().pool.empty();
    prizes->SetActive(hasMore);
    std::optional<ChestPrizeData> last;
    for (std::size_t i = 0; i < won.size(); ++i) {
        if (hasMore) {
            // With tier 5 and two prizes won, the first filled the gap of tier 3 and the second
            // that of tier 4.
            const int gap = fest.Data().getGaps(tier - static_cast<int>(won.size() - i));
            ShowPrizes(last, won[i]);
            // Only the first bar starts from the score last seen; those after it begin empty. The
            // cap keeps an old score from starting beyond the gap.
            pbar->Init(i == 0 ? std::min(seen.score, gap) : 0, gap, gap);
            co_await RealSeconds(1.4);
        }
        // Celebrated even if the fair is over and the bar is hidden, as the prize was still won.
        co_await Celebrate(won[i]);
        last = won[i];
    }
    if (!hasMore) co_return;
    // If nothing was won this time, the place of the last prize shows the one from the tier
    // before, provided that the list reaches so far.
    if (!last && tier > 0 && before < fest.Data().prizes.size()) last = fest.Data().prizes[before];
    const int gap = fest.Data().getGaps(tier);
    ShowPrizes(last, fest.getReward(tier));
    // After a win the bar starts from 0, as it now stands for a new gap.
    pbar->Init(won.empty() ? std::min(seen.score, gap) : 0, fest.Score(), gap);
    // Asked again, since the fair may have ended while the player looked at his prizes.
    if (fest.is_visible()) showActiveWords(seen.words);
}

// It waits for the player, and flies into its place among the others.
Routine UIWordfestDialog::Celebrate(ChestPrizeData prize) {
    constexpr float large = 2.3f, inItsPlace = 0.7f;
    const Vec2 middle{0, 120};
    ShowPrize(*celebrated, prize);
    celebrated->SetPosition(middle);
    celebration->SetActive(true);
    celebrationLight->SetActive(true);
    SoundManager::Play(SoundEvent::GameWin);
    MyTween::ValueTo(*this, 0.3f, large, 0.4f, [this](float size) { celebrated->SetScale(size); },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
    // Cleared right before the wait, so that a press meant for the prize before doesn't skip this
    // one.
    rewardcontinue = false;
    co_await Until([this] { return rewardcontinue; });
    celebrationLight->SetActive(false);
    // Both are taken before the flight, because the tween moves the picture it starts from.
    const Vec2 from = celebrated->WorldPosition(), to = prizeWon->WorldPosition();
    MyTween::ValueTo(*this, 0, 1, 0.45f,
                     [this, from, to](float way) {
                         // Linear, as the tween has already eased the way and a second easing
                         // would distort it.
                         celebrated->SetWorldPosition(Eased(Ease::linear, from, to, way));
                         celebrated->SetScale(std::lerp(large, inItsPlace, way));
                     },
                     {.ease = Ease::easeInOutCubic, .useRealTime = true});
    // Slightly longer than the flight of 0.45 seconds, so it has arrived before it is hidden. The
    // next ShowPrizes then shows the prize in that place.
    co_await RealSeconds(0.5);
    celebration->SetActive(false);
}
