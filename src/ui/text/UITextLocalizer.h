// Fills the label beside it with the text of a key, again with each change of language.
#pragma once

#include <string>

#include "engine/object/ClassInfo.h"

class UITextLocalizer : public Component {
  public:
    std::string key;  // empty: the text typed into the layout is the key

    void OnLocalize();

    void OnEnable() override;
    void OnStart() override;
    void OnDestroy() override;
    static void Describe(Class<UITextLocalizer>& c);

  private:
    // Before the start, when others may still type another key.
    std::string typedKey;
    std::string firstText;
    bool mStarted = false;
    int callback = 0;
};
