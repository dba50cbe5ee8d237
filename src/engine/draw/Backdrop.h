// The picture of the world that a standing Veil shows in its place. For the renderer.
#pragma once

#include <memory>

#include "engine/draw/Batcher.h"

class Drawable;

class Backdrop {
  public:
    static constexpr float share = 0.5f;  // of the window, along each side

    Backdrop();
    ~Backdrop();

    // Over the whole window, for that veil.
    void Draw(Batcher& batcher, const Drawable& veil);
    // True where nothing covers it and it is time for a new one.
    bool IsDue(const Batcher& above) const;
    void Renew(Batcher& below);
    void Forget();

  private:
    std::unique_ptr<Texture> picture;
    const Drawable* shownFor = nullptr;  // only compared
    double renewed = 0;
};
