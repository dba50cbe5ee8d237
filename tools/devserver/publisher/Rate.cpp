// trevash/v1/{CODE}: how much of a currency a US dollar buys.
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "tools/devserver/publisher/Publisher.h"

DevReply Publisher::Rate(const DevRequest& request) const {
    static const std::map<std::string, double> rates = {{"SAR", 3.75}, {"EGP", 30.9}, {"AED", 3.67},
                                                        {"EUR", 0.92}, {"BRL", 4.95}, {"USD", 1}};
    // Two keys are needed: this one here, and the game's own, which Answer checks afterwards and
    // whose refusal replaces any page.
    if (request.Header("authorization") != "Bearer " + rateKey) {
        return Answer(request, {.status = 403, .body = "The key is not valid"});
    }
    // What follows the last slash, in the same capitals as the table: "trevash/v1/EUR" finds 0.92,
    // while "eur" gets a 404.
    const auto rate = rates.find(request.path.substr(request.path.rfind('/') + 1));
    if (rate == rates.end()) return Answer(request, {.status = 404, .body = "There is no such currency"});
    return Answer(request, {.type = "application/json",
                            .body = JsonText(Json{{"currency_code", rate->first}, {"rate", rate->second}})});
}
