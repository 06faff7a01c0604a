/*
 * Runs the title screen as a state machine, from the cluster list through login, texts, data,
 * sound, session and connection to the loading of a level. SetCurState switches states and Enter
 * starts the work of the new one. Work that takes time is finished by a callback, by
 * ProcessResponse for gateway requests, or by ProcessState, which OnFrame runs to poll loaders and
 * connections. Steps hand results on through Session. Failures end in Error, with _errorMsg and
 * _errorMsgDetail carrying the words to show; from there a tap starts over at Initial or quits.
 */
#include "title/AuthMenuGroup.h"

#include <algorithm>

#include "accountkit/ZimAPI.h"
#include "assets/AssetBundleManager.h"
#include "core/DeveloperMode.h"
#include "core/Enums.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/app/Time.h"
#include "engine/film/FilmPlayer.h"
#include "engine/input/FrameInput.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Loader.h"
#include "net/Connections.h"
#include "progression/EncyclopediaSystem.h"
#include "sound/SoundManager.h"
#include "start/GameManager.h"
#include "text/LocalizeSystem.h"
#include "text/ManualTranslator.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "title/AuthMenuUserControl.h"
#include "title/TitleGameManager.h"
#include "title/TitleLoadingGroup.h"
#include "title/TitlePlayerSelectionGroup.h"
#include "uikit/OrientationController.h"

using engine::Concat;
using L10N::ManualTranslator;
using L10N::T;
using L10N::TimedeltaFormatter;
using Yaml::Util::Loader;

// NameOf takes the state names from this list. They appear in the log and, in brackets, in the
// general error text that players see, such as "(Knock)".
REFLECT_MEMBER_ENUM(AuthMenuGroup, State, Invalid, Initial, GetClusterList, LoginZim, ShowMaintenance, SelectCluster,
                    CheckL10NLoaded, SelectPlayer, Knock, CheckDataLoaded, CheckSoundManager, GetUser, QPAGetUser,
                    FadeOutPrologue, PrologueLoading, GetAdmission, GetFrontend, CheckPrerequsite, CheckPlayerClips,
                    TryConnect, Connecting, Welcome, FadeOutLoading, Loading, Error, IdleInHardcapPosition)
REFLECT(AuthMenuGroup::TitleSound, Path)
REFLECT(AuthMenuGroup::TitleOptions, VideoName, SoundEvent, Objects)
REFLECT_COMPONENT(AuthMenuGroup, engine::Component,
                  FIELDS(_userControl, _debugErrorLabel, _videoPlayer, _videoWidget, _shore, _titleList), CALLS())

namespace {
constexpr float SecondsBetweenMaintenanceChecks = 60;
constexpr int ConnectAttempts = 3;

// Error codes of the account kit that players can do something about, or nothing at all.
constexpr int PermissionDenied = 92000;
constexpr int Banned = 1204;
constexpr int UnderMaintenance = -9;

// Clusters differ in their texts and rules: what came from one gateway is of no use at another.
std::string textsFrom;
// Both live outside the component, so a later visit to the title can tell that what is loaded came
// from the same gateway and needn't be loaded again.
std::string dataFrom;

// True in the frame in which the first mouse button is let go or a finger leaves the screen, not
// while it is held.
bool IsPointerReleased() {
    const engine::FrameInput& input = engine::CurrentInput();
    return input.MouseReleased[0] || std::ranges::any_of(input.Touches, [](const engine::FingerTouch& touch) {
               return touch.Phase == engine::TouchPhase::Ended;
           });
}
}

// False when the player is already settled, by an earlier choice or by an emigration. OnInitial
// then keeps Session::PlayerId, and OnSelectCluster confirms it without showing the clusters.
bool AuthMenuGroup::IsLoginProcess() {
    return !Session::IsPlayerIdSelected && Session::Emigrated == Session::EmigratedType::None;
}

void AuthMenuGroup::Explain(std::string_view text, bool isImportant) {
    _userControl->SetExplainLabel(text, isImportant);
}

