#include "map/view/SyncIndicator.h"

#include "map/MapViewManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

REGISTER(SyncIndicator);

void SyncIndicator::Describe(Class<SyncIndicator>& c) {
    c.Field("progress", &SyncIndicator::progress);
    c.Field("error", &SyncIndicator::error);
}

void SyncIndicator::OnUpdate() {
    const MapViewManager* maps = MapViewManager::Instance();
    const bool isSyncing = maps->SyncsRunning() > 0;
    const bool hasFailed = !isSyncing && maps->HasSyncFailed();
    progress->SetActive(isSyncing);
    error->SetActive(hasFailed && !Port<SocialPort>::Get().UserId().empty());
}
