// {"id": , "name": , "surname": }, with the name that the social network knows, or the player's own.
#pragma once

#include <string>

#include "engine/base/Json.h"
#include "tools/devserver/world/DeskWorld.h"

Json DescribeUser(const DeskWorld& world, const Player& player, const std::string& id);
