// Where all sound goes. Sounds are clips (SoundClip.h) that play on channels (SoundChannel.h):
//
//     Sound::Open(Sound::Output::Speakers);       // once, before the first clip plays
//     SoundChannel door;
//     door.Play(SoundClip::FromFile("assets/sounds/DoorOpening.ogg"));
//     door.FadeTo(0, 0.5f, AfterFade::Stop);
//
// Unheard output is rendered all the same, as far as the Clock moves: play positions and ends of sounds
// are those that a player would hear. It also stands in where a machine has no sound device.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

namespace Sound {

enum class Output { Speakers, Unheard };

constexpr int samplesPerSecond = 44100;  // of unheard output

// Joins the frame loop. Later calls change nothing until Close.
void Open(Output output = Output::Unheard);
void Close();  // ends all that plays; clips and channels may outlive it, silent
bool IsOpen();

// Called by the frame loop: moves fades and unheard sound on by the frame's real time.
void Update();

// While the device shows something else.
void SetPaused(bool paused);

// Hands over the rendered sound of unheard output, left and right in turn.
void ListenTo(std::function<void(std::span<const std::int16_t> sound)> listener);

}  // namespace Sound
