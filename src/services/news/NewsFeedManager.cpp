/*
 * Fetches the posts, keeps those meant for this player and remembers which were read or claimed.
 * Every fetch ends in Take, which replaces the whole list and posts the notice that the list and
 * the counter listen for. HandleAction turns a post's button into a deep link; a gift is claimed
 * right then, while an offer waits under its product's key until OnPaid or OnRefused hears the
 * outcome.
 */
#include "services/news/NewsFeedManager.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/HttpMessages.h"
#include "core/net/Servers.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "player/inventory/Offer.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ports/StorePort.h"
#include "services/links/DeepLinkManager.h"
#include "services/news/URLQueryFilter.h"

REGISTER(NewsFeedManager);

namespace {

constexpr const char* settings = NewsFeedManager::settings;
constexpr const char* readKey = "ReadNews";  // ",12,,15,"
constexpr const char* claimedKey = "ClaimedNews";

// Commas on both sides keep ids apart: 1 is not found in ",12,".
std::string Entry(std::string_view id) { return Text(",", id, ","); }
bool Holds(const char* key, std::string_view id) {
    return QXPrefs::GetString(key).find(Entry(id)) != std::string::npos;
}

void Remember(const char* key, std::string_view id) {
    if (Holds(key, id)) return;
    QXPrefs::SetString(key, QXPrefs::GetString(key) + Entry(id));
    QXPrefs::Save();
}

// Under its product, the post that the player wants to buy: the answer may take a restart.
std::string WishKey(std::string_view product) { return Text("news of ", product); }

// Off until the settings say otherwise.
bool AreOn() { return RemoteValues::Get(settings, "isEnabled", false); }

std::string Address() {
    const std::string url = RemoteValues::Get<std::string>(settings, "url");
    return url.empty() ? Servers::Url(Servers::gameServer, "news-feed") : url;
}

}  // namespace

void NewsFeedManager::OnBegin() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &NewsFeedManager::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &NewsFeedManager::LoadNews}, ChangedLanguage);
    NotificationCenter::AddListener({this, &NewsFeedManager::OnConnectivityChange}, ConnectivityChange);
    NotificationCenter::AddListener({this, &NewsFeedManager::OnPaid}, PurchaseSuccessful);
    NotificationCenter::AddListener({this, &NewsFeedManager::OnRefused}, PurchaseFailed);
}

void NewsFeedManager::OnStart() {
    RemoteValues::AddReader(SettingsTurn::News, *this, [this] { LoadNews(); });  // they say whether there are any
}

void NewsFeedManager::OnGameStart() {
    // The first start merely clears the flag; later ones load.
    if (!std::exchange(isFirstGameStart, false)) LoadNews();
}

void NewsFeedManager::OnConnectivityChange(const Notification& note) {
    // A list that was fetched well is not fetched again just because the connection returns.
    if (note.Get<bool>() && hasFailed) LoadNews();
}

void NewsFeedManager::LoadNews() {
    // An empty array clears the list without counting as a failure, as an empty text would.
    if (!AreOn()) return Take("[]");
    const std::string address = Address();
    // While one request is under way another is not sent, and the present list stays.
    if (address.empty() || isLoading) return;
    isLoading = true;
    const std::string url = Text(address,
                                 "/wp-json/acf/v3/posts?per_page=100"
                                 "&filter[meta_query][0][key]=isdisabled&filter[meta_query][0][value]=false"
                                 "&filter[meta_query][1][key]=forqa&filter[meta_query][1][value]=false",
                                 URLQueryFilter().GetFilteredURL());
    const auto answer = [this](const HttpReply& reply) {
        // Cleared before Take, whose notice may lead a listener to load again.
        isLoading = false;
        // The settings may have changed while the request was under way, so they are asked again.
        // A bad reply becomes an empty text, which holds no array of posts and so marks the fetch
        // as failed.
        Take(!AreOn() ? "[]" : reply.IsGood() ? reply.body : "");
    };
    SendHttpMessageGet(url, answer, answer, *this);
}

