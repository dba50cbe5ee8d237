/*
 * Plays a card of postcards in place of a video and reports whether it was watched to its end.
 * Show builds the card from its template and hands it the answer callback; once started, Play
 * counts down in real time, changes the postcards and finally brings up the end button. Closing
 * answers at once and then fades the card out, while a card destroyed in any other way answers
 * from OnDestroy. Whichever comes first empties the callback, so the answer goes out once.
 */
#include "services/ads/VideoCard.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/GameConstants.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "levels/MapProgress.h"
#include "ports/MapPort.h"
#include "ports/Port.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(VideoCard);

namespace {

constexpr float fadeSeconds = 0.3f;
constexpr float beside = 1300;  // where postcards come from and go to
// ShowPostcard picks by postcard number, so each postcard needs an entry; a missing one would be a
// null pointer.
constexpr const char* moods[VideoCard::postcards] = {"Dance", "Worship", "HoldHigh"};

void FadeTo(Component& card, float alpha) {
    // The tween holds a handle of its own to the panel and starts from the present alpha, so
    // closing during the fade-in does not begin with a jump.
    Handle<Panel> panel = card.Host().Get<Panel>();
    MyTween::ValueTo(card, panel->alpha, alpha, fadeSeconds, [panel](float value) { panel->alpha = value; },
                     {.useRealTime = true});
}

}  // namespace

// This class sets these handles nowhere else, and Show and Play use them without a check, so the
// template has to fill them.
void VideoCard::Describe(Class<VideoCard>& c) {
    c.Field("postcard", &VideoCard::postcard);
    c.Field("island", &VideoCard::island);
    c.Field("creature", &VideoCard::creature);
    c.Field("islandName", &VideoCard::islandName);
    c.Field("creatureName", &VideoCard::creatureName);
    c.Field("words", &VideoCard::words);
    c.Field("countdown", &VideoCard::countdown);
    c.Field("gift", &VideoCard::gift);
    c.Field("secondsLeft", &VideoCard::secondsLeft);
    c.Field("end", &VideoCard::end);
    c.Handler("CloseScreen", &VideoCard::CloseScreen);
}

void VideoCard::Show(Quorvane::AdType type, Answer answer) {
    Object* made = Template::Make("ads/VideoCard", &World::PersistentRoot());
    // With no template the answer is false at once, so the caller isn't left waiting.
    if (!made) return answer(false);
    VideoCard& card = *made->Get<VideoCard>();
    card.answer = std::move(answer);
    const bool pays = type == Quorvane::AdType::RewardedVideo;
    // The answer is stored before the card is switched on and can begin to play.
    made->SetActive(true);
    if (pays) return;
    // An advert that pays nothing shows no gift; the seconds move to the middle in its stead and
    // the button only says to go on.
    card.gift->SetActive(false);
    card.secondsLeft->Host().SetPosition({0, card.secondsLeft->Host().Position().y});
    card.end->GetInChildren<Label>(Search::All)->SetText(Localization::Get("button.continue", true));
}

// In real time: the game stands still meanwhile. Who leaves the app comes back to the same second.
Routine VideoCard::Play() {
    FadeTo(*this, 1);
    // No postcard has the number -1, so the first pass of the loop shows postcard 0.
    int shown = -1;
    constexpr float length = postcards * secondsForEach;
    for (float passed = 0; passed < length; passed += Clock::UnscaledDelta()) {
        // Three postcards of 3 seconds make 9. At 4.2 seconds the number is 1, the second
        // postcard, and the label shows 5, which is 4.8 rounded up. It never shows 0 while the
        // loop runs.
        const int number = static_cast<int>(passed / secondsForEach);
        if (std::exchange(shown, number) != number) ShowPostcard(number);
        secondsLeft->SetText(Text(std::ceil(length - passed)));
        co_await NextFrame();
    }
    // From here on closing answers true; any earlier it answers false.
    isWatched = true;
    countdown->SetActive(false);
    end->SetActive(true);
    SoundManager::Play(SoundEvent::SpecialTileAppear);
    MyTween::ScaleFrom(*end->Get<Component>(), {0, 0}, 0.3f, {.ease = Ease::easeOutBack, .useRealTime = true});
}

// From where the player is onwards.
void VideoCard::ShowPostcard(int number) {
    // The level number is turned into an index from 0, and max keeps it from going below that.
    const int reached = MapArithmetic::GetIslandIndexForLevel(std::max(0, MapProgress().LastUnlockedLevelNumber() - 1));
    // Past the last island it goes on with the first.
    const int shownIsland = (reached + number) % GameConstants::NUM_OF_ISLANDS;
    // With 4 masks to a tribe, for example, island 6 would give the letter c here and tribe 2
    // below, and so the key characterInfoDialog.tribe2.characterName.c.
    const char letter = static_cast<char>('a' + shownIsland % MapArithmetic::masksInTribe);
    const auto ofCreature = [&](const char* what) {
        const int tribe = shownIsland / MapArithmetic::masksInTribe + 1;
        return Localization::Get(Text("characterInfoDialog.tribe", tribe, ".character", what, ".", letter), true);
    };
    Port<MapPort>::Get().ShowIsland(*island, shownIsland);
    creature->SetCard(shownIsland);
    creature->PlayAnimation(moods[number]);
    islandName->SetText(Localization::Get(Text("map.island", MapArithmetic::GetDrawnIsland(shownIsland) + 1), true));
    creatureName->SetText(ofCreature("Name"));
    words->SetText(ofCreature("Description"));

    // The first postcard is already in its place and appears with the card's own fade.
    if (number == 0) return;
    SoundManager::Play(SoundEvent::PanelIn);
    // Read before the shift, so that the slide ends exactly here. It takes half a second, well
    // under the 3 of a postcard, so the next one again finds the postcard at rest.
    const Vec2 place = postcard->Position();
    postcard->SetPosition(place + Vec2{beside, 0});
    MyTween::ValueTo(*this, beside, 0, 0.5f,
                     [card = postcard, place](float x) {
                         card->SetPosition(place + Vec2{x, 0});
                     },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
}

void VideoCard::CloseScreen() {
    // A second click while the card fades does nothing.
    if (std::exchange(isLeaving, true)) return;
    Tell();
    Start(Leave());
}

Routine VideoCard::Leave() {
    FadeTo(*this, 0);
    // As long as the fade takes; destroying the card sooner would cut it off.
    co_await RealSeconds(fadeSeconds);
    Host().Destroy();
}

void VideoCard::Tell() {
    // Emptied before the call, so that a callback which destroys the card cannot bring a second
    // answer.
    if (const Answer told = std::exchange(answer, {})) told(isWatched);
}
