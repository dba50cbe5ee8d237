// What templates name must exist: classes, fields, handlers, sounds, parts, pictures and texts. Checked here, where
// every class is known.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>

#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

namespace {

namespace fs = std::filesystem;

// These name classes that only builds with the floor `devtools` have.
bool IsForDevelopers(const std::string& name) {
    // Names are relative to the template folder, with forward slashes and without ".json".
    return name.starts_with("devtools/") || name == "CanvasScreens/GUI_CHEAT_SCREEN" ||
           (name.starts_with("scenes/") && name.find("Test") != std::string::npos);
}

std::vector<std::string> AllTemplates() {
    // The class registry tells whether this build has the developers' classes. Without them their
    // templates are left out, since each of their classes would be reported as missing.
    const bool hasDevTools = ClassInfo::Find("CheatsManager");
    std::vector<std::string> names;
    for (const auto& entry : fs::recursive_directory_iterator(Template::Folder())) {
        if (entry.path().extension() != ".json") continue;
        // For example, "play/Level.json" below the folder becomes "play/Level", with forward
        // slashes on every platform.
        const std::string name = fs::relative(entry.path(), Template::Folder()).replace_extension().generic_string();
        if (hasDevTools || !IsForDevelopers(name)) names.push_back(name);
    }
    return names;
}

// Every drawing becomes a picture of its file's name.
std::set<std::string> AllPictures() {
    std::set<std::string> names;
    for (const auto& entry : fs::recursive_directory_iterator("assets/art")) names.insert(entry.path().stem().string());
    return names;
}

// Asks all known classes, since a template's button does not say which class is to handle its
// click.
bool IsHandled(std::string_view handler) {
    return std::ranges::any_of(ClassInfo::All(), [&](const ClassInfo* info) { return info->HasHandler(handler); });
}

// Gives the first component of that type, or an empty object if there is none, so that callers can
// ask for a value with a default without checking first.
Json ComponentOf(const Json& object, std::string_view type) {
    for (const Json& component : object.value("components", Json::array())) {
        if (component.value("type", "") == type) return component;
    }
    return Json::object();
}

// Walks down through the children and lengthens the place by each child's name, so that a failure
// tells the path to the object. Names that are absent or empty count as unused and pass. The
// checks don't stop at a failure, so one run reports every wrong name.
void CheckNames(const Json& object, const std::set<std::string>& pictures, const std::string& place) {
    for (const char* drawn : {"Sprite", "ParticleSystem", "Line"}) {
        const std::string picture = ComponentOf(object, drawn).value("image", "");
        EXPECT_TRUE(picture.empty() || pictures.contains(picture)) << place << ": no picture \"" << picture << '"';
    }
    const std::string handler = ComponentOf(object, "Button").value("onClick", "");
    EXPECT_TRUE(handler.empty() || IsHandled(handler)) << place << ": no class has the handler \"" << handler << '"';
    const std::string screen = ComponentOf(object, "OpenScreenOnClick").value("screen", "");
    EXPECT_TRUE(screen.empty() || ResourceRef::Find(screen)) << place << ": SRResources.h has no \"" << screen << '"';
    // A label's text is a key only beside a localizer; otherwise it is shown as it stands. A
    // component that was found holds at least its type, so empty means absent.
    if (!ComponentOf(object, "UITextLocalizer").empty()) {
        const std::string key = ComponentOf(object, "Label").value("text", "");
        EXPECT_TRUE(key.empty() || Localization::Exists(key)) << place << ": assets/texts lacks \"" << key << '"';
    }
    for (const Json& child : object.value("children", Json::array())) {
        CheckNames(child, pictures, place + "/" + child.value("name", ""));
    }
}

TEST(Templates, NameOnlyWhatExists) {
    const Log::Capture quiet;
    const std::set<std::string> pictures = AllPictures();
    const std::vector<std::string> names = AllTemplates();
    // Without this, a wrong folder with no templates in it would pass.
    EXPECT_GT(names.size(), 20u);
    for (const std::string& name : names) {
        for (const std::string& fault : Template::FindFaults(name)) ADD_FAILURE() << name << ": " << fault;
        CheckNames(Template::Read(name), pictures, name);
    }
    World::Clear();
}

// The catalogue names them by their files.
TEST(Templates, AreThereForEachNameOfTheCatalogue) {
    std::ifstream file("src/ui/screens/SRResources.h");
    const std::string catalogue{std::istreambuf_iterator(file), {}};
    // Reads the header as text: from ResourceRef GUI_X{"CanvasScreens/GUI_X"} it captures the part
    // in quotes. Entries must keep this form, without spaces inside the braces, to be found.
    const std::regex path("ResourceRef \\w+\\{\"([^\"]+)\"\\}");
    int count = 0;
    for (std::sregex_iterator found(catalogue.begin(), catalogue.end(), path), end; found != end; ++found, ++count) {
        const std::string name = (*found)[1];
        EXPECT_TRUE(fs::exists(fs::path(Template::Folder()) / (name + ".json"))) << name;
    }
    // Notices when the pattern no longer fits the header, since the loop above would then pass
    // without checking anything.
    EXPECT_GT(count, 70);
}

}  // namespace
