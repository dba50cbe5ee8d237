#include "ui/effects/Spin.h"

static const Registered<Spin> registered("Spin");
