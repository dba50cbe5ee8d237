// The social network: who somebody is, whom they know, and what friends send each other. The card with which its
// stand-in in the game logs players in asks here, too.
#pragma once

#include <memory>

#include "engine/base/Json.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/world/DeskWorld.h"

// Below /socialnetwork/v3.0/. Questions about "me" carry the token of a login.
void AddGraphPages(DevServer& server, const std::shared_ptr<DeskWorld>& world);

// As the network tells of it to whoever paid, and to the game server.
Json DescribePayment(const Payment& payment, const char* status = "completed");