// Without an answer to believe there are none, until the next time.
void NewsFeedManager::Take(const std::string& reply) {
    news.clear();
    const Json posts = ReadJson(reply);
    hasFailed = !posts.is_array();
    if (hasFailed) Log::Warning("No news: the server has sent something else");
    for (const Json& json : posts.is_array() ? posts : Json::array()) {
        std::optional<NewsPost> post = NewsPost::Read(json);
        if (!post || IsAlreadyClaimed(post->id) || !post->IsFor(Port<SocialPort>::Get().ServerUserId())) continue;
        post->isNew = !IsAlreadyRead(post->id);
        news.push_back(std::move(*post));
    }
    // Unread posts come first, and within each group the later launch. Equal ones keep the
    // server's order.
    std::ranges::stable_sort(news, [](const NewsPost& a, const NewsPost& b) {
        return a.isNew != b.isNew ? a.isNew : a.launchDate > b.launchDate;
    });
    NotificationCenter::Post(NotificationType::UpdateMessageCenter);
}

int NewsFeedManager::GetUnreadCount() const {
    return static_cast<int>(std::ranges::count(news, true, &NewsPost::isNew));
}

// The list is not sorted again here: the post keeps its place until the next fetch, so its row can
// be repainted without laying out all the others.
void NewsFeedManager::MarkAsRead(const std::string& id) {
    Remember(readKey, id);
    const auto post = std::ranges::find(news, id, &NewsPost::id);
    if (post != news.end()) post->isNew = false;
    NotificationCenter::Post(NotificationType::UpdateMessageCenter);
}

// Posts no notice itself: HandleAction does so at its end, and OnPaid goes on to load the news.
void NewsFeedManager::MarkAsClaimed(const std::string& id) {
    Remember(claimedKey, id);
    std::erase_if(news, [&id](const NewsPost& post) { return post.id == id; });
}

void NewsFeedManager::HandleAction(const NewsPost& post) {
    const std::string link = post.Link();
    if (link.empty() || IsAlreadyClaimed(post.id) || Port<StorePort>::Get().IsOnItsWay(post.sku)) return;
    {
        // What is written in this block is stored together, so the claim and what the link brings
        // don't come apart. The block ends before the list hears of it.
        Preferences::Transaction together;
        // The id is copied because post may lie in the very list from which it is erased.
        if (post.BringsGift()) MarkAsClaimed(std::string(post.id));
        // The wish is noted before the link starts the purchase, and just where nothing stands
        // against buying, so that OnPaid can find the post by its product.
        if (post.IsOffer() && WhyNot({.reason = "news", .product = post.sku}).empty()) {
            QXPrefs::SetString(WishKey(post.sku), post.id);
        }
        NotificationCenter::Post(NotificationType::ProcessDeepLink, Text(DeepLinkManager::DEEP_LINK_PREFIX, link));
    }
    NotificationCenter::Post(NotificationType::UpdateMessageCenter);
}

// Heard before the purchase is stored, so that both are stored together.
void NewsFeedManager::OnPaid(const Notification& note) {
    const std::string wish = WishKey(note.Get<std::string_view>());
    const std::string bought = QXPrefs::GetString(wish);
    // No wish means that the product was not chosen from a post, and nothing is claimed.
    if (!bought.empty()) MarkAsClaimed(bought);
    QXPrefs::DeleteKey(wish);
    LoadNews();
}

// A wish left behind would claim the post when the same product is later bought elsewhere.
void NewsFeedManager::OnRefused(const Notification& note) { QXPrefs::DeleteKey(WishKey(note.Get<std::string_view>())); }

bool NewsFeedManager::IsAlreadyRead(std::string_view id) { return Holds(readKey, id); }
bool NewsFeedManager::IsAlreadyClaimed(std::string_view id) { return Holds(claimedKey, id); }
