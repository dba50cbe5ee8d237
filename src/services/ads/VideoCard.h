// The video that a desk has: postcards from the player's own islands, with those who live there. It covers everything
// and counts down; closed before the end, it pays nothing.
#pragma once

#include <functional>

#include "engine/object/Object.h"
#include "engine/text/Label.h"
#include "publisher_sdk/base/AdEvent.h"

class Character;

class VideoCard : public Component {
  public:
    static constexpr int postcards = 3;
    static constexpr float secondsForEach = 3;

    // Told once whether it was watched to its end.
    using Answer = std::function<void(bool isWatched)>;
    static void Show(Quorvane::AdType type, Answer answer);

    void CloseScreen();

    void OnStart() override { Start(Play()); }
    void OnDestroy() override { Tell(); }
    static void Describe(Class<VideoCard>& c);

  private:
    Routine Play();
    Routine Leave();
    void ShowPostcard(int number);
    void Tell();

    Handle<Object> postcard;
    Handle<Object> island;  // its picture comes here
    Handle<Character> creature;
    Handle<Label> islandName;
    Handle<Label> creatureName;
    Handle<Label> words;
    Handle<Object> countdown;
    Handle<Object> gift;  // beside the seconds, where it pays
    Handle<Label> secondsLeft;
    Handle<Object> end;  // the button

    Answer answer;
    bool isWatched = false;
    bool isLeaving = false;
};
