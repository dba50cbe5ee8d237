// Sound, music and language; help, and the numbers that support asks for.
#pragma once

#include "engine/text/Label.h"
#include "ui/layout/LayoutGroup.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/ElementCustomDropdown.h"
#include "ui/widgets/GrowingPaper.h"
#include "ui/widgets/Portrait.h"

class UISettingsDialog : public UIScreenBase {
  public:
    void ShowData() override;
    void onClickHelpButton();
    void onClickSubscription();
    void CopyQvdIdToClipBoard();
    void OnClickLogout();

    static void Describe(Class<UISettingsDialog>& c);

  private:
    void ChangeLanguageMsg(const std::string& newLang);
    void ShowPlayer();

    Handle<GrowingPaper> paper;
    Handle<LayoutGroup> rows;
    Handle<ElementCustomDropdown> languages;
    Handle<Label> serverUserId;
    Handle<Label> Qvdid;
    Handle<Label> appVersionText;
    Handle<Object> helpButton;
    Handle<Object> connect;  // with friends
    Handle<Portrait> portrait;
    Handle<Label> playerName;
    std::vector<Handle<Object>> guest;   // what the row shows to somebody who isn't logged in
    std::vector<Handle<Object>> member;  // and to somebody who is
    Handle<Object> SubscriptionButton;
    std::vector<Handle<Object>> visitor;  // in its row, before there is a subscription
    std::vector<Handle<Object>> subscriber;
};
