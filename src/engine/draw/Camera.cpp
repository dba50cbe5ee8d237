/*
 * Keeps the enabled cameras in one list, in the order in which they were enabled, and picks from
 * it the one that shows a layer. A view undoes the world transform of the camera's object, then
 * scales about the middle of the window. The window's size is read anew on each call, so nothing
 * has to be told when it changes.
 */
#include "engine/draw/Camera.h"

#include <algorithm>

#include "engine/platform/Window.h"

namespace {

std::vector<Camera*> cameras;
constexpr Vec2 defaultReference{0, 1024};

Affine CenteredView(Vec2 reference) {
    const float scale = PixelsPerUnit(reference);
    const Vec2 center = Window::Size() * 0.5f;
    return {scale, 0, 0, scale, center.x, center.y};
}

}  // namespace

// The smaller ratio wins, so that both sides of the reference fit: 1024 by 1024 units in a window
// of 1920 by 1080 give min(1.875, 1.055), about 1.055 pixels.
float PixelsPerUnit(Vec2 reference) {
    const Vec2 screen = Window::Size();
    if (reference.x <= 0) return screen.y / std::max(reference.y, 1.0f);
    if (reference.y <= 0) return screen.x / reference.x;
    return std::min(screen.x / reference.x, screen.y / reference.y);
}

Affine Camera::ToScreen() const { return CenteredView(reference) * Host().WorldTransform().Inverse(); }
Vec2 Camera::ViewSize() const { return Window::Size() / PixelsPerUnit(reference); }

Affine Camera::MainToScreen() { return Main() ? Main()->ToScreen() : CenteredView(defaultReference); }
Vec2 Camera::MainViewSize() { return Main() ? Main()->ViewSize() : Window::Size() / PixelsPerUnit(defaultReference); }

Camera* Camera::Main() {
    const auto found = std::ranges::find_if(cameras, [](const Camera* camera) { return camera->layers.empty(); });
    return found == cameras.end() ? nullptr : *found;
}

// Where two cameras name the layer, the one enabled first wins. The result is null if none names
// it and no main camera is enabled.
Camera* Camera::For(Layer layer) {
    for (Camera* camera : cameras) {
        if (std::ranges::find(camera->layers, layer) != camera->layers.end()) return camera;
    }
    return Main();
}

void Camera::OnEnable() { cameras.push_back(this); }
void Camera::OnDisable() { std::erase(cameras, this); }

void Camera::Describe(Class<Camera>& c) {
    c.Field("reference", &Camera::reference);
    c.Field("layers", &Camera::layers);
}

REGISTER(Camera);
