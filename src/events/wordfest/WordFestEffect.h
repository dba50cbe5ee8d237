// A word of the fair is found in a level: its letters rise as tiles and fly, one after the other, into the fair's sign.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/draw/Panel.h"
#include "engine/text/Label.h"

class WordFestEffect : public Component {
  public:
    // Behind those that still fly.
    static void Play(std::string word, const std::string& scoreBefore);

    void OnStart() override { Start(EffectSequence()); }
    static void Describe(Class<WordFestEffect>& c);

  private:
    Routine EffectSequence();
    Routine LetterTravel(Handle<Object> tile, float delay);
    std::vector<Handle<Object>> WordCreate(const std::string& word);

    Handle<Object> wordFestLetters;
    Handle<Object> sign;
    Handle<Label> points;
    std::deque<std::string> words;
};
