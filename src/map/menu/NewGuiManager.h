// The screens of the main menu stand side by side in one scene, and a camera slides from one to the next.
#pragma once

#include <array>
#include <functional>

#include "engine/base/EnumNames.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

namespace NewGuiEnums {
enum class MenuScreen { Store, News, Map, Leaderboard, Pellimos };  // in reading order
}  // namespace NewGuiEnums
using NewGuiEnums::MenuScreen;

template <>
inline constexpr EnumMember<MenuScreen> enumMembers<MenuScreen>[] = {{MenuScreen::Store, "Store"},
                                                                     {MenuScreen::News, "News"},
                                                                     {MenuScreen::Map, "Map"},
                                                                     {MenuScreen::Leaderboard, "Leaderboard"},
                                                                     {MenuScreen::Pellimos, "Pellimos"}};

class NewGuiManager : public Component {
  public:
    // The screens; the map comes with its own scene.
    Handle<Object> Store;
    Handle<Object> News;
    Handle<Object> LeaderBoard;
    Handle<Object> Pellimos;
    Handle<Object> cam;
    float transitionDuration = 0.5f;

    // The one that is left stays until it is out of sight.
    void SlideTo(MenuScreen screen, std::function<void()> onArrive);
    void JumpTo(MenuScreen screen);
    bool IsSliding() const { return isSliding; }

    void OnEnable() override { Arrange(); }
    void OnDisable() override;
    void OnLateUpdate() override { Arrange(); }
    static void Describe(Class<NewGuiManager>& c);

  private:
    std::array<Handle<Object>, 5> Roots() const { return {Store, News, {}, LeaderBoard, Pellimos}; }
    void Arrange();
    Routine Slide(MenuScreen screen, std::function<void()> onArrive);

    float place = 0;  // of the camera: in screens from the map, in reading order
    bool isSliding = false;
};
