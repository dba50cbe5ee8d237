/*
 * Turns the fields of an address into an order that the server keeps for its next answers. A fault
 * that is unknown or absent gets a 400 that lists the names.
 */
#include <charconv>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "tools/devserver/desk/Desk.h"

void AddOrders(DevServer& server) {
    server.Add("/order", [&server](const DevRequest& request) {
        const auto fault = FromName<DevFault>(request.Field("fault"));
        if (!fault) {
            std::string known;
            for (const auto& member : enumMembers<DevFault>) known += Text(" ", member.name);
            return DevReply{.status = 400, .body = "/order?page=/...&fault=...&times=1. The faults are" + known};
        }
        const std::string timesText = request.Field("times", "1");
        // Stays 1 where the text doesn't begin with a number; "3x" counts as 3.
        int times = 1;
        std::from_chars(timesText.data(), timesText.data() + timesText.size(), times);
        server.Order(request.Field("page"), *fault, times);
        return DevReply{.body = "As you wish"};
    });
}
