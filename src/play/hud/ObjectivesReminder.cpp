/*
 * Presents the goals of a level on a sheet of paper and later sends their icons to the head of the
 * screen. Show places the sheet by the board, writes the text and lets the icons grow in. Leave
 * hides the texts, starts the flights, folds the paper and finally destroys the object. In both,
 * slot 0 is the score, so slot i belongs to objective i - 1.
 */
#include "play/hud/ObjectivesReminder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/MyTween.h"
#include "levels/LevelTemplate.h"
#include "play/board/BoardLayout.h"
#include "play/board/LevelView.h"
#include "play/hud/HudUIScreen.h"
#include "play/hud/ObjectiveIcon.h"
#include "play/hud/ObjectiveText.h"
#include "ui/text/Localization.h"
#include "ui/text/ShownNumber.h"

REGISTER(ObjectivesReminder);

static constexpr float secondsOfFlight = 0.4f;

void ObjectivesReminder::Describe(Class<ObjectivesReminder>& c) {
    c.Field("paper", &ObjectivesReminder::paper);
    c.Field("task", &ObjectivesReminder::task);
    c.Field("icons", &ObjectivesReminder::icons);
    c.Field("amounts", &ObjectivesReminder::amounts);
}

void ObjectivesReminder::Leave() {
    constexpr float oneAfterTheOther = 0.06f;
    const HudUIScreen* head = HudUIScreen::Current();
    for (std::size_t i = 0; i < icons.size(); ++i) {
        amounts[i]->Host().SetActive(false);
        // The score has no place among the objectives in the head, so its icon gets none and is
        // hidden at once, like the icons for which the head knows no place.
        const Object* place = head && i > 0 ? head->PlaceOfObjective(static_cast<int>(i) - 1) : nullptr;
        if (!place) {
            icons[i]->Host().SetActive(false);
        } else if (icons[i]->Host().IsActive()) {
            // Slots that Show switched off do not get here. The others start one after the other:
            // slot 1 after 0.06 seconds, slot 2 after 0.12.
            FlyTo(*place, *icons[i], oneAfterTheOther * static_cast<float>(i));
        }
    }
    task->Host().SetActive(false);
    MyTween::ScaleTo(*paper, {1, 0}, 0.3f, {.delay = 0.2f, .ease = Ease::easeInCubic});
    // This animation changes nothing and serves as a clock. With four icons it lasts 0.4 + 4 *
    // 0.06 = 0.64 seconds, while the last flight ends at 0.58 and the paper at 0.5, so the object
    // outlives both.
    MyTween::ValueTo(*this, 0, 1, secondsOfFlight + oneAfterTheOther * static_cast<float>(icons.size()), [](float) {},
                     {.OnComplete = [this] { Host().Destroy(); }});
}

void ObjectivesReminder::FlyTo(const Object& place, ObjectiveIcon& icon, float delay) {
    constexpr float arc = 80;
    constexpr float sizeInHead = 0.9f;
    const Vec2 from = icon.Host().Position();
    const Vec2 to = Host().ToLocal(place.WorldPosition());
    // The step runs after FlyTo has returned, so both ends of the way are copied into it.
    const auto step = [&icon, from, to](float share) {
        // The sine is 0 at both ends and 1 halfway, so the path bulges by 80 in the middle and
        // still starts and lands exactly.
        icon.Host().SetPosition(Lerp(from, to, share) + Vec2{0, arc * std::sin(share * std::numbers::pi_v<float>)});
        icon.Host().SetScale(Lerp(1.0f, sizeInHead, share));
    };
    MyTween::ValueTo(icon, 0, 1, secondsOfFlight, step, {.delay = delay, .ease = Ease::easeInOutCubic});
}

// Below the board, where it leaves room above the boosts; else over its upper rows.
void ObjectivesReminder::KeepClearOf(const PuzzleGrid& board) {
    constexpr float air = 40;
    constexpr float boosts = -560;
    const GridVector lowest{0, BoardLayout::ExtentOf(board).lowest.y};
    // Taken into the parent's space, because SetPosition below works there. Half a cell leads from
    // the middle of the lowest row to its edge.
    const float end = Host().Parent()->ToLocal(LevelView::Current()->ToWorld(lowest)).y - BoardLayout::cellSize / 2;
    // With a paper 300 high and a board that ends at -200, the paper would reach down to -540,
    // which is above -560, so it moves to -240. A board that ends at -250 would need -590, and the
    // position stays as it was.
    if (end - air - paper->size.y > boosts) Host().SetPosition({0, end - air});
}

void ObjectivesReminder::Show(const TilePuzzleController& shown) {
    const LevelTemplate& level = shown.levelTemplate;
    KeepClearOf(shown.grid);
    // Signs alone would be riddles to newcomers.
    task->SetText(GetFirstObjectives(level.objectives));
    const float spacing = 170 * Localization::Onwards();
    // One more than the objectives, for the score, but no more than there are icons and labels to
    // fill.
    const std::size_t count = std::min({level.objectives.size() + 1, icons.size(), amounts.size()});
    for (std::size_t i = 0; i < icons.size(); ++i) {
        Object& place = icons[i]->Host();
        place.SetActive(i < count);
        if (i >= count) continue;
        // Centres the row whatever its length: three slots stand at -1, 0 and 1 times the spacing,
        // two at -0.5 and 0.5.
        place.SetPosition({spacing * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), place.Position().y});
        if (i == 0) {
            icons[i]->ShowScore();
            amounts[i]->SetText(GroupedDigits(level.bronzeThreshold));
        } else {
            const LevelObjective& objective = level.objectives[i - 1];
            icons[i]->Show(objective);
            amounts[i]->SetText(Text("x", objective.targetValue));
        }
        // The first icon waits for 0.5 seconds, by which time the sheet has finished its own
        // growth of 0.4. Each further one comes 0.15 later.
        MyTween::ScaleFrom(*icons[i], {0, 0}, 0.5f,
                           {.delay = 0.5f + 0.15f * static_cast<float>(i), .ease = Ease::easeOutBack});
    }
    MyTween::ScaleFrom(*this, {0.6f, 0.6f}, 0.4f, {.ease = Ease::easeOutBack});
}
