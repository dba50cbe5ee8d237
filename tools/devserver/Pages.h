// What the server answers from the start. A group of pages is a function here; a new one gets its own file and a
// line in AddAllPages.
#pragma once

#include <string>

class DevServer;

// The content network and the game server: ping page and server time.
void AddGamePages(DevServer& server);

// Reports of words that the dictionary lacks.
void AddReportWords(DevServer& server);

// Replies that test a client: /echo, /status, /moved, /slow, /stalled, /broken.
void AddTroublePages(DevServer& server);

// /picture.png and /sound.mp3, made on the spot.
void AddMediaPages(DevServer& server);

// Everything below this folder.
void AddFiles(DevServer& server, const std::string& folder, const std::string& root = "/files/");

void AddAllPages(DevServer& server);
