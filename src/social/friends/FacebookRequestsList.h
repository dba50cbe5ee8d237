// The inbox on its sheet of paper. Only what can be seen has a row, and they come one after the other: hundreds of
// letters open and scroll as lightly as five.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"
#include "social/friends/MessageCenterItem.h"
#include "ui/effects/SpriteSpawner.h"

class FacebookRequestsList : public Component {
  public:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    static void Describe(Class<FacebookRequestsList>& c);

  private:
    // As they were when they came. Those that are answered stay until the list goes.
    struct Entry {
        Letter letter;
        LetterStage stage = LetterStage::AtRest;
    };

    void TakeNewLetters();
    void Arrange();
    Routine LetRowsIn();
    void ShowVisible();
    MessageCenterItem& ItemOf(int index);
    void ShowEntry(int index);
    void Answer(int index);
    void Finish(const RequestInfo& request, bool isDone);
    Routine FlyToCounter(Vec2 from);

    Handle<Panel> window;
    Handle<ScrollView> scroll;
    Handle<Object> rows;
    Handle<Object> none;  // instead of them
    Handle<SpriteSpawner> hearts;

    std::vector<Entry> entries;
    std::vector<Handle<MessageCenterItem>> items;  // entry i is shown by item i modulo `needed`
    std::vector<int> shown;                        // the entry of each item
    int needed = 0;                                // rows, to fill the window
    int arrived = 0;                               // of them
    RoutineId arrival;
    float height = 0;
};
