// The bundle that is offered when a level runs out of moves.
#pragma once

struct EndGamePurchasePort {
    virtual ~EndGamePurchasePort() = default;
    virtual bool IsEnabled() const { return false; }
    virtual bool HasToShowBundle() const { return false; }
    virtual void ResetAttempts() {}
    virtual void ShowBundle() {}
    virtual void HideBundle() {}
};
