/*
 * Shows the clusters and characters a player can enter with, and hands his choice to callbacks.
 * TryUpdateClusters fills the list, then ShowCluster keeps the callbacks and selects the
 * remembered cluster, which asks for its account. The answer sets _isAccountReady, and from then
 * on a touch on the main content gets through OnConfirm, provided that OnStateChanged last
 * reported SelectCluster. The chosen cluster is not held in a field: its key lives in the
 * preferences and is looked up again whenever it is needed.
 */
#include "title/AuthMenuUserControl.h"

#include "accountkit/ZimAPI.h"
#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "login/PlayerSelectionSystem.h"
#include "start/GameManager.h"
#include "text/LocalizeSystem.h"
#include "text/ManualTranslator.h"
#include "title/ClusterSelection.h"
#include "title/OutlinkNode.h"
#include "title/TitleMessageBox.h"
#include "ui/UIManager.h"
#include "uikit/SelectableButton.h"
#include "uikit/VerticalLayoutWidget.h"

using engine::Concat;
using L10N::ManualTranslator;
using State = AuthMenuGroup::State;

REFLECT_COMPONENT(AuthMenuUserControl, engine::Component,
                  FIELDS(_mainContent, _explainLabel, _versionInfoLabel, _messageBox, _clusterSelection,
                         _clusterSelectionButton, _clusterSelectionButtonLabel, _playerSelectionButton,
                         _playerSelectionButtonLabel, _selectionButtnoHolder, _buttonSeperator, _logoutButton,
                         _noticeButton, _outlinks),
                  CALLS())

namespace {
constexpr int ButtonWidth = 272;
// Two buttons of 272 and a gap of 10 between them.
constexpr int BothButtonsWidth = 554;
constexpr int MarginAboveLinks = 20;
}

void AuthMenuUserControl::OnFirstFrame() {
    UIManager::AddOnScreenResized(*this, [this] { OnScreenResized(); });
    _clusterSelectionButton->Clicked.Add(*this, &AuthMenuUserControl::ClusterSelectButton_Clicked);
    _playerSelectionButton->Clicked.Add(*this, &AuthMenuUserControl::PlayerSelectionButton_Clicked);
    _noticeButton->Clicked.Add(*this, [] { QPAccount::Instance().ShowNotice(); });
    // The whole content is the touch area, so touches arrive in every state; OnConfirm sorts out
    // those that count.
    engine::ui::EventListener::Get(_mainContent->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        OnConfirm();
    });
    UpdateVersionInfo({});
}

// Where the notch is, no text stands.
void AuthMenuUserControl::OnScreenResized() {
    UpdateOutlinkLayout();
    const engine::Rect& safe = UIManager::SafeArea;
    const auto width = static_cast<float>(UIManager::ScreenWidth());
    const auto height = static_cast<float>(UIManager::ScreenHeight());
    engine::ui::Anchors& anchor = _mainContent->Anchor;
    // The safe area is given in fractions of the screen, the anchors in whole units, negative
    // where they pull the right and top edges inwards. With a width of 1600, X = 0.0625 and
    // Right() = 0.9375, Left becomes 100 and Right -100.
    anchor.Left.Absolute = static_cast<int>(width * safe.X);
    anchor.Bottom.Absolute = static_cast<int>(height * safe.Y);
    anchor.Right.Absolute = -static_cast<int>(width * (1 - safe.Right()));
    anchor.Top.Absolute = -static_cast<int>(height * (1 - safe.Top()));
    engine::ui::UpdateAnchorsBelow(_mainContent->Object());
}

void AuthMenuUserControl::SetExplainLabel(std::string_view text, bool important) {
    if (important || Session::Emigrated == Session::EmigratedType::None)
        _explainLabel->SetText(text);
}

