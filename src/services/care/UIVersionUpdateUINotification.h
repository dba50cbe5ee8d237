// The store has a newer game: what is new, and the way there.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/GrowingPaper.h"

struct VersionInfo;

class UIVersionUpdateUINotification : public UIScreenBase {
  public:
    void Init(const VersionInfo& info);
    void ShowData() override {}
    void OnUpdateClickMsg();
    static void Describe(Class<UIVersionUpdateUINotification>& c);

  private:
    Handle<GrowingPaper> paper;
    Handle<Label> whatsNew;
    Handle<Object> closeButton;
};
