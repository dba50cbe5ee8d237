// Fades in whenever it is shown, and out before the final bonus words. With a Panel beside it, everything below goes
// along.
#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Panel.h"

namespace {

class FadeInOnEnableFadeOutOnBonusRound : public Component {
  public:
    // Read once, before the first fade sets the alpha to 0; later showings fade to this value, not
    // to what a fade-out left behind.
    void OnCreate() override { originalAlpha = Alpha(); }

    void OnEnable() override {
        // Added at each showing and removed at each hiding, so a hidden object doesn't fade. Both
        // calls build the listener in the same way, so that the removal finds it.
        NotificationCenter::AddListener(WhenBonusBegins(), NotificationType::PreparingForFinalBonusWords);
        // Clear at once, so that nothing shows during the delay.
        SetAlpha(0);
        FadeTo(originalAlpha, delay);
    }
    void OnDisable() override {
        NotificationCenter::RemoveListener(WhenBonusBegins(), NotificationType::PreparingForFinalBonusWords);
    }

    static void Describe(Class<FadeInOnEnableFadeOutOnBonusRound>& c) {
        c.Field("animationTime", &FadeInOnEnableFadeOutOnBonusRound::animationTime);
        c.Field("delay", &FadeInOnEnableFadeOutOnBonusRound::delay);
    }

  private:
    Listener WhenBonusBegins() { return {this, &FadeInOnEnableFadeOutOnBonusRound::OnPreparingForFinalBonusWords}; }
    void OnPreparingForFinalBonusWords() { FadeTo(0, 0); }

    void FadeTo(float alpha, float wait) {
        // Ends a running fade, or two would write the alpha in turn. The new one starts from the
        // present value: a fade-in stopped at 0.3 fades out from 0.3.
        StopAll();
        MyTween::ValueTo(*this, Alpha(), alpha, animationTime, [this](float now) { SetAlpha(now); }, {.delay = wait});
    }

    float Alpha() const {
        // The Panel goes first here and in SetAlpha, so both mean the same alpha.
        if (const auto* panel = Host().Get<Panel>()) return panel->alpha;
        const auto* widget = Host().Get<Drawable>();
        return widget ? widget->color.a : 1;
    }
    void SetAlpha(float alpha) const {
        if (auto* panel = Host().Get<Panel>()) {
            panel->alpha = alpha;
        } else if (auto* widget = Host().Get<Drawable>()) {
            widget->color.a = alpha;
        }
    }

    float animationTime = 1;  // seconds
    float delay = 0;
    float originalAlpha = 1;
};
REGISTER(FadeInOnEnableFadeOutOnBonusRound);

}  // namespace
