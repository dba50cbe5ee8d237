// Makes the game's sounds and music from the recipes beside them.
//
//     sound_maker assets/sounds assets/music        makes what has changed
//     sound_maker --check assets/sounds             only tells what is out of date, and fails if anything is
//     sound_maker --measure FILE...                 tells how loud recordings are
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "Finish.h"
#include "Meter.h"
#include "Sampled.h"
#include "Speech.h"
#include "engine/base/Text.h"

namespace {

// Raise it when an instrument changes, so that all clips are made again.
constexpr int version = 4;

std::string StampOf(const ClipRecipe& clip) {
    std::uint64_t sum = 14695981039346656037u + version;
    for (const char character : clip.text) sum = (sum ^ static_cast<unsigned char>(character)) * 1099511628211u;
    return Text("recipe ", sum);
}

Stereo Make(const ClipRecipe& clip) {
    constexpr double ringingOn = 6;
    double end = clip.length;
    for (const Note& note : clip.notes) end = std::max(end, note.start + note.length);
    const auto samples = static_cast<std::size_t>((end + ringingOn) * samplesPerSecond);
    Stereo sound{std::vector<float>(samples), std::vector<float>(samples)};
    for (const Note& note : clip.notes) {
        if (!IsSampled(note.instrument)) PlayNote(note, sound);
    }
    PlaySampled(clip.notes, sound);
    for (const Speech& speech : clip.speeches) Speak(speech, sound);
    AddRoom(sound, clip.room);
    if (clip.isLoop) {
        CloseLoop(sound, static_cast<std::size_t>(clip.length * samplesPerSecond));
    } else {
        if (clip.length > 0 && !clip.isStereo) CutAt(sound, clip.length);
        TrimEnd(sound);
    }
    if (!clip.isStereo) MixToOne(sound);
    SetLoudness(sound, clip.loudness);
    return sound;
}

// Makes the clips of one recipe file that aren't up to date, or only counts them.
int MakeClips(const std::filesystem::path& recipe, bool onlyCheck) {
    int made = 0;
    for (const ClipRecipe& clip : ReadRecipes(recipe)) {
        const std::string path = recipe.parent_path() / Text(clip.name, ".", clip.format);
        const std::string stamp = StampOf(clip);
        if (ReadComment(path) == stamp) continue;
        ++made;
        if (onlyCheck) {
            std::printf("%s is out of date\n", path.c_str());
            continue;
        }
        const Stereo sound = Make(clip);
        WriteSound(path, sound, clip.isStereo, stamp);
        std::printf("%-55s %6.2f s  %6.1f LUFS  peak %.2f\n", path.c_str(),
                    static_cast<double>(sound.left.size()) / samplesPerSecond, Loudness(sound), Peak(sound));
    }
    return made;
}

void Measure(const std::string& path) {
    const Meter meter = MeasureFile(path);
    std::printf("%-40s %6.1f LUFS  true peak %5.1f dB\n", std::filesystem::path(path).stem().c_str(), meter.Loudness(),
                meter.TruePeak());
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const bool onlyCheck = std::ranges::find(words, "--check") != words.end();
    const bool onlyMeasure = !words.empty() && words.front() == "--measure";
    int changed = 0;
    try {
        for (const std::string& folder : words) {
            if (folder.starts_with("--")) continue;
            if (onlyMeasure) {
                Measure(folder);
                continue;
            }
            for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
                if (entry.path().extension() == ".recipe") changed += MakeClips(entry.path(), onlyCheck);
            }
        }
    } catch (const RecipeError& error) {
        std::fprintf(stderr, "%s\n", error.message.c_str());
        return 1;
    } catch (const std::filesystem::filesystem_error& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return onlyCheck && changed > 0 ? 1 : 0;
}
