#include "creatures/MenuTimedCharactersAnimationController.h"

#include <filesystem>
#include <utility>

#include <nlohmann/json.hpp>
#include "core/messages/NotificationCenter.h"

static const Registered<MenuTimedCharactersAnimationController> registered("MenuTimedCharactersAnimationController");

bool Read(const Json& json, MenuCharacterTiming& value, FieldContext& context) {
    if (!json.is_object() || !json.contains("time") || !json["time"].is_number()) {
        return context.Fail("a time and its clips are needed");
    }
    value.time = json["time"].get<float>();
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
    Host().SetActive(false);
}

void MenuTimedCharactersAnimationController::OnStartedMusic(const Notification& note) {
    const SoundChannel* channel = note.Get<const SoundChannel*>();
    const bool isMenuMusic = channel->Clip() && std::filesystem::path(channel->Clip()->Name()).stem() == menuMusicClip;
    if (!isMenuMusic || !IsRunning()) return;
    StopAll();
    Start(Show(channel));
}

Routine MenuTimedCharactersAnimationController::Show(const SoundChannel* channel) {
    const ClipRef music = channel->Clip();
    while (channel->Clip() == music) {
        for (const auto& character : characters) {
            character->ChangeMask();
            character->WalkIn();
        }
        for (std::size_t i = 0; i < timings.size(); ++i) {
            const float sample = timings[i].time * static_cast<float>(music->SamplesPerSecond());
            co_await Until([&] { return static_cast<float>(channel->Position()) >= sample; });
            Animate(timings[i]);
        }
        co_await Seconds(1);
        for (const auto& character : characters) character->WalkOut();
        int last = channel->Position();
        co_await Until([&] { return std::exchange(last, channel->Position()) > channel->Position(); });
    }
}

void MenuTimedCharactersAnimationController::Animate(const MenuCharacterTiming& timing) {
    for (const auto& character : characters) {
        character->Animate(timing.animation,
                           [dancer = character, next = timing.onCompleteAnimation] { dancer->Animate(next); });
    }
}