void AuthMenuGroup::LogError(std::string_view text) {
    if (DeveloperMode::IsOn && _debugErrorLabel)
        _debugErrorLabel->SetText(text);
    engine::Log::Error(text);
}

void AuthMenuGroup::SetCurState(State state) {
    // Enter may name a state that follows at once, as Initial does with GetClusterList, so the
    // loop goes on until a state answers with itself. An exception leads to Error; if entering
    // Error throws as well, next equals state and the loop ends instead of spinning.
    for (;;) {
        const State previous = std::exchange(_curState, state);
        // The label survives into GetAdmission, so that the queue message stays readable while the
        // position is asked for again.
        if (state != State::GetAdmission)
            Explain({});
        _userControl->OnStateChanged(state);
        State next = state;
        try {
            next = Enter(state, previous);
        } catch (...) {
            engine::Log::CurrentException(Concat("The title can't go on with ", Utils::Enums<State>::NameOf(state)));
            next = State::Error;
        }
        if (next == state)
            return;
        state = next;
    }
}

// What begins with a state. The answer is the state that follows at once, or the same one.
AuthMenuGroup::State AuthMenuGroup::Enter(State state, State previous) {
    switch (state) {
        case State::Initial:
            return OnInitial();
        case State::GetClusterList:
            // No gateway has been chosen yet, hence a complete address from GameManager instead of
            // a path below Session::GatewayUrl.
            RequestHttpUrl(GameManager::Instance()->GetClusterListUrl(), false, false, true);
            break;
        case State::LoginZim:
            Explain(ManualTranslator::LoadingUserInfo());
            ZimAPI::Login().Login(
                [self = engine::Ref(this)] {
                    // The login may answer after the component is gone; the Ref tells whether
                    // there is still somebody to call.
                    if (self)
                        self->ZimLoginSucceed();
                },
                [self = engine::Ref(this)](int errorCode) {
                    if (self)
                        self->ZimFailed(errorCode);
                });
            break;
        case State::ShowMaintenance:
            return OnShowMaintenance();
        case State::SelectCluster:
            OnSelectCluster();
            break;
        case State::CheckL10NLoaded:
            OnCheckL10NLoaded();
            break;
        case State::SelectPlayer:
            return OnSelectPlayer();
        case State::Knock:
            RequestUrl(KnockPath(), false, false);
            break;
        case State::CheckDataLoaded:
            OnCheckDataLoaded();
            break;
        case State::CheckSoundManager:
            SoundManager::Instance()->Initialize();
            break;
        case State::QPAGetUser:
            RequestUrl("/sessions", true, false);
            break;
        case State::GetAdmission:
            RequestUrl("/admission", false, true, _requestedRetryAdmission);
            break;
        case State::GetFrontend:
            RquestEntry(Session::GatewayUrl);
            break;
        case State::CheckPrerequsite:
            OnCheckPrerequsite();
            break;
        case State::CheckPlayerClips:
            AssetBundleManager::Instance()->LoadPlayerClips();
            break;
        case State::TryConnect:
            Explain(T::_("서버에 접속 중입니다."));
            return OnTryConnect();
        case State::Welcome:
            OnWelcome();
            break;
        case State::FadeOutPrologue:
        case State::FadeOutLoading:
            ActiveFadeOutTweener();
            break;
        case State::PrologueLoading:
            OrientationController::SetOrientation(OrientationController::Orientation::Landscape);
            StartRoutine(CoLoadingLevel("Prologue"));
            break;
        case State::Loading:
            OrientationController::SetAvoidPortrait(false);
            StartRoutine(CoLoadingLevel("Main"));
            break;
        case State::Error:
            OnErrorState(previous);
            ShowErrorDetail();
            break;
        case State::IdleInHardcapPosition:
            // Borrows the display of an error without being one: ProcessState waits here for the
            // next admission request, and a tap neither restarts nor quits.
            OnErrorState(previous);
            // Back to false once the repeated request has been answered with a place in the queue;
            // ProcessState raises it again for the next repetition.
            _requestedRetryAdmission = false;
            break;
        case State::Invalid:
        case State::GetUser:
        case State::Connecting:
            break;
    }
    return state;
}

