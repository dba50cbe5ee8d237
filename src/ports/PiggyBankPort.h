// Coins that are saved up with each level and can be bought out.
#pragma once

struct PiggyBankPort {
    virtual ~PiggyBankPort() = default;
    virtual bool IsOpenAfter(int /*levelsCompleted*/) const { return false; }
    virtual int CoinsByTier(int /*starTier*/) const { return 0; }  // tiers 0 to 2
    virtual int Bank() const { return 0; }                         // its content
    virtual int MaxValue() const { return 0; }
    virtual void UpdateBank(int /*coins*/) {}
};
