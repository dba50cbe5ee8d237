/*
 * Reads a text of recipes into clips whose notes and lengths are in seconds. Reader goes through
 * it line by line: lines above the first clip are stored and replayed at the start of each clip,
 * and Take acts on the first word of every other line. Notes go straight into the clip or, after a
 * "part" line, into a named part that stays in beats until "play" places it. Tempo, parts and the
 * row of chance numbers start anew with each clip, so a clip comes out the same whatever stands
 * before it. Errors leave through Fail as a RecipeError.
 */
#include "Recipe.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <sstream>

#include "Instruments.h"
#include "Sampled.h"
#include "engine/base/Text.h"

namespace {

using Words = std::vector<std::string>;

Words Split(const std::string& line) {
    // A comment needs a space before its "#", or the sharp in "C#4" would begin one. A "#" at the
    // very start of the line is caught below.
    std::istringstream in(line.substr(0, line.find(" #")));
    Words words;
    for (std::string word; in >> word;) words.push_back(word);
    if (!words.empty() && words[0][0] == '#') words.clear();
    return words;
}

struct Part {
    // Given in the "part" line, not taken from the notes, so a part may end with a rest.
    double beats = 0;
    std::vector<Note> notes;  // times in beats
};

class Reader {
  public:
    explicit Reader(std::string recipePath) : path(std::move(recipePath)) {}

    std::vector<ClipRecipe> Read() {
        std::ifstream file(path);
        if (!file) throw RecipeError{Text(path, ": can't be opened")};
        for (std::string line; std::getline(file, line);) {
            ++lineNumber;
            const Words words = Split(line);
            if (words.empty()) continue;
            if (words[0] == "clip") {
                // Checks the clip before this one and resets the state, so it must come before the
                // new clip is added.
                FinishClip();
                clips.push_back({.name = Argument(words, 1)});
            } else if (clips.empty()) {
                // Lines above the first clip hold for all of them.
                common.push_back(line);
                continue;
            } else {
                Take(words, line);
                continue;
            }
            // Only now, since Take writes into the newest clip. An error in a shared line is
            // reported with the number of the clip's line.
            for (const std::string& shared : common) Take(Split(shared), shared);
        }
        // The last clip has no clip line after it to finish it.
        FinishClip();
        return std::move(clips);
    }

  private:
    [[noreturn]] void Fail(const std::string& reason) const {
        throw RecipeError{Text(path, ":", lineNumber, ": ", reason)};
    }
    const std::string& Argument(const Words& words, std::size_t index) const {
        if (index >= words.size()) Fail(Text("something is missing after \"", words.back(), "\""));
        return words[index];
    }
    double Number(const Words& words, std::size_t index) const {
        const std::string& word = Argument(words, index);
        std::size_t used = 0;
        double number = 0;
        try {
            number = std::stod(word, &used);
        } catch (const std::exception&) {
        }
        // After an exception used is still 0, so this catches "abc" as well as "3x", where only
        // one of two characters was read.
        if (used != word.size()) Fail(Text("\"", word, "\" is not a number"));
        return number;
    }
    float Pitch(const std::string& word) const {
        const std::optional<float> pitch = PitchOf(word);
        if (!pitch) Fail(Text("\"", word, "\" is neither a note nor a word of the recipes"));
        return *pitch;
    }

    void Take(const Words& words, const std::string& line) {
        ClipRecipe& clip = clips.back();
        // Gathers the lines as written, shared ones included, but without the clip line itself.
        clip.text += line + "\n";
        const std::string& first = words[0];
        if (first == "loop") {
            clip.isLoop = true;
        } else if (first == "stereo") {
            clip.isStereo = true;
        } else if (first == "mp3") {
            clip.format = first;
        } else if (first == "length") {
            // Uses the tempo in force at this line, so "tempo" has to stand above it: at 120, a
            // length of 8 is 4 seconds.
            clip.length = Number(words, 1) * Beat();
        } else if (first == "loudness") {
            clip.loudness = static_cast<float>(Number(words, 1));
        } else if (first == "room") {
            clip.room = static_cast<float>(Number(words, 1));
        } else if (first == "tempo") {
            tempo = Number(words, 1);
        } else if (first == "part") {
            partName = Argument(words, 1);
            // From here on notes go into this part, until another part or clip begins. A name used
            // again replaces the earlier part.
            parts[partName] = {.beats = Number(words, 2), .notes = {}};
        } else if (first == "play") {
            // Words are played one after the other; a "+" within a word joins parts that sound
            // together.
            for (std::size_t i = 1; i < words.size(); ++i) PlayParts(words[i]);
        } else if (first == "say") {
            TakeSpeech(words);
        } else if (IsInstrument(first) || IsSampled(first)) {
            // Instruments come last, so a word of the recipes wins over an instrument of the same
            // name.
            TakeNotes(words);
        } else {
            Fail(Text("\"", first, "\" is no instrument and no word of the recipes"));
        }
    }

