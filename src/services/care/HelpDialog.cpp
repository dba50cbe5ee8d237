#include "services/care/HelpDialog.h"

static const Registered<HelpDialog> registered("HelpDialog");
