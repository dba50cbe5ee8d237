// A question or message over everything else: the payload of UI_ShowModalDialog.
#pragma once

#include <functional>
#include <memory>
#include <string>

struct MakersLetter;

struct ModalDialogInfo {
    std::string titleKey;
    std::string textKey = {};  // or a text that is already formatted
    std::string okButtonTextKey = "button.ok";
    std::string cancelButtonTextKey = {};  // empty: no such button
    std::function<void()> onOk = {};
    std::function<void()> onCancel = {};
    bool showPrivacyAndTermsOfUse = false;
    bool isGift = false;                              // the player's own: on the map it comes at once
    bool isOkToLeave = false;                         // OK gives something up: staying is the easy way
    std::string held = {};                            // a picture that the messenger holds up
    std::function<std::string()> textByNow = {};      // of a text that counts down
    std::shared_ptr<const MakersLetter> letter = {};  // has a screen of its own

    std::string ToText() const { return titleKey + ": " + textKey; }
};
