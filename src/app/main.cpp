/*
 * Starts the game: reads the options, settles where files lie, sets up language, layers and fonts,
 * and hands control to Application::Run together with a call to Begin. The order in main matters:
 * option paths are made absolute before the working folder changes, and the data folder is settled
 * before the preferences open, which in turn hold the window's last place. Options that can't be
 * read end with exit code 2, a missing display with 1.
 */
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "app/boot/SaveGate.h"
#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/animation/ClipSet.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Layer.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Application.h"
#include "engine/run/Scenes.h"
#include "engine/run/Script.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Font.h"
#include "player/levels/LevelsManager.h"
#include "ui/screens/SRSortingLayers.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr const char* withoutDisplay =
    "There is no display to play on. This draws the game into pictures:\n"
    "  ./play --offscreen --fast --script tests/tours/start.txt --pictures /tmp/pictures\n";

constexpr std::pair<std::string_view, std::string_view> languages[] = {
    {"ar", "Arabic"}, {"en", "English"}, {"fr", "French"},    {"it", "Italian"},
    {"de", "German"}, {"es", "Spanish"}, {"pt", "Portuguese"}};

void ChooseLanguage(std::string_view code) {
    for (const auto& [known, language] : languages) {
        if (known == code) return Localization::SetLanguage(language);
    }
    // An empty code leaves the language alone without a word; an unknown one such as "xx" leaves
    // it alone too, but is logged.
    if (!code.empty()) Log::Error("There is no language \"", code, "\"; there are ar en fr it de es pt");
}

void OrderLayers() {
    std::vector<std::string_view> names;
    for (const SortingLayer& layer : SRSortingLayers::drawingOrder) names.push_back(layer.name);
    Layer::SetOrder(names);
}

constexpr const char* windowKey = "windowPlace";

void RecallWindow() {
    WindowPlace place;
    // Reads the numbers in the order in which RememberWindow writes them. Both must change
    // together, or a saved position would be taken for a size.
    std::istringstream(Preferences::GetText(windowKey)) >> place.x >> place.y >> place.width >> place.height;
    if (place.width > 0 && place.height > 0) Window::OpenAt(place);
}

void RememberWindow() {
    const auto place = Window::Place();
    // Without a place nothing is written, so the one saved earlier stays.
    if (place) Preferences::SetText(windowKey, Text(place->x, " ", place->y, " ", place->width, " ", place->height));
}

struct Farewell : Component {
    void OnApplicationQuit() override {
        App::isQuitting = true;
        RememberWindow();
    }
};

// Of the player's script.
void DrawLettersAhead() {
    for (const std::string_view name : {"BalooBhaijaan2-ExtraBold", "BalooBhaijaan2-Bold", "BalooBhaijaan2-SemiBold"}) {
        Font& font = Font::Find(name);
        font.DrawAhead(U' ', U'~');
        // The first range holds the joined shapes of Arabic letters, the second the accented
        // letters of Latin-1. Plain ASCII was drawn above for both.
        Localization::ReadsFromTheRight() ? font.DrawAhead(0xFE80, 0xFEFC) : font.DrawAhead(0xC0, 0xFF);
    }
}

// What every run needs and a frame has no time for.
void ReadAhead() {
    Template::ReadAhead();
    DrawLettersAhead();
    // The same function also serves as the handler, because its second range depends on the
    // reading direction.
    Localization::OnLocalize(DrawLettersAhead);
    RemoteValues::ReturnToBuiltIn();
    ClipSet::Find("Creature");
}

void Begin(const std::string& scene) {
    ReadAhead();
    Object::Create("farewell", &World::PersistentRoot()).Add<Farewell>();
    // Without a scene in the options SplashScene is asked for; either way SaveGate has the last
    // word on what is loaded.
    Scenes::Load(SaveGate::FirstScene(scene.empty() ? "SplashScene" : scene));
}

}  // namespace

int main(int count, char** words) {
    ApplicationOptions options;
    if (!ApplicationOptions::Read(count, words, options)) return 2;
    if (!options.offscreen && !Window::HasDisplay()) {  // a game that nobody sees would cost the player hearts
        std::fputs(withoutDisplay, stderr);
        return 1;
    }
    // Options name files from where the player stands; assets lie beside the game.
    for (std::string* path : {&options.dataFolder, &options.script, &options.pictureFolder, &options.recording}) {
        // Must happen before current_path changes below, or a relative "out" would come to mean a
        // folder beside the game. Empty paths stay empty, as the check of dataFolder relies on
        // that.
        if (!path->empty()) *path = std::filesystem::absolute(*path);
    }
    std::filesystem::current_path(Application::FindHome());
    Files::WriteForOwnerOnly();
    if (!options.dataFolder.empty()) Files::SetDataFolder(options.dataFolder);
    const Preferences::Trouble trouble = Preferences::Open(Files::DataFolder() + "/preferences.db");
    // While the preferences are in use the unfinished files stay, since they may belong to whoever
    // holds them.
    if (trouble != Preferences::Trouble::InUse) Files::DeleteUnfinished(Files::DataFolder());
    RecallWindow();
    LevelsManager::Instance().SetDataFolder(Files::DataFolder());
    NotificationCenter::logsPosts = options.messages;
    ChooseLanguage(options.language);
    OrderLayers();
    Atlas::KeepSmallerCopiesOf({"creatures", "garden", "icons", "map", "particles", "rewards"});
    Font::SetDefault("BalooBhaijaan2-SemiBold");
    Script::shape = [](const std::string& text) { return StringExtension::ArabicFix(text); };
    // The title is looked up after ChooseLanguage, so that it follows the choice. The lambda keeps
    // a reference to options, which lives in main until Run returns.
    return Application::Run(options, Localization::Get("game.title"), [&options] { Begin(options.scene); });
}
