// Opens the help pages for every button that asks for help.
#pragma once

#include "core/SingleInstance.h"

class SupportWrapper : public SingleInstance<SupportWrapper> {
  public:
    void OnBegin() override;
    void OnDestroy() override;

  private:
    void OnShowFeedbackDialog();
};
