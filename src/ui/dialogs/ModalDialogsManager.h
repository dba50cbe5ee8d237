// Shows short messages and questions over everything, one at a time, in the order in which they were posted.
#pragma once

#include <deque>

#include "core/SingleInstance.h"
#include "ports/ModalDialogInfo.h"

class Notification;
struct ResourceRef;

class ModalDialogsManager : public SingleInstance<ModalDialogsManager> {
  public:
    static void Say(const std::string& key);  // with the texts KEY.title and KEY.text

    void OnBegin() override;

    // The dialog has been answered: it goes, and the next request may come.
    void resetInfo();
    void DialogDisabled();

  private:
    void OnShowModalDialog(const Notification& note);

    const ResourceRef* shown = nullptr;
    std::deque<ModalDialogInfo> queue;
};
