// Runs a component's callback; an error in it is logged and ends only that call.
#pragma once

#include <exception>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/object/Object.h"

template <class Call>
void Guarded(const Component& component, std::string_view step, const Call& call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::Error(component.Info().Name(), "::", step, " of \"", component.Host().Path(), "\" failed: ", error.what());
    }
}
