// The two screens of the question: three friends on an island of their own ask, and thank.
#pragma once

#include "creatures/CreatureRow.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class UILikeTheGameDialog : public UIScreenBase {
  public:
    void Init(const std::string& no) { redButtonText->SetText(no); }
    void QueueInit(const std::vector<std::any>& values) override;
    void OnClickYes();
    void OnClickCanel();

    void ShowData() override {}
    static void Describe(Class<UILikeTheGameDialog>& c);

  private:
    Handle<Label> redButtonText;
};

class UIRateGameDialog : public UIScreenBase {
  public:
    void OnClickRate();

    void ShowData() override {}
    void AnimationIn() override;
    static void Describe(Class<UIRateGameDialog>& c);

  private:
    Routine ShootStars();

    std::vector<Handle<Object>> stars;
    std::vector<Handle<Character>> friends;
};
