#include "exposed.h"

#include "engine/members/describe.h"
#include "sdk/local_notification_manager.h"
#include "sdk/login_manager.h"
#include "sdk/sdk_manager.h"
#include "sdk/sdk_receiver.h"

using engine::Describe;

static void ExposeManager() {
    using Manager = CSDKManager;
    Describe<Manager>("CSDKManager")
        .OfTheRun<&Manager::onLogin, &Manager::onLogout, &Manager::onInit, &Manager::onPayResult,
                  &Manager::onAntiAddiction, &Manager::onCheckNewVersion, &Manager::onGetServerList,
                  &Manager::onAppExit>()
        .Static<&Manager::SDK_Inner, &Manager::SDK_Tarsk, &Manager::SDK_Ombrel, &Manager::SDK_TW>()
        .Properties<&Manager::sdk, &Manager::sdkName, &Manager::channelName, &Manager::useThirdLogin,
                    &Manager::useThirdPayment, &Manager::isLogined, &Manager::packageUrl>()
        .Methods<&Manager::InitSDK, &Manager::RegisterAutoLogin, &Manager::RegisterLogoutCallback, &Manager::Login,
                 &Manager::GetGameLoginParams, &Manager::Logout, &Manager::ShowSDKUI, &Manager::HideSDKUI,
                 &Manager::RequestPayment, &Manager::EventHook, &Manager::ShowExitUI, &Manager::GetURL,
                 &Manager::GetPackageURL, &Manager::Call, &Manager::GetInt, &Manager::GetString>();
}

static void ExposeInterface() {
    using GameSDK::CSDKInterface;
    Describe<CSDKInterface>("GameSDK.CSDKInterface")
        .Properties<&CSDKInterface::sdkName, &CSDKInterface::channelName, &CSDKInterface::useThirdLogin,
                    &CSDKInterface::useThirdPayment, &CSDKInterface::hasExitUI, &CSDKInterface::isLogined,
                    &CSDKInterface::isTestUser, &CSDKInterface::packageUrl>()
        .Methods<&CSDKInterface::InitSDK, &CSDKInterface::RegisterAutoLogin, &CSDKInterface::RegisterLogoutCallback,
                 &CSDKInterface::Login, &CSDKInterface::GetGameLoginParams, &CSDKInterface::Logout,
                 &CSDKInterface::ShowSDKUI, &CSDKInterface::HideSDKUI, &CSDKInterface::RequestPayment,
                 &CSDKInterface::EventHook, &CSDKInterface::ShowExitUI, &CSDKInterface::GetURL,
                 &CSDKInterface::GetPackageURL, &CSDKInterface::Call, &CSDKInterface::GetInt,
                 &CSDKInterface::GetString>();
    Describe<CSDKResultData>("CSDKResultData").Constructor<>().Fields<&CSDKResultData::result, &CSDKResultData::data>();
}

// The native side calls them by name, and the first scene carries them.
static void ExposeReceivers() {
    using Receiver = CTaiwanSDKCallback;
    Describe<Receiver>("CTaiwanSDKCallback")
        .Hidden()
        .Base<engine::Component>()
        .Methods<&Receiver::InitCallback, &Receiver::LoginCallback, &Receiver::LogoutCallback, &Receiver::PayCallback,
                 &Receiver::ExitCallback, &Receiver::BindAccountCallback, &Receiver::FacebookShareCallback>();
    Describe<CSDKReceiver>("CSDKReceiver")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CSDKReceiver::OnMessageReceived>();
}

void ExposeSdk() {
    ExposeManager();
    ExposeInterface();
    ExposeReceivers();
    Describe<CLocalNotificationManager>("CLocalNotificationManager")
        .Base<engine::Component>()
        .Transient<&CLocalNotificationManager::init>()
        .Methods<&CLocalNotificationManager::Init, &CLocalNotificationManager::AddLocalNotification,
                 &CLocalNotificationManager::RemoveLocalNotification,
                 &CLocalNotificationManager::ClearLocalNotification>();
    Describe<LoginManager>("LoginManager")
        .Base<engine::Component>()
        .Fields<&LoginManager::SelectRoleCamera, &LoginManager::CreateRoleCamera, &LoginManager::LoginCamera>()
        .Property<&LoginManager::Instance>()
        .Methods<&LoginManager::SetLoginCameraShow, &LoginManager::SetLoginCameraOff>();
}
