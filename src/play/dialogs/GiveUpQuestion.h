// "Give up this level?", with what it costs.
#pragma once

#include <functional>

void AskWhetherToGiveUp(std::function<void()> leave, std::function<void()> stay = {});