AuthMenuGroup::State AuthMenuGroup::OnInitial() {
    // With -1 for both, MakeHardcapMessage has nothing to compare the first position with and
    // gives no waiting time.
    _lastHardcapPosition = -1;
    _lastHardcapDelta = -1;
    SetSessionToken({});
    if (IsLoginProcess())
        Session::PlayerId.clear();
    _userControl->Clear();
    _autoSelectCluster = false;
    // Taken out of Session as it is read, so the eviction is reported once: the tap that leaves
    // Error comes back here, finds no message and goes on to the cluster list.
    _errorMsg = std::exchange(Session::LastEvictedMsg, {});
    return _errorMsg.empty() ? State::GetClusterList : State::Error;
}

void AuthMenuGroup::ZimLoginSucceed() {
    _userControl->UpdateVersionInfo({});
    SetCurState(State::SelectCluster);
}

void AuthMenuGroup::ZimFailed(int errorCode) {
    if (errorCode == UnderMaintenance)
        return SetCurState(State::ShowMaintenance);
    // After these two codes a tap closes the game, since another try would end the same way. For
    // other failures the flag is false and a tap starts over.
    _quitWhenErrorOccurred = errorCode == PermissionDenied || errorCode == Banned;
    FailWith(errorCode == PermissionDenied ? std::string(ManualTranslator::PermissionDenied())
             : errorCode == Banned         ? ManualTranslator::Banned()
                                           : std::string(ManualTranslator::ZimFailed()));
}

void AuthMenuGroup::FailWith(std::string_view message) {
    _errorMsg = message;
    SetCurState(State::Error);
}

AuthMenuGroup::State AuthMenuGroup::OnShowMaintenance() {
    UncoverTitle();
    // When the time is up, ProcessState returns to Initial and the whole way through cluster list
    // and login is tried again.
    _nextMaintenanceCheckTime = engine::Time::Now + SecondsBetweenMaintenanceChecks;
    // Without links to show there is nothing to stay for, so the maintenance becomes an error that
    // quits on a tap.
    if (_userControl->ShowOutlinks())
        return State::ShowMaintenance;
    _quitWhenErrorOccurred = true;
    _errorMsg = ManualTranslator::MaintainanceAndQuit();
    return State::Error;
}

void AuthMenuGroup::OnSelectCluster() {
    Explain(ManualTranslator::TouchTheScreen());
    if (!IsLoginProcess())
        return Confirm(Session::PlayerId);
    _userControl->ShowCluster([this](const std::optional<std::string>& playerId) { Confirm(playerId); },
                              [this] {
                                  // The character selection comes after the texts of the chosen
                                  // gateway: the flag makes ProcessL10N turn to SelectPlayer
                                  // instead of Knock.
                                  _selectPlayerAfterL10NLoaded = true;
                                  SetCurState(State::CheckL10NLoaded);
                              },
                              [this] { Logout(); }, _autoSelectCluster);
}

// An empty id is a new character.
void AuthMenuGroup::Confirm(const std::optional<std::string>& playerId) {
    // No value at all is a failure, unlike an empty id. Without a gateway there is nowhere to send
    // the requests that follow.
    if (!playerId || Session::GatewayUrl.empty())
        return SetCurState(State::Error);
    _selectPlayerAfterL10NLoaded = false;
    SetCurState(State::CheckL10NLoaded);
}

void AuthMenuGroup::Logout() {
    // The login may end only while the clusters are on show; a call that comes after the title has
    // moved on is ignored.
    if (_curState != State::SelectCluster)
        return;
    ZimAPI::Login().Logout([self = engine::Ref(this)](bool isDone) {
        if (!self)
            return;
        if (isDone)
            self->SetCurState(State::Initial);
        else
            self->FailWith(T::_("로그아웃에 실패했습니다."));
    });
}

