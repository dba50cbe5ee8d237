/*
 * Lists the groups of tools with their pictures, tables, places and pages, and searches them.
 * Matching calls a group's table anew for each search, so that the entries can follow the state of
 * the game. Names and search words are both put in lower case before they are compared.
 */
#include "devtools/DevTools.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Text.h"

using enum DevToolGroup::Place;

const std::vector<DevToolGroup> DevTools::groups = {
    {"Features", "iconEvents", FeatureTools, Map},
    {"Screens", "iconInfo", ScreenTools, Map},
    {"Events", "giftParcel", EventTools, Map},
    {"League", "iconTrophy", LeagueTools, Map},
    {"Crew", "iconFriends", CrewTools, Map},
    {"Journey", "iconMap", JourneyTools, Map},
    {"Board", "hud_tilesFire", BoardTools, Level},
    {"Friends", "iconFriends", FriendTools, Map},
    {"Match", "iconFriends", MatchTools, Game, "devtools/Match"},
    {"Items", "iconBag", ItemTools},
    {"Shop", "iconShop", ShopTools, Map},
    {"Test shop", "coins", TestShopTools, Map},
    {"Messages", "iconClock", MessageTools},
    {"Server", "iconGlobe", ServerTools},
    {"Publisher", "iconShare", PublisherTools, Anywhere},
    {"Letters", "iconMail", nullptr, Anywhere, "devtools/Letters"},
    {"Log", "iconPencil", nullptr, Anywhere, "devtools/Log"},
};

namespace {

std::string InLowerCase(std::string_view text) {
    std::string lower(text);
    // ASCII only: 'B', 66, becomes 98, while the bytes of other UTF-8 letters stay as they are.
    std::ranges::transform(lower, lower.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return lower;
}

// The words may come in another order and stand inside longer ones: "SUN five" finds "features
// five suns". Without words, everything matches. The text must be in lower case already; the words
// are lowered here.
bool HasAll(const std::string& text, std::string_view words) {
    std::istringstream each{InLowerCase(words)};
    for (std::string word; each >> word;) {
        if (text.find(word) == text.npos) return false;
    }
    return true;
}

}  // namespace

std::vector<DevTool> DevTools::Matching(const DevToolGroup& group, std::string_view words) {
    std::vector<DevTool> found;
    // Without an action it counts as a heading itself, for the tools before the table's first one.
    DevTool heading{std::string(group.name)};
    bool isHeadingDue = true;
    // A group that has only a page has no table, and gives an empty result.
    for (const DevTool& tool : group.tools ? group.tools() : std::vector<DevTool>()) {
        if (!tool.run) {
            heading.name = Text(group.name, ": ", tool.name);
            isHeadingDue = true;
        } else if (HasAll(InLowerCase(Text(heading.name, ' ', tool.name)), words)) {
            // A heading goes in with the first match below it, so sections without a match leave
            // none behind.
            if (std::exchange(isHeadingDue, false)) found.push_back(heading);
            found.push_back(tool);
        }
    }
    return found;
}
