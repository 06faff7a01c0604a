/*
 * Lets the player pick one cluster from a scrolling list, with the number of his characters on
 * each. ShowClusters fills the rows, marks the current cluster and asks for the accounts, whose
 * answers update the rows later. A click on a row only moves the mark and _selectedKey; the OK
 * button hands that key to the callback, which also has to close the list.
 */
#include "title/ClusterSelection.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "text/LocalizeSystem.h"
#include "text/ManualTranslator.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using L10N::ManualTranslator;

REFLECT_COMPONENT(ClusterInfo, SelectableWidget, FIELDS(_nameLabel, _playerInfoLabel), CALLS())
REFLECT_COMPONENT(ClusterSelection, engine::Component, FIELDS(_titleLabel, _scrollView, _okButton), CALLS())

void ClusterInfo::OnInit() {
    SelectableWidget::OnInit();
    UIManager::AddOnScreenResized(*this, [this] { OnScreenResized(); });
}

void ClusterInfo::OnScreenResized() {
    constexpr int UprightWidth = 640, LyingWidth = 762;
    Widget()->SetWidth(UIManager::IsPortrait ? UprightWidth : LyingWidth);
    UIUtility::ResetAndUpdateAnchors(&Object());
}

void ClusterInfo::Init(const std::string& key, const Clusters& clusters) {
    _key = key;
    _nameLabel->SetText(clusters.GetCluster(key).GetName(LocalizeSystem::Locale));
}

// A negative count means not known yet and shows the loading text. That, 0 and 1 are dimmed to
// 0.3; from 2 on the text is fully opaque.
void ClusterInfo::SetPlayerInfo(int count) {
    constexpr float Dim = 0.3f;
    _playerInfoLabel->SetText(count < 0
                                  ? std::string(ManualTranslator::Loading())
                                  : engine::Concat(UIExtension::ToEncodedIcon("icon_mainhud_social"), ' ', count));
    _playerInfoLabel->SetColor({1, 1, 1, count >= 2 ? 1 : Dim});
}

void ClusterSelection::OnCreate() {
    _titleLabel->SetText(ManualTranslator::ServerSelection());
    _okButton->SetText(ManualTranslator::Confirm());
    _okButton->Clicked.Add(*this, &ClusterSelection::OkButton_Clicked);
    // Rows report clicks without saying which was hit, so one handler serves them all and finds
    // the row by Selectable::Current.
    _scrollView->Nodes().Init([this](engine::SceneObject& row) {
        if (auto* cluster = row.Get<ClusterInfo>())
            cluster->Clicked.Add(*this, &ClusterSelection::OnClickCluster);
    });
}

ClusterInfo* ClusterSelection::Row(int index) const {
    return _scrollView->Nodes().Get<ClusterInfo>(index);
}

void ClusterSelection::ShowClusters(Clusters& clusters, std::function<void(const std::string&)> confirm,
                                    const std::string& currentKey) {
    _onConfirm = std::move(confirm);
    const std::vector<std::string> keys = clusters.GetClusterKeys();
    // The rows must exist before Row(i) is used below.
    _scrollView->Nodes().Set(static_cast<int>(keys.size()));
    for (int i = 0; i < static_cast<int>(keys.size()); ++i) {
        const std::string& key = keys[static_cast<std::size_t>(i)];
        ClusterInfo* row = Row(i);
        row->Init(key, clusters);
        // Shows what is known by now; the answer to the request below replaces it.
        row->SetPlayerInfo(clusters.GetPlayerCount(key));
        clusters.GetOrRequestAccounts(key, *row, [row, key](Clusters::Account* account) {
            // Init may have given the row to another cluster before the answer comes; its count
            // must not appear under the wrong name. A null account gives -1, the loading text.
            if (row->Key() == key)
                row->SetPlayerInfo(account ? static_cast<int>(account->Players.size()) : -1);
        });
        if (key == currentKey)
            SelectCluster(i);
    }
    _scrollView->ResetPosition();
}

void ClusterSelection::SelectCluster(int index) {
    auto& rows = _scrollView->Nodes();
    // An index outside the list leaves the mark and _selectedKey as they are.
    if (index < 0 || index >= rows.Count())
        return;
    // Goes through all rows, so that the former one loses its mark: with index 2 of 4, rows 0, 1
    // and 3 are cleared.
    for (int i = 0; i < rows.Count(); ++i)
        Row(i)->SetSelected(i == index);
    _selectedKey = Row(index)->Key();
}

void ClusterSelection::OnClickCluster() {
    if (Selectable::Current)
        SelectCluster(_scrollView->Nodes().IndexOf(&Selectable::Current->Object()));
}

void ClusterSelection::OkButton_Clicked() {
    if (_onConfirm)
        _onConfirm(_selectedKey);
}
