// The page of the menu with two tabs on one sheet of paper: letters of friends, and the news. The postman sits on its
// edge and holds what goes with each.
#pragma once

#include "creatures/Character.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

class NewsScreen : public Component {
  public:
    void OnSocialTabClickedMsg() { Select(false); }
    void OnNewsTabClickedMsg() { Select(true); }
    void OnAskForHeartsMsg();

    void OnEnable() override;
    void OnStart() override;
    void OnLateUpdate() override;
    static void Describe(Class<NewsScreen>& c);

  private:
    void Select(bool isNews);
    void ShowCounts();
    void Arrange();
    void ShowThatMoreFollows();

    Handle<Object> header;  // the tabs, on the upper edge of the paper
    Handle<Sprite> paper;
    Handle<Object> news;  // what lies on it
    Handle<Object> friends;
    Handle<Panel> letters;  // the part of it that scrolls
    Handle<Sprite> shade;   // over its lower edge, while more lies below
    Handle<Object> ask;     // below the paper of friends
    Handle<Object> newsTab;
    Handle<Object> friendsTab;
    Handle<Object> newsCount;
    Handle<Object> friendsCount;
    Handle<Character> postman;
    Vec2 arrangedFor;
};