    // say ar C5 WORDS...
    void TakeSpeech(const Words& words) {
        Speech speech{.voice = Argument(words, 1), .words = {}, .pitch = Pitch(Argument(words, 2))};
        for (std::size_t i = 3; i < words.size(); ++i) speech.words += words[i] + " ";
        clips.back().speeches.push_back(speech);
    }

    // INSTRUMENT NOTES... [every B] [at B] [for B] [to NOTE] [volume V] [pan P] [fade S] [repeat N] [scatter N]
    //                     [roll B]
    // Among the notes "-" is a rest, "." holds the note before it, "C4+E4" is a chord, "D5>C5" a note with a grace
    // note before it, and "|" a bar line.
    void TakeNotes(const Words& words) {
        // This is also the list of known options: any other word counts as part of the melody.
        // Zero for "for", "to" and "fade" means that nothing was asked for.
        std::map<std::string, double> options = {{"every", 0},   {"at", 0},  {"for", 0},  {"to", 0},
                                                 {"volume", 1},  {"pan", 0}, {"fade", 0}, {"repeat", 1},
                                                 {"scatter", 0}, {"roll", 0}};
        Words melody;
        for (std::size_t i = 1; i < words.size(); ++i) {
            if (!options.contains(words[i])) {
                if (words[i] != "|") melody.push_back(words[i]);
            } else if (words[i] == "to") {
                options["to"] = Pitch(Argument(words, ++i));
            } else {
                // The copy is needed: the right side of the assignment runs first and moves i, so
                // words[i] would then name the value instead of the option.
                const std::string option = words[i];
                options[option] = Number(words, ++i);
            }
        }
        if (melody.empty()) Fail("no notes");
        Note note{.instrument = words[0],
                  .length = options["for"],
                  .pitchAtEnd = static_cast<float>(options["to"]),
                  .volume = static_cast<float>(options["volume"]),
                  .pan = static_cast<float>(options["pan"]),
                  .fade = static_cast<float>(options["fade"])};
        if (options["scatter"] > 0) return Scatter(note, melody, options["at"], static_cast<int>(options["scatter"]));

        // Runs on through the repeats: four notes every 0.5 beats let the second round begin 2
        // beats later. With no "every" all notes start together.
        double at = options["at"];
        const double step = options["every"];
        for (int round = 0; round < static_cast<int>(options["repeat"]); ++round) {
            for (std::size_t i = 0; i < melody.size(); ++i, at += step) {
                if (melody[i] == "-" || melody[i] == ".") continue;
                // In "C5 . . E5" every 0.5 beats, C5 is held for 3 steps and lasts 1.5 beats,
                // unless "for" sets the length.
                std::size_t held = 1;
                while (i + held < melody.size() && melody[i + held] == ".") ++held;
                note.start = at;
                note.length = options["for"] > 0 ? options["for"] : step * static_cast<double>(held);
                AddWithGrace(note, melody[i], held > 1 ? options["roll"] : 0);
            }
        }
    }

    // So many notes at any time within the length: rain, coins, a crowd of bubbles.
    void Scatter(Note note, const Words& melody, double at, int count) {
        // Here "for" is the span to fill, not the length of a note, which is therefore set to
        // zero.
        const double within = note.length;
        note.length = 0;
        for (int i = 0; i < count; ++i) {
            Note one = note;
            // Each note falls at random within its own slice, so they neither bunch up nor leave
            // long gaps. With 8 notes over 4 beats the third starts between 1 and 1.5 beats after
            // "at".
            one.start = at + within * (i + Chance()) / count;
            one.volume *= 0.4f + 0.6f * static_cast<float>(Chance());
            one.pan = static_cast<float>(1.6 * Chance() - 0.8);
            // Chance stays below 1, so the index stays within the melody, which TakeNotes has made
            // sure isn't empty.
            AddChord(one, melody[static_cast<std::size_t>(Chance() * static_cast<double>(melody.size()))]);
        }
    }

    // The grace note takes its time from the note itself. Held notes roll: they are struck again and again.
    void AddWithGrace(Note note, const std::string& name, double roll) {
        const std::size_t grace = name.find('>');
        if (grace != std::string::npos) {
            // 0.09 seconds in beats, which is 0.18 at a tempo of 120, but at most half the note.
            // Start and length then move by the same amount, so the note still ends on time.
            const double length = std::min(0.09 / Beat(), note.length / 2);
            Note first = note;
            first.length = length;
            first.volume *= 0.7f;
            AddChord(first, name.substr(0, grace));
            note.start += length;
            note.length -= length;
        }
        const std::string chord = grace == std::string::npos ? name : name.substr(grace + 1);
        if (roll <= 0) return AddChord(note, chord);
        // Whole strokes only: 2 beats with a roll of 0.25 make 8.
        const int strokes = static_cast<int>(note.length / roll);
        note.length = roll;
        for (int i = 0; i < strokes; ++i, note.start += roll) {
            Note stroke = note;
            // The first stroke has full strength, then the roll swells: of 8 strokes the second
            // has 0.375 and the last 0.525.
            stroke.volume *= i == 0 ? 1.0f : 0.35f + 0.2f * static_cast<float>(i) / static_cast<float>(strokes);
            AddChord(stroke, chord);
        }
    }

