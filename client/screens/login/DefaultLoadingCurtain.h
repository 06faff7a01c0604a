#pragma once

#include <string_view>

#include "uikit/curtains/LoadingCurtainGroup.h"

namespace engine::ui {
class Label;
class TextureWidget;
class Widget;
}

// The way into the world: something to read, the island that the player is about to enter, and his tap once it is
// there.
class DefaultLoadingCurtain : public LoadingCurtainBase {
public:
    bool IsFirst() const override { return !LoadingCurtainGroup::IsFirstPlayAfterCreatePlayer; }
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(DefaultLoadingCurtain)

private:
    struct RegionInfo {
        engine::Ref<engine::ui::Widget> Parent;
        engine::Ref<engine::SceneObject> Icon;  // the island's emblem goes below it
        engine::Ref<engine::ui::Label> Lv;
        engine::Ref<engine::ui::Label> Region;
        engine::Ref<engine::ui::Label> Biome;
        REFLECTED
    };
    struct FictionInfo {
        engine::Ref<engine::ui::Widget> Parent;
        engine::Ref<engine::ui::Label> Contents;
        REFLECTED
    };
    struct TooltipInfo {
        engine::Ref<engine::ui::Widget> Parent;
        engine::Ref<engine::ui::Label> Label;
        engine::Ref<engine::ui::Label> Contents;
        void Set(std::string_view title, std::string_view text);
        REFLECTED
    };

    engine::Routine Show();
    void ShowReady(bool isReady);
    bool TryUpdateRegionInfo();  // false while the island is not known
    void UpdateMemoText();

    RegionInfo _regionInfo;
    FictionInfo _fictionInfo;
    TooltipInfo _tooltipInfo;
    engine::Ref<engine::ui::TextureWidget> _bg;
    engine::Ref<engine::ui::Label> _continueLabel;
    engine::Ref<engine::SceneObject> _loadingIcon;
    bool _isRegionLoaded = false;
    bool _isTap = false;
};
