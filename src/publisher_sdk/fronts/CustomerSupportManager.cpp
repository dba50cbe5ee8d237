/*
 * Connects the game to a help desk: it installs the desk from the configuration and the stored
 * user, opens its pages, and turns the messages it sends back into analytics events and calls to
 * subscribers. Calls to the desk go through `help`, which is null until InstallSupport succeeds;
 * before that the methods log, do nothing or, for the rating dialog, try to install first. The
 * player tags are static and kept apart from the desk, which learns of them only when
 * UpdateMetaData runs.
 */
#include "publisher_sdk/fronts/CustomerSupportManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/ParseNumber.h"
#include "engine/object/Object.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/NativeUtils.h"
#include "publisher_sdk/events/QVEventService.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {
namespace {

std::string OfUser(std::string_view property) { return TextOf(QVStateStore::Find()->Value("user", property)); }

}  // namespace

void CustomerSupportManager::Describe(Class<CustomerSupportManager>& c) {
    // Both messages lead to one method, which reads their text as the unread count.
    c.Handler("didReceiveNotificationCount", &CustomerSupportManager::TakeNotificationCount);
    c.Handler("didReceiveNotification", &CustomerSupportManager::TakeNotificationCount);
    c.Handler("supportSessionBegan", &CustomerSupportManager::TakeSessionBegan);
    c.Handler("supportSessionEnded", &CustomerSupportManager::TakeSessionEnded);
    c.Handler("newConversationStarted", &CustomerSupportManager::TakeConversationStarted);
    c.Handler("userRepliedToConversation", &CustomerSupportManager::TakeReply);
    c.Handler("userCompletedCustomerSatisfactionSurvey", &CustomerSupportManager::TakeSurvey);
    c.Handler("alertToRateAppAction", &CustomerSupportManager::TakeRating);
}

void CustomerSupportManager::OnCreate() {
    // This replaces the list, so tags added before the component is created are lost.
    playerTags = {"android"};
    // The lambda holds a bare `this`, so the subscription must not outlive the component;
    // WhileAlive ties the two together.
    Host().Get<Campaigns>()->OnPushNotificationReceived.Add(
        WhileAlive(*this, [this](const std::optional<QVRecord>& push) { OnPushReceived(push); }));
    // Without a configuration nothing is installed here, and InstallSupport has to be called again
    // once there is one.
    if (QuorvaneSDKConfig::Find()) InstallSupport();
}

void CustomerSupportManager::InstallSupport() {
    // A second call keeps the desk that is there, together with the user it was given.
    if (Installed()) return QVLogger::Log("Customer support is installed already");
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    if (!config) return QVLogger::LogError("Customer support needs a configuration");
    help = HelpDesk::Make();
    help->Install({config->supportApiKey, config->supportDomain, config->supportAppId});
    // The user is read once, here; an id that becomes known later has to come through SetPlayerID.
    // Name and email go only as a pair: if either is empty, neither is sent.
    const std::string id = OfUser("user_id"), name = OfUser("user_name_first"), email = OfUser("user_email");
    if (!id.empty()) help->SetUserId(id);
    if (!name.empty() && !email.empty()) help->SetNameAndEmail(name, email);
}

void CustomerSupportManager::SetPlayerID(const std::string& id) {
    // Before the installation the id is dropped, not remembered; InstallSupport takes it from the
    // state store instead.
    if (help) help->SetUserId(id);
}

bool CustomerSupportManager::ShowHelp() {
    if (!help) {
        QVLogger::LogError("Customer support was asked for help before it was installed");
        return false;
    }
    // Token and metadata are sent anew each time, before the pages open, so that the desk has the
    // current tags and user properties. An empty token is not passed on.
    const std::string token = NativeUtils::GetMessagingToken();
    if (!token.empty()) help->SetDeviceToken(token);
    UpdateMetaData();
    help->ShowFaqs();
    return true;
}

