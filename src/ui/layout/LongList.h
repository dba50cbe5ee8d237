// A list of any length, down or across. Only what can be seen has a row: rows are made a few a frame, and used again
// for others as the list moves.
//
//     list->Show(friends.size(), [this](Object& row, int index) {
//         row.Get<FriendInviteItem>()->SetFriendData(friends[index]);
//     });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/Panel.h"
#include "engine/input/ScrollView.h"

class LongList : public Component {
  public:
    Handle<Panel> window;  // has the ScrollView, and a TouchArea of its size
    Handle<Object> rows;   // within what the view moves
    std::string row;       // the template
    Vec2 step;             // from row to row: down, or across in Arabic; other languages see it mirrored
    float margin = 0;      // before the first row and after the last

    using Fill = std::function<void(Object& row, int index)>;
    void Show(int newCount, Fill newFill);
    void Lengthen(int newCount);  // more at the end: nothing moves under the finger
    void Refresh(int index);      // where it can be seen
    void RefreshAll();
    void ScrollTo(int index);
    void Clear() { Show(0, {}); }

    // For rows that move by themselves for a while. None where the entry can't be seen; RefreshAll puts all in order.
    Object* RowOf(int index) const;
    Vec2 PlaceOf(int index) const { return Step() * static_cast<float>(index); }

    void OnLateUpdate() override;
    static void Describe(Class<LongList>& c);

  private:
    bool IsAcross() const { return step.x != 0; }
    float Length() const;  // of a step
    float Whole() const;
    float Room() const { return IsAcross() ? window->clipSize.x : window->clipSize.y; }
    Vec2 Step() const;
    void Arrange();
    int FirstVisible() const;
    void MakeRows();
    void ShowVisible();

    int count = 0;
    Fill fill;
    float room = 0;
    std::vector<Handle<Object>> made;  // entry i is shown by row i modulo their number
    std::vector<int> shown;            // the entry of each row
};
