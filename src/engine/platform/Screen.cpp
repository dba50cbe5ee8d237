/*
 * Ties the window to the steps of the frame, and holds two flags that let a run skip the pictures
 * nobody has asked for.
 */
#include "engine/platform/Screen.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/run/Frame.h"

namespace {

bool drawsAll = true;
bool isPictureWanted = false;

}  // namespace

void DrawOnlyWantedPictures() { drawsAll = false; }
void WantPicture() { isPictureWanted = true; }

bool OpenScreen(const WindowOptions& options) {
    const bool isOpen = Window::Open(options);
    OnFrame(FramePhase::Input, Input::Step);
    OnFrame(FramePhase::Animate, Animation::StepAll);
    OnFrame(FramePhase::Animate, ParticleSystem::StepAll);
    // Input, clips and particles are joined by now and step without a window, too.
    if (!isOpen) return false;
    OnFrame(FramePhase::Draw, [] {
        if (!drawsAll && !isPictureWanted) return;
        // A wish counts for one picture; the next needs a new one.
        isPictureWanted = false;
        Renderer::DrawWorld();
        Window::ShowFrame();
    });
    return true;
}
