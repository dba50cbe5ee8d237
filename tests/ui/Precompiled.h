// What nearly every test from here up reads besides the test library.
#pragma once

#include "tests/engine/Precompiled.h"
#include "ui/Precompiled.h"