// Builds the whole line anew, so an empty server version also removes one shown before. The
// account is read at the time of the call; a later login shows only after another call.
void AuthMenuUserControl::UpdateVersionInfo(std::string_view serverVersion) {
    std::string text = Concat("* Client: ", CurrentBundleVersion::GetClientVersion());
    if (!serverVersion.empty())
        text += Concat(" / Server: ", serverVersion);
    if (const std::string& account = ZimAPI::Login().QPA; !account.empty())
        text += Concat(" / QPA: ", account);
    _versionInfoLabel->SetText(text);
}

void AuthMenuUserControl::OnStateChanged(State state) {
    // OnConfirm and OnClusterAccountUpdated test this copy, so a state that isn't reported here
    // leaves them working with the old one.
    _lastState = state;
    _logoutButton->Object().SetActive(state == State::SelectCluster);
    _noticeButton->Object().SetActive(state == State::SelectCluster);
    if (state == State::Initial) {
        _selectionButtnoHolder->Object().SetActive(false);
        HideOutlinks();
    }
}

// The remembered key stays in the preferences, so the same cluster can be selected again once a
// new list is loaded.
void AuthMenuUserControl::Clear() {
    _clusters.Clear();
    _explainLabel->SetText({});
}

bool AuthMenuUserControl::TryUpdateClusters(std::string_view text) {
    _clusters.LoadFromJson(text);
    return _clusters.Count() > 0;
}

// Each account of the device remembers its own.
std::string AuthMenuUserControl::LastSelectedClusterKey() {
    std::string key = Preferences::GetString(ClusterPrefKey, Preferences::Level::User);
    // A key whose cluster has no gateway can't be used. The recommended one takes its place and is
    // stored at once, so that later calls agree on it.
    if (_clusters.GetCluster(key).GatewayUrlRoot.empty()) {
        key = _clusters.GetRecommendableCluster();
        SetLastSelectedClusterKey(key);
    }
    return key;
}

void AuthMenuUserControl::SetLastSelectedClusterKey(std::string_view key) {
    // With nothing to recommend the key is empty; the stored one is then kept rather than wiped.
    if (!key.empty())
        Preferences::SetString(ClusterPrefKey, key, Preferences::Level::User);
}

// Not a mere read: looking up the key may replace the stored one.
const Clusters::Cluster& AuthMenuUserControl::GetSelectedCluster() {
    return _clusters.GetCluster(LastSelectedClusterKey());
}

Clusters::Account* AuthMenuUserControl::GetSelectedAccount() {
    return _clusters.GetAccount(LastSelectedClusterKey());
}

void AuthMenuUserControl::ShowCluster(OnPlayer confirm, std::function<void()> playerSelection,
                                      const std::function<void()>& logout, bool autoConfirm) {
    HideOutlinks();
    // Both callbacks must be in place before OnConfirm below, which calls _onConfirm.
    _onConfirm = std::move(confirm);
    _onPlayerSelection = std::move(playerSelection);
    SelectCluster(LastSelectedClusterKey());
    // Holds its own copy of logout, as the reference may not outlive this call. The list is
    // emptied first, so logout already runs without clusters.
    _logoutButton->Clicked.Set([this, logout] {
        _clusters.Clear();
        logout();
    });
    // Passes the same checks as a touch: it goes on only if the state is already SelectCluster and
    // the account was answered within SelectCluster.
    if (autoConfirm)
        OnConfirm();
}

