// Lets those who know a tutorial go on without it.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class SkipTutorialButton : public Component {
  public:
    void OnClick();

    void OnCreate() override;
    static void Describe(Class<SkipTutorialButton>& c);

  private:
    void OnShowStep();
    void Hide() { Host().SetActive(false); }
};
