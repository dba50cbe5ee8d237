// campaigns: one document for each start of the game, and each return after a long time. {"groups": settings,
// "actions": [...], "letters": [...]}
// The settings are those that come with the game, and over them what stands in the folder of campaigns. Files are read
// for each answer.
#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/content/Content.h"
#include "tools/devserver/publisher/Publisher.h"

namespace {

std::string Replace(std::string text, std::string_view what, const std::string& by) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size())
        text.replace(at, what.size(), by);
    return text;
}

// Null where there is no such file. A slip in it is told by name.
Json ReadFile(const std::string& path, const DeskTime& time, const std::string& server) {
    const auto text = Files::Read(path);
    if (!text) return {};
    Json json = ReadJson(Replace(FillInDates(*text, time), "@server", server));
    if (json.is_discarded()) throw std::runtime_error(path + " is not valid JSON");
    return json;
}

// Each group whole.
void AddGroups(const std::string& folder, const DeskTime& time, const std::string& server, Json& groups) {
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(folder, missing)) {
        if (file.path().extension() == ".json") groups.update(ReadFile(file.path(), time, server));
    }
}

// The game speaks of its languages by name, phones by code.
std::string InLanguage(const Json& texts, const std::string& language) {
    if (!texts.is_object()) return texts.is_string() ? texts.get<std::string>() : "";
    for (const auto& [name, text] : texts.items()) {
        constexpr std::pair<std::string_view, std::string_view> codes[] = {
            {"ar", "Arabic"}, {"en", "English"}, {"fr", "French"},    {"it", "Italian"},
            {"de", "German"}, {"es", "Spanish"}, {"pt", "Portuguese"}};
        const bool isCode =
            std::ranges::find(codes, std::pair<std::string_view, std::string_view>(language, name)) != std::end(codes);
        if (isCode || name == language) return text.get<std::string>();
    }
    return texts.value("English", "");
}

void TranslateMessage(Json& action, const std::string& language) {
    if (!action.is_object() || !action.contains("message") || !action["message"].is_object()) return;
    for (auto& [name, text] : action["message"].items()) text = InLanguage(text, language);
}

}  // namespace

Json Publisher::ReadCampaignFile(const std::string& name, const DevRequest& request) const {
    return campaignFolder.empty()
               ? Json()
               : ReadFile(Text(campaignFolder, "/", name), started, "http://" + request.Header("host"));
}

// campaigns/files?clientKey=...&filename=offerHarbour: a picture that the settings name.
DevReply Publisher::CampaignFile(const DevRequest& request) const {
    if (!campaignKeys.contains(request.Field("clientKey"))) return {.status = 403, .body = "The key is not valid"};
    return PictureReply(request.Field("filename"));
}

DevReply Publisher::Campaigns(const DevRequest& request) const {
    const std::string server = "http://" + request.Header("host");
    const std::string language = request.Field("language");
    Json document = {{"groups", Json::object()}, {"actions", Json::array()}, {"letters", Json::array()}};
    try {
        AddGroups("assets/settings/remote", started, server, document["groups"]);
        if (!campaignFolder.empty()) {
            AddGroups(campaignFolder + "/groups", started, server, document["groups"]);
            Json actions = ReadCampaignFile("actions.json", request);
            if (actions.is_array()) {
                for (Json& action : actions) TranslateMessage(action, language);
                document["actions"] = std::move(actions);
            }
            for (Json letter : ReadCampaignFile("inbox.json", request)) {
                for (const char* text : {"title", "subtitle"}) letter[text] = InLanguage(letter[text], language);
                document["letters"].push_back(std::move(letter));
            }
        }
    } catch (const std::exception& slip) {
        return Answer(request, {.status = 500, .body = slip.what(), .note = slip.what()});
    }
    return Answer(request,
                  {.type = "application/json",
                   .body = JsonText(document),
                   .note = Text(document["groups"].size(), " groups, ", document["letters"].size(), " letters")});
}
