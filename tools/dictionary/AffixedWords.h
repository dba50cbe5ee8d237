// Reads spelling dictionaries that keep a word once, with rules for its prefixes and endings, and writes
// all their forms out.
#pragma once

#include <functional>
#include <string>

// `dictionary` is the .dic file; its rules lie beside it in the .aff file. Words come out as people write them, each
// with the line that it comes from.
using VisitForm = std::function<void(const std::u32string& form, const std::string& line)>;
void ForEachForm(const std::string& dictionary, const VisitForm& visit);
