#pragma once

#include <string>
#include <vector>

#include "player/fights/DamageableEntity.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

class PetAI;

// The plate over one fighter: how much life he has and, of those that the player looks at, who he is.
class Inspector : public engine::Component {
public:
    enum class SelectType { None, Target, Selected };
    enum class Type {
        Player,
        AllyPlayer,
        EnemyPlayer,
        AllyArtifact,
        EnemyArtfaict,
        AllyPet,
        EnemyPet,
        EasyAnimal,
        HardAnimal,
    };
    struct TypeLayout {  // how plates of a type look; without a size they have no gauge
        int GaugeWidth = 0;
        int GaugeHeight = 0;
        engine::Color GaugeColor;
        engine::Color GaugeTrailColor;
        engine::Color NameColor;
        REFLECTED
    };

    const DamageableEntityPtr& Target() const { return _target; }
    void Set(const DamageableEntityPtr& target, bool isEnemy, const std::vector<TypeLayout>& layouts);
    void SetSelectType(SelectType type);
    void Refresh();

    REFLECTED_COMPONENT(Inspector)

private:
    Type ShowPlayer(bool isEnemy);
    Type ShowPet(const PetAI& pet, bool isEnemy);
    void SetLayout(const TypeLayout& layout);

    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _clanLabel;
    engine::Ref<engine::ui::Sprite> _selectBg;
    engine::Ref<engine::ui::Widget> _levelWidget;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Widget> _gaugeWidget;
    engine::Ref<engine::ui::Sprite> _gaugeUpper;
    engine::Ref<engine::ui::Sprite> _gaugeTrail;  // what was lost lately

    DamageableEntityPtr _target;
    engine::Vec3 _offset{0};  // to the top of the target
    float _gaugeTrailRatio = 0;
    bool _hasGauge = false;
};

// The plates over all who fight near the player, or could.
class Inspectors : public engine::Component {
public:
    using Entities = std::vector<DamageableEntityPtr>;

    void Show(const Entities& allies, const Entities& enemies);
    void UpdateSelectedInspectorState(const DamageableEntityPtr& target, const DamageableEntityPtr& selected);
    void Hide() { Show({}, {}); }

    void OnLateFrame() override;

    REFLECTED_COMPONENT(Inspectors)

private:
    void Fill(ListObjectPool<Inspector>& plates, const Entities& entities, bool isEnemy);

    engine::Ref<Inspector> _inspectorBase;
    std::vector<Inspector::TypeLayout> _layouts;  // by Inspector::Type
    ListObjectPool<Inspector> _allyInspectors;
    ListObjectPool<Inspector> _enemyInspectors;
};
