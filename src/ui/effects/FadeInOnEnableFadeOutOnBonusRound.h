// Fades what its object shows in, and out again before the final bonus words.
#pragma once

#include "engine/draw/Panel.h"

class FadeInOnEnableFadeOutOnBonusRound : public Component {
  public:
    float animationTime = 1;
    float delay = 0;

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<FadeInOnEnableFadeOutOnBonusRound>& c);

  private:
    void OnPreparingForFinalBonusWords();
    void FadeTo(float alpha, float after);

    Handle<Panel> panel;
    float originalAlpha = 1;
};
