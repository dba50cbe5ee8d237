// The content network: files, and the page that tells the game that it is online.
#pragma once

#include <string>

#include "tools/devserver/DevServer.h"

void AddContentPages(DevServer& server);

// Everything below this folder.
void AddFiles(DevServer& server, const std::string& folder, const std::string& root = "/files/");
