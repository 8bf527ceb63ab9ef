#pragma once
// The makers' own service for accounts and payments, on phones that have it. What it is asked and what it answers goes
// through `phone::door`.
#include "platform/sdk.h"

/// A payment on its way.
struct VlOrderInfo {
    ENUM_INSIDE(OrderStatus, OS_PREPARING, OS_SDK_CHECKING, OS_SDK_CHECK_OK, OS_SDK_CHECK_ERR, OS_GS_CHECKING,
                OS_GS_CHECK_OK, OS_GS_CHECK_ERR, OS_WRONG_PRODUCT_ID, OS_WRONG_ORDER_ID, VL_OS_SDK_INVALID_CURRENCY,
                OS_SDK_CHECK_RESTORE_OK, OS_SDK_CHECK_CANCEL)
    std::string orderId, sdkOrderId, pid;              ///< `pid`: what is bought
    float productCurrentPrice = -1;
    int productCount = 1;
    std::string orderDesc;
    OrderStatus orderStatus = OrderStatus::OS_PREPARING;
    std::string orderErrReason, orderEtc, signature, orderChannel, orderCurrency, jfPtk3Url, uid, aid, serverId,
        userName, userData, transactionReceipt;
    FIELDS(VlOrderInfo,
        orderId, sdkOrderId, pid, productCurrentPrice, productCount, orderDesc, orderStatus, orderErrReason, orderEtc,
        signature, orderChannel, orderCurrency, jfPtk3Url, uid, aid, serverId, userName, userData, transactionReceipt)
};

class Parvex : public ISdkBase {
  public:
    void Init() override;
    void InitGasUrl() override;
    /// The user may press the button often: requests keep the interval of `ConstConfig::vlLoginIntervalTime`.
    void Login() override;
    void Logout() override { SdkManager::tell("vlLogout"); }
    void Exit(bool directly) override;
    bool HasLogin() override;
    void OnSdkMsgCallback(const std::string& json) override;
    std::string GetSdkLoginData() override { return SdkManager::getPropStr("SAUTH_JSON"); }
    /// What the account service says of the login. Secret: no log shows it.
    void OnLoginGameServerSuccess(const std::string& data) override;
    void OpenSDKManager() override { SdkManager::tell("vlOpenManager"); }
    void ShowCompactView(bool isRead) override;
    std::string getAppChannel() override;
    std::string getVersion() override;
    void vlOpenWebView(const std::string& url) override;
    std::string joinQQGroup(const std::string& androidKey, const std::string& groupNumber,
                            const std::string& otherKey) override;
    void vlExtendFunc(const std::string& json) override;
    void vlCheckOrder(const std::string& pid, const std::string& orderDesc, int hostnum) override;

  private:
    static constexpr double never = -1e9;
    double lastLoginTime = never;
};

std::unique_ptr<ISdkBase> sdkOfThisDevice();           ///< or its stand-in, where no phone is

/// What the game learns from an answer of any service, before its scripts hear it.
void learnFromSdk(const std::string& type, int code, const Json& function);
