/*
 * Writes rendered sound to a WAV file through the listener that Sound calls for each rendered
 * piece; sound that goes to speakers doesn't pass there.
 */
#include "engine/sound/Recording.h"

#include <sndfile.h>

#include <memory>

#include "engine/base/Log.h"
#include "engine/sound/Sound.h"

bool Sound::RecordTo(const std::string& path) {
    SF_INFO info{};
    info.samplerate = samplesPerSecond;
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    // The listener shares the file, which is closed when the last copy of the listener goes.
    const std::shared_ptr<SNDFILE> file(sf_open(path.c_str(), SFM_WRITE, &info), sf_close);
    if (!file) {
        Log::Error("Recording ", path, ": ", sf_strerror(nullptr));
        return false;
    }
    ListenTo([file](std::span<const std::int16_t> sound) {
        sf_write_short(file.get(), sound.data(), static_cast<sf_count_t>(sound.size()));
    });
    return true;
}
