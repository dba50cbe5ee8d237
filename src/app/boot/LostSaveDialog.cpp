#include "app/boot/LostSaveDialog.h"

#include <functional>

#include "app/flow/MenuManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/text/Localization.h"

static const Registered<LostSaveDialog> registered("LostSaveDialog");

namespace {

// Outlives the scene in which it was made.
class LateWish : public Component {
  public:
    Routine Follow(std::function<void()> wish) {
        constexpr double longestWait = 20;  // for the network
        co_await Until([] { return MenuManager::Find() != nullptr; });
        const double end = Clock::RealNow() + longestWait;
        co_await Until([&end] { return ConnectivityPollManager::HasInternet() || Clock::RealNow() > end; });
        co_await RealSeconds(1);
        wish();
        Host().Destroy();
    }
};

const Registered<LateWish> registeredWish("LateWish");

void Wish(std::function<void()> wish) {
    LateWish& late = Object::Create("wish", &World::PersistentRoot()).Add<LateWish>();
    late.Start(late.Follow(std::move(wish)));
}

}  // namespace

void LostSaveDialog::Describe(Class<LostSaveDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &LostSaveDialog::paper);
    c.Field("text", &LostSaveDialog::text);
    c.Handler("OnLogInButtonMsg", &LostSaveDialog::OnLogInButtonMsg);
    c.Handler("OnWriteButtonMsg", &LostSaveDialog::OnWriteButtonMsg);
    c.Handler("OnBeginAnewButtonMsg", &LostSaveDialog::OnBeginAnewButtonMsg);
}

void LostSaveDialog::ShowData() {
    constexpr float aroundText = 750;
    text->SetText(Localization::Get("save.lost.text", true));
    paper->SetHeight(aroundText + text->PrintedSize().y);
}

void LostSaveDialog::OnLogInButtonMsg() {
    if (IsHiding()) return;
    Wish([] { Port<SocialPort>::Get().LogIn(); });
    CloseScreen();
}

void LostSaveDialog::OnWriteButtonMsg() {
    if (IsHiding()) return;
    Wish([] { NotificationCenter::Post(NotificationType::ShowFeedbackDialog); });
    CloseScreen();
}

void LostSaveDialog::OnBeginAnewButtonMsg() {
    if (!IsHiding()) CloseScreen();
}
