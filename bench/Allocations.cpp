/*
 * Replaces the program's global new and delete to count heap requests and returns in two atomics,
 * whose difference is what is still held.
 */
#include "bench/Allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

namespace {
std::atomic<long long> allocations = 0;
std::atomic<long long> releases = 0;

void Release(void* memory) {
    // Deleting null is legal and gives nothing back, so it is not counted.
    if (memory) ++releases;
    std::free(memory);
}
}  // namespace

long long Allocations() { return allocations; }
long long LiveAllocations() { return allocations - releases; }

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { Release(memory); }
void operator delete(void* memory, std::size_t) noexcept { Release(memory); }
