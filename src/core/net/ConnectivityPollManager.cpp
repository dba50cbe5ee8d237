/*
 * Polls a page of the content network and keeps one online flag shared by the whole program. Ping
 * results go through hasPing, which sets the flag at the first success but clears it only when
 * enough failures have added up. Where Reachability sees no way to the page, the flag is cleared
 * at once, without a ping.
 */
#include "core/net/ConnectivityPollManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "engine/net/Http.h"
#include "engine/net/Reachability.h"
#include "ports/ModalDialogInfo.h"

REGISTER(ConnectivityPollManager);

bool ConnectivityPollManager::HasInternetWithErrorDisplay() {
    if (!hasInternet) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                                 ModalDialogInfo{.titleKey = "noInternet.title", .textKey = "noInternet.text"});
    }
    return hasInternet;
}

void ConnectivityPollManager::OnStart() { Start(Poll()); }

Routine ConnectivityPollManager::Poll() {
    while (true) {
        const std::string page = Servers::Url(Servers::contentNetwork, "ping_do_not_delete.html");
        if (!Reachability::CanReach(page)) {
            if (hasInternet) Change(false);
        } else if (!isPinging) {
            // A ping may take up to 10 seconds while the loop comes round every 6, so isPinging
            // keeps a second one from starting beside it.
            Start(Ping(page));
        }
        co_await RealSeconds(TIME_BETWEEN_PINGS);
    }
}

// Whatever comes back, and however much of it, the way to the servers is open.
Routine ConnectivityPollManager::Ping(std::string page) {
    isPinging = true;
    const HttpTransfer transfer({.url = page, .totalSeconds = 10, .largestBody = 1024});
    co_await Until([&] { return transfer.IsDone(); });
    isPinging = false;
    hasPing(transfer.Reply().status != 0);
}

void ConnectivityPollManager::hasPing(bool hasSucceeded) {
    // A success while online returns here and leaves failedPings as it is; only coming back online
    // resets it.
    if (hasSucceeded == hasInternet) return;
    if (hasSucceeded) {
        failedPings = 0;
        Change(true);
    } else if (++failedPings >= FAILED_PINGS_DISCONNECTION_TRIGGER) {
        Change(false);
    }
}

void ConnectivityPollManager::Change(bool isOnline) {
    hasInternet = isOnline;
    NotificationCenter::Post(NotificationType::ConnectivityChange, isOnline);
}
