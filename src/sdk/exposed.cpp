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
        .OfTheRun<&Manager::onLogin>("onLogin")
        .OfTheRun<&Manager::onLogout>("onLogout")
        .OfTheRun<&Manager::onInit>("onInit")
        .OfTheRun<&Manager::onPayResult>("onPayResult")
        .OfTheRun<&Manager::onAntiAddiction>("onAntiAddiction")
        .OfTheRun<&Manager::onCheckNewVersion>("onCheckNewVersion")
        .OfTheRun<&Manager::onGetServerList>("onGetServerList")
        .OfTheRun<&Manager::onAppExit>("onAppExit")
        .Static<&Manager::SDK_Inner>("SDK_Inner")
        .Static<&Manager::SDK_Tarsk>("SDK_Tarsk")
        .Static<&Manager::SDK_Ombrel>("SDK_Ombrel")
        .Static<&Manager::SDK_TW>("SDK_TW")
        .Property<&Manager::sdk>("sdk")
        .Property<&Manager::sdkName>("sdkName")
        .Property<&Manager::channelName>("channelName")
        .Property<&Manager::useThirdLogin>("useThirdLogin")
        .Property<&Manager::useThirdPayment>("useThirdPayment")
        .Property<&Manager::isLogined>("isLogined")
        .Property<&Manager::packageUrl>("packageUrl")
        .Method<&Manager::InitSDK>("InitSDK")
        .Method<&Manager::RegisterAutoLogin>("RegisterAutoLogin")
        .Method<&Manager::RegisterLogoutCallback>("RegisterLogoutCallback")
        .Method<&Manager::Login>("Login")
        .Method<&Manager::GetGameLoginParams>("GetGameLoginParams")
        .Method<&Manager::Logout>("Logout")
        .Method<&Manager::ShowSDKUI>("ShowSDKUI")
        .Method<&Manager::HideSDKUI>("HideSDKUI")
        .Method<&Manager::RequestPayment>("RequestPayment")
        .Method<&Manager::EventHook>("EventHook")
        .Method<&Manager::ShowExitUI>("ShowExitUI")
        .Method<&Manager::GetURL>("GetURL")
        .Method<&Manager::GetPackageURL>("GetPackageURL")
        .Method<&Manager::Call>("Call")
        .Method<&Manager::GetInt>("GetInt")
        .Method<&Manager::GetString>("GetString");
}

static void ExposeInterface() {
    using GameSDK::CSDKInterface;
    Describe<CSDKInterface>("GameSDK.CSDKInterface")
        .Property<&CSDKInterface::sdkName>("sdkName")
        .Property<&CSDKInterface::channelName>("channelName")
        .Property<&CSDKInterface::useThirdLogin>("useThirdLogin")
        .Property<&CSDKInterface::useThirdPayment>("useThirdPayment")
        .Property<&CSDKInterface::hasExitUI>("hasExitUI")
        .Property<&CSDKInterface::isLogined>("isLogined")
        .Property<&CSDKInterface::isTestUser>("isTestUser")
        .Property<&CSDKInterface::packageUrl>("packageUrl")
        .Method<&CSDKInterface::InitSDK>("InitSDK")
        .Method<&CSDKInterface::RegisterAutoLogin>("RegisterAutoLogin")
        .Method<&CSDKInterface::RegisterLogoutCallback>("RegisterLogoutCallback")
        .Method<&CSDKInterface::Login>("Login")
        .Method<&CSDKInterface::GetGameLoginParams>("GetGameLoginParams")
        .Method<&CSDKInterface::Logout>("Logout")
        .Method<&CSDKInterface::ShowSDKUI>("ShowSDKUI")
        .Method<&CSDKInterface::HideSDKUI>("HideSDKUI")
        .Method<&CSDKInterface::RequestPayment>("RequestPayment")
        .Method<&CSDKInterface::EventHook>("EventHook")
        .Method<&CSDKInterface::ShowExitUI>("ShowExitUI")
        .Method<&CSDKInterface::GetURL>("GetURL")
        .Method<&CSDKInterface::GetPackageURL>("GetPackageURL")
        .Method<&CSDKInterface::Call>("Call")
        .Method<&CSDKInterface::GetInt>("GetInt")
        .Method<&CSDKInterface::GetString>("GetString");
    Describe<CSDKResultData>("CSDKResultData")
        .Constructor<>()
        .Field<&CSDKResultData::result>("result")
        .Field<&CSDKResultData::data>("data");
}

// The native side calls them by name, and the first scene carries them.
static void ExposeReceivers() {
    using Receiver = CTaiwanSDKCallback;
    Describe<Receiver>("CTaiwanSDKCallback")
        .Hidden()
        .Base<engine::Component>()
        .Method<&Receiver::InitCallback>("InitCallback")
        .Method<&Receiver::LoginCallback>("LoginCallback")
        .Method<&Receiver::LogoutCallback>("LogoutCallback")
        .Method<&Receiver::PayCallback>("PayCallback")
        .Method<&Receiver::ExitCallback>("ExitCallback")
        .Method<&Receiver::BindAccountCallback>("BindAccountCallback")
        .Method<&Receiver::FacebookShareCallback>("FacebookShareCallback");
    Describe<CSDKReceiver>("CSDKReceiver")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CSDKReceiver::OnMessageReceived>("OnMessageReceived");
}

void ExposeSdk() {
    ExposeManager();
    ExposeInterface();
    ExposeReceivers();
    Describe<CLocalNotificationManager>("CLocalNotificationManager")
        .Base<engine::Component>()
        .Transient<&CLocalNotificationManager::init>("init")
        .Method<&CLocalNotificationManager::Init>("Init")
        .Method<&CLocalNotificationManager::AddLocalNotification>("AddLocalNotification")
        .Method<&CLocalNotificationManager::RemoveLocalNotification>("RemoveLocalNotification")
        .Method<&CLocalNotificationManager::ClearLocalNotification>("ClearLocalNotification");
    Describe<LoginManager>("LoginManager")
        .Base<engine::Component>()
        .Field<&LoginManager::SelectRoleCamera>("SelectRoleCamera")
        .Field<&LoginManager::CreateRoleCamera>("CreateRoleCamera")
        .Field<&LoginManager::LoginCamera>("LoginCamera")
        .Property<&LoginManager::Instance>("Instance")
        .Method<&LoginManager::SetLoginCameraShow>("SetLoginCameraShow")
        .Method<&LoginManager::SetLoginCameraOff>("SetLoginCameraOff");
}
