// What lower floors ask of a higher one. The interface answers as the game does offline or with the feature off;
// the higher floor registers its own as it begins, and null as it ends.
//
//     struct StorePort { virtual bool SellsCoins() const { return false; } ... };
//     if (Port<StorePort>::Get().SellsCoins()) ...
#pragma once

template <class Interface>
class Port {
  public:
    static Interface& Get() { return registered ? *registered : WithoutFeature(); }
    static void Register(Interface* provider) { registered = provider; }

  private:
    static Interface& WithoutFeature() {
        static Interface answers;
        return answers;
    }
    static inline Interface* registered = nullptr;
};
