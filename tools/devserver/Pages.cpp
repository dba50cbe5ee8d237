#include "tools/devserver/Pages.h"

std::shared_ptr<Publisher> AddAllPages(DevServer& server) {
    AddGameServerPages(server);
    AddContentPages(server);
    AddJournal(server);
    AddOrders(server);
    AddTroublePages(server);
    AddMediaPages(server);
    const auto publisher = AddPublisherPages(server);
    AddNewsPages(server, publisher);
    return publisher;
}
