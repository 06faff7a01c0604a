/*
 * Declares the control that stands between the title's state machine and its widgets. The owner
 * reports each state through OnStateChanged, loads the list with TryUpdateClusters and then calls
 * ShowCluster, whose callbacks carry the player's decisions back. The cluster data belongs to the
 * control itself, while the remembered key is kept in the preferences.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/objects/Component.h"
#include "login/Clusters.h"
#include "title/AuthMenuGroup.h"

namespace engine::ui {
class Label;
class Widget;
}

class ClusterSelection;
class Selectable;
class SelectableButton;
class TitleMessageBox;
class VerticalLayoutWidget;

// What the player sees and touches in the title scene: where he goes, with whom, and what happens meanwhile.
class AuthMenuUserControl : public engine::Component {
public:
    static constexpr std::string_view ClusterPrefKey = "last_selected_cluster_key";
    using OnPlayer = std::function<void(const std::optional<std::string>& playerId)>;  // none without an account

    // What goes on, or what the player can do. While he travels to another island, only what is important.
    void SetExplainLabel(std::string_view text, bool important);
    void UpdateVersionInfo(std::string_view serverVersion);
    // Has to be told of SelectCluster, or no touch will confirm anything.
    void OnStateChanged(AuthMenuGroup::State state);
    void Clear();

    bool TryUpdateClusters(std::string_view text);  // false when no cluster is open
    // Replaces the callbacks of an earlier call. With autoConfirm it tries to go on without
    // waiting for a touch.
    void ShowCluster(OnPlayer confirm, std::function<void()> playerSelection, const std::function<void()>& logout,
                     bool autoConfirm);
    const Clusters::Cluster& GetSelectedCluster();
    // May be null, which OnConfirm takes as going on without a character.
    Clusters::Account* GetSelectedAccount();

    void SetContentActive(bool isActive);
    void ShowMessageBox(std::string_view title, std::string_view text, std::function<void()> onClick);
    void CloseMessageBox();
    bool IsMessageBoxOpen() const;
    bool ShowOutlinks();  // false when there is nothing to show
    void HideOutlinks();

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(AuthMenuUserControl)

private:
    // Not const, because it stores a recommended key when the remembered one can't be used.
    std::string LastSelectedClusterKey();
    void SetLastSelectedClusterKey(std::string_view key);
    void SelectCluster(const std::string& key);
    void OnClusterAccountUpdated(Clusters::Account* account);
    void UpdateButtonLayout(bool showCharacter);
    void ClusterSelectButton_Clicked();
    void PlayerSelectionButton_Clicked();
    void OnConfirm();
    void OnScreenResized();
    void UpdateOutlinkLayout();
    void UpdateExplaineLabelLayout();

    engine::Ref<engine::ui::Widget> _mainContent;
    engine::Ref<engine::ui::Label> _explainLabel;
    engine::Ref<engine::ui::Label> _versionInfoLabel;
    engine::Ref<TitleMessageBox> _messageBox;
    engine::Ref<ClusterSelection> _clusterSelection;
    engine::Ref<Selectable> _clusterSelectionButton;
    engine::Ref<engine::ui::Label> _clusterSelectionButtonLabel;
    engine::Ref<Selectable> _playerSelectionButton;
    engine::Ref<engine::ui::Label> _playerSelectionButtonLabel;
    engine::Ref<engine::ui::Widget> _selectionButtnoHolder;
    engine::Ref<engine::ui::Widget> _buttonSeperator;
    engine::Ref<SelectableButton> _logoutButton;
    engine::Ref<SelectableButton> _noticeButton;
    engine::Ref<VerticalLayoutWidget> _outlinks;

    Clusters _clusters;
    OnPlayer _onConfirm;
    // Empty until ShowCluster; touches on the character button do nothing before that.
    std::function<void()> _onPlayerSelection;
    AuthMenuGroup::State _lastState = AuthMenuGroup::State::Invalid;
    // False from the choice of a cluster until its account is answered, even if that answer is
    // null.
    bool _isAccountReady = false;
};
