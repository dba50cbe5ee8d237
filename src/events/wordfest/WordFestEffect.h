// A word of the fair is found in a level: its letters rise as tiles and fly, one after the other, into the fair's sign.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "engine/particles/ParticleSystem.h"
#include "events/wordfest/WordFestButton.h"

class Notification;

class WordFestEffect : public Component {
  public:
    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<WordFestEffect>& c);

  private:
    void doEffect(const Notification& note);
    Routine EffectSequence();
    std::vector<Handle<Object>> WordCreate(const std::string& word);
    Routine LetterTravel(Handle<Object> tile, float delay, bool shakes);

    Handle<Object> wordFestLetters;
    Handle<WordFestButton> wordfest_ingame_button;
    Handle<ParticleSystem> wordFestConfetti;
    std::deque<std::string> words;  // the first one is flying
    float button_target = 1;
    float button_current = 1;
};
