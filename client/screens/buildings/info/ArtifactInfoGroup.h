#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "buildings/Artifact.h"
#include "player/EntityRef.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SyncString.h"

class ArtifactInfoManageRights;
class ArtifactInfoRights;
class ArtifactInventoryAccessWidget;
class ArtifactStatsInfo;
class ItemGradeViewer;
class ItemTagInfo;
class KWidgetScrollView;
class KeyValueLabel;
namespace engine::ui {
class Label;
class Widget;
}

// What there is to know about the building that the player has touched: how it fares, what it is good for, and whom it
// is open to. Its owner changes that here.
class ArtifactInfoGroup : public UIBase {
public:
    enum class Phase { Main, ManageRights, InventoryAccess, StatsInfo };  // what it shows now

    static constexpr int MaxHeight = 500, SubTitleHeight = 52;
    static constexpr int Top = 262;         // below the player's state
    static constexpr int HighestTop = 156;  // on an upright screen: over what works on him
    static int PortraitEnd();

    void Show(::Artifact& artifact);
    void Refresh();
    void SetPhase(Phase phase, bool instant);
    void RefreshLayout();
    float RightEdge() const;  // on the screen; the menu around the building lies beside it

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ArtifactInfoGroup)

protected:
    void OnScreenResized() override;

private:
    using Action = std::function<void()>;

    engine::ui::Widget& ViewOf(Phase phase) const;
    int HeightOf(Phase phase) const;
    void SetHeight(int height);
    void UpdateFade();
    void FoldHead();
    void SetFoldedHeight(int height);
    void CheckRightsChanged();

    // Lines of the list, each below the one before.
    KeyValueLabel& AddLine(const SyncString& key, const SyncString& value = {}, Action onClick = {});
    void AddText(std::string_view text);
    void AddCloseText(std::string_view text);
    void AddSeparator();

    void FillTitle();
    SyncString GetSubTitle() const;
    static std::string DurabilityText(const ::Artifact& artifact, float& period);
    void FillSections();
    void FillPeople(const std::string& key, const std::string& count, const std::vector<std::string>& ids,
                    std::optional<std::string>& names);
    void FillPostprocess();
    void FillFarming();
    void FillCrack();
    void FillInventory();
    void FillLandowner();
    void FillFight();
    void FillTags();
    void FillStats();
    void AddStat(bool isComfort);
    void FillArtifactRights();

    engine::Ref<engine::ui::Widget> _container;
    engine::Ref<engine::ui::Widget> _mainWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subTitleLabel;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<KeyValueLabel> _textLabelBase;
    engine::Ref<engine::ui::Widget> _separator;
    engine::Ref<ItemTagInfo> _tagInfoWidget;
    engine::Ref<ItemGradeViewer> _gradeViewer;
    engine::Ref<ArtifactInfoRights> _rightsWidget;
    engine::Ref<ArtifactInfoManageRights> _manageRights;
    engine::Ref<ArtifactInventoryAccessWidget> _inventoryAccess;
    engine::Ref<ArtifactStatsInfo> _statsInfo;
    int _headHeight = 96;
    int _foldedHeight = 0;  // of the line below the title, while the list is scrolled

    EntityRef<::Artifact> _artifact;
    std::optional<Messages::ArtifactAccess> _access;
    std::optional<std::string> _helperNames, _residentNames;  // one per line, once they are known
    ListObjectPool<KeyValueLabel> _textLabels;
    ListObjectPool<engine::ui::Widget> _separators;
    std::vector<Action> _onClickTextLabels;  // by line
    bool _isFillData = false;
    bool _areRightsManaged = false;  // they are those of the building that is shown

    std::array<int, 4> _ownHeights{};  // of the views, as they are laid out
    Phase _phase = Phase::Main;
    Phase _previousPhase = Phase::Main;
    float _fadeSince = -1;  // negative while nothing fades
};