void CustomerSupportManager::UpdateMetaData() {
    // A copy: the tags added below must not end up in the user state itself, which travels with
    // events.
    QVRecord metadata = (*QVStateStore::Find())["user"].Properties();
    QVList tags;
    // Only the copy that is sent is in lower case. "VIP" goes out as "vip", but has to be removed
    // from the list as "VIP".
    for (const std::string& tag : playerTags) tags.push_back(ToLower(tag));
    if (!tags.empty()) metadata.Set(HelpDesk::tagsKey, tags);
    if (help && metadata.Size() > 0) help->SetMetadata(metadata);
}

void CustomerSupportManager::GetNotificationCount() {
    // Nothing is returned here; a count reaches the game through OnCsNotificationCountReceived
    // when the desk's message arrives.
    if (help) return help->RequestNotificationCount();
    QVLogger::LogWarning("Customer support counts nothing before it is installed");
}

void CustomerSupportManager::ShowAppRatingDialog(const std::string& reviewUrl,
                                                 std::function<void(AppReviewResponses)> responseHandler) {
    // Kept before the dialog opens, because the answer comes later through TakeRating. There is
    // one handler at a time: a second call replaces the first, even if the installation then
    // fails.
    reviewResponseHandler = std::move(responseHandler);
    if (!help) InstallSupport();
    if (help) help->ShowRatingAlert(reviewUrl);
}

void CustomerSupportManager::AddPlayerTags(const std::vector<std::string>& tags) {
    // Duplicates are kept, and the desk hears of the new tags only with the next UpdateMetaData.
    playerTags.insert(playerTags.end(), tags.begin(), tags.end());
}

void CustomerSupportManager::RemovePlayerTags(const std::vector<std::string>& tags) {
    for (const std::string& tag : tags) {
        // Takes away the first exact match only: from "android", "vip", "vip", removing "vip" once
        // leaves "android", "vip". An unknown tag is skipped.
        const auto found = std::ranges::find(playerTags, tag);
        if (found != playerTags.end()) playerTags.erase(found);
    }
}

void CustomerSupportManager::OnPushReceived(const std::optional<QVRecord>& pushData) {
    // Pushes of another origin are left alone, and so are those that come before the installation.
    if (help && pushData && TextOf(pushData->Get("origin")) == HelpDesk::origin) help->HandlePush(*pushData);
}

// ---- what the help desk tells

void CustomerSupportManager::Track(std::string_view action) {
    Host().Get<QVEventService>()->TrackCustomerServiceAction(action);
}

void CustomerSupportManager::TakeNotificationCount(const std::string& count) {
    int unread = 0;
    // Text that can't be read as a number raises nothing, so subscribers keep the count they had;
    // a zero is passed on like other counts.
    if (ParseNumber(count, unread)) OnCsNotificationCountReceived.Raise(unread);
}

void CustomerSupportManager::TakeSessionBegan(const std::string& text) {
    Track("session_begin");
    OnCsSessionBegan.Raise(text);
}

void CustomerSupportManager::TakeSessionEnded(const std::string& text) {
    Track("session_end");
    OnCsSessionEnded.Raise(text);
}

void CustomerSupportManager::TakeSurvey(const std::string& answers) {
    const auto survey = QVRecord::FromJson(answers);
    // Answers that are no JSON record, or lack a rating, don't count as a completed survey. The
    // rating itself isn't sent.
    if (survey && survey->Find("rating")) Track("completed_survey");
}

void CustomerSupportManager::TakeRating(const std::string& action) {
    if (!reviewResponseHandler) return;
    using enum AppReviewResponses;
    const std::pair<std::string_view, AppReviewResponses> responses[] = {
        {"close", Closed}, {"fail", Fail}, {"feedback", Feedback}, {"success", Success}};
    // The comparison is exact: "success" gives Success, while "Success" or an unknown word gives
    // Other. The handler stays set afterwards, so a further action calls it again.
    const auto found = std::ranges::find(responses, action, &std::pair<std::string_view, AppReviewResponses>::first);
    reviewResponseHandler(found == std::end(responses) ? Other : found->second);
}

}  // namespace Quorvane
