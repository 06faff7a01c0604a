#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "crafting/CraftSystem.h"
#include "engine/math/Curve.h"
#include "gamedata/ItemColor.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

class ItemIconTex;
class SlotContainer;

// Lets pictures of items fly across the interface, one after the other.
class IconMoveEffectWidget : public engine::Component {
public:
    enum class EffectType { Loot, PutIn };
    REFLECTED_MEMBER_ENUM(EffectType)

    struct EffectOption {
        EffectType Type{};
        engine::Curve AlphaCurve, HorizontalCurve, VerticalCurve, ScaleCurve;  // over its way, from 0 to 1
        AudioClipType Audio;
        float Duration = 1;  // seconds
        float Delay = 0.1f;  // until the next one may start
        REFLECTED
    };

    void Register(EffectType type, std::string_view icon, const ItemColor& color, const engine::Vec3& start,
                  const engine::Vec3& end);

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(IconMoveEffectWidget)

private:
    struct IconData {
        std::string Icon;
        ItemColor Color;
        engine::Vec3 Start, End;
        EffectType Type;
    };
    struct IconWidget {
        engine::Ref<ItemIconTex> Icon;
        float Since;  // game time
        engine::Vec3 Start, End;
        const EffectOption* Option;
    };
    void Begin(const IconData& data);
    static bool Advance(const IconWidget& flight);  // false at its end

    engine::Ref<ItemIconTex> _icon;  // the pattern
    std::vector<EffectOption> _options;
    std::vector<IconWidget> _iconList;
    std::vector<engine::Ref<ItemIconTex>> _iconPool;
    std::deque<IconData> _dataQueue;
    float _nextAt = 0;
};

// What the player gets flies to his bag, what he uses flies from there to where he works.
class IconMoveEffectGroup : public UIBase {
public:
    // Places in the interface, from its middle.
    engine::Vec3 LootingEndPos{0};
    engine::Vec3 PutinStartPos{0};

    void Register(IconMoveEffectWidget::EffectType type, std::string_view icon, const ItemColor& color,
                  const engine::Vec3& start, const engine::Vec3& end);
    void RegisterSlotContainer(const SlotContainer& container, const engine::Vec3& pos);
    void RegisterSlotContainer(const CraftSystem::CraftQueueItem& craftInfo, const engine::Vec3& pos);
    void ShowGatheringItemEffect(std::string_view icon, const ItemColor& colors);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(IconMoveEffectGroup)

protected:
    void OnScreenResized() override;

private:
    void PutIn(const Logic::Item::ItemDataList& items, const engine::Vec3& pos);

    engine::Ref<IconMoveEffectWidget> _iconMoveEffectWidget;
};
