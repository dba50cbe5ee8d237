// Opens screens of both generations from a shelf that lies over them all, for trying out how they make room for
// each other.
#pragma once

#include "ui/screens/ScreenBase.h"

class Notification;

class ScreenTrial : public Component {
  public:
    void OnCreate() override;
    static void Describe(Class<ScreenTrial>& c);

  private:
    void OnMessagesMsg();
    void OnProgressMsg();
    void OnNoticeMsg();
    void OnSpinnerMsg();
    void OnBlockerMsg();
    void OnSharperMsg();
    void OnFullDiskMsg();
    void OnDequeueModalDialog(const Notification& note);

    Handle<ScreenBase> notice;
};
