// Every test program runs in a folder of its own for temporary files, so that tests may run side by side.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    std::string folder = std::filesystem::temp_directory_path() / "test_XXXXXX";
    if (!mkdtemp(folder.data())) return 1;
    setenv("TMPDIR", folder.c_str(), 1);
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    setenv("XDG_DATA_HOME", folder.c_str(), 1);  // where games keep their data

    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}
