/*
 * Waits for the menu's music to start, then runs one routine that leads the dancers by the
 * channel's sample position. A round has them change masks and walk in, play the clips as their
 * times come up, and walk out a second after the last. Joining the tune late can leave them on
 * stage for the next round. Disabling the component stops the routine.
 */
#include "creatures/MenuTimedCharactersAnimationController.h"

#include <filesystem>
#include <utility>

#include <nlohmann/json.hpp>
#include "core/messages/NotificationCenter.h"

REGISTER(MenuTimedCharactersAnimationController);

bool Read(const Json& json, MenuCharacterTiming& value, FieldContext& context) {
    if (!json.is_object() || !json.contains("time") || !json["time"].is_number()) {
        return context.Fail("a time and its clips are needed");
    }
    value.time = json["time"].get<float>();
    // Only the time is compulsory: clips that are left out become empty strings.
    value.animation = json.value("animation", "");
    value.onCompleteAnimation = json.value("onCompleteAnimation", "");
    return true;
}

void MenuTimedCharactersAnimationController::Describe(Class<MenuTimedCharactersAnimationController>& c) {
    c.Field("characters", &MenuTimedCharactersAnimationController::characters);
    c.Field("menuMusicClip", &MenuTimedCharactersAnimationController::menuMusicClip);
    c.Field("timings", &MenuTimedCharactersAnimationController::timings);
}

void MenuTimedCharactersAnimationController::OnCreate() {
    NotificationCenter::AddListener({this, &MenuTimedCharactersAnimationController::OnStartedMusic},
                                    NotificationType::StartedMusic);
}

void MenuTimedCharactersAnimationController::OnStartedMusic(const Notification& note) {
    const SoundChannel* channel = note.Get<const SoundChannel*>();
    const ClipRef& clip = channel->Clip();
    // The stem is the name without folder and ending: "music/MenuTheme.ogg" counts as "MenuTheme".
    if (!IsRunning() || !clip || std::filesystem::path(clip->Name()).stem() != menuMusicClip) return;
    // One show at a time: a second start of the music would otherwise leave two routines moving
    // the same dancers.
    StopAll();
    Start(Show(channel));
}

Routine MenuTimedCharactersAnimationController::Show(const SoundChannel* channel) {
    const ClipRef clip = channel->Clip();
    // Seconds become samples: 2.5 at 44100 a second is sample 110250.
    const auto sampleOf = [&clip](const MenuCharacterTiming& timing) {
        return static_cast<int>(timing.time * static_cast<float>(clip->SamplesPerSecond()));
    };
    bool areThere = false;
    while (channel->Clip() == clip) {
        if (!areThere) {
            for (const auto& character : characters) {
                character->ChangeMask();
                character->WalkIn();
            }
        }
        const int begin = channel->Position();  // later where the music has gone on from another screen
        for (const MenuCharacterTiming& timing : timings) {
            const int sample = sampleOf(timing);
            // Its moment had passed before this round began, so it is left out and not caught up
            // on.
            if (sample < begin) continue;
            co_await Until([&] { return channel->Position() >= sample; });
            Animate(timing);
        }
        // Who comes after the last dance stays for the next round.
        areThere = !timings.empty() && sampleOf(timings.back()) < begin;
        // With clips at 10 and 20 seconds and a start at 25, both were skipped and 20 lies before
        // 25: the dancers stay, and the next round leaves out the masks and the walk in. After a
        // start at 15 the clip at 20 is still danced, and they leave.
        if (!areThere) {
            co_await Seconds(1);
            for (const auto& character : characters) character->WalkOut();
        }
        int last = channel->Position();
        // A position below the last one seen means that the tune has begun again: 500 after 900000
        // ends the wait. The exchange keeps the newest position for the next comparison.
        co_await Until([&] { return channel->Position() < std::exchange(last, channel->Position()); });
    }
}

void MenuTimedCharactersAnimationController::HopTogether() {
    for (const auto& character : characters) character->Hop();
}

void MenuTimedCharactersAnimationController::Animate(const MenuCharacterTiming& timing) {
    for (const auto& character : characters) {
        // The callback holds its own handle and clip name, as it may run after this loop is over.
        character->Animate(timing.animation,
                           [dancer = character, next = timing.onCompleteAnimation] { dancer->Animate(next); });
    }
}
