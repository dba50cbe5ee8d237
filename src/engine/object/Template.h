// Trees of objects written down as JSON files: screens, prefabs and scenes.
//
//     { "extends": "base/dialog",
//       "name": "settings",
//       "children": [
//         { "name": "title", "position": [0, 320],
//           "components": [ { "type": "Label", "text": "settings.title", "size": 64 } ] },
//         { "name": "close", "use": "parts/button", "set": { "label.text": "button.ok", "Button.onClick": "OnCloseMsg"
//         } }
//       ] }
//
// An object has a name, tag, position, rotation, scale (a number or [x, y]), active, components and children.
// "use" puts a copy of another template in its place; "extends" starts from one. Both take what stands beside
// them as changes: children and components of the same name or type are merged, others added.
// "set" changes single fields: "child/path.field" of whichever component has that field, or "Type.field".
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Json.h"
#include "engine/object/Object.h"

namespace Template {

// Where templates are: NAME is the file `folder`/NAME.json.
void SetFolder(std::string folder);
const std::string& Folder();
// Parses all files beside the frames. Together they need less memory than a picture.
void ReadAhead();

// Makes the tree inactive under `parent`. None where the file is missing or broken; the log names file,
// place and reason. A single field that does not fit is named and keeps its default.
Object* Make(std::string_view name, Object* parent = nullptr);
// The same from a document in memory; `source` names it in messages.
Object* MakeFrom(const Json& document, std::string_view source, Object* parent = nullptr);

// Reads a template without making it, with "extends" and "use" carried out; throws std::runtime_error.
// Safe on a worker thread.
Json Read(std::string_view name);

// All faults of a template, each with its place: for checks at build time.
std::vector<std::string> FindFaults(std::string_view name);

}  // namespace Template
