// The inbox on its sheet of paper. Only what can be seen has a row: hundreds of letters scroll as lightly as five.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"
#include "social/friends/MessageCenterItem.h"
#include "ui/effects/SpriteSpawner.h"

class FacebookRequestsList : public Component {
  public:
    void OnEnable() override;
    void OnLateUpdate() override;
    static void Describe(Class<FacebookRequestsList>& c);

  private:
    // As they were when the list came up. Those that are answered stay until it goes.
    struct Entry {
        Letter letter;
        LetterStage stage = LetterStage::AtRest;
    };

    void Arrange();
    void ShowVisible();
    void AddRow();
    void ShowEntry(int index);
    Routine DropIn();
    void Answer(int index);
    void Finish(const RequestInfo& request, bool isDone);

    Handle<Panel> window;
    Handle<ScrollView> scroll;
    Handle<Object> rows;
    Handle<Object> none;  // instead of them
    Handle<SpriteSpawner> hearts;

    std::vector<Entry> entries;
    std::vector<Handle<MessageCenterItem>> items;  // entry i is shown by item i modulo their number
    std::vector<int> shown;                        // the entry of each item
    float height = 0;
};
