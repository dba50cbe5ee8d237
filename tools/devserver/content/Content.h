// The content network: files, and the page that tells the game that it is online.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "tools/devserver/DevServer.h"

inline constexpr const char* artFolder = "build/content/art";

void AddContentPages(DevServer& server);

DevReply FileReply(const std::string& folder, std::string_view name);

// A drawing of assets/art by its name, with or without ".png".
DevReply PictureReply(std::string name);

// Files that travel together, as an archive; none at all is no bundle.
DevReply BundleReply(const std::map<std::string, std::string>& files);

// The sounds of a language, for a game that came without them.
DevReply LanguageSounds(const DevRequest& request);

// An atlas for devices with a very fine screen.
DevReply SharperPictures(const DevRequest& request);

// Newer versions of data files, laid out as the game asks for them: Dictionaries/English/EnglishData_1.01_9.
void AddDataSets(DevServer& server, const std::string& folder);

// Everything below this folder.
void AddFiles(DevServer& server, const std::string& folder, const std::string& root = "/files/");
