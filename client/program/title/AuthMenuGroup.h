#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class FilmPlayer;
struct HttpResponse;
class JsonDocument;
namespace ui {
class Label;
class TextureWidget;
}
}

namespace Utils {
class Question;
}

class AuthMenuUserControl;
class TitleLoadingGroup;

// Takes the player from the first frame of the title into the world. It is one machine of states: entering a state
// begins something, and once per frame it looks whether that has ended.
//
// The same machine brings players back who chose another character in the game, or whom the server sent to another
// island: they need not touch anything.
class AuthMenuGroup : public engine::Component {
public:
    enum class State {
        Invalid = -1,
        Initial,
        GetClusterList,
        LoginZim,
        ShowMaintenance,
        SelectCluster,
        CheckL10NLoaded,
        SelectPlayer,
        Knock,
        CheckDataLoaded,
        CheckSoundManager,
        GetUser,
        QPAGetUser,
        FadeOutPrologue,
        PrologueLoading,
        GetAdmission,
        GetFrontend,
        CheckPrerequsite,
        CheckPlayerClips,
        TryConnect,
        Connecting,
        Welcome,
        FadeOutLoading,
        Loading,
        Error,
        IdleInHardcapPosition,
    };
    REFLECTED_MEMBER_ENUM(State)  // players read the names in error messages

    // What stands behind the title, one for each way of coming here (see Session::EmigratedType).
    struct TitleSound {
        std::string Path;
        REFLECTED
    };
    struct TitleOptions {
        std::string VideoName;  // of a film, and of the picture that it begins with
        TitleSound SoundEvent;
        std::vector<engine::Ref<engine::SceneObject>> Objects;  // shown with it
        REFLECTED
    };

    static constexpr float IdleTimeInHardcap = 15;  // seconds between two looks at the queue

    static bool IsLoginProcess();  // the player came to the title by himself

    // "3 players wait"; once places have moved, also how long it may take.
    std::string MakeHardcapMessage(int position, int lastPosition, float duration);
    static std::string GetPrerequsiteDownloadWarningMessage(int megabytes);
    static std::string GetLastErrorMsg(State previous);
    using Addresses = std::vector<std::pair<std::string, int>>;
    static Addresses ParseAddresses(const std::vector<std::string>& texts);  // without those that are none

    void StartGame();  // once, as soon as the title stands
    State CurState() const { return _curState; }
    void SetCurState(State state);

    void OnFrame() override;

    REFLECTED_COMPONENT(AuthMenuGroup)

private:
    using Pairs = std::vector<std::pair<std::string, std::string>>;

    // The states.
    State Enter(State state, State previous);
    State OnInitial();
    State OnShowMaintenance();
    void OnSelectCluster();
    void OnCheckL10NLoaded();
    State OnSelectPlayer();
    void OnCheckDataLoaded();
    void OnCheckPrerequsite();
    State OnTryConnect();
    void OnWelcome();
    void OnErrorState(State previous);
    void ShowErrorDetail();
    void ProcessState();
    void ProcessL10N();
    void ProcessData();
    void ProcessError();
    void FailWith(std::string_view message);

    // The gateway.
    static std::string KnockPath();
    void SetSessionToken(std::string token);
    void RequestHttpUrl(std::string_view url, bool hasForm, bool isAuthorized, bool skipExplainLabel);
    void RequestUrl(std::string_view path, bool hasForm, bool isAuthorized, bool skipExplainLabel = false);
    void RquestEntry(std::string_view gatewayRoot);
    void ProcessResponse();
    void CheckError(const engine::HttpResponse* response);
    void OnRequestSucceed(const std::string& body);
    void OnKnock(const engine::JsonDocument& reply);
    void OnSession(const engine::JsonDocument& reply);
    void OnAdmission(const engine::JsonDocument& reply);
    void OnFrontend(const engine::JsonDocument& reply);

    // The player's choices.
    void Confirm(const std::optional<std::string>& playerId);
    void Logout();
    void ZimLoginSucceed();
    void ZimFailed(int errorCode);

    // The picture.
    void UncoverTitle();
    void ApplyEmigrationMode();
    void OnScreenResized();
    void PlayVideo(const std::string& name);
    void UpdateVideoLayout(bool isPortrait);
    void ActiveFadeOutTweener();
    void FadeOutFinished();
    engine::Routine CoLoadingLevel(std::string scene);

    void Explain(std::string_view text, bool isImportant = false);
    void LogError(std::string_view text);
    TitleLoadingGroup& Curtain();

    engine::Ref<AuthMenuUserControl> _userControl;
    engine::Ref<engine::ui::Label> _debugErrorLabel;
    engine::Ref<engine::FilmPlayer> _videoPlayer;
    engine::Ref<engine::ui::TextureWidget> _videoWidget;
    engine::Ref<engine::SceneObject> _shore;  // what upright screens don't see of it, in their corner
    std::vector<TitleOptions> _titleList;

    State _curState = State::Invalid;
    std::shared_ptr<const Utils::Question> _request;  // the one whose answer is awaited
    Pairs _sessionHeaders;
    std::string _errorMsg;
    std::string _errorMsgDetail;
    bool _quitWhenErrorOccurred = false;
    int _errorFrame = 0;
    int _connectAttempt = 0;  // since the gateway named the servers
    bool _selectPlayerAfterL10NLoaded = false;
    bool _autoSelectCluster = false;
    float _nextMaintenanceCheckTime = 0;

    // The queue before the servers.
    float _lastHardCapRequestTime = 0;
    int _lastHardcapPosition = -1;
    float _lastHardcapDelta = -1;  // seconds for one place
    bool _requestedRetryAdmission = false;

    std::uint32_t _soundInstanceId = 0;
    engine::Ref<TitleLoadingGroup> _loadingCurtain;
};
