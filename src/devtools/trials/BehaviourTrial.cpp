// Lets the small behaviours that templates can use act over and over, each on a card with its name. What lies in an
// "act" begins anew each time; the other cards are there to be tapped.
#include "core/messages/NotificationCenter.h"
#include "engine/text/Label.h"
#include "levels/StarType.h"
#include "ui/screens/TopBannerSpaceManager.h"
#include "ui/text/TextFadeUtils.h"

namespace {

class BehaviourTrial : public Component {
  public:
    void OnCreate() override {
        // The banners posted by ShowBanner come back to this component too, which is how it learns
        // that the top space is in use.
        NotificationCenter::AddListener({this, &BehaviourTrial::OnBanner}, NotificationType::UI_LevelNotification);
    }
    void OnStart() override { Start(Play()); }

    static void Describe(Class<BehaviourTrial>& c) {
        c.Field("acts", &BehaviourTrial::acts);
        c.Field("text", &BehaviourTrial::text);
        c.Field("picture", &BehaviourTrial::picture);
    }

  private:
    // Has no end of its own. One round waits 1.8 and then 2.6 seconds, 4.4 in all, and starts over
    // with new copies.
    Routine Play() {
        for (;;) {
            // The originals in `acts` stay as they are and serve as patterns. This list holds the
            // copies of one round, so that exactly those are destroyed at its end.
            std::vector<Handle<Object>> onStage;
            for (const Handle<Object>& act : acts) onStage.push_back(act->Copy(act->Parent()));
            // A loop of its own, so that all the copies exist before the first of them hears the
            // message.
            for (const Handle<Object>& act : onStage) act->Broadcast("OnSpawnMsg");
            TextFadeUtils::FadeText(*text, 0, 1, 1, *this);
            TextFadeUtils::FadeImage(*picture, true, 1, *this);
            // Two banners in a row try out the queue: once OnBanner has taken the space for the
            // first, the second has to wait.
            for (const char* number : {"1", "2"}) ShowBanner(number);
            co_await Seconds(1.8);
            NotificationCenter::Post(NotificationType::WonMedal, StarType::Gold);
            NotificationCenter::Post(NotificationType::PreparingForFinalBonusWords);
            // The reverse of the fades above, so that the next round can start from a hidden text
            // again.
            TextFadeUtils::FadeText(*text, 1, 0, 1, *this);
            TextFadeUtils::FadeImage(*picture, false, 1, *this);
            co_await Seconds(2.6);
            for (const Handle<Object>& act : onStage) act->Destroy();
        }
    }

    static void ShowBanner(const std::string& words) {
        TopBannerSpaceManager& space = *TopBannerSpaceManager::Instance();
        if (!space.IsTopSpaceAvailable()) return space.QueueForLater(NotificationType::UI_LevelNotification, words);
        NotificationCenter::Post(NotificationType::UI_LevelNotification, words);
    }

    // Holds the space for two seconds for each banner that comes, whoever posted it. Without
    // FreeTheSpace the flag would stay false and ShowBanner would only queue from then on.
    void OnBanner() {
        TopBannerSpaceManager::Instance()->SetTopSpaceAvailable(false);
        Start(FreeTheSpace());
    }
    static Routine FreeTheSpace() {
        co_await RealSeconds(2);
        TopBannerSpaceManager::Instance()->SetTopSpaceAvailable(true);
    }

    std::vector<Handle<Object>> acts;
    Handle<Label> text;
    Handle<Drawable> picture;
};
REGISTER(BehaviourTrial);

}  // namespace
