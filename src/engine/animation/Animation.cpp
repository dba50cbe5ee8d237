/*
 * Turns the clips of a set into movement of the host's parts. Use builds one state for each clip
 * and one part for each path of the set, in the set's order, and Rest notes where the parts stand.
 * The figures that are switched on share one list, which StepAll walks. Advance moves each playing
 * state on in StepClip, which also sends the clip's events, and then Apply sums the weighted poses
 * onto the resting places. An event may end or destroy the figure, so handles are checked after
 * each call.
 */
#include "engine/animation/Animation.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/time/Clock.h"

namespace {

std::vector<Animation*> running;

}  // namespace

void Animation::OnCreate() {
    // A set given through Use before this point is kept.
    if (!set && !clips.empty()) Use(ClipSet::Find(clips));
}

void Animation::Use(const ClipSet& clipSet) {
    set = &clipSet;
    states.clear();
    // A state points into the set's map, so the set must outlive it. Clearing the states also ends
    // the life of pointers that Find gave out.
    for (const auto& [name, clip] : set->clips) states.push_back({.clip = &clip});
    parts.clear();
    for (const std::string& path : set->parts) {
        Object* object = path.empty() ? &Host() : Host().FindChild(path);
        // A missing part still gets its entry, because tracks name their part by its index in this
        // list.
        if (!object) Log::Warning("\"", Host().Path(), "\" has no part \"", path, "\" to move");
        parts.push_back({.object = object,
                         .picture = object ? object->Get<Drawable>() : nullptr,
                         .position = {},
                         .scale = {},
                         .pose = {}});
    }
    Rest();
}

void Animation::Rest() {
    // Called while a clip holds a pose, this makes that pose the new resting place.
    for (Part& part : parts) {
        const Object* object = part.object.Get();
        if (!object) continue;
        part.position = object->Position();
        part.rotation = object->Rotation();
        part.scale = object->Scale();
        part.alpha = part.picture ? part.picture->color.a : 1;
    }
}

void Animation::RestAt(Object& object, Vec2 position) {
    object.SetPosition(position);
    for (Part& part : parts) {
        if (part.object.Get() == &object) part.position = position;
    }
}

Animation::State* Animation::Find(std::string_view clip) {
    if (set) {
        const auto found = set->clips.find(clip);
        // States lie in the order of the map, so the distance from its beginning is the index.
        if (found != set->clips.end())
            return &states[static_cast<std::size_t>(std::distance(set->clips.begin(), found))];
    }
    Log::Warning("\"", Host().Path(), "\" has no clip \"", clip, "\"");
    return nullptr;
}

void Animation::Play(std::string_view clip) {
    State* state = Find(clip);
    if (!state) return;
    // This clears the chosen clip as well, so it must come before its weight is set.
    StopAllClips();
    state->time = 0;
    state->weight = state->aim = 1;
    state->isPlaying = true;
    state->stopsFaded = false;
}

void Animation::CrossFade(std::string_view clip, float seconds) {
    State* state = Find(clip);
    if (!state) return;
    for (State& other : states) {
        if (&other == state || !other.isPlaying) continue;
        other.aim = 0;
        // The speed comes from the present weight, so that all others reach zero together: 0.5
        // over 0.25 seconds falls by 2 a second.
        other.fade = seconds > 0 ? other.weight / seconds : INFINITY;
        other.stopsFaded = true;
    }
    Fade(clip, 1, seconds);
}

void Animation::Fade(std::string_view clip, float weight, float seconds) {
    State* state = Find(clip);
    if (!state) return;
    // A clip that still runs keeps its time. One that has ended begins again but keeps its weight,
    // so the figure doesn't jump out of the blend.
    if (!state->isPlaying || state->HasEnded()) {
        state->time = 0;
        if (!state->isPlaying) state->weight = 0;
        state->isPlaying = true;
    }
    state->aim = weight;
    state->fade = seconds > 0 ? std::abs(weight - state->weight) / seconds : INFINITY;
    state->stopsFaded = weight <= 0;
}

void Animation::Stop(std::string_view clip) {
    State* state = Find(clip);
    if (!state) return;
    state->isPlaying = false;
    state->weight = state->aim = 0;
}

void Animation::StopAllClips() {
    for (State& state : states) {
        state.isPlaying = false;
        state.weight = state.aim = 0;
    }
}

bool Animation::IsPlaying(std::string_view clip) {
    const State* state = Find(clip);
    // A clip that stays in its last pose still has isPlaying set, but counts as finished here.
    return state && state->isPlaying && !state->HasEnded();
}

