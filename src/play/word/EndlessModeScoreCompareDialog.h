// Holds the two words of a round against each other, and names the winner. What follows from it is decided elsewhere.
#pragma once

#include <vector>

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class LetterTileInProgress;
class Notification;

class EndlessModeScoreCompareDialog : public Component {
  public:
    // One side of the comparison.
    struct Lane {
        Handle<Object> letters;
        Handle<Label> score;
        Handle<Object> glory;  // for the winner
    };

    Handle<Object> content;
    Handle<Panel> panel;
    Handle<Label> resultLabel;
    Handle<Sprite> ribbon;
    Handle<Sprite> phoenixFace;
    Lane phoenix;
    Lane player;
    Handle<Object> playersLettersAnchor;  // where the player's word waits for the rival's
    Vec2 offscreenPos{-2000, 0};

    // Where the letters of a word fly once it is accepted. None outside the endless mode.
    static Object* ShelfForWord();

    void OnCreate() override;
    static void Describe(Class<EndlessModeScoreCompareDialog>& c);

  private:
    void OnShow();
    void OnCompare(const Notification& note);
    void Hide();
    Routine Compare();
    void ShowScore(Label& label, int score);
    void ShowVerdict(int difference);
    void Praise(const Lane& winner);
    void DropLetters() const;
};

template <class Visitor>
void DescribeRecord(Visitor& visit, EndlessModeScoreCompareDialog::Lane& lane) {
    visit("letters", lane.letters);
    visit("score", lane.score);
    visit("glory", lane.glory);
}
