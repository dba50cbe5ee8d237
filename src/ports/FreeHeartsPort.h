// Hours of unlimited lives.
#pragma once

struct FreeHeartsPort {
    virtual ~FreeHeartsPort() = default;
    virtual void Activate(int /*hours*/) {}  // starts the period, or makes it longer
    virtual bool IsRunning() const { return false; }
    virtual int SecondsLeft() const { return 0; }
};
