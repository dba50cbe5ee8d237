// The layers that screens are drawn in.
#pragma once

#include <array>
#include <string_view>

struct SortingLayer {
    std::string_view name;
    int id;
};

namespace SRSortingLayers {

inline constexpr SortingLayer Default{"Default", 0};
inline constexpr SortingLayer GUI_World{"GUI_World", 1};
inline constexpr SortingLayer GUI_HUD{"GUI_HUD", 2};
inline constexpr SortingLayer GUI_Contextual_Menu{"GUI_Contextual_Menu", 3};
inline constexpr SortingLayer GUI_Popups{"GUI_Popups", 4};
inline constexpr SortingLayer GUI_Screens{"GUI_Screens", 5};
inline constexpr SortingLayer GUI_Alerts{"GUI_Alerts", 6};
inline constexpr SortingLayer GUI_Loading{"GUI_Loading", 7};
inline constexpr SortingLayer GUI_Popups_Screen{"GUI_Popups_Screen", 8};

inline constexpr std::array all{Default,     GUI_World,  GUI_HUD,     GUI_Contextual_Menu, GUI_Popups,
                                GUI_Screens, GUI_Alerts, GUI_Loading, GUI_Popups_Screen};

// From the bottom. Popups that belong to a screen lie above it and below alerts.
inline constexpr std::array drawingOrder{Default,     GUI_World,         GUI_HUD,    GUI_Contextual_Menu, GUI_Popups,
                                         GUI_Screens, GUI_Popups_Screen, GUI_Alerts, GUI_Loading};

}  // namespace SRSortingLayers
