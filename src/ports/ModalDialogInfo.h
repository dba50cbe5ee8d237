// A question or message over everything else: the payload of UI_ShowModalDialog.
#pragma once

#include <functional>
#include <string>

struct ModalDialogInfo {
    std::string titleKey;
    std::string textKey = {};  // or a text that is already formatted
    std::string okButtonTextKey = "button.ok";
    std::string cancelButtonTextKey = {};  // empty: no such button
    std::function<void()> onOk = {};
    std::function<void()> onCancel = {};
    bool showPrivacyAndTermsOfUse = false;

    std::string ToText() const { return titleKey + ": " + textKey; }
};
