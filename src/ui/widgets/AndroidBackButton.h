// Lets the device's back key click the most important of the visible buttons.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

// Buttons of one generation of screens compete with each other; each generation's winner acts.
class BackKeyCandidate : public Component {
  public:
    bool sendOnAndroidBackClickedMsg = false;  // stands for the whole application
    int priority = 1;

    void OnUpdate() override;

  protected:
    struct Claim {
        int priority = -1;
        long long frame = -1;
    };
    virtual Claim& Strongest() const = 0;
    static void DescribeCandidate(auto& c) {
        c.Field("sendOnAndroidBackClickedMsg", &BackKeyCandidate::sendOnAndroidBackClickedMsg);
        c.Field("priority", &BackKeyCandidate::priority);
    }

  private:
    bool IsInPlay() const;
    Routine Act();
};

class AndroidBackButton : public BackKeyCandidate {
  public:
    static void Describe(Class<AndroidBackButton>& c) { DescribeCandidate(c); }

  private:
    Claim& Strongest() const override;
};

class AndroidBackButtonUI : public BackKeyCandidate {
  public:
    static void Describe(Class<AndroidBackButtonUI>& c) { DescribeCandidate(c); }

  private:
    Claim& Strongest() const override;
};
