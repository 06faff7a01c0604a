/*
 * Declares the game's side of the account kit: the requests it can make, the listeners that hear
 * the answers and the interface a kit has to fulfil. Ask stores a listener under a new id and
 * sends that id along, while Tell sends an empty id where no answer is awaited. Both write their
 * values as a list with Arguments and end in callJavaMethod. Messages come in through
 * QPAccountReceiver, which looks the listener up by id in QPAccount. UseKit has to supply a kit
 * before requests have an effect, and Receiver has to be called before answers can arrive.
 */
#pragma once

#include <atomic>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "accountkit/QPEnums.h"
#include "accountkit/QPPush.h"
#include "engine/objects/Component.h"
#include "engine/types/Json.h"
#include "engine/types/OrderedMap.h"

// What the account kit answers to a request.
struct QPResult {
    QPRequestTypeTag requestTag;
    int errorCode;  // 0 for a success
    // The whole answer, with the tag and the code still in it.
    engine::JsonDocument resultJson;
};

// Who is called back. A listener that is gone hears nothing any more.
class IQPListenerType {
public:
    IQPListenerType() = default;
    // The account knows listeners by address, so a copy would be an object that no call refers to.
    // This rules out moving as well.
    IQPListenerType(const IQPListenerType&) = delete;
    // Takes the object out of the account's map and its two push pointers, so a listener may be
    // destroyed while its call is still open. Being virtual, it also makes the type polymorphic,
    // which the receiver's dynamic_cast needs.
    virtual ~IQPListenerType();
};
class IQPListener : public IQPListenerType {
public:
    // The result is a temporary of whoever calls this, so anything needed later has to be taken
    // out before returning.
    virtual void OnResult(const QPResult& result) = 0;
};
class IQPOnCloseListener : public IQPListenerType {
public:
    // Reached for the screen "notice" alone, as the receiver drops the rest.
    virtual void OnClose(const QPResult& result, const std::string& screenName) = 0;
};
class IQPRecvNotificationListener : public IQPListenerType {
public:
    // Not tied to a call: the listener given to pushInit hears notifications until it is replaced
    // or destroyed.
    virtual void OnRecvNotification(const engine::JsonDocument& notification) = 0;
};
class IQPGCMListener : public IQPListenerType {
public:
    virtual void OnGCMResult(int status) = 0;
};
class IQPBannerListener : public IQPListenerType {
public:
    // The text that came before the id, passed on without parsing.
    virtual void OnBannerClick(const std::string& landInfo) = 0;
    virtual void OnBannerFailed(const QPResult& result) = 0;
    virtual void OnBannerDismiss() = 0;
};
class IQPEndingBannerListener : public IQPListenerType {
public:
    virtual void OnEndingBannerClick(const std::string& landInfo) = 0;
    virtual void OnEndingBannerFailed(const QPResult& result) = 0;
    virtual void OnEndingBannerDismiss() = 0;
    virtual void OnEndingBannerExit() = 0;
};
class IQPPlateListener : public IQPListenerType {
public:
    virtual void OnActionPerformedResult(const QPResult& result) = 0;
};
class IQPRuntimePermissionListener : public IQPListenerType {
public:
    virtual void OnRequestPermissionsResult(int requestCode, const std::vector<std::string>& permissions,
                                            const std::vector<int>& grantResults) = 0;
};

// The kit on the other side of the bridge. It answers with messages to the scene object "QPAccount": the result's JSON
// text, a dollar sign and the call's id.
class IAccountKit {
public:
    virtual ~IAccountKit() = default;
    // The arguments are a list such as [ "a", "7" ], a text of another form for a few methods, or
    // empty when there are no values. An empty callId means that no listener waits. The views can
    // point to temporaries of the caller, so a kit that does its work later has to copy them. A
    // method that belongs to one of the fields below must fill it before returning.
    virtual void ExecuteMethod(std::string_view method, std::string_view args, std::string_view callId) = 0;

    // Fresh after the method that belongs to each.
    int loginType = 0;
    // The initial values also serve as answers when there is no kit, so getCountry then gives the
    // United States.
    int country = static_cast<int>(QPCountry::UnitedStatesofAmerica);
    std::string countryLetterCode = "US";
    int locale = static_cast<int>(QPLocale::EN_US);
    std::string uuid;
    bool isEnableGamePlatform = false;
    std::string mapOmvelDeviceId;
    std::string mapJsonClientMetadata;
    std::string mapFieldDefaultValues;
    std::string qpOptionJsonStr;
};