void AuthMenuGroup::OnCheckL10NLoaded() {
    // Starts nothing if the texts are there and come from this gateway; ProcessL10N sees Succeed
    // on its next poll and moves on. Both conditions are needed: textsFrom is set before the
    // download, so it also names a gateway whose download failed.
    if (LocalizeSystem::DownloadL10NState == LocalizeSystem::DownloadState::Succeed && textsFrom == Session::GatewayUrl)
        return;
    textsFrom = Session::GatewayUrl;
    StartRoutine(LocalizeSystem::LoadI18N());
    Explain(ManualTranslator::CheckingGameData());
}

AuthMenuGroup::State AuthMenuGroup::OnSelectPlayer() {
    Clusters::Account* account = _userControl->GetSelectedAccount();
    auto* selection = TitleGameManager::Find<TitlePlayerSelectionGroup>();
    if (!account || !selection)
        return State::Error;
    // An empty id stands for a new character in the given slot, and _autoSelectCluster then passes
    // that on to ShowCluster. The account is looked up again at the moment of choice instead of
    // being kept in the lambda.
    const auto choose = [this](std::string playerId, int slot) {
        _autoSelectCluster = playerId.empty();
        if (Clusters::Account* chosen = _userControl->GetSelectedAccount())
            chosen->ApplyRecommendedPlayer({std::move(playerId), slot});
        _userControl->SetContentActive(true);
        SetCurState(State::SelectCluster);
    };
    selection->Show(*account, _userControl->GetSelectedCluster().GetName(LocalizeSystem::Locale),
                    account->PlayerSlotCount, account->MaxPlayerSlotCount, choose,
                    [choose](int slot) { choose({}, slot); });
    // Hidden while the selection is open; choose brings it back before it returns to
    // SelectCluster.
    _userControl->SetContentActive(false);
    return State::SelectPlayer;
}

void AuthMenuGroup::OnCheckDataLoaded() {
    Explain(ManualTranslator::CheckingGameData());
    // Design data is kept under the same two conditions as the texts. ProcessData still waits for
    // the asset bundles, even when nothing is loaded here.
    if (Loader::LoadState == Loader::State::Succees && dataFrom == Session::GatewayUrl)
        return;
    dataFrom = Session::GatewayUrl;
    Loader::Load(*this);
}

void AuthMenuGroup::OnCheckPrerequsite() {
    TitleLoadingGroup& curtain = Curtain();
    curtain.Object().SetActive(true);
    curtain.Loader().Download(
        [self = engine::Ref(this)](int megabytes) {
            if (self)
                self->Explain(GetPrerequsiteDownloadWarningMessage(megabytes), true);
        },
        [self = engine::Ref(this)](bool isDone) {
            if (self)
                self->SetCurState(isDone ? State::CheckPlayerClips : State::Error);
        });
}

std::string AuthMenuGroup::GetPrerequsiteDownloadWarningMessage(int megabytes) {
    return T::_("게임 플레이를 위해 추가 다운로드가 필요합니다.\nWi-Fi 사용을 권장합니다. ({0}MB)", megabytes);
}

AuthMenuGroup::State AuthMenuGroup::OnTryConnect() {
    // Counts the passes through TryConnect since OnFrontend set the counter to 0: passes with 0, 1
    // and 2 connect, and the fourth ends in Error. Connecting comes back here when an attempt has
    // stopped without a connection.
    if (_connectAttempt >= ConnectAttempts)
        return State::Error;
    GameManager::Instance()->TryConnect(true);
    ++_connectAttempt;
    return State::Connecting;
}

