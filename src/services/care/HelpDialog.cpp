/*
 * Registers the help screen, which adds no behaviour to its base.
 */
#include "services/care/HelpDialog.h"

REGISTER(HelpDialog);