    void AddChord(Note note, const std::string& chord) {
        std::istringstream in(chord);
        for (std::string name; std::getline(in, name, '+');) {
            note.pitch = Pitch(name);
            Note sounding = note;
            // Zero means that no glide was asked for. It is set on the copy, so that each tone of
            // a chord ends on its own pitch.
            if (sounding.pitchAtEnd == 0) sounding.pitchAtEnd = sounding.pitch;
            if (partName.empty()) {
                AddAt(sounding, 0);
            } else {
                parts[partName].notes.push_back(sounding);
            }
        }
    }

    // The one place where a note's beats become seconds. It works on a copy, so a part can be
    // played again, even at another tempo. At 120, start 3 in a part played from beat 4 lies at
    // 3.5 seconds. The fade is in seconds already.
    void AddAt(Note note, double beat) {
        note.start = (note.start + beat) * Beat();
        note.length *= Beat();
        clips.back().notes.push_back(note);
    }

    // "chords+tune": both at once.
    void PlayParts(const std::string& names) {
        std::istringstream in(names);
        double beats = 0;
        for (std::string name; std::getline(in, name, '+');) {
            const auto part = parts.find(name);
            if (part == parts.end()) Fail(Text("there is no part \"", name, "\""));
            // The longest of the joined parts decides when the next one begins.
            beats = std::max(beats, part->second.beats);
            for (Note note : part->second.notes) {
                // The beat is struck hardest, and no hand strikes twice alike.
                const double onBeat = std::abs(note.start - std::round(note.start));
                // A note on the beat gets 0.9 to 1.05 of its volume, one halfway between beats
                // 0.725 to 0.875.
                note.volume *= static_cast<float>(1.05 - 0.35 * onBeat - 0.15 * Chance());
                // Up to 8 ms early or late, but never before the part begins.
                note.start = std::max(0.0, note.start + 0.016 * (Chance() - 0.5) / Beat());
                AddAt(note, playedBeats);
            }
        }
        playedBeats += beats;
        // Each "play" sets the length anew, so a "length" line has to come after it to have
        // effect.
        clips.back().length = playedBeats * Beat();
    }

    void FinishClip() {
        if (!clips.empty()) {
            const ClipRecipe& clip = clips.back();
            if (clip.notes.empty() && clip.speeches.empty()) Fail(Text("clip ", clip.name, " is silent"));
            if (clip.isLoop && clip.length <= 0) Fail(Text("clip ", clip.name, " loops and needs a length"));
        }
        // The shared lines are replayed after this and may set a tempo again.
        tempo = 60;
        playedBeats = 0;
        partName.clear();
        parts.clear();
        chance = 1;
    }

    double Beat() const { return 60 / tempo; }
    double Chance() {
        // Started at 1, this never reaches 0, so the result lies strictly between 0 and 1. The
        // product needs more than 32 bits. One draw more or less changes all later ones in the
        // clip.
        chance = chance * 48271 % 2147483647;
        return static_cast<double>(chance) / 2147483647;
    }

    std::string path;
    int lineNumber = 0;
    std::vector<std::string> common;
    std::vector<ClipRecipe> clips;
    double tempo = 60;  // beats a minute: without a tempo a beat is a second
    double playedBeats = 0;
    // While this is empty, notes go straight into the clip.
    std::string partName;
    std::map<std::string, Part> parts;
    long long chance = 1;
};

}  // namespace

std::vector<ClipRecipe> ReadRecipes(const std::string& path) { return Reader(path).Read(); }

std::optional<float> PitchOf(const std::string& name) {
    if (name.empty()) return {};
    if (name == "x") return 440;
    // A plain number is the pitch in Hz.
    if (name.find_first_not_of("0123456789.") == std::string::npos) return std::stof(name);
    // Semitones from the A of the same octave.
    static const std::map<char, int> tones = {{'C', -9}, {'D', -7}, {'E', -5}, {'F', -4},
                                              {'G', -2}, {'A', 0},  {'B', 2}};
    const auto tone = tones.find(name[0]);
    const bool isSharp = name.size() == 3 && name[1] == '#';
    // Flats and anything else that isn't a letter, perhaps a sharp, and one digit give an empty
    // result.
    if (tone == tones.end() || name.size() != (isSharp ? 3u : 2u) || !std::isdigit(name.back())) return {};
    // C5 is -9 + 12 = 3 semitones above 440 Hz, about 523 Hz; F#4 is -4 + 1 = -3, about 370 Hz.
    const int steps = tone->second + isSharp + 12 * (name.back() - '4');
    return 440 * std::pow(2.0f, static_cast<float>(steps) / 12);
}