// Takes the kit's messages and hands each to the listener of its call.
class QPAccountReceiver : public engine::Component {
public:
    void OnResult(const std::string& text);
    // Goes the way of an ordinary result, so the call's listener has to be an IQPListener.
    void OnGameServiceClose(const std::string& text) { OnResult(text); }
    void OnClose(const std::string& text);
    void OnBannerClick(const std::string& text);
    void OnBannerDismiss(const std::string& text);
    void OnBannerFailed(const std::string& text);
    void OnEndingBannerClick(const std::string& text);
    void OnEndingBannerDismiss(const std::string& text);
    void OnEndingBannerFailed(const std::string& text);
    void OnEndingBannerExit(const std::string& text);
    void OnActionPerformedResult(const std::string& text);
    void OnRequestPermissionsResult(const std::string& text);
    void OnReceiveNotification(const std::string& text);
    void OnGCMResult(const std::string& text);

    // Goes with REFLECT_COMPONENT in the source file, whose CALLS list names the handlers above. A
    // new handler has to be added there too.
    REFLECTED_COMPONENT(QPAccountReceiver)
};

// What a player tells the support, with what the game knows of him.
struct QPCSInfo : engine::OrderedMap<std::string, std::string> {
    // Kept apart from the pairs because their values are written as quoted texts, while this one
    // has to become an array.
    std::vector<std::string> questionInfos;
    std::string ToText() const;
};

// The bridge to the publisher's account kit: accounts, social networks, web pages, push notifications, achievements.
// Without a kit nothing happens, and nobody is called back.
class QPAccount {
public:
    using Params = engine::OrderedMap<std::string, std::string>;
    static constexpr const char* FRIEND_FILTER_TYPE_FRIENDS = "friends";
    static constexpr const char* FRIEND_FILTER_TYPE_INVITES = "invites";
    static constexpr const char* FRIEND_FILTER_TYPE_ALL = "";

    static QPAccount& Instance();

    // Takes ownership and destroys the kit used before; null takes the kit away. Stored listeners
    // stay. It also points the in-game page at ShowWeb, or clears that hook when there is no kit.
    void UseKit(std::unique_ptr<IAccountKit> kit);
    bool HasKit() const { return _kit != nullptr; }
    // UseKit doesn't call this, so it has to be called on its own before the first answer is due.
    engine::SceneObject& Receiver();  // made on first use, kept across scenes

    // Calls. Every argument travels as a text.
    class Arguments;
    // The last step of a request. The arguments go out as they are, so a caller that comes here
    // directly has to write them in the form the method expects. Without a kit it does nothing.
    void callJavaMethod(std::string_view method, std::string_view args, std::string_view callId);
    std::string generateCallId();
    // Must come before the request is sent, in case the kit answers during the call. A null
    // listener may be stored; its messages are then dropped.
    void setListener(IQPListenerType* listener, std::string callId) { _listeners[std::move(callId)] = listener; }
    // Looking up doesn't remove the entry, so several messages of one call, such as a banner's
    // click and its dismissal, reach the same listener. Null for an unknown id.
    IQPListenerType* FindListener(std::string_view callId) const;
    // Called by the listener's destructor. It compares addresses and doesn't touch the object,
    // parts of which no longer exist by then.
    void Forget(const IQPListenerType& listener);
    // This and the next are set by pushInit and set back to null by Forget. They are kept outside
    // the map because their messages carry no call id.
    IQPRecvNotificationListener* PushListener = nullptr;
    IQPGCMListener* GcmListener = nullptr;

    // After some errors the kit has to sign in anew; it forgets the account then.
    bool isAuthCrashError(int errorCode);

