// An opened post: all of it, what it brings, the time left, and the button that does it.
#pragma once

#include "engine/text/Label.h"
#include "services/news/NewsPost.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/GrowingPaper.h"

class NewsFeedItemMoreInfoDialog : public UIScreenBase {
  public:
    void Show(const NewsPost& newPost);
    void OnClickMsg();

    void ShowData() override {}
    void OnCreate() override;
    static void Describe(Class<NewsFeedItemMoreInfoDialog>& c);

  private:
    void ShowButton();
    void MakeItems();
    void Arrange();
    void OnPurchase(const Notification& note);

    NewsPost post;
    Handle<GrowingPaper> paper;
    Handle<Label> title;
    Handle<Label> text;
    Handle<Object> picture;
    Handle<Countdown> timeLeft;
    Handle<Object> items;
    Handle<Object> chest;  // keeps its secret
    Handle<Label> buttonText;
};
