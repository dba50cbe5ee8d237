#include <gtest/gtest.h>

#include "devtools/Loopback.h"

TEST(DevTools, TalkOnlyToThisMachine) {
    for (const char* here : {"http://127.0.0.1:8080/", "http://localhost/x", "https://[::1]:8080/", "http://[::1]"}) {
        EXPECT_TRUE(IsOnThisMachine(here)) << here;
    }
    for (const char* elsewhere : {"", "127.0.0.1", "https://example.com/127.0.0.1", "http://127.0.0.1.example.com/",
                                  "http://127.0.0.1:1@example.com/", "http://localhost.example.com", "http://[::1].com",
                                  "http://example.com?localhost"}) {
        EXPECT_FALSE(IsOnThisMachine(elsewhere)) << elsewhere;
    }
}
