#pragma once

// What ended a step of the update; the workers tell it on the event bus.
enum DownloadError {
    DE_None,
    // The player has not agreed yet to use a carrier's network.
    DE_Download4GNet,
    DE_DownloadPathError,
    DE_DownloadError,
    DE_WriteError,
    // Merging or unpacking was interrupted, or failed.
    DE_AssetInitError1,
    DE_AssetInitError2,
};
