// Where the scripts lie on the game server.
#pragma once

#include "core/net/Question.h"
#include "engine/base/Text.h"

inline std::string DbScript(std::string_view name) { return Text("SocialPlatform/DbScripts_2_15/", name); }
inline std::string FbScript(std::string_view name) { return Text("SocialPlatform/FbScripts_1_34/", name); }
