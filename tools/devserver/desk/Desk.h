// For the one who sits at the desk, and for tests.
#pragma once

#include "tools/devserver/DevServer.h"

// /journal: who asked for what, and what came of it; the newest last. /journal?page=/publisher: only pages that begin
// so.
void AddJournal(DevServer& server);

// /order?page=/publisher/register&fault=silent&times=3: what shall go wrong next. DevServer.h names the faults.
void AddOrders(DevServer& server);

// Replies that test a client: /echo, /status, /moved, /slow, /stalled, /broken.
void AddTroublePages(DevServer& server);

// /picture.png and /sound.mp3, made on the spot.
void AddMediaPages(DevServer& server);
