// The device holds one journey, the account another that is shorter: which one goes on? Back means the device's.
#pragma once

#include <functional>
#include <vector>

#include "creatures/Character.h"
#include "engine/text/Label.h"
#include "ui/screens/UIScreenBase.h"

class JourneysDialog : public UIScreenBase {
  public:
    struct Journey {
        int nextLevel = 1;
        int stars = 0;
    };
    using Answer = std::function<void(bool isAccount)>;

    static void Ask(const Journey& device, const Journey& account, Answer answer);

    void ShowData() override {}
    void OnClickDevice() { Choose(false); }
    void OnClickAccount() { Choose(true); }
    static void Describe(Class<JourneysDialog>& c);

  private:
    void Show(std::size_t card, const Journey& journey);
    void Choose(bool isAccount);

    // The device's first, then the account's.
    std::vector<Handle<Object>> islands;
    std::vector<Handle<Character>> creatures;
    std::vector<Handle<Label>> names;
    std::vector<Handle<Label>> levels;
    std::vector<Handle<Label>> stars;
    std::vector<Handle<Label>> buttons;
    Answer answer;
};
