/*
 * Registers Spin, whose turning is written inline in its header.
 */
#include "ui/effects/Spin.h"

REGISTER(Spin);
