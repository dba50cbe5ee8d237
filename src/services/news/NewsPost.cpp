/*
 * Turns the server's JSON into a post and a post into the link its button follows. Read picks the
 * texts in the player's language and checks what the post can't do without; a failure there costs
 * this one post and not the whole feed. The items read by ItemsOf are written out again by Query,
 * as parameters of the link. IsFor decides by the list of receivers.
 */
#include "services/news/NewsPost.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "player/inventory/Items.h"
#include "ui/text/Localization.h"

namespace {

constexpr std::pair<std::string_view, std::string_view> languageCodes[] = {
    {"German", "de"}, {"French", "fr"},     {"English", "en"}, {"Spanish", "es"},
    {"Arabic", "ar"}, {"Portuguese", "pt"}, {"Italian", "it"}};

// A language that is not in the table reads the English texts.
std::string LanguageCode() {
    const auto found =
        std::ranges::find(languageCodes, Localization::Language(), [](const auto& one) { return one.first; });
    return std::string(found == std::end(languageCodes) ? "en" : found->second);
}

// Forms write numbers as texts, and texts that are numbers as numbers.
std::string TextOf(const Json& value) {
    return value.is_string() ? value.get<std::string>() : value.is_number_integer() ? JsonText(value) : std::string();
}
// A missing key and a value that is no number both give 0.
int NumberOf(const Json& json, const std::string& key) {
    const auto found = json.find(key);
    return found == json.end() ? 0 : RemoteValues::Parse<int>(TextOf(*found)).value_or(0);
}

std::string Without(std::string text, char letter) {
    std::erase(text, letter);
    return text;
}

std::vector<ChestLoot> ItemsOf(const Json& json) {
    std::vector<ChestLoot> items;
    const auto list = json.find("items");
    if (list == json.end() || !list->is_array()) return items;
    // Each name leads to its own keys in lower case: "Abc" is counted by "abc_quantity". Unknown
    // names and counts below 1 are passed over, while a missing weight becomes 0 and the item
    // stays.
    for (const Json& entry : *list) {
        const std::string name = Without(TextOf(entry), ',');
        const auto item = FromName<VorlandexInventoryItem>(name);
        const int count = NumberOf(json, ToLower(name) + "_quantity");
        if (item && count > 0) items.push_back({{*item, count}, NumberOf(json, ToLower(name) + "_weight")});
    }
    return items;
}

std::string Query(const std::vector<ChestLoot>& items, bool withWeights) {
    std::string query;
    for (std::size_t i = 0; i < items.size(); ++i) {
        const auto& [prize, weight] = items[i];
        // Items are numbered from 1. With weights, 3 of A weighing 5 and 1 of B weighing 2 give
        // "item1=3_A_5&item2=1_B_2".
        query += Text(i == 0 ? "" : "&", "item", i + 1, "=", prize.count, "_", NameOf(prize.item));
        if (withWeights) query += Text("_", weight);
    }
    return query;
}

}  // namespace

std::optional<NewsPost> NewsPost::Read(const Json& json) {
    try {
        const Json& acf = json.at("acf");
        const std::string language = LanguageCode();
        // A missing key throws here and so drops the post; keys that may be missing are asked for
        // with contains or NumberOf.
        const auto text = [&acf](const std::string& key) { return TextOf(acf.at(key)); };
        // Dashes are taken out of the target, so "non-payer" matches "nonpayer"; an unknown target
        // means all.
        NewsPost post{.id = text("id"),
                      .receivers = text("receiver_id"),
                      .title = text("title_" + language),
                      .text = text("text_" + language),
                      .buttonText = text("btn_" + language),
                      .icon = text("icon"),
                      .launchDate = ServerTime::NeedTime(text("launch_date")),
                      .expiryDate = ServerTime::NeedTime(text("expiry_date")),
                      .minLevel = NumberOf(acf, "minlevel"),
                      .target = FromName<PlayerTarget>(Without(text("target"), '-')).value_or(PlayerTarget::all),
                      .buttonAction = text("button_action"),
                      .sku = acf.contains("sku") ? text("sku") : "",
                      .items = ItemsOf(acf)};
        // The list of those read is held together by commas.
        if (post.id.empty() || post.id.find(',') != post.id.npos) throw std::runtime_error("it has no usable id");
        // Items whose count comes to no gift are taken out first, and a gift with nothing left is
        // refused, since its button would bring nothing.
        if (post.BringsGift()) {
            std::erase_if(post.items, [](const ChestLoot& one) { return Items::GiftOf(one.prize.count) == 0; });
            if (post.items.empty()) throw std::runtime_error("its gift is empty");
        }
        return post;
    } catch (const std::exception& error) {
        Log::Warning("A news post is left out: ", error.what());
        return {};
    }
}

bool NewsPost::IsFor(const std::string& serverUserId) const {
    if (receivers.empty()) return true;
    // Whole numbers are compared: "5, 17" becomes "5" and "17", so player 1 is not meant. A player
    // without an id gets just the posts that name no receivers.
    const std::vector<std::string> all = RemoteValues::Split(Without(receivers, ' '));
    return !serverUserId.empty() && std::ranges::find(all, serverUserId) != all.end();
}

// A bundle's link carries both product and items, as in "buy?sku=x&item1=3_A". An action not named
// here is itself the link, so "store" stays "store".
std::string NewsPost::Link() const {
    if (buttonAction == "close") return {};
    if (buttonAction == "buy") return "buy?sku=" + sku;
    if (buttonAction == "give") return "give?" + Query(items, false);
    if (buttonAction == "chest") return "chest?" + Query(items, true);
    if (buttonAction == "buybundle") return Text("buy?sku=", sku, "&", Query(items, false));
    return buttonAction;
}
