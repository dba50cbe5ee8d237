/*
 * Opens the speakers or a device that renders into memory, and moves the sound on once a frame.
 * Update starts what has been decoded, moves the fades, renders or refills the streams, and takes
 * back the voices that have ended. The state is shared by the whole file: a null `device` means
 * closed, and Close resets it so that Open can run again.
 */
#include "engine/sound/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <array>
#include <utility>

#include "engine/base/Log.h"
#include "engine/sound/Voices.h"
#include "engine/time/Clock.h"
#include "engine/time/FrameSteps.h"

namespace Sound {
namespace {

// Clips leave room for many at once. In play few sound together, so all is lifted by 3.5 dB, and peaks are held back.
constexpr float overallGain = 1.5f;

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
bool isRendering = false;  // sound is unheard and moves with the Clock
bool isPaused = false;
// Carries the part of a sample that a frame leaves over: 1/64 s asks for 689.0625 samples, 689 are
// rendered and 0.0625 waits for the next frame.
double samplesDue = 0;
long long lastFrame = -1;
std::function<void(std::span<const std::int16_t>)> heard;

// OpenAL's extensions are found by name.
template <class Function>
Function Extension(const char* name) {
    return reinterpret_cast<Function>(alcGetProcAddress(device, name));
}

bool OpenSpeakers() {
    device = alcOpenDevice(nullptr);
    if (!device) {
        Log::Warning("No sound device: sounds are not heard");
        return false;
    }
    const ALCint wishes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
    context = alcCreateContext(device, wishes);
    return true;
}

void OpenUnheard() {
    // `device` is still null here, as this function is what makes it.
    const auto open = Extension<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT");
    device = open(nullptr);
    // Render relies on this format: 16 bits, left and right in turn, so two values for each
    // sample.
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             samplesPerSecond,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             ALC_OUTPUT_LIMITER_SOFT,
                             ALC_TRUE,
                             0};
    context = alcCreateContext(device, format);
    isRendering = true;
}

void Render(double seconds) {
    static const auto render = Extension<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT");
    static std::array<std::int16_t, 2 * 1024> sound;
    // After a long halt of the program the sound goes on where it was.
    samplesDue += std::min(seconds, 1.0) * samplesPerSecond;
    while (samplesDue >= 1) {
        // At most 1024 samples at a time, so that streams are refilled in between. A whole second,
        // 44100 samples, is more than the 8 * 4096 = 32768 that a stream of that rate can hold
        // ready.
        const int samples = std::min(static_cast<int>(samplesDue), static_cast<int>(sound.size() / 2));
        render(device, sound.data(), samples);
        samplesDue -= samples;
        Voices::RefillStreams();
        if (heard) heard(std::span(sound).first(static_cast<std::size_t>(2 * samples)));
    }
}

}  // namespace

void Open(Output output) {
    // Channels and clips call this before they use the device, so it must cost nothing when open.
    if (device) return;
    // OpenSpeakers leaves `device` null where it fails, and the unheard device takes its place.
    if (output == Output::Unheard || !OpenSpeakers()) OpenUnheard();
    // Must come before the calls below: OpenAL works on the current context.
    alcMakeContextCurrent(context);
    alListenerf(AL_GAIN, overallGain);
    Voices::Open();
    OnFrame(FramePhase::Animate, Update);
    // Made after Voices::Open has built the array of voices, so it is destroyed before that array,
    // and Close still finds the voices whole.
    static const struct AtExit {
        ~AtExit() { Close(); }
    } atExit;
}

void Close() {
    if (!device) return;
    // The voices go first, while their sources can still be stopped and deleted in the current
    // context.
    Voices::Close();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(context, nullptr));
    alcCloseDevice(std::exchange(device, nullptr));
    isRendering = isPaused = false;
    samplesDue = 0;
    lastFrame = -1;
}

bool IsOpen() { return device != nullptr; }

void Update() {
    // A second call in the same frame must do nothing, or fades and rendered sound would move by
    // its time twice.
    if (!device || isPaused || lastFrame == Clock::Frame()) return;
    lastFrame = Clock::Frame();
    // Before rendering, so that a clip that is ready sounds in this frame; ended voices are looked
    // for last, as rendering may bring them to their end.
    Voices::BeginDecoded();
    Voices::MoveFades(Clock::UnscaledDelta());
    if (isRendering) {
        Render(Clock::UnscaledDelta());
    } else {
        Voices::RefillStreams();
    }
    Voices::TakeBackEnded();
}

void SetPaused(bool paused) {
    if (!device || paused == isPaused) return;
    isPaused = paused;
    // Rendered sound needs no more than the flag: Update returns early, and nothing is rendered.
    if (isRendering) return;
    const auto change = Extension<LPALCDEVICEPAUSESOFT>(paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT");
    if (change) change(device);
}

void ListenTo(std::function<void(std::span<const std::int16_t>)> listener) { heard = std::move(listener); }

}  // namespace Sound
