/*
 * Fills the reminder's title, task text and a row of icons from a level template, then pops them
 * in with tweens. Show sets all texts and places itself, so nothing has to be prepared before it.
 * Leave shrinks the whole and destroys the host when that tween ends, so the component must not be
 * used afterwards.
 */
#include "play/launch/ObjectivesReminder.h"

#include <algorithm>
#include <ranges>

#include "core/tween/MyTween.h"
#include "levels/LevelTemplate.h"
#include "play/hud/ObjectiveIcon.h"
#include "play/hud/ObjectiveText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"
#include "ui/text/StringExtension.h"

static const Registered<ObjectivesReminder> registered("ObjectivesReminder");

void ObjectivesReminder::Describe(Class<ObjectivesReminder>& c) {
    c.Field("title", &ObjectivesReminder::title);
    c.Field("task", &ObjectivesReminder::task);
    c.Field("icons", &ObjectivesReminder::icons);
    c.Field("amounts", &ObjectivesReminder::amounts);
}

void ObjectivesReminder::Leave() {
    MyTween::ScaleTo(*this, {0, 0}, 0.3f, {.ease = Ease::easeInBack, .OnComplete = [this] { Host().Destroy(); }});
}

void ObjectivesReminder::Show(const LevelTemplate& level, int levelNumber) {
    const std::string name = Format(Localization::Get("levelInfo.levelNumber"), {Text(levelNumber)});
    title->SetText(StringExtension::ArabicFix(name));
    // The first goals in words: signs alone would be riddles to newcomers.
    constexpr std::size_t mostLines = 2;
    std::string lines;
    for (const LevelObjective& objective : level.objectives | std::views::take(mostLines)) {
        lines += (lines.empty() ? "" : "\n") + GetObjectiveText(objective);
    }
    task->SetText(lines);
    constexpr float spacing = 210;
    // The score takes one place and each objective another, capped by the shorter list: 2
    // objectives with 4 icons and 4 labels give min(3, 4, 4) = 3.
    const std::size_t shown = std::min({level.objectives.size() + 1, icons.size(), amounts.size()});
    for (std::size_t i = 0; i < icons.size(); ++i) {
        Object& place = icons[i]->Host();
        place.SetActive(i < shown);
        if (i >= shown) continue;
        // Centres the row on x = 0: three places stand at -210, 0 and 210, two at -105 and 105.
        place.SetPosition({spacing * (static_cast<float>(i) - static_cast<float>(shown - 1) / 2), place.Position().y});
        if (i == 0) {
            icons[i]->ShowScore();
            amounts[i]->SetText(GroupedDigits(level.bronzeThreshold));
        } else {
            // Place 0 belongs to the score, so objectives lag one behind the places.
            const LevelObjective& objective = level.objectives[i - 1];
            icons[i]->Show(objective);
            amounts[i]->SetText(Text("x", objective.targetValue));
        }
        // Places follow each other by 0.15 seconds, starting at 0.5, 0.65, 0.8.
        MyTween::ScaleFrom(*icons[i], {0, 0}, 0.5f,
                           {.delay = 0.5f + 0.15f * static_cast<float>(i), .ease = Ease::easeOutBack});
    }
    MyTween::ScaleFrom(*this, {0.6f, 0.6f}, 0.4f, {.ease = Ease::easeOutBack});
}
