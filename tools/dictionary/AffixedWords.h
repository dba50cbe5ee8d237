// Reads spelling dictionaries that keep a word once, with rules for its prefixes and endings, and writes
// all their forms out.
#pragma once

#include <functional>
#include <string>

// `dictionary` is the .dic file; its rules lie beside it in the .aff file. Words come out as people write them.
void ForEachForm(const std::string& dictionary, const std::function<void(const std::u32string&)>& visit);