void Animation::StepAll() {
    // By index, since an event may switch on another figure and make the list grow, which would
    // break iterators.
    for (std::size_t i = 0; i < running.size(); ++i) running[i]->Advance(Clock::Delta());
}

void Animation::Advance(float seconds) {
    const Handle<Animation> self = this;
    for (std::size_t i = 0; i < states.size(); ++i) {
        if (states[i].isPlaying) StepClip(i, seconds);
        if (!self || !IsRunning()) return;  // an event ended it
    }
    Apply();
}

void Animation::StepClip(std::size_t index, float seconds) {
    State& state = states[index];
    const Clip& clip = *state.clip;
    const float before = state.time;
    const float after = before + seconds * state.speed;
    if (state.weight < state.aim) {
        // The aim comes first on purpose: an infinite fade times zero seconds is not a number, and
        // std::min and std::max then return their first argument.
        state.weight = std::min(state.aim, state.weight + state.fade * seconds);
    } else if (state.weight > state.aim) {
        state.weight = std::max(state.aim, state.weight - state.fade * seconds);
    }
    if (state.stopsFaded && state.weight <= 0) {
        state.isPlaying = state.stopsFaded = false;
        return;
    }
    if (clip.loops) {
        state.time = std::fmod(after, clip.length);
        // When played backwards, fmod keeps the sign: -0.1 in a clip of 1.2 seconds becomes 1.1.
        if (state.time < 0) state.time += clip.length;
    } else {
        state.time = std::clamp(after, 0.0f, clip.length);  // and stays in its last pose
    }
    // Judged by the time before the step. Otherwise an event at the very end would be called again
    // in each later step.
    const bool hasEnded = !clip.loops && before >= clip.length;
    if (clip.events.empty() || after <= before || hasEnded) return;
    if (after < clip.length) return CallEvents(clip, before, after);
    const Handle<Animation> self = this;
    // Taken before the events run, since a handler may play another clip or replace the states.
    const float restart = clip.loops ? state.time : 0;
    // A round that ends calls the rest of its events, then those of the new round. With length
    // 1.2, a step from 1.1 to 1.4 covers 1.1 to the end and then 0 to 0.2.
    CallEvents(clip, before, INFINITY);
    if (self && restart > 0) CallEvents(clip, 0, restart);
}

void Animation::CallEvents(const Clip& clip, float from, float to) {
    const Handle<Animation> self = this;
    for (const ClipEvent& event : clip.events) {
        // The start counts and the end doesn't, so an event on the border of two steps is called
        // once.
        if (event.time < from || event.time >= to) continue;
        Host().Send(event.call, {.text = event.text, .number = event.number, .object = {}});
        if (!self) return;
    }
}

void Animation::Apply() {
    float total = 0;
    for (const State& state : states) total += state.isPlaying ? state.weight : 0;
    // Weights above 1 in total are scaled down, smaller ones are not: 1 and 1 count half each,
    // while a single 0.3 gives 0.3 of its movement.
    const float share = 1 / std::max(total, 1.0f);
    for (Part& part : parts) part.pose = {};
    for (const State& state : states) {
        if (!state.isPlaying || state.weight <= 0) continue;
        for (const Track& track : state.clip->tracks) {
            parts[track.part].pose.values[track.value] += track.At(state.time) * state.weight * share;
        }
    }
    for (Part& part : parts) {
        Object* object = part.object.Get();
        const auto& by = part.pose.values;
        const bool moves = std::ranges::any_of(by, [](float value) { return value != 0; });
        // A part that was moved gets one more pass when its pose returns to zero, which puts it
        // back at rest.
        if (!object || (!moves && !part.isMoved)) continue;  // others may move what no clip holds
        part.isMoved = moves;
        object->SetPosition(part.position + Vec2{by[Pose::X], by[Pose::Y]});
        object->SetRotation(part.rotation + by[Pose::Rotation]);
        // Factors are stored as differences from 1: a scale of 1.2 is 0.2, and at half weight
        // gives 1.1 times the resting scale.
        object->SetScale(part.scale * Vec2{1 + by[Pose::ScaleX], 1 + by[Pose::ScaleY]});
        if (part.picture) part.picture->color.a = part.alpha * (1 + by[Pose::Alpha]);
    }
}

void Animation::OnEnable() {
    running.push_back(this);
    if (!playsFirst.empty()) Play(playsFirst);
}

// Must leave the list, which holds plain pointers.
void Animation::OnDisable() { std::erase(running, this); }

void Animation::Describe(Class<Animation>& c) {
    c.Field("clips", &Animation::clips);
    c.Field("plays", &Animation::playsFirst);
}

REGISTER(Animation);
