#include "tools/devserver/Pages.h"

void AddAllPages(DevServer& server) {
    AddGameServerPages(server);
    AddContentPages(server);
    AddPublisherPages(server);
    AddJournal(server);
    AddOrders(server);
    AddTroublePages(server);
    AddMediaPages(server);
}
