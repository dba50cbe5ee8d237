/*
 * Runs campaigns from a document that it fetches from the configured host, and keeps their lasting
 * part in a local file. Start leads to a loop that fetches until one answer is good; TakeDocument
 * stores what arrived and sets flags, and Tell then calls the listeners and runs new actions.
 * Actions tied to an event wait in the state until Track names that event. Letters, variables and
 * finished actions share the same saved state, so whatever changes it has to call Save.
 */
#include "publisher_sdk/vendors/LocalCampaigns.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/base/ApiRequest.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/vendors/Journal.h"
#include "publisher_sdk/vendors/LocalSupport.h"

namespace Quorvane {
namespace {

constexpr int longestAnswer = 10;                    // seconds: the game waits for its settings
constexpr int shortestPause = 2, longestPause = 30;  // seconds between two tries
constexpr int longAbsence = 15 * 60;                 // seconds: what was on may be over

std::string StateFile() { return Files::DataFolder() + "/campaigns.json"; }

// Brings the saved state into a shape that the other methods can index without checks: "groups" is
// an object and the four lists are arrays, even if the file is missing or damaged. Letters without
// a messageId are dropped, as they are found and removed by that id.
Json ReadState() {
    Json state = ReadJson(Files::Read(StateFile()).value_or("{}"));
    if (!state.is_object()) state = Json::object();
    if (!state["groups"].is_object()) state["groups"] = Json::object();
    for (const char* list : {"letters", "removed", "done", "onEvents"}) {
        if (!state[list].is_array()) state[list] = Json::array();
    }
    std::erase_if(state["letters"].get_ref<Json::array_t&>(),
                  [](const Json& letter) { return !letter.is_object() || TextIn(letter, "messageId").empty(); });
    return state;
}

bool Holds(const Json& list, const std::string& id) { return std::ranges::find(list, Json(id)) != list.end(); }

Json* FindLetter(Json& letters, const std::string& id) {
    const auto found = std::ranges::find_if(letters, [&id](const Json& one) { return TextIn(one, "messageId") == id; });
    return found == letters.end() ? nullptr : &*found;
}

}  // namespace

std::unique_ptr<CampaignService> CampaignService::Make(Component& owner) {
    return makeOther ? makeOther(owner) : std::make_unique<LocalCampaigns>(owner);
}

LocalCampaigns::LocalCampaigns(Component& ownOwner)
    : owner(ownOwner), state(ReadState()), defined(Json::object()), variables(state["groups"]) {}

void LocalCampaigns::Start(std::function<CampaignAccess()> access) {
    currentAccess = std::move(access);
    Update();
}

void LocalCampaigns::SetPaused(bool isPaused) {
    // The time is noted on pausing and on resuming, so on resuming the difference is the time
    // away. Paused at 1000 and resumed at 1900 gives 900, which just reaches the limit of 15 * 60.
    const long long since = std::exchange(lastPause, Clock::UtcSeconds());
    if (currentAccess && !isPaused && lastPause - since >= longAbsence) Update();
}

void LocalCampaigns::Update() {
    // Stops a loop that is still trying, so that two never run side by side.
    owner.Stop(update);
    update = owner.Start(FetchUntilGood());
}

// As soon as the game is online. Where only this server is silent, the pauses grow.
Routine LocalCampaigns::FetchUntilGood() {
    bool isGood = false;
    // After failures the pauses are 2, 4, 8, 16 and then 30 seconds each time.
    for (int pause = shortestPause;; pause = std::min(2 * pause, longestPause)) {
        co_await Fetch([&isGood](bool hasAnswer) { isGood = hasAnswer; });
        Tell(isGood);
        if (isGood) co_return;
        co_await RealSeconds(pause);
        co_await Until([] { return isOnline(); });
    }
}

// Later failures aren't reported, only the first attempt and good ones. Each flag is cleared
// before its listener is called, so a change made during the call is kept for the next time.
// Actions come last, when the listeners already know the new variables.
void LocalCampaigns::Tell(bool isGood) {
    const bool isFirst = !std::exchange(hasBegun, true);
    if (isGood || isFirst) onStarted(isGood);
    if (std::exchange(hasNewVariables, false)) onVariablesChanged();
    if (std::exchange(hasNewLetters, false)) onInboxChanged();
    RunNewActions();
}

void LocalCampaigns::ForceContentUpdate(std::function<void()> then) {
    owner.Start(Fetch([then = std::move(then)](bool isGood) {
        // A failed fetch doesn't call `then`. What a good one brings stays flagged for the next
        // Tell.
        if (isGood) then();
    }));
}

Routine LocalCampaigns::Fetch(std::function<void(bool)> then) {
    co_await NextFrame();  // as the real one, it never answers within the call
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    if (!config || config->apiHost.empty()) {
        then(false);
        co_return;
    }
    // Asked anew for each fetch, so a changed language is sent. Start must have set it before.
    const CampaignAccess access = currentAccess();
    const HttpFields form = {{"app", access.appId},
                             {"key", access.key},
                             {"development", access.isDevelopment ? "true" : "false"},
                             {"version", access.gameVersion},
                             {"language", access.language}};
    const auto answer = ApiRequest::Send(
        owner,
        {.url = config->apiHost + "/campaigns", .post = Http::EncodeForm(form), .longestSeconds = longestAnswer});
    co_await Until([&answer] { return answer->Completed(); });
    // Null if the request ended with anything but a text, and then TakeDocument isn't reached.
    const auto* body = std::get_if<std::string>(&answer->Result()->outcome);
    then(body && TakeDocument(*body));
}

// All of it or nothing.
bool LocalCampaigns::TakeDocument(const std::string& text) {
    const Json document = ReadJson(text);
    // Checked before anything is stored, so a bad document leaves the old groups, actions and
    // letters in force.
    if (!document.is_object() || !document.contains("groups") || !document["groups"].is_object()) {
        Log::Warning("What the server sent is no document of campaigns");
        return false;
    }
    // Joined with the old flag, so a change that hasn't been told yet isn't lost when the next
    // document equals this one.
    hasNewVariables = hasNewVariables || state["groups"] != document["groups"];
    state["groups"] = document["groups"];
    TakeVariables();
    campaigns = Json::array();
    state["onEvents"] = Json::array();
    for (const Json& action : document.contains("actions") ? document["actions"] : Json()) {
        // Actions with an "event" go into the state and are saved, so they also work in a later
        // run without a server. The others stay in memory until RunNewActions takes them.
        if (action.is_object()) (action.contains("event") ? state["onEvents"] : campaigns).push_back(action);
    }
    if (document.contains("letters") && TakeLetters(document["letters"])) hasNewLetters = true;
    Save();
    return true;
}

void LocalCampaigns::DefineVariable(const std::string& name, const Json& builtIn) {
    defined[name] = builtIn;
    // Merged again at once, so a value from the server wins even if it came before the definition.
    TakeVariables();
}

void LocalCampaigns::TakeVariables() {
    // Built-in {"a":1,"b":2} and groups {"b":5,"c":7} give {"a":1,"b":5,"c":7}. Starting from the
    // definitions each time lets a variable fall back to its built-in value when the server no
    // longer sends it. A nested object is replaced whole, not merged.
    variables = defined;
    variables.update(state["groups"]);
}

// Each comes once, also after the player has thrown it away.
bool LocalCampaigns::TakeLetters(const Json& letters) {
    bool hasNew = false;
    for (const Json& letter : letters) {
        const std::string id = letter.is_object() ? TextIn(letter, "messageId") : "";
        // Letters are added as the loop goes, so an id that stands twice in one document is also
        // taken once.
        if (id.empty() || Holds(state["removed"], id) || FindLetter(state["letters"], id)) continue;
        state["letters"].push_back(letter);
        // The time of arrival on this device replaces any that the server sent.
        state["letters"].back()["deliveryTimeStamp"] = Clock::UtcSeconds();
        hasNew = true;
    }
    return hasNew;
}

void LocalCampaigns::DefineAction(const QVMsgOrAction& definition, std::function<void(const QVRecord&)> run) {
    actions[definition.ReferenceName] = {definition.Arguments.values, std::move(run)};
}

void LocalCampaigns::RunNewActions() {
    // The list is emptied before the first action runs, so none is taken from it twice.
    for (const Json& action : std::exchange(campaigns, {})) RunOnce(action);
}

// The event is taken by value because the routine goes on a frame later, when the caller's string
// may be gone.
Routine LocalCampaigns::RunActionsOf(std::string event) {
    co_await NextFrame();
    // A copy, so the loop doesn't depend on the state while actions run.
    const Json waiting = state["onEvents"];
    for (const Json& action : waiting) {
        if (TextIn(action, "event") == event) RunOnce(action);
    }
}

// For this player; a message that he hasn't answered comes again with the next start. Who says no may have asked for
// something, too.
void LocalCampaigns::RunOnce(const Json& action) {
    const std::string id = TextIn(action, "id");
    // "done" is saved and holds for later runs, while `begun` lasts only for this one. An action
    // that is still waiting for its answer is in `begun` alone: it isn't started twice now, but
    // can come again after a restart.
    if (id.empty() || Holds(state["done"], id) || !begun.insert(id).second) return;
    const auto answer = [this, self = Handle<Component>(owner), id, action](bool isPositive) {
        if (!self) return;
        // Yes and no both count as done. This is saved before the action runs, so it won't be
        // repeated if the game ends in the middle of it.
        state["done"].push_back(id);
        Save();
        if (isPositive) Run(action, "arguments");
        if (!isPositive && action.contains("argumentsOfNo")) Run(action, "argumentsOfNo");
        onMessageClosed();
    };
    if (!action.contains("message") || !action["message"].is_object()) {
        // Without a message there is nothing to answer, so it counts as a yes: at once for an
        // action of an event, otherwise when awaitTurn calls back.
        return action.contains("event") ? answer(true) : awaitTurn([answer] { answer(true); });
    }
    const Json& message = action["message"];
    onMessage({id, TextIn(message, "text"), userId, Clock::UtcSeconds()});
    const DialogConfig dialog{.title = TextIn(message, "title"),
                              .message = TextIn(message, "text"),
                              .pos_btn_label = {},
                              .isAwaited = action.contains("event")};
    if (LocalSupport::showAlert) {
        LocalSupport::showAlert(dialog, answer);
    } else {
        // With no way to show a dialog, the message counts as accepted.
        answer(true);
    }
}

void LocalCampaigns::Run(const Json& action, const char* arguments) {
    const auto known = actions.find(TextIn(action, "name"));
    if (known == actions.end()) return Log::Warning("A campaign asks for what the game can't do");
    QVRecord values = known->second.defaults;
    const Json given = action.contains(arguments) ? action[arguments] : Json();
    // Defaults {"x":1,"y":2} with arguments {"y":3} run as {"x":1,"y":3}. Without readable
    // arguments the defaults stand.
    for (const auto& [name, value] : QVRecord::FromJson(JsonText(given)).value_or(QVRecord())) values.Set(name, value);
    known->second.run(values);
}

void LocalCampaigns::SetUserAttributes(const QVRecord& attributes) {
    Journal::Write("campaigns", "player", attributes);
}

void LocalCampaigns::Track(const std::string& event, const QVRecord& parameters) {
    Journal::Write("campaigns", Text("event ", event), parameters);
    const auto isAnswer = [&event](const Json& action) { return TextIn(action, "event") == event; };
    if (std::ranges::any_of(state["onEvents"], isAnswer)) {
        // Actions from the server take precedence: if one waits for ask_adsconsent, the question
        // below isn't asked.
        owner.Start(RunActionsOf(event));
        return;
    }
    if (event != "ask_adsconsent" || !askForAdsConsent) return;
    onMessage({event, {}, userId, Clock::UtcSeconds()});
    askForAdsConsent([this, self = Handle<Component>(owner)](bool mayKnow) {
        if (!self) return;
        // Uses the action that the game has defined under this name, as a campaign would. It has
        // no id and isn't entered in "done", so the question comes with each such event.
        Run({{"name", "QV SetAdsConsent"}, {"arguments", {{"HasConsent", mayKnow}}}}, "arguments");
        onMessageClosed();
    });
}

void LocalCampaigns::TrackPurchase(const std::string& event, double localPrice, const std::string& currency,
                                   const QVRecord& parameters) {
    QVRecord details = parameters;
    details.Set("price", localPrice);
    details.Set("currency", currency);
    Journal::Write("campaigns", Text("purchase ", event), details);
}

int LocalCampaigns::UnreadLetters() const {
    // A letter whose "isRead" is missing or isn't a boolean counts as unread.
    return static_cast<int>(std::ranges::count_if(
        state["letters"], [](const Json& letter) { return letter.value("isRead", Json()) != true; }));
}

void LocalCampaigns::ReadLetter(const std::string& id) {
    if (Json* letter = FindLetter(state["letters"], id)) (*letter)["isRead"] = true;
    Save();
}

void LocalCampaigns::RemoveLetter(const std::string& id) {
    std::erase_if(state["letters"].get_ref<Json::array_t&>(),
                  [&id](const Json& letter) { return TextIn(letter, "messageId") == id; });
    // TakeLetters looks here, which keeps the server from delivering the letter again. The id is
    // noted even if no such letter was in the inbox.
    if (!Holds(state["removed"], id)) state["removed"].push_back(id);
    Save();
}

void LocalCampaigns::RetrieveLetters(const std::function<void(const CampaignLetter&)>& each) {
    const Json letters = state["letters"];  // whoever gets one may remove it
    for (const Json& letter : letters) {
        const auto time = letter.find("deliveryTimeStamp");
        const auto data = letter.find("messageData");
        each({.messageId = TextIn(letter, "messageId"),
              .messageData = data == letter.end() ? ""
                             : data->is_string()  ? data->get<std::string>()
                                                  : data->dump(),
              .title = TextIn(letter, "title"),
              .subtitle = TextIn(letter, "subtitle"),
              .deliveryTimeStamp = time != letter.end() && time->is_number_integer() ? time->get<long long>() : 0,
              .imageUrl = TextIn(letter, "imageUrl"),
              .imagePath = TextIn(letter, "imagePath"),
              .isRead = letter.value("isRead", Json()) == true});
    }
}

// Writes the whole state each time. `campaigns`, `begun` and the built-in values of variables
// aren't part of it.
void LocalCampaigns::Save() const { Files::Write(StateFile(), JsonText(state, 1)); }

}  // namespace Quorvane