    // Sign-in and account.
    void Login(IQPListener* listener) { Ask("login", listener); }
    void Login(QPLoginType type, IQPListener* listener) { Ask("login", listener, QPEnum::AsInt(type)); }
    void LoginForKakao(std::string_view kakaoID, std::string_view accessToken, IQPListener* listener) {
        Ask("loginForKakao", listener, kakaoID, accessToken);
    }
    void OVLogin(std::string_view id, std::string_view pw, IQPListener* listener) { Ask("OVLogin", listener, id, pw); }
    void EnterZim(IQPListener* listener) { Ask("enterZim", listener); }
    void GetUserInfo(IQPListener* listener) { Ask("getUserInfo", listener); }
    void GetOmvelSN(IQPListener* listener) { Ask("getOmvelSN", listener); }
    // Answers later through the listener, unlike the form without arguments, which returns the
    // type at once.
    void GetLoginType(IQPListener* listener) { Ask("getLoginType", listener); }
    void Logout(IQPListener* listener) { Ask("logout", listener); }
    void UnregisterService(IQPListener* listener) { Ask("unregisterService", listener); }
    void RecoverUser(IQPListener* listener) { Ask("recoverUser", listener); }
    void ResolveAlreadyLoginedUser(IQPListener* listener) { Ask("resolveAlreadyLoginedUser", listener); }
    void ShowAccountMenu(IQPListener* listener) { Ask("showAccountMenu", listener); }
    void ShowTermsOfAgree(IQPListener* listener) { Ask("showTermsOfAgree", listener); }
    void ShowDataBackup(std::string_view title, IQPListener* listener) { Ask("showDataBackup", listener, title); }
    void ShowDataRestore(std::string_view title, IQPListener* listener) { Ask("showDataRestore", listener, title); }
    void GetServiceInfo(IQPListener* listener) { Ask("getServiceInfo", listener); }
    void GetAdvertisingId(IQPListener* listener) { Ask("getAdvertisingId", listener); }
    // The options travel as one quoted text, not as a JSON object within the list.
    void SetOptions(const QPOptions& options) { Tell("setOptions", options.ToString()); }
    // Relies on the order of the enum: the social networks have to stand together, from the first
    // to the last named here. GetFriends casts such a value to QPSnsType, so the numbers of both
    // enums have to agree.
    static bool isSnsType(QPLoginType type) {
        return type >= QPLoginType::QPLoginTypeFaceBook && type <= QPLoginType::QPLoginTypeGooglePlus;
    }

    // Social networks.
    void snsConnect(QPSnsType type, IQPListener* listener) { Ask("snsConnect", listener, QPEnum::AsInt(type)); }
    void snsDisconnect(QPSnsType type, IQPListener* listener) { Ask("snsDisconnect", listener, QPEnum::AsInt(type)); }
    void getSnsConnectionStatus(IQPListener* listener) { Ask("getSnsConnectionStatus", listener); }
    void getSnsUserInfo(QPSnsType type, IQPListener* listener) { Ask("getSnsUserInfo", listener, QPEnum::AsInt(type)); }
    void getSnsTokenList(IQPListener* listener) { Ask("getSnsTokenList", listener); }
    // Takes a reference because it may call the listener itself, right away, when the account
    // doesn't belong to a social network.
    void GetFriends(int next, std::string_view filterType, IQPListener& listener);  // of whom is signed in
    void GetFriends(QPSnsType type, int next, std::string_view filterType, IQPListener* listener) {
        Ask("getFriends", listener, QPEnum::AsInt(type), next, filterType);
    }
    void Share(std::string_view title, std::string_view content, std::string_view url) {
        Tell("commonShare", title, content, url);
    }
    void Post(std::string_view msg, std::string_view description, std::string_view link, IQPListener* listener) {
        Ask("post", listener, msg, description, link);
    }
    void PostImage(std::string_view msg, std::string_view imageURL, IQPListener* listener) {
        Ask("postImage", listener, msg, imageURL);
    }
    void FBLogEvent(std::string_view eventName, const Params& param = {});
    // The sum is turned into text before it is sent, since Arguments has no form for a double.
    void FBLogEvent(std::string_view eventName, double valueToSum, const Params& param = {});
    void FBActivateApp() { Tell("fbActivateApp"); }
    void FBDeactivateApp() { Tell("fbDeactivateApp"); }
    void FBFetchDeferredAppLink(IQPListener* listener) { Ask("fbFetchDeferredAppLink", listener); }
    void FBAppInvite(std::string_view appLinkUrl, std::string_view previewImageUrl, IQPListener* listener) {
        Ask("fbAppInvite", listener, appLinkUrl, previewImageUrl);
    }
    void FBShare(std::string_view title, std::string_view description, std::string_view contentUrl,
                 std::string_view imageUrl, IQPListener* listener) {
        Ask("fbShare", listener, title, description, contentUrl, imageUrl);
    }
    void FBGetFriends(int nextPage, IQPListener* listener) { Ask("fbGetFriends", listener, nextPage); }
    void FBSetIsDebugEnabled(bool enabled) { Tell("fbSetIsDebugEnabled", enabled); }
    // The permissions stay an array inside the list: "email" with type 1 gives [ [ "email" ], "1"
    // ].
    void FbAddPermission(const std::vector<std::string>& perms, int type, IQPListener* listener) {
        Ask("fbAddPermission", listener, perms, type);
    }

