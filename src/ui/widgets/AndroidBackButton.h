// Lets the device's back key click the most important of the visible buttons, in the uppermost layer that has any. On
// something that covers the screen and is no button, it swallows the key.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class BackKeyCandidate : public Component {
  public:
    bool sendOnAndroidBackClickedMsg = false;  // stands for the whole application
    int priority = 1;                          // within its layer

    void OnUpdate() override;

  protected:
    virtual bool IsOfNewerScreen() const = 0;  // these lie above the older ones
    static void DescribeCandidate(auto& c) {
        c.Field("sendOnAndroidBackClickedMsg", &BackKeyCandidate::sendOnAndroidBackClickedMsg);
        c.Field("priority", &BackKeyCandidate::priority);
    }

  private:
    bool IsInPlay() const;
    int LayerRank() const;
    Routine Act();
};

class AndroidBackButton : public BackKeyCandidate {
  public:
    static void Describe(Class<AndroidBackButton>& c) { DescribeCandidate(c); }

  private:
    bool IsOfNewerScreen() const override { return false; }
};

class AndroidBackButtonUI : public BackKeyCandidate {
  public:
    static void Describe(Class<AndroidBackButtonUI>& c) { DescribeCandidate(c); }

  private:
    bool IsOfNewerScreen() const override { return true; }
};
