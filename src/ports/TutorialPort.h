// What screens need to know of the explanations that a tutorial gives over them.
#pragma once

struct TutorialPort {
    virtual ~TutorialPort() = default;
    virtual bool IsExplainingLevelInfo() const { return false; }
};