    // Web pages, notices, banners and promotions.
    void ShowNotice() { Tell("showNotice"); }
    // Sends the same method name as the form above; the word useCloseListener in place of an empty
    // text is what tells the two apart.
    void ShowNotice(IQPOnCloseListener* closeListener);
    void ShowFAQ() { Tell("showFAQ"); }
    void ShowWeb(std::string_view title, std::string_view url) { Tell("showWeb", title, url); }
    // Shares its method name with the shorter form, so the kit has to go by the number of
    // arguments.
    void ShowWeb(std::string_view title, std::string_view url, std::string_view postData) {
        Tell("showWeb", title, url, postData);
    }
    void ShowEventWeb(std::string_view url) { Tell("showEventWeb", url); }
    void ShowBanner(std::string_view groupCode, IQPBannerListener* listener) { Ask("showBanner", listener, groupCode); }
    void GetBanners(std::string_view groupCode, IQPListener* listener) { Ask("getBanners", listener, groupCode); }
    void ShowEndingBanner(IQPEndingBannerListener* listener) { Ask("showEndingBanner", listener); }
    void DismissEndingBanner() { Tell("dismissEndingBanner"); }
    void ShowToday(int groupCode) { Tell("showToday", groupCode); }
    void GetPromotion(std::string_view placementId, IQPListener* listener) {
        Ask("getPromotion", listener, placementId);
    }
    void ShowPromotion(std::string_view placementId, IQPListener* listener) {
        Ask("showPromotion", listener, placementId);
    }
    void ShowInputCoupon(IQPListener* listener) { Ask("showInputCoupon", listener); }

    // Customer service.
    void ShowPlate(int group, const QPCSInfo* param, IQPPlateListener* listener = nullptr) {
        // A null param still sends an empty text, which keeps the length of the list: group 3
        // gives [ "3", "" ].
        Ask("showPlate", listener, group, param ? param->ToText() : std::string());
    }
    void ShowCustomerService(const QPCSInfo* param) {
        Tell("showCustomerService", param ? param->ToText() : std::string());
    }
    void ShowHelpCenter(const QPCSInfo* param) { Tell("showHelpCenter", param ? param->ToText() : std::string()); }

    // Analytics.
    void SendEvent(std::string_view category, std::string_view action, std::string_view label, std::string_view value) {
        Tell("sendEvent", category, action, label, value);
    }
    void SendScreen(std::string_view screenName) { Tell("sendScreen", screenName); }
    void StartSession() { Tell("startSession"); }
    void EndSession() { Tell("endSession"); }
    void SendFunnel(std::string_view funnelName) { Tell("sendFunnel", funnelName); }
    void SendFunnel(std::string_view funnelName, std::string_view funnelInfo) {
        Tell("sendFunnel", funnelName, funnelInfo);
    }
    void SendOVLog(std::string_view type, std::string_view logData) { Tell("sendOVLog", type, logData); }
    void SetMapOptions(bool consoleLoggingEnabled, std::string_view logLevel) {
        Tell("setMapOptions", consoleLoggingEnabled, logLevel);
    }
    // Throws std::invalid_argument if the type or the fields are empty.
    void ReportMapCustomEvent(std::string_view eventType, const Params& fields);
    void SetMapFieldDefaultValues(const Params& values);
    void SetAdOptout(bool value) { Tell("setAdOptout", value); }

