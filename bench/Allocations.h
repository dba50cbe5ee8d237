// How often this program has asked for memory.
#pragma once

long long Allocations();
// Those that have not been given back.
long long LiveAllocations();