void AuthMenuGroup::OnWelcome() {
    Explain(T::_("서버와 통신 중입니다."));
    GameManager::Instance()->SendAuthMessage(
        [self = engine::Ref(this)] {
            if (self)
                self->SetCurState(State::FadeOutLoading);
        },
        [self = engine::Ref(this)](const std::string& reason) {
            // Stands before the check of self because the connection has to be closed even if the
            // title is gone by then.
            Connections::Frontend().Close(false);
            if (self)
                self->FailWith(reason);
        });
}

std::string AuthMenuGroup::GetLastErrorMsg(State previous) {
    // Failures while texts, data or sound load get a message about data; those of other states
    // blame the network.
    const bool isAboutData = previous == State::CheckL10NLoaded || previous == State::CheckDataLoaded ||
                             previous == State::CheckSoundManager;
    const std::string_view text = isAboutData
                                      ? ManualTranslator::DataLoadError()
                                      : T::_("게임에 접속할 수 없습니다.\n네트워크 상태를 확인 후 다시 시도해 주세요.");
    return Concat(text, " (", Utils::Enums<State>::NameOf(previous), ')');
}

void AuthMenuGroup::OnErrorState(State previous) {
    UncoverTitle();
    // A message set by whoever failed wins over the general one. It is moved out when shown, so
    // the next error can't repeat it.
    if (_errorMsg.empty())
        _errorMsg = GetLastErrorMsg(previous);
    engine::Log::Info(Concat("Not in the game yet: ", _errorMsg));
    Explain(std::exchange(_errorMsg, {}), true);
    // Lets ProcessError ignore a release in this same frame, so the tap that brought the error
    // about doesn't dismiss it unread.
    _errorFrame = engine::Time::Frame;
}

void AuthMenuGroup::ShowErrorDetail() {
    const std::string detail = std::exchange(_errorMsgDetail, {});
    if (detail.empty())
        return;
    _userControl->ShowMessageBox(T::_("접속 불가"), detail, [this] {
        if (_quitWhenErrorOccurred)
            engine::Platform::Current().Quit();
        else
            _userControl->CloseMessageBox();
    });
}

void AuthMenuGroup::OnFrame() {
    // SetCurState deals with exceptions thrown by Enter; this catches the others, such as those
    // from reading a reply that lacks what a handler expects.
    try {
        ProcessState();
        ProcessResponse();
    } catch (...) {
        engine::Log::CurrentException("The title can't go on");
        SetCurState(State::Error);
    }
}

void AuthMenuGroup::ProcessState() {
    switch (_curState) {
        case State::ShowMaintenance:
            if (_nextMaintenanceCheckTime < engine::Time::Now)
                SetCurState(State::Initial);
            break;
        case State::CheckL10NLoaded:
            ProcessL10N();
            break;
        case State::CheckDataLoaded:
            ProcessData();
            break;
        case State::CheckSoundManager:
            if (const auto state = SoundManager::Instance()->BankLoadState();
                state == SoundBanksLoader::State::LoadFailed)
                SetCurState(State::Error);
            else if (state == SoundBanksLoader::State::Loaded)
                SetCurState(State::QPAGetUser);
            break;
        case State::CheckPlayerClips:
            if (AssetBundleManager::Instance()->IsPlayerClipsReady())
                SetCurState(State::TryConnect);
            else if (AssetBundleManager::Instance()->HavePlayerClipsFailed())
                SetCurState(State::Error);
            break;
        case State::Connecting:
            // Three cases: connected goes on to Welcome, an attempt still running waits for the
            // next frame, and one that has ended without success counts as used up and leads to
            // the next.
            if (Connections::Frontend().Connected())
                SetCurState(State::Welcome);
            else if (!Connections::Frontend().IsAttemptingToConnect())
                SetCurState(State::TryConnect);
            break;
        case State::Error:
            ProcessError();
            break;
        case State::IdleInHardcapPosition:
            if (engine::Time::Now - _lastHardCapRequestTime >= IdleTimeInHardcap) {
                _requestedRetryAdmission = true;
                SetCurState(State::GetAdmission);
            }
            break;
        default:
            break;
    }
}

