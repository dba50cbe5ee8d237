// A post in the list. One that brings a gift glows and has a button; others that are new have a red sign. A tap
// anywhere opens it.
#pragma once

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "services/news/NewsPost.h"

class NewsFeedItem : public Component {
  public:
    // Its upper edge stays where it is. Gives its height.
    float SetData(const NewsPost& newPost, int index);

    void OnClickMsg();
    static void Describe(Class<NewsFeedItem>& c);

  private:
    NewsPost post;
    Handle<Sprite> card;
    Handle<Label> title;
    Handle<Label> text;
    Handle<Sprite> window;  // behind the picture
    Handle<Panel> stage;    // of a gift: its light ends with the card
    Handle<Object> picture;
    Handle<Object> sign;
    Handle<Object> arrow;   // of a plain one
    Handle<Object> button;  // of a gift
};
