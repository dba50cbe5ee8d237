#pragma once

struct StorePort {
    virtual ~StorePort() = default;
    virtual bool HasActiveSubscription() const { return false; }
};