void AuthMenuGroup::ProcessL10N() {
    if (LocalizeSystem::DownloadL10NState == LocalizeSystem::DownloadState::Failed)
        return SetCurState(State::Error);
    if (LocalizeSystem::DownloadL10NState != LocalizeSystem::DownloadState::Succeed)
        return;
    if (_selectPlayerAfterL10NLoaded)
        return SetCurState(State::SelectPlayer);
    if (Session::Emigrated != Session::EmigratedType::None) {  // something to read on the way
        const int memo = EncyclopediaSystem::GetRandomMemo(EncyclopediaData::MemoType::Tooltip, true);
        Explain(memo < 0 ? std::string() : EncyclopediaSystem::GetMemoText(EncyclopediaData::MemoType::Tooltip, memo),
                true);
    }
    SetCurState(State::Knock);
}

void AuthMenuGroup::ProcessData() {
    const auto assets = AssetBundleManager::Instance()->CurrentStatus();
    // The bundles come first: until they have succeeded, the state of the design data isn't looked
    // at, so its failure is reported only after that.
    if (assets == AssetBundleManager::Status::Failed)
        return SetCurState(State::Error);
    if (assets != AssetBundleManager::Status::Succeed)
        return;
    if (Loader::LoadState == Loader::State::Succees)
        return SetCurState(State::CheckSoundManager);
    if (Loader::LoadState == Loader::State::Failure) {
        // With the state at Failure, the next pass through OnCheckDataLoaded calls Load again,
        // even for the same gateway.
        Loader::Stop();
        engine::Log::Warning(Concat("The design data can't be had: ", Loader::Error));
        SetCurState(State::Error);
    }
}

void AuthMenuGroup::ProcessError() {
    // A tap counts only when no message box is open, so that its button can be used without also
    // restarting the title behind it.
    if (_userControl->IsMessageBoxOpen() || !IsPointerReleased() || engine::Time::Frame == _errorFrame)
        return;
    if (_quitWhenErrorOccurred)
        return engine::Platform::Current().Quit();
    if (_debugErrorLabel)
        _debugErrorLabel->SetText({});
    SetCurState(State::Initial);
}

// Estimates the wait from how fast the queue moves; _lastHardcapDelta holds seconds per place, not
// a difference of positions. From 50 to 40 in 20 seconds is 2 seconds per place, so 40 places give
// 80 seconds. If the next answer is 35 after another 20 seconds, the step is 4, the average 3 and
// the estimate 105 seconds.
std::string AuthMenuGroup::MakeHardcapMessage(int position, int lastPosition, float duration) {
    std::string text = T::_("현재 {0}명이 접속 대기 중입니다.", position);
    // Without progress and without an earlier pace there is nothing to reckon with, so the text
    // gives the position alone.
    if (lastPosition <= position && _lastHardcapDelta <= 0)
        return text;
    // If the queue stood still or grew, the known pace is used as the step, and averaging it with
    // itself leaves it unchanged.
    float step = _lastHardcapDelta;
    if (lastPosition > position)
        step = (duration > 0 ? duration : IdleTimeInHardcap) / static_cast<float>(lastPosition - position);
    // Averaging with the earlier pace evens out jumps; the first measured step is taken as it is.
    _lastHardcapDelta = _lastHardcapDelta > 0 ? (_lastHardcapDelta + step) * 0.5f : step;

    constexpr float LongestEstimate = 3600;
    const float wait = static_cast<float>(position) * _lastHardcapDelta;
    // Longer waits are cut to the limit and marked as "or more": 120 places at 40 seconds make
    // 4800, which is shown as 3600 and above.
    const std::string time = wait > LongestEstimate
                                 ? T::_("{0} 이상", TimedeltaFormatter::FormatTimedelta(LongestEstimate, 2, "sec"))
                                 : TimedeltaFormatter::FormatTimedelta(wait, 2, "sec");
    return text + T::_("\n예상 대기 시간은 {0} 입니다.", time);
}