    // Achievements and leaderboards.
    void showAchievement(IQPListener* closeListener) { Ask("showAchievement", closeListener); }
    void setStepsAchievement(std::string_view id, int steps) { Tell("setStepsAchievement", id, steps); }
    // The forms named Immediate take a listener and report back; their shorter namesakes send no
    // id, so the game isn't told how they went.
    void setStepsAchievementImmediate(std::string_view id, int steps, IQPListener* listener) {
        Ask("setStepsAchievementImmediate", listener, id, steps);
    }
    void unlockAchievement(std::string_view id) { Tell("unlockAchievement", id); }
    void unlockAchievementImmediate(std::string_view id, IQPListener* listener) {
        Ask("unlockAchievementImmediate", listener, id);
    }
    void incrementAchievement(std::string_view id, int increment) { Tell("incrementAchievement", id, increment); }
    void incrementAchievementImmediate(std::string_view id, int increment, IQPListener* listener) {
        Ask("incrementAchievementImmediate", listener, id, increment);
    }
    void loadAchievementData(bool forceReload, IQPListener* listener) {
        Ask("loadAchievementData", listener, forceReload);
    }
    void showAllLeaderBoard(IQPListener* closeListener) { Ask("showAllLeaderBoard", closeListener); }
    void showLeaderBoard(std::string_view id, IQPListener* closeListener) { Ask("showLeaderBoard", closeListener, id); }
    // Written out in digits, so a score beyond the range of an int, such as 5000000000, arrives
    // whole.
    void submitScore(std::string_view id, std::int64_t score) { Tell("submitScore", id, score); }
    void submitScoreImmediate(std::string_view id, std::int64_t score, IQPListener* listener) {
        Ask("submitScoreImmediate", listener, id, score);
    }
    void loadCurrentPlayerLeaderboardScore(std::string_view id, int span, int collection, IQPListener* listener) {
        Ask("loadCurrentPlayerLeaderboardScore", listener, id, span, collection);
    }

    // The platform's games service.
    void ConnectGamePlatform(IQPListener* listener) { Ask("connectGamePlatform", listener); }
    void DisconnectGamePlatform(IQPListener* listener) { Ask("disconnectGamePlatform", listener); }
    void LogoutGamePlatform(IQPListener* listener) { Ask("logoutGamePlatform", listener); }
    void ScreenCapture(IQPListener* listener) { Ask("screenCapture", listener); }
    void GetPlayerStats(bool forceReload, IQPListener* listener) { Ask("getPlayerStats", listener, forceReload); }

    // Push notifications.
    void pushInit(IQPRecvNotificationListener* pushListener, IQPGCMListener* gcmListener, bool isSkip,
                  std::string_view senderID);
    void RegisterPush(IQPListener* listener) { Ask("registerPush", listener); }
    void UnregisterPush(IQPListener* listener) { Ask("unregisterPush", listener); }
    // Goes past Tell because the notification's own text is the whole argument; Tell would quote
    // it and wrap it in a list.
    void dispatchLocalPush(const QPNotificationData& data) { callJavaMethod("dispatchLocalPush", data.ToText(), {}); }
    void cancelLocalPush(int notificationID) { Tell("cancelLocalPush", notificationID); }
    void cancelAllLocalPush() { Tell("cancelAllLocalPush"); }
    void GetPushPolicy(IQPListener* listener) { Ask("getPushPolicy", listener); }
    void SetPushPolicy(const OVPPushPolicies& policies, IQPListener* listener) {
        Ask("setPushPolicy", listener, policies.ToString());
    }
    void ShowPushMenu(IQPListener* listener) { Ask("showPushMenu", listener); }
    // The kit's name for this differs from the method's, so searching for one won't find the
    // other.
    void ShowPushNSms(IQPListener* listener) { Ask("showPushNSmsSetting", listener); }
    void GetSmsEnabled(IQPListener* listener) { Ask("getSmsEnabled", listener); }
    void SetPushAgreement(QPPushAgreementType status, IQPListener* listener) {
        Ask("setPushAgreement", listener, QPEnum::AsInt(status));
    }

    // Country, language and permissions.
    void setCountry(QPCountry country) { Tell("setCountry", static_cast<int>(country)); }
    void setLocale(QPLocale locale) { Tell("setLocale", static_cast<int>(locale)); }
    void GetCountryFromServer(IQPListener* listener) { Ask("getCountryFromServer", listener); }
    void LoadLocatedCountry(IQPListener* listener) { Ask("loadLocatedCountry", listener); }
    // The answer comes with its own message and needs an IQPRuntimePermissionListener; requestCode
    // goes along as a text.
    void RequestPermissions(const std::vector<std::string>& permissions, int requestCode, std::string_view rationaleMsg,
                            IQPRuntimePermissionListener* listener) {
        Ask("requestPermissions", listener, permissions, requestCode, rationaleMsg);
    }

