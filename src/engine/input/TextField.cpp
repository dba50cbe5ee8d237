/*
 * Edits a text while it has the focus, which a click gives and a press elsewhere or Return takes
 * away. OnUpdate() works on the input of the present frame, so Input::Step() has to run before it.
 * Each edit goes through SetText(), which cuts it to length, shows it and tells the `onChange`
 * handler.
 */
#include "engine/input/TextField.h"

#include <utility>

#include "engine/base/Utf8.h"
#include "engine/input/Input.h"
#include "engine/text/Label.h"

void TextField::SetText(std::string newText) {
    std::u32string characters = DecodeUtf8(newText);
    // Counted in code points, not bytes, so that the cut can't split one: the euro sign is one
    // here and three bytes in UTF-8.
    if (characters.size() > static_cast<std::size_t>(maxLength)) characters.resize(static_cast<std::size_t>(maxLength));
    newText = EncodeUtf8(characters);
    // Compared after the cut: typing into a full field changes nothing and tells nobody.
    if (newText == text) return;
    text = std::move(newText);
    Show();
    Tell(onChange);
}

void TextField::SetHint(std::string newHint) {
    hint = std::move(newHint);
    Show();
}

void TextField::SetFocused(bool focused) {
    if (focused == isFocused) return;
    isFocused = focused;
    Window::OpenKeyboard(focused);
}

void TextField::Click() {
    SetFocused(true);
    TouchArea::Click();
}

void TextField::OnUpdate() {
    if (!isFocused) return;
    if (Input::WasPressed() && Input::TopAt(Input::Position()) != this) return SetFocused(false);
    const bool isChanged = !Input::Typed().empty() || Input::WasKeyPressed("Backspace");
    // The first input replaces a proposed text whole, and Backspace alone leaves it empty. Without
    // input the mark stays.
    if (isChanged && std::exchange(isProposal, false)) return SetText(std::string(Input::Typed()));
    if (!Input::Typed().empty()) SetText(text + std::string(Input::Typed()));
    if (Input::WasKeyPressed("Backspace") && !text.empty()) {
        std::u32string characters = DecodeUtf8(text);
        characters.pop_back();
        SetText(EncodeUtf8(characters));
    }
    if (Input::WasKeyPressed("Return")) {
        // Comes before the handler, which may then focus the field again.
        SetFocused(false);
        Tell(onSubmit);
    }
}

void TextField::Show() {
    if (!label) return;
    // Only the label gets the hint and the shaped form; `text` itself stays as it was entered.
    const std::string& shown = text.empty() ? hint : text;
    label->SetPlainText(shape ? shape(shown) : shown);
    constexpr float paleness = 0.5f;
    label->color.a = text.empty() ? paleness : 1;
}

void TextField::Tell(const std::string& handler) {
    if (handler.empty()) return;
    // Goes from the field's own object upwards and stops at the first that takes the handler; if
    // none does, nothing happens.
    for (Object* object = &Host(); object; object = object->Parent()) {
        if (object->Send(handler, {.text = text, .number = 0, .object = Host()})) return;
    }
}

void TextField::Describe(Class<TextField>& c) {
    c.Include<TouchArea>();
    c.Field("text", &TextField::text);
    c.Field("hint", &TextField::hint);
    c.Field("maxLength", &TextField::maxLength);
    c.Field("label", &TextField::label);
    c.Field("onChange", &TextField::onChange);
    c.Field("onSubmit", &TextField::onSubmit);
}

REGISTER(TextField);
