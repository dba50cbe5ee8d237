// All that the server answers from the start. Each neighbour of the game has a folder here and a function that adds its
// pages; a page is a small file, named as the question that the game asks. `world/` is what they share: who plays.
#pragma once

#include "tools/devserver/content/Content.h"
#include "tools/devserver/desk/Desk.h"
#include "tools/devserver/gameserver/GameServer.h"
#include "tools/devserver/news/News.h"
#include "tools/devserver/publisher/Publisher.h"
#include "tools/devserver/socialnetwork/Graph.h"

std::shared_ptr<Publisher> AddAllPages(DevServer& server,
                                       const std::shared_ptr<DeskWorld>& world = {});  // or a new one
