// Plays the clips of a figure built of parts; several at once, mixed by weight.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ClipSet.h"
#include "engine/draw/Drawable.h"

class Animation : public Component {
  public:
    std::string clips;       // the name of the clip set
    std::string playsFirst;  // when it is switched on

    // A clip as this figure plays it.
    struct State {
        const Clip* clip = nullptr;
        float time = 0;
        float speed = 1;
        float weight = 0;
        bool isPlaying = false;

        float aim = 0;   // where the weight is going
        float fade = 0;  // its change in a second
        bool stopsFaded = false;

        // It stays in its last pose until another clip takes over.
        bool HasEnded() const { return !clip->loops && time >= clip->length; }
    };

    // None where the figure has no such clip; that is logged.
    State* Find(std::string_view clip);
    bool Has(std::string_view clip) const { return set && set->clips.contains(clip); }

    // Alone, from its beginning.
    void Play(std::string_view clip);
    // Fades it in and all others out.
    void CrossFade(std::string_view clip, float seconds);
    // Its weight moves to `weight`; a clip that fades out stops then.
    void Fade(std::string_view clip, float weight, float seconds);
    void Stop(std::string_view clip);
    void StopAllClips();
    bool IsPlaying(std::string_view clip);

    // Uses these clips instead of a file's. They outlive the figure.
    void Use(const ClipSet& clipSet);
    // Puts the parts where the clips have them now.
    void Apply();
    // The parts' present places become those that clips start from.
    void Rest();
    // Puts one part there; clips start from that place.
    void RestAt(Object& object, Vec2 position);

    // Moves on by that time.
    void Advance(float seconds);
    // Every running figure by the frame's game time.
    static void StepAll();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<Animation>& c);

  private:
    struct Part {
        Handle<Object> object;
        Handle<Drawable> picture;
        Vec2 position;
        Vec2 scale;
        float rotation = 0;
        float alpha = 1;
        Pose pose;
        bool isMoved = false;
    };

    void StepClip(std::size_t index, float seconds);
    void CallEvents(const Clip& clip, float from, float to);  // each once in a round

    const ClipSet* set = nullptr;
    std::vector<State> states;  // in the order of the set's clips
    std::vector<Part> parts;
};
