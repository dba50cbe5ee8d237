/*
 * Asks MapSync on every update and shows progress while a sync runs, or error when none runs and a
 * failure stands, the latter only if there is a user id.
 */
#include "map/view/SyncIndicator.h"

#include "map/MapSync.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

REGISTER(SyncIndicator);

void SyncIndicator::Describe(Class<SyncIndicator>& c) {
    c.Field("progress", &SyncIndicator::progress);
    c.Field("error", &SyncIndicator::error);
}

void SyncIndicator::OnUpdate() {
    const MapSync& sync = *MapSync::Instance();
    const bool isSyncing = sync.SyncsRunning() > 0;
    const bool hasFailed = !isSyncing && sync.HasSyncFailed();
    progress->SetActive(isSyncing);
    error->SetActive(hasFailed && !Port<SocialPort>::Get().UserId().empty());
}
