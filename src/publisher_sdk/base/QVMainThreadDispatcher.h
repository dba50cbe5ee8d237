// Runs on the main thread, in the next frame, what any thread hands in.
#pragma once

#include <functional>

#include "engine/object/ClassInfo.h"

namespace Quorvane {

class QVMainThreadDispatcher : public Component {
  public:
    static QVMainThreadDispatcher& Instance();  // on the main thread; makes one where there is none

    static void Enqueue(std::function<void()> action);

    void OnUpdate() override;
};

}  // namespace Quorvane
