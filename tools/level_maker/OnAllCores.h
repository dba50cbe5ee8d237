// Runs a piece of work for each level in as many processes as there are cores.
#pragma once

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <new>
#include <span>
#include <thread>

// Results lie in memory that all processes share: they hold no pointers.
template <class Result, class Work>
std::span<Result> OnAllCores(int count, const Work& work) {
    struct alignas(64) Board {
        std::atomic<int> next = 0;
    };
    const size_t size = sizeof(Board) + count * sizeof(Result);
    void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) return {};
    Board& board = *new (memory) Board;
    const std::span results(new (&board + 1) Result[count], count);

    for (unsigned core = 0; core < std::thread::hardware_concurrency(); ++core) {
        if (fork() != 0) continue;
        for (int i = board.next++; i < count; i = board.next++) work(i, results[i]);
        _exit(0);
    }
    while (wait(nullptr) > 0) continue;
    return results;
}
