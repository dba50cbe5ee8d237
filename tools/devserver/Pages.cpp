#include "tools/devserver/Pages.h"

std::shared_ptr<Publisher> AddAllPages(DevServer& server) {
    AddGameServerPages(server);
    AddContentPages(server);
    AddJournal(server);
    AddOrders(server);
    AddTroublePages(server);
    AddMediaPages(server);
    return AddPublisherPages(server);
}
