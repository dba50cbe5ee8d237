/*
 * Makes a note from a template, fills in its text and starts Run on it, which shows it, waits and
 * hides it again. Each call makes an object of its own.
 */
#include "ui/widgets/Toast.h"

#include "engine/object/Template.h"

REGISTER(Toast);

void Toast::Describe(Class<Toast>& c) {
    c.Field("note", &Toast::note);
    c.Field("transitions", &Toast::transitions);
}

void Toast::Show(std::string_view text) {
    Object* made = Template::Make("parts/Toast");
    Toast* toast = made ? made->Get<Toast>() : nullptr;
    if (!toast) return;
    made->SetActive(true);
    toast->note->SetText(text);
    toast->Start(toast->Run());
}

Routine Toast::Run() {
    constexpr float readingTime = 1.8f;
    transitions->Show();
    co_await RealSeconds(readingTime);
    // Destroyed in the callback, as doing it right after the call could cut the hiding short.
    transitions->Hide([this] { Destroy(); });
}
