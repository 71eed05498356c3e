// Starts the tests of the game's folders. As in the client, the member tables are there before any run.
#include <gtest/gtest.h>

#include "exposed.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    ExposeGame();
    return RUN_ALL_TESTS();
}
