#pragma once

#include <functional>
#include <string>

#include "login/Clusters.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
}

class KScrollView;
class SelectableButton;

// A row of the panel: a cluster and how many characters the player has there.
class ClusterInfo : public SelectableWidget {
public:
    void Init(const std::string& key, const Clusters& clusters);
    void SetPlayerInfo(int count);  // below 0 while it is not known
    const std::string& Key() const { return _key; }

    REFLECTED_COMPONENT(ClusterInfo)

protected:
    void OnInit() override;

private:
    void OnScreenResized();

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _playerInfoLabel;
    std::string _key;
};

// The panel on which the player chooses a cluster.
class ClusterSelection : public engine::Component {
public:
    void ShowClusters(Clusters& clusters, std::function<void(const std::string& key)> confirm,
                      const std::string& currentKey);

    void OnCreate() override;

    REFLECTED_COMPONENT(ClusterSelection)

private:
    ClusterInfo* Row(int index) const;
    void SelectCluster(int index);
    void OnClickCluster();
    void OkButton_Clicked();

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<KScrollView> _scrollView;
    engine::Ref<SelectableButton> _okButton;
    std::function<void(const std::string&)> _onConfirm;
    std::string _selectedKey;
};
