// The base of all canvas screens and dialogs: it opens, fills itself, makes room for others and comes back.
// A concrete screen implements ShowData and is named in its template.
#pragma once

#include <any>
#include <functional>
#include <vector>

#include "engine/base/EnumNames.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/screens/ResourceRef.h"
#include "ui/screens/SRSortingLayers.h"

enum class ESortingLayer {
    Default,
    GUI_World,
    GUI_HUD,
    GUI_contextual_Menu,
    GUI_Popups,
    GUI_Screens,
    GUI_Alerts,
    GUI_Loading,
    GUI_Screens_Popups
};

template <>
inline constexpr EnumMember<ESortingLayer> enumMembers<ESortingLayer>[] = {
    {ESortingLayer::Default, "Default"},
    {ESortingLayer::GUI_World, "GUI_World"},
    {ESortingLayer::GUI_HUD, "GUI_HUD"},
    {ESortingLayer::GUI_contextual_Menu, "GUI_contextual_Menu"},
    {ESortingLayer::GUI_Popups, "GUI_Popups"},
    {ESortingLayer::GUI_Screens, "GUI_Screens"},
    {ESortingLayer::GUI_Alerts, "GUI_Alerts"},
    {ESortingLayer::GUI_Loading, "GUI_Loading"},
    {ESortingLayer::GUI_Screens_Popups, "GUI_Screens_Popups"}};

class UIScreenBase : public ScreenBase {
  public:
    // Initial values of a screen that waited in the queue of features.
    virtual void QueueInit(const std::vector<std::any>& /*values*/) {}
    virtual void Open();
    virtual void ShowData() = 0;
    virtual bool IsOpen() const { return Host().IsActive(); }
    bool IsClosing() const { return isClosing; }  // and its canvas goes with it
    virtual void CloseScreen() { CloseScreenAnimation(); }
    virtual void CloseScreenAnimation();
    virtual void AnimationIn();

    // Closes as the player does, and leaves the canvas to its owner.
    void ClosedByPlayerMsg();
    std::function<void()> onDialogClosed;

    static int NumOfDialogs() { return ScreenStack::Newer().Count(); }

    void SetSortingLayer();
    SortingLayer sortingLayer = SRSortingLayers::Default;
    ESortingLayer sortingLayerEnum = ESortingLayer::Default;
    int orderInLayer = 1;
    int canvasScaleWidth = 1080;
    int canvasScaleHeight = 1920;
    const ResourceRef* originTemplate = nullptr;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    static void Describe(Class<UIScreenBase>& c);

  protected:
    UIScreenBase() : protocol(ScreenStack::Newer(), *this) {}

  private:
    DialogProtocol protocol;
    bool needsInfoBar = false;
    bool isClosing = false;
};
