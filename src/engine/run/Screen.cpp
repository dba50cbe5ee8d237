#include "engine/run/Screen.h"

#include <algorithm>
#include <ctime>

#include "engine/animation/Animation.h"
#include "engine/draw/Texture.h"
#include "engine/input/Input.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/run/Frame.h"
#include "engine/run/Renderer.h"
#include "engine/text/Font.h"

namespace {

// Phones end games that hold more than a few of these.
constexpr std::size_t comfortableBytes = 48 << 20;
constexpr double longUnseen = 10;  // seconds

bool drawsAll = true;
bool isPictureWanted = false;
double allowedSeconds = 0;  // for a frame, while frames are timed
double frameBegan = 0;
double tookWithPicture = 0;  // until its picture was drawn, where somebody wanted that
FrameTimes frameTimes;

// Of this thread's own work: others on the machine don't count.
double WorkedSeconds() {
    timespec worked{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &worked);
    return static_cast<double>(worked.tv_sec) + static_cast<double>(worked.tv_nsec) * 1e-9;
}

// From one frame's beginning to the next.
void TimeFrame() {
    const double took = tookWithPicture > 0 ? tookWithPicture : WorkedSeconds() - frameBegan;
    tookWithPicture = 0;
    ++frameTimes.all;
    frameTimes.slow += took > allowedSeconds ? 1 : 0;
    frameTimes.longest = std::max(frameTimes.longest, took);
}

}  // namespace

void DrawOnlyWantedPictures() { drawsAll = false; }
void WantPicture() { isPictureWanted = true; }

void TimeFrames(double newAllowedSeconds) {
    allowedSeconds = newAllowedSeconds;
    frameTimes = {};
    frameBegan = WorkedSeconds();
}
const FrameTimes& TimesOfFrames() { return frameTimes; }

bool OpenScreen(const WindowOptions& options) {
    const bool isOpen = Window::Open(options);
    OnFrame(FramePhase::Begin, [] {
        if (allowedSeconds <= 0) return;
        TimeFrame();
        frameBegan = WorkedSeconds();
    });
    OnFrame(FramePhase::Input, Input::Step);
    OnFrame(FramePhase::Animate, Animation::StepAll);
    OnFrame(FramePhase::Animate, ParticleSystem::StepAll);
    if (!isOpen) return false;
    Font::Refresh();  // makes room for the letters before anybody waits for a frame
    OnFrame(FramePhase::Draw, [hasDisplay = !options.offscreen] {
        if (allowedSeconds > 0) Renderer::GatherWorld();
        if (!drawsAll && !isPictureWanted) return;
        if (allowedSeconds > 0) tookWithPicture = WorkedSeconds() - frameBegan;
        isPictureWanted = false;
        Texture::TakeOneRead();
        Renderer::DrawWorld();
        Window::ShowFrame();
        // The first picture waits for its pages, so that it comes whole.
        if (hasDisplay && Renderer::LastFrame().quads > 0) Texture::ReadAhead(true);
        if (Texture::HeldBytes() > comfortableBytes) Texture::LetUnseenGo(longUnseen);
    });
    return true;
}
