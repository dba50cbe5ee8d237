// The inbox on its sheet of paper. Its letters drop in one after the other.
#pragma once

#include <vector>

#include "social/friends/MessageCenterItem.h"
#include "ui/effects/SpriteSpawner.h"
#include "ui/layout/LongList.h"

class FacebookRequestsList : public Component {
  public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<FacebookRequestsList>& c);

  private:
    // As they were when they came. Those that are answered stay until the list goes.
    struct Entry {
        Letter letter;
        LetterStage stage = LetterStage::AtRest;
    };

    void TakeNewLetters();
    void Fill(Object& row, int index);
    Routine LetRowsIn();
    void Answer(int index);
    void Finish(const RequestInfo& request, bool isDone);
    Routine FlyToCounter(Vec2 from);

    Handle<LongList> list;
    Handle<Object> none;  // instead of it
    Handle<SpriteSpawner> hearts;

    std::vector<Entry> entries;
    int arrived = 0;  // of them, while they drop in
};
