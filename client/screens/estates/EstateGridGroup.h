#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/Point2.h"
#include "messages/buildings/Estate.h"
#include "render/DistantView.h"
#include "render/particles/ParticleType.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class Sprite;
}
class EstateInfo;

// Where the player lays an estate out on the ground: he picks a free cell for a new one, or lets one that he has grow
// and shrink at its edges. The camera looks from farther away meanwhile.
class EstateGridGroup : public UIBase {
public:
    using OwnerType = Shared::Estate::OwnerType;
    enum class EstateEffectType { PrivateDeclare, PrivateExpand, ClanDeclare, ClanExpand };

    static constexpr float GridZoom = 0.7f;

    // How it is celebrated.
    struct EstateEffect {
        ParticleType Particle;
        std::vector<AudioClipType> Audios;
        std::string Motion;  // of the player; empty for none
        REFLECTED
    };

    // `largestSize` cells cost nothing: the owner had so many before.
    void Open(OwnerType ownerType, int largestSize);
    void Open(const std::shared_ptr<EstateInfo>& estate, int largestSize);

    // A cell can go when what is left of the estate around it stays in one piece.
    static bool IsShrinkable(const std::vector<Point2>& units, const Point2& unit);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(EstateGridGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void Open() override {}  // it needs to know what for

private:
    void RefreshGrid();
    void RefreshDeclareGrid();
    void RefreshExpandGrid();
    void RefreshSizeLabel();
    void RefreshCurrencyLabel();
    OwnerType Owner() const;

    void OnSelectGrid();
    void OnDeclareEstateClick(const Point2& tile);
    void OnExpandEstateClick(const Point2& tile);
    void OnShrinkEstateClick(const Point2& tile);
    void Expand(const std::string& estateId, const Point2& unit);
    void Shrink(const Point2& unit);
    void OnSuccess(const Messages::EstateLicense& license);
    void ShowPlayerEstateDeclareEffect(EstateEffectType type, const Point2& unit);

    engine::Ref<engine::SceneObject> _closeButton;
    engine::Ref<engine::SceneObject> _backButton;
    engine::Ref<engine::SceneObject> _sizeWidget;
    engine::Ref<engine::ui::Label> _sizeLabel;
    engine::Ref<engine::ui::Sprite> _currencyIcon;
    engine::Ref<engine::ui::Label> _currencyLabel;
    engine::Ref<engine::SceneObject> _touchBox;  // over the whole screen, under the rest
    engine::Ref<engine::SceneObject> _declareHelp;
    std::vector<EstateEffect> _estateEffects;  // by EstateEffectType

    OwnerType _declareOwnerType = OwnerType::Invalid;
    Point2 _selectedUnit{-1, -1};
    std::shared_ptr<EstateInfo> _expandEstate;  // null while a new one is declared
    int _largestSize = 0;
    DistantView _view{GridZoom};
};
