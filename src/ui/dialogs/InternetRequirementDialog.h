// Says in the player's language that its texts must be fetched first.
#pragma once

#include <string_view>

#include "engine/object/ClassInfo.h"
#include "engine/text/Label.h"

class InternetRequirementDialog : public Component {
  public:
    // Speaks `lang` where no language is chosen yet and the game knows it; then `defaultlang` is the language.
    void Init(std::string_view lang, std::string_view defaultlang);
    static void Describe(Class<InternetRequirementDialog>& c);

  private:
    Handle<Label> title;
    Handle<Label> text;
};