    // Read at once.
    QPLoginType GetLoginType();
    // Like the other getters here it asks the kit anew on each call and keeps nothing, so hold on
    // to the value where it is needed often.
    QPCountry getCountry();
    std::string GetCountryLetterCode();
    QPLocale getLocale();
    std::string getUUID();
    bool IsEnableGamePlatform();
    std::string GetMapOmvelDeviceId();
    std::string GetMapJsonClientMetadata();
    // Nothing if the kit leaves the text empty, which is also the case without a kit.
    std::optional<engine::JsonDocument> GetMapFieldDefaultValues();  // an object
    QPOptions GetOptions();

private:
    // Writes the values in the order given. Each has to fit one of the Add forms of Arguments, or
    // the request doesn't compile.
    template <class... Values>
    static std::string Write(const Values&... values);
    template <class... Values>
    void Ask(std::string_view method, IQPListenerType* listener, const Values&... values) {
        const std::string callId = generateCallId();
        // Before the call, so that an answer given while the kit is still running finds its
        // listener. The id is copied here because the next line needs it too.
        setListener(listener, callId);
        callJavaMethod(method, Write(values...), callId);
    }
    template <class... Values>
    void Tell(std::string_view method, const Values&... values) {
        // The empty id keeps an answer from reaching a listener, since the ids made for listeners
        // start with Id.
        callJavaMethod(method, Write(values...), {});
    }
    // Defined in the source file, so it can be used only there. The field has to be the one that
    // the named method fills.
    template <class T>
    T Read(std::string_view method, T IAccountKit::*field);

    std::unique_ptr<IAccountKit> _kit;
    // Tested before use in Receiver, which makes a new object when this refers to none.
    engine::Ref<engine::SceneObject> _receiver;
    // Raised before it is used, so the first id is Id2. It is atomic, so two threads can't draw
    // the same id. The map below has no lock, so storing, finding and forgetting listeners has to
    // happen on one thread.
    std::atomic<int> _incrementCallIdValue = 1;
    // The listeners aren't owned. An entry goes when its listener is destroyed, not when the
    // answer comes. The transparent std::less<> lets FindListener search with a view without
    // building a string.
    std::map<std::string, IQPListenerType*, std::less<>> _listeners;  // by call
};

// The arguments of a call: "[ "a", "b" ]".
class QPAccount::Arguments {
public:
    void Add(std::string_view text) { AddRaw(Quote(text)); }
    void Add(const std::string& text) { Add(std::string_view(text)); }
    // Without this form a literal would turn into a bool, as that conversion is built in and the
    // one to std::string_view isn't; "abc" would go out as "true".
    void Add(const char* text) { Add(std::string_view(text)); }
    // Sent as the quoted word and not as a JSON boolean, like the numbers below, which are quoted
    // too.
    void Add(bool value) { Add(value ? "true" : "false"); }
    void Add(std::int64_t value) { Add(std::to_string(value)); }
    // Without this form an int would fit bool and std::int64_t equally well, and the call would be
    // ambiguous.
    void Add(int value) { Add(std::to_string(value)); }
    void Add(const std::vector<std::string>& texts);
    // The empty list appears for a vector without elements; a request without values sends an
    // empty text instead.
    std::string ToString() const { return _text.empty() ? "[ ]" : "[ " + _text + " ]"; }

    // Adds the surrounding quotation marks and escapes what JSON has a short form for.
    static std::string Quote(std::string_view text);
    static std::string Write(const Params& object, std::string_view before = {});  // "{"a" : "b"}"

private:
    // Named apart from Add so that finished JSON isn't quoted a second time by mistake.
    void AddRaw(std::string_view json);
    std::string _text;
};

// Stands below Arguments because it needs the complete type, which is only declared inside
// QPAccount.
template <class... Values>
std::string QPAccount::Write(const Values&... values) {
    if constexpr (sizeof...(Values) == 0) {
        // No values give an empty text and not [ ], so the kit sees the difference between no
        // arguments and an empty list.
        return {};
    } else {
        // A fresh object for each request, so no arguments are left over from the one before. The
        // comma fold below adds the values from left to right.
        Arguments arguments;
        (arguments.Add(values), ...);
        return arguments.ToString();
    }
}
