#pragma once

// The names of the events on the bus, by group. Beside each stand its arguments.
struct Events {
    struct AssetDownloadEvent {
        static constexpr const char* DownloadCount = "AssetDownloadEvent.DownloadCount";
        static constexpr const char* DownloadLatestCount = "AssetDownloadEvent.DownloadLatestCount";
        static constexpr const char* DownloadSucceed = "AssetDownloadEvent.DownloadSucceed";
    };
    // All these events carry the progress (float, 0 to 1); Download also the bytes (int64_t). MergeFile and UnZip come
    // from worker threads.
    struct AssetLoadEvent {
        static constexpr const char* Detection = "AssetLoadEvent.Detection";
        static constexpr const char* Download = "AssetLoadEvent.Download";
        static constexpr const char* MergeFile = "AssetLoadEvent.MergeFile";
        static constexpr const char* UnZip = "AssetLoadEvent.UnZip";
        static constexpr const char* Load = "AssetLoadEvent.Load";
    };
    struct GameVersionUpdateEvent {
        static constexpr const char* UpdateGamePack = "GameVersionUpdateEvent.UpdateGamePack";  // LoadErrorType
        // LoadErrorType, the bytes (int64_t), CAsyncDownload
        static constexpr const char* Download = "GameVersionUpdateEvent.Download";
        // a texture; from a worker thread
        static constexpr const char* SwitchBackground = "GameVersionUpdateEvent.SwitchBackground";
        static constexpr const char* DownloadError =
            "GameVersionUpdateEvent.DownloadError";  // LoadErrorType, CAsyncDownload
    };
    struct GameVersionEvent {
        static constexpr const char* ShowVersion = "GameVersionEvent.ShowVersion";  // bool
    };
    // The events about on-demand bundles carry their WebBundleInfo.
    struct DownloadEvent {
        static constexpr const char* DownloadError =
            "DownloadEvent.DownloadError";  // DownloadError; from worker threads
        static constexpr const char* Progress = "DownloadEvent.Progress";
        static constexpr const char* DownloadFinish = "DownloadEvent.DownloadFinish";  // bool
        // also with a callback for the answer (bool)
        static constexpr const char* DownloadWebBundleConfirm = "DownloadEvent.DownloadWebBundleConfirm";
        static constexpr const char* WebBundleDownloaded = "DownloadEvent.WebBundleDownloaded";
        static constexpr const char* WebBundleDownloadProgress = "DownloadEvent.WebBundleDownloadProgress";
        static constexpr const char* WebBundleDownloadError = "DownloadEvent.WebBundleDownloadError";
        // no argument; the order of the words differs from the constant's
        static constexpr const char* WebBundleDownloadFinish = "DownloadEvent.DownloadWebBundleFinish";
    };
    struct GameManagerEvent {
        static constexpr const char* Startup = "GameManagerEvent.Startup";
        static constexpr const char* Shutdown = "GameManagerEvent.Shutdown";
    };
    struct NetWorkEvent {
        static constexpr const char* ConnectZLS = "NetWorkEvent.ConnectZLS";  // resource version path, GameZoneInfo
        static constexpr const char* Socket = "NetWorkEvent.Socket";          // message id (uint16_t), ByteBuffer
        static constexpr const char* ZLSError = "NetWorkEvent.ZLSError";      // LoadErrorType
        static constexpr const char* ZoneError = "NetWorkEvent.ZoneError";    // LoadErrorType
    };
    struct PlotDialogEvent {
        static constexpr const char* Show = "PlotDialogEvent.Show";  // CPlotDialogInfo, the cutscene's sequencer, float
        static constexpr const char* Hide = "PlotDialogEvent.Hide";
    };
    struct PlotSoundEvent {
        static constexpr const char* Play = "PlotSoundEvent.Play";
        static constexpr const char* Stop = "PlotSoundEvent.Stop";
    };
    // All these events carry the FlyLineIndex; SaveSpline also the line's FlightSettings.
    struct FlyEvent {
        static constexpr const char* FlyStart = "FlyEvent.FlyStart";
        static constexpr const char* FlyEnd = "FlyEvent.FlyEnd";
        static constexpr const char* SaveSpline = "FlyEvent.SaveSpline";
    };
    struct CameraEvent {
        static constexpr const char* LayerCullChange = "CameraEvent.LayerCullChange";
    };
    struct SceneEvent {
        static constexpr const char* SceneUnload = "SceneEvent.SceneUnload";
    };
    struct PlayerEvent {
        static constexpr const char* AttributeInited = "PlayerEvent.AttributeInited";
        static constexpr const char* TalentPointUpdate = "PlayerEvent.TalentPointUpdate";
    };
    struct PlaneEvent {
        static constexpr const char* PlayerLoadFinish = "PlaneEvent.PlayerLoadFinish";
    };
    // The two about panels go to the scripts, not over the bus.
    struct UIEvent {
        static constexpr const char* LoadMainFinish = "UIEvent.LoadMainFinish";
        static constexpr const char* DeleteLoadingUI = "UIEvent.DeleteLoadingUI";
        static constexpr const char* OnPanelOpened = "UIEvent.OnPanelOpened";
        static constexpr const char* OnPanelClosed = "UIEvent.OnPanelClosed";
    };
};
