/*
 * Shows how a league ended, and on a second screen the rules for rising and falling. ShowData
 * compares the league of the seat's last result with the current one, picks the texts by that, and
 * hands both to ChangeLeague, which swaps the shield in timed steps and calls Celebrate when there
 * is reason to. The seat must therefore have moved on to its new league before the screen is
 * shown.
 */
#include "events/letterrush/UILetterRushResultDialog.h"

#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "events/letterrush/LetterRushManager.h"
#include "player/inventory/ImageReferenceManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UILetterRushResultDialog);
REGISTER(UILetterRushLeaguesInfo);

// ---- the result

void UILetterRushResultDialog::Describe(Class<UILetterRushResultDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("titleText", &UILetterRushResultDialog::titleText);
    c.Field("descriptionText", &UILetterRushResultDialog::descriptionText);
    c.Field("leagueName", &UILetterRushResultDialog::leagueName);
    c.Field("leagueIcon", &UILetterRushResultDialog::leagueIcon);
    c.Field("feast", &UILetterRushResultDialog::feast);
    c.Field("friends", &UILetterRushResultDialog::friends);
}

void UILetterRushResultDialog::ShowData() {
    using LetterRushLeagueExtensions::LocalizedString;
    LetterRushManager& manager = *LetterRushManager::Instance();
    const auto result = manager.Seat().LastResult();
    if (!result) return;
    const LetterRushLeague from = result->league, to = manager.Seat().CurrentLeague();
    // Above the highest league there is none: who would have risen is celebrated where he is.
    const bool hasWonAll =
        from == to && to == LetterRushLeague::diamond && result->rank <= manager.Data().PromotionThreshold;
    // Leagues compare in rising order. With a promotion threshold of 3, staying in the diamond
    // league at place 2 gives "top", at place 5 "sameLeague".
    const std::string kind = Text("letterRush.", to > from   ? "promotion"
                                                 : to < from ? "demotion"
                                                 : hasWonAll ? "top"
                                                             : "sameLeague");
    titleText->SetText(Localization::Get(kind + ".title", true));
    descriptionText->SetText(StringExtension::ArabicFix(
        Format(Localization::Get(kind + ".text"), {Text(result->rank), LocalizedString(from), LocalizedString(to)})));
    // Off before the routine starts, since without a change of league that gets to Celebrate
    // without a wait.
    feast->SetActive(false);
    Start(ChangeLeague(from, to, to > from || hasWonAll));
}

void UILetterRushResultDialog::ComeBack() {
    UIScreenBase::ComeBack();
    // Plays the change of shield over again, from the old league.
    ShowData();
}

Routine UILetterRushResultDialog::ChangeLeague(LetterRushLeague from, LetterRushLeague to, bool isFeast) {
    constexpr float timeToLeave = 0.25f, timeToLand = 0.45f;
    const auto show = [this](LetterRushLeague league) {
        leagueIcon->image = ImageReferenceManager::getLeagueIcon(league);
        leagueName->SetText(StringExtension::ArabicFix(LetterRushLeagueExtensions::LocalizedString(league)));
    };
    show(from);
    // A run broken off midway may have left the shield shrunk.
    leagueIcon->Host().SetScale(1);
    if (to != from) {
        // The old shield stands for 1.1 seconds, then shrinks for 0.25, and is exchanged only when
        // it has no size left. The second wait has to be as long as the tween, or the swap would
        // be seen.
        co_await Seconds(1.1);
        MyTween::ScaleTo(*leagueIcon, {0, 0}, timeToLeave, {.ease = Ease::easeInBack});
        co_await Seconds(timeToLeave);
        show(to);
        MyTween::ScaleTo(*leagueIcon, {1, 1}, timeToLand, {.ease = Ease::easeOutBack});
    }
    if (isFeast) Celebrate();
}

void UILetterRushResultDialog::Celebrate() {
    feast->SetActive(true);
    SoundManager::Play(SoundEvent::GameOver_Star3);
    for (const Handle<Character>& one : friends) one->Dance();
}

// ---- the rules

void UILetterRushLeaguesInfo::Describe(Class<UILetterRushLeaguesInfo>& c) {
    c.Include<UIScreenBase>();
    c.Field("label", &UILetterRushLeaguesInfo::label);
}

void UILetterRushLeaguesInfo::ShowData() {
    const LetterRushData& data = LetterRushManager::Instance()->Data();
    // The text is given the promotion threshold first, then the demotion one.
    label->SetText(StringExtension::ArabicFix(Format(Localization::Get("letterRush.leaguesExplanation.text"),
                                                     {Text(data.PromotionThreshold), Text(data.DemotionThreshold)})));
}
