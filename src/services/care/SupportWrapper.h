// Opens the help pages for every button that asks for help, and tells how to write to people.
#pragma once

#include "core/SingleInstance.h"

class Notification;

class SupportWrapper : public SingleInstance<SupportWrapper> {
  public:
    void OnBegin() override;
    void OnDestroy() override;

  private:
    void OnShowFeedbackDialog(const Notification& note);
};
