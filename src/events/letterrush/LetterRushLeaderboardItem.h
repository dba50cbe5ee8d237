// A player in the league: place, face, name, letters, and what the place brings.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "events/letterrush/LeaderboardQuestions.h"

class LetterRushLeaderboardItem : public Component {
  public:
    enum class Look { Other, Own, Pinned };

    void SetData(const EventLeaderboardScore& data, int position, Look look);
    void SetPosition(int position);
    void ShowName();
    void ShowWake(bool isOn) { wake->SetActive(isOn); }
    static void Describe(Class<LetterRushLeaderboardItem>& c);

  private:
    void ShowFace();

    EventLeaderboardScore player;

    Handle<Object> wake;
    Handle<Sprite> plate;
    Handle<Label> positionLabel;
    Handle<Sprite> positionGraphic;  // a star for the first three
    Handle<Sprite> avatar;
    Handle<Object> avatarRing;
    Handle<Label> nameLabel;
    Handle<Label> scoreLabel;
    Handle<Sprite> chestSprite;
    Handle<Sprite> nextLeagueGraphic;
    Handle<Sprite> mark;  // up or down
};
