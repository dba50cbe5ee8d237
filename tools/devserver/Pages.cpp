/*
 * Registers the page groups on one server and returns the publisher that the news pages also
 * receive; without a given world, the game server, graph and world pages share a new one.
 */
#include "tools/devserver/Pages.h"

#include "tools/devserver/rooms/Rooms.h"

std::shared_ptr<Publisher> AddAllPages(DevServer& server, const std::shared_ptr<DeskWorld>& given) {
    const auto world = given ? given : std::make_shared<DeskWorld>();
    AddGameServerPages(server, world);
    AddGraphPages(server, world);
    AddRoomPages(server);
    AddContentPages(server);
    AddJournal(server);
    AddOrders(server);
    AddWorldPage(server, world);
    AddTroublePages(server);
    AddMediaPages(server);
    const auto publisher = AddPublisherPages(server);
    AddNewsPages(server, publisher);
    AddFollowPage(server);
    return publisher;
}
