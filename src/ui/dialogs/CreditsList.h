// Whose letters, words and voices live in the game.
#pragma once

#include <string>
#include <vector>

#include "ui/screens/ListBase.h"

struct Credit {
    std::string key;  // of the text that says what
    std::string names;
};
void DescribeRecord(auto& r, Credit& c) {
    r("key", c.key);
    r("names", c.names);
}

class CreditsList : public ListBase {
  public:
    bool HasItems() const override { return !credits.empty(); }
    void CreateItems() override;
    int GetVerticalSpacePerItem() const override { return 124; }
    static void Describe(Class<CreditsList>& c);

  private:
    std::vector<Credit> credits;
    std::vector<Handle<Object>> rows;
};