void AuthMenuUserControl::SelectCluster(const std::string& key) {
    const Clusters::Cluster& cluster = _clusters.GetCluster(key);
    GameManager::SetCluster(key, cluster.GatewayUrlRoot);
    // Lifts the suppression that an earlier OnConfirm put on the button.
    _clusterSelectionButton->SetState(Selectable::State::Normal);
    _clusterSelectionButtonLabel->SetText(cluster.GetName(LocalizeSystem::Locale));
    UpdateButtonLayout(false);
    // Must come before the request: an answer given at once sets the flag to true, and resetting
    // it afterwards would block every touch. Until the answer, OnConfirm does nothing.
    _isAccountReady = false;
    SetExplainLabel(ManualTranslator::LoadingUserInfo(), false);
    // The key is captured by value, since the answer may come after the caller's string is gone.
    // If A is chosen and then B, a late answer for A finds B remembered and is dropped, so it
    // can't make B look ready.
    _clusters.GetOrRequestAccounts(key, *this, [this, key](Clusters::Account* account) {
        if (key == LastSelectedClusterKey())  // else the player has chosen another one meanwhile
            OnClusterAccountUpdated(account);
    });
}

void AuthMenuUserControl::OnClusterAccountUpdated(Clusters::Account* account) {
    // The character button is worth showing only if there is more than one slot and somebody in
    // them: 3 slots with 0 characters give no button, nor does 1 slot with 1 character.
    const bool hasChoice = account && account->MaxPlayerSlotCount > 1 && account->PlayerSlotCount > 0;
    UpdateButtonLayout(hasChoice);
    if (hasChoice) {
        _playerSelectionButton->SetState(Selectable::State::Normal);
        const auto player = account->GetPlayerInfoText(account->GetRecommendedPlayer().first.value_or(std::string()));
        _playerSelectionButtonLabel->SetText(player ? *player : std::string(ManualTranslator::NoCharacter()));
    }
    // Set for a null account too; OnConfirm then goes on without a character.
    _isAccountReady = true;
    // An answer may come when the state has moved on, and must not then invite a touch that
    // OnConfirm would ignore.
    if (_lastState == State::SelectCluster)
        SetExplainLabel(ManualTranslator::TouchTheScreen(), false);
}

void AuthMenuUserControl::UpdateButtonLayout(bool showCharacter) {
    const bool showCluster = _clusters.Count() > 1;
    _selectionButtnoHolder->Object().SetActive(showCharacter || showCluster);
    _selectionButtnoHolder->SetWidth(showCharacter && showCluster ? BothButtonsWidth : ButtonWidth);
    _clusterSelectionButton->Object().SetActive(showCluster);
    _playerSelectionButton->Object().SetActive(showCharacter);
    _buttonSeperator->Object().SetActive(showCharacter && showCluster);
    // Side by side, from the left.
    const auto left = static_cast<float>(-_selectionButtnoHolder->Width()) / 2;
    // Positions are centres, measured from the middle of the holder. With both buttons left is
    // -277, so they stand at -277 + 136 = -141 and -277 + 282 + 136 = 141. A single one has left =
    // -136 and stands at 0.
    constexpr float half = ButtonWidth / 2.0f;
    _clusterSelectionButton->Object().Place().SetLocalPosition({left + half, 0, 0});
    const float second = showCluster ? static_cast<float>(BothButtonsWidth - ButtonWidth) : 0.0f;
    _playerSelectionButton->Object().Place().SetLocalPosition({left + second + half, 0, 0});
    engine::ui::UpdateAnchorsBelow(_selectionButtnoHolder->Object());
}

void AuthMenuUserControl::ClusterSelectButton_Clicked() {
    // Suppressed since OnConfirm: the choice is made and can't be changed any more.
    if (_clusterSelectionButton->Suppressed())
        return;
    SetContentActive(false);
    _clusterSelection->Object().SetActive(true);
    _clusterSelection->ShowClusters(
        _clusters,
        [this](const std::string& key) {
            SetContentActive(true);
            _clusterSelection->Object().SetActive(false);
            // Store before selecting: the account callback compares its key with the stored one,
            // and an answer given at once would otherwise be dropped as belonging to another
            // cluster.
            SetLastSelectedClusterKey(key);
            SelectCluster(key);
        },
        LastSelectedClusterKey());
}

void AuthMenuUserControl::PlayerSelectionButton_Clicked() {
    if (!_playerSelectionButton->Suppressed() && _onPlayerSelection)
        _onPlayerSelection();
}

