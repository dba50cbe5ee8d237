#include "ui/dialogs/WaitingCover.h"

#include "core/messages/NotificationCenter.h"
#include "engine/object/World.h"

// Stands apart from who waits: a dialog that closes must not stop the time.
class CoverTimer : public Component {
  public:
    Routine Run(double seconds) {
        NotificationCenter::Post(NotificationType::UI_ShowBlockingThrobbler);
        co_await RealSeconds(seconds);
        Lift();
    }
    void Lift() {
        NotificationCenter::Post(NotificationType::UI_HideBlockingThrobbler);
        Host().Destroy();
    }
    static void Describe(Class<CoverTimer>&) {}
};

static const Registered<CoverTimer> registered("CoverTimer");

WaitingCover::WaitingCover(double longestSeconds)
    : timer(Object::Create("waitingCover", &World::PersistentRoot()).Add<CoverTimer>()) {
    timer->Start(timer->Run(longestSeconds));
}

WaitingCover::~WaitingCover() {
    if (timer) timer->Lift();
}

bool WaitingCover::HasEnded() const { return !timer; }
