/*
 * Registers three components under their names, so that they can be found by these; their code is
 * in the header.
 */
#include "ui/widgets/OnAndroid.h"

namespace {
const Registered<ToggleOnAndroid> registeredToggle("ToggleOnAndroid");
const Registered<DisableOnAndroid> registeredDisable("DisableOnAndroid");
const Registered<DisplaceOnAndroid> registeredDisplace("DisplaceOnAndroid");
}  // namespace
