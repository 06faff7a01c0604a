#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "messages/buildings/Estate.h"
#include "messages/world/Warp.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SpriteData.h"

namespace engine::ui {
class Label;
}
class MapActionButtonSelector;
class MapIndicator;
class SelectableButton;
class UIGaugeWithPercentage;
class WorldMapScaleInfo;
enum class AnnounceType;
struct InputCommandMessage;
struct InteractionMenuData;

// The map of the whole island. The player moves it with a finger and zooms it with two, with the wheel or with a double
// tap. From here he returns home or to camp, and shows his tribe a place; it also asks which warphole he wants to take,
// or to come back to life at.
class WorldMapGroup : public UIBase {
public:
    enum class WorldOpenMode { None, Warp, Revive, SharePos };
    enum class ButtonType {
        WarpBack,
        WarpToPort,
        ReturnToHome,
        ReturnToPrivateEstate,
        ReturnToCamp,
        ReturnToClanEstate,
        SharePosition
    };
    REFLECTED_MEMBER_ENUM(ButtonType)

    std::string_view UriAttribute() const override { return "Map"; }

    void OpenForWarp(std::optional<Point2> tile);  // from the warphole there
    void OpenForRevive();
    void OpenForAnnounceBalloon(AnnounceType type, const engine::Vec2& tile, const std::string& entityId);
    engine::SceneObject* GetButtonTransform(ButtonType type) const;  // or what leads to it; null for neither

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(WorldMapGroup)

protected:
    bool TryOpen() override;
    void OnScreenResized() override;

private:
    // One thing that a button can do.
    struct ButtonInfo {
        ButtonType Type;
        const char* Icon;
        std::function<void()> Function;
        std::function<bool()> ValidFunc;
        std::string Text() const;
    };
    static constexpr std::size_t GroupCount = 3;

    void MakeButtonInfos();
    void AddInteractionHandler();
    void Opened();
    void Closed();
    void UpdateButtons();
    void PlaceButtons();
    void PlaceMap();
    void Do(const ButtonInfo& action);
    void ShowAlternatives(std::size_t group);

    void SetWorldOpenMode(WorldOpenMode mode);
    void SetMapForWarp(std::string_view question);
    void ShowWarpCosts();
    void SetInformationLabel(std::string_view text);
    void OnClickIndicator(MapIndicator& indicator);
    void Warp(const Point2& tile);
    void Revive(const Point2& tile);
    void ShareTouchedPositionToClan();

    void UpdateExploredPOIs();
    void RefreshScaleInfo();
    void OnGesturePanningProcess(const InputCommandMessage& message);
    void OnGestureZoomProcess(const InputCommandMessage& message);
    void ZoomInSteps();

    engine::Ref<engine::SceneObject> _attachDock;
    engine::Ref<engine::SceneObject> _worldMapBG;
    engine::Ref<engine::SceneObject> _buttonContainer;
    engine::Ref<SelectableButton> _actionButtonBase;
    engine::Ref<MapActionButtonSelector> _actionButtonSelector;
    engine::Ref<UIGaugeWithPercentage> _exploreGaugeElement;
    engine::Ref<engine::ui::Label> _indicatorLabel;
    engine::Ref<engine::ui::Label> _informationLabel;
    engine::Ref<WorldMapScaleInfo> _scaleInfo;
    SpriteData _warpCostIcon;
    SpriteData _defendingWarphole;

    std::array<std::vector<ButtonInfo>, GroupCount> _buttonInfos;
    std::array<std::size_t, GroupCount> _buttonIndexes{};  // what each button does now
    std::size_t _buttonSelectorIndex = 0;                  // whose alternatives were shown last
    ListObjectPool<SelectableButton> _actionButtons;
    Messages::EstateLicenses _estateLicenses;

    WorldOpenMode _worldOpenMode = WorldOpenMode::None;
    std::optional<Point2> _warpEntryTile;
    std::optional<engine::Vec2> _openFocusPosition;  // for the next opening
    std::map<std::pair<int, int>, Messages::WarpCost> _latestWarpholeCosts;
};
