/*
 * Lets the next scene load only when the port needs no expansion files or has the main one. The
 * splash screen's message starts Check, which does all the asking.
 */
#include "app/boot/CheckForOBB.h"

#include "engine/run/Application.h"
#include "engine/run/Scenes.h"

REGISTER(CheckForOBB);

void CheckForOBB::Describe(Class<CheckForOBB>& c) {
    c.Field("nextScene", &CheckForOBB::nextScene);
    c.Handler("ContinueAfterSplashScreenMsg", &CheckForOBB::ContinueAfterSplashScreenMsg);
}

Routine CheckForOBB::Check() {
    ExpansionFiles& files = Port<ExpansionFiles>::Get();
    if (files.AreNeeded()) {
        const std::optional<std::string> folder = files.Folder();
        // Without a folder there is nowhere to look for the files, so the game ends itself after
        // 20 seconds.
        if (!folder) {
            co_await Seconds(20);
            Application::Quit();
            co_return;
        }
        if (!files.HasMainFile(*folder)) {
            co_await Seconds(1.5);
            files.Fetch();
            while (!files.HasMainFile(*folder)) co_await Seconds(0.5);
        }
    }
    Scenes::LoadInBackground(nextScene)->AllowActivation();
}