void AuthMenuUserControl::OnConfirm() {
    if (_lastState != State::SelectCluster || !_isAccountReady)
        return;
    _clusterSelectionButton->SetState(Selectable::State::Suppress);
    _playerSelectionButton->SetState(Selectable::State::Suppress);
    if (!_onConfirm)
        return;
    Clusters::Account* account = GetSelectedAccount();
    // Without an account, Session::PlayerId and the slot index keep their former values.
    if (!account)
        return _onConfirm(std::nullopt);
    // The slot is passed on even if nobody is in it: the id in the session is then empty, while
    // the callback gets nullopt. Both are set before the callback, which may lead on to code that
    // reads them.
    const auto [playerId, slot] = account->GetRecommendedPlayer();
    Session::PlayerId = playerId.value_or(std::string());
    PlayerSelectionSystem::PlayerSlotIndex = slot;
    _onConfirm(playerId);
}

void AuthMenuUserControl::SetContentActive(bool isActive) {
    _mainContent->Object().SetActive(isActive);
}

// Hides the content while the box is open; CloseMessageBox brings it back, so each call needs its
// counterpart.
void AuthMenuUserControl::ShowMessageBox(std::string_view title, std::string_view text, std::function<void()> onClick) {
    SetContentActive(false);
    _messageBox->Show(title, text, std::move(onClick));
}

void AuthMenuUserControl::CloseMessageBox() {
    SetContentActive(true);
    _messageBox->Close();
}

bool AuthMenuUserControl::IsMessageBoxOpen() const {
    return _messageBox->Object().IsActive();
}

bool AuthMenuUserControl::ShowOutlinks() {
    const std::vector<const Clusters::Urls*> links = _clusters.GetOutlinks();
    const std::string text = _clusters.GetMaintenanceText();
    // Links without a text, or a text without links, count as nothing to show.
    if (links.empty() || text.empty()) {
        HideOutlinks();
        return false;
    }
    SetExplainLabel(text, true);
    _outlinks->Object().SetActive(true);
    _outlinks->SetGrids<OutlinkNode>(
        links, [](const Clusters::Urls* link, OutlinkNode& node, int) { node.Set(*link, LocalizeSystem::Locale); });
    // Only after the nodes are set, because the layout marks the last one and takes the height of
    // them all.
    UpdateOutlinkLayout();
    return true;
}

void AuthMenuUserControl::HideOutlinks() {
    _outlinks->Object().SetActive(false);
    UpdateExplaineLabelLayout();
}

void AuthMenuUserControl::UpdateOutlinkLayout() {
    constexpr int UprightWidth = 320, LyingWidth = 1280;
    const bool isPortrait = UIManager::IsPortrait;
    _outlinks->SetWidth(isPortrait ? UprightWidth : LyingWidth);
    _outlinks->UpdateWidget<OutlinkNode>(
        [&](OutlinkNode& node, int index) { node.SetBorder(isPortrait, index + 1 == _outlinks->Subjects().Count()); });
    _outlinks->UpdateLayout();
    const engine::Vec3& place = _outlinks->Place().LocalPosition();
    // The height of the list becomes its y, and the explaining label takes its own place from that
    // y. So the label comes last: links 120 high put it at 120 + 20 = 140, hidden links at 0.
    _outlinks->Place().SetLocalPosition({place.x, static_cast<float>(_outlinks->Height()), place.z});
    UpdateExplaineLabelLayout();
}

// Above the links, if there are any.
void AuthMenuUserControl::UpdateExplaineLabelLayout() {
    const engine::Vec3& place = _explainLabel->Place().LocalPosition();
    const float height = _outlinks->Object().IsActive() ? _outlinks->Place().LocalPosition().y + MarginAboveLinks : 0;
    _explainLabel->Place().SetLocalPosition({place.x, height, place.z});
}
