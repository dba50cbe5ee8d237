// products: what the shop of the phone sells, in all languages and currencies. Those of the game's own settings, unless
// the folder of campaigns has others.
#include "engine/storage/Files.h"
#include "tools/devserver/publisher/Publisher.h"

DevReply Publisher::Products(const DevRequest& request) const {
    std::optional<std::string> table;
    if (!campaignFolder.empty()) table = Files::Read(campaignFolder + "/products.json");
    if (!table) table = Files::Read("assets/settings/LocalShop.json");
    return Answer(request, {.type = "application/json", .body = table.value_or("")});
}
