// Since when the game server has known the player: "2026-12-24 18:05:00".
#pragma once

#include <chrono>

#include "social/questions/Scripts.h"

Question<std::chrono::sys_seconds> InstallDate(const std::string& userId);
