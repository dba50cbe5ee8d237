// What screens cost besides sending their pictures to the graphics chip.
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Sprite.h"
#include "engine/object/World.h"
#include "engine/platform/Window.h"
#include "engine/run/Frame.h"
#include "engine/run/Renderer.h"
#include "engine/text/Label.h"
#include "engine/time/Clock.h"
#include "ui/layout/LayoutGroup.h"
#include "ui/screens/CanvasLoader.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

using SRResources::CanvasScreens::GUI_SettingsDialog;

// Sets up what a screen needs before it can be shown, and clears the world at the end. Each
// benchmark keeps one for its whole run.
struct Stage {
    Stage() {
        Clock::DriveByHand();
        Atlas::LoadFolder();
        Window::SetSize({1080, 1920});
        // One frame passes before anything is measured, so first-time work in it is not charged to
        // a screen.
        Frame();
    }
    ~Stage() { World::Clear(); }
    static void Frame() {
        RunFrame(1.0 / 60);
        Renderer::GatherWorld();
    }
    // As a member it exists before the constructor's body runs and outlives the destructor's, so
    // the log is captured during loading and clearing too.
    const Log::Capture quiet;
};

// From the call to the end of the first frame that shows it.
void OpenAScreen(benchmark::State& state) {
    const Stage stage;
    const bool isCached = state.range(0) == 1;
    for (auto _ : state) {
        GUIManager::ShowGUI(GUI_SettingsDialog);
        Stage::Frame();
        state.PauseTiming();
        // The cached run merely switches off the object that carries the screen, so the next
        // ShowGUI finds it still there. The other run has it closed through DisableGUI.
        if (isCached) {
            GUIManager::GetGUI(GUI_SettingsDialog)->Screen()->Host().SetActive(false);
        } else {
            GUIManager::DisableGUI(GUI_SettingsDialog);
        }
        // The frame after closing also runs with the timer stopped, or its work would be counted
        // in the next opening.
        Stage::Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenAScreen)->ArgName("cached")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// Half of them texts, in rows of groups; laid out anew in each frame, or standing still.
void ScreenOf300Widgets(benchmark::State& state) {
    const Stage stage;
    const bool isStill = state.range(0) == 1;
    Object& list = Object::Create("list");
    LayoutGroup& column = list.Add<LayoutGroup>();
    std::vector<LayoutGroup*> rows;
    // Fifty rows of three pictures and three texts give the 300 widgets.
    for (int i = 0; i < 50; ++i) {
        Object& row = Object::Create("row", &list);
        rows.push_back(&row.Add<LayoutGroup>());
        rows.back()->arrangement = ArrangementType::Horizontal;
        for (int k = 0; k < 3; ++k) {
            Object::Create("picture", &row).Add<Sprite>().size = {40, 40};
            Object::Create("text", &row).Add<Label>().text = Text("text ", i);
        }
    }
    // The first layout happens here, before allocations are counted.
    Stage::Frame();
    const long long before = Allocations();
    for (auto _ : state) {
        if (isStill) {
            // Standing still is timed as a whole frame in which nothing was changed, gathering
            // included.
            Stage::Frame();
        } else {
            // Goes from the inside out, the rows before the column that holds them. No frame is
            // run here, so this figure is for the arranging alone and cannot be compared directly
            // with the other.
            for (LayoutGroup* row : rows) row->Arrange();
            column.Arrange();
        }
    }
    state.counters["allocations"] =
        static_cast<double>(Allocations() - before) / static_cast<double>(state.iterations());
}
BENCHMARK(ScreenOf300Widgets)->ArgName("still")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
