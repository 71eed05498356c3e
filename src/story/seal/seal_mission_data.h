#pragma once

#include <string>

// What a mission asks of the seal's screen.
struct SealMissionData {
    int missionID = 0;
    // The numbers of the points, 0 to 5, in the order in which they are to be joined.
    std::string sealCode = "0123450";
};
