/*
 * Offers three ways on after a lost save: log in, write, or begin anew. The first two hand a wish
 * to a LateWish under the persistent root, which waits for the WindowsManager and queues the wish
 * there as a step. The mark of the loss goes at once when beginning anew, otherwise only after the
 * wish has run.
 */
#include "app/boot/LostSaveDialog.h"

#include <functional>
#include <utility>

#include "app/boot/SaveGate.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/World.h"
#include "play/features/WindowsManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/text/Localization.h"

REGISTER(LostSaveDialog);

namespace {

// Outlives the scene in which it was made. The host shows it when the player rests on the map.
class LateWish : public Component {
  public:
    // Takes the wish by value, as the routine still needs it after the wait, when the caller's own
    // is gone.
    Routine Follow(std::function<void()> wish) {
        co_await Until([] { return WindowsManager::Find() != nullptr; });
        const auto step = [wish = std::move(wish)] {
            wish();
            // Not earlier: if the game ends before this step, the mark remains and the next start
            // tells of the loss again.
            SaveGate::ForgetLoss();
            return ScreenStack::IsAnyOpen();
        };
        WindowsManager::Find()->AddStepAfterLevel(step, Urgency::Asked);
        // The step carries the wish and nothing of this object, which may therefore go before the
        // step runs.
        Host().Destroy();
    }
};

REGISTER(LateWish);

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
    // Measured after SetText, since the height depends on the printed text: 200 units of it make a
    // paper of 950.
    paper->SetHeight(aroundText + text->PrintedSize().y);
}

void LostSaveDialog::OnLogInButtonMsg() {
    if (IsHiding()) return;
    Wish([] { Port<SocialPort>::Get().LogIn(); });
    CloseScreen();
}

void LostSaveDialog::OnWriteButtonMsg() {
    if (IsHiding()) return;
    Wish([] { NotificationCenter::Post(NotificationType::ShowFeedbackDialog, "write"); });
    CloseScreen();
}

void LostSaveDialog::OnBeginAnewButtonMsg() {
    if (IsHiding()) return;
    SaveGate::ForgetLoss();
    CloseScreen();
}
