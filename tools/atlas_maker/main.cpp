/*
 * Hands three command line arguments to MakeAtlas; an exception becomes a message and exit code 1,
 * wrong usage exit code 2.
 */
#include <cstdio>
#include <exception>

#include "Atlas.h"

int main(int count, char** arguments) {
    if (count != 4) {
        std::fprintf(stderr, "usage: atlas_maker FOLDER SHARED.svg TARGET_FOLDER\n");
        return 2;
    }
    try {
        MakeAtlas(arguments[1], arguments[2], arguments[3]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
