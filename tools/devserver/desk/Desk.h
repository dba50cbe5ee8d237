// For the one who sits at the desk, and for tests.
#pragma once

#include <memory>

#include "tools/devserver/DevServer.h"
#include "tools/devserver/world/DeskWorld.h"

// /journal: who asked for what, and what came of it; the newest last. /journal?page=/publisher: only pages that begin
// so.
void AddJournal(DevServer& server);

// /order?page=/publisher/register&fault=silent&times=3: what shall go wrong next. DevServer.h names the faults.
void AddOrders(DevServer& server);

// /world: who plays. It also changes things:
//     /world?player=8&gift=50            coins for the next registration
//     /world?player=8&online=yes         or no
//     /world?player=8&letters=120        in the league of the letter rush
//     /world?player=8&league=over        before its time
//     /world?person=1001&friends=1002,1003
//     /world?person=1001&to=1002&sends=lifegift
//     /world?version=27&forced=yes&news=More+islands    a newer game in the store
void AddWorldPage(DevServer& server, const std::shared_ptr<DeskWorld>& world);

// Replies that test a client: /echo, /status, /moved, /slow, /stalled, /broken.
void AddTroublePages(DevServer& server);

// /picture.png and /sound.mp3, made on the spot.
void AddMediaPages(DevServer& server);
