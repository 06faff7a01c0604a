/*
 * Puts plates over the fighters it is handed and moves them along on the screen. Show matches the
 * plates of both sides to the lists, and a newly added plate gets its texts, layout and offset
 * from Set. UpdateSelectedInspectorState then marks enemies, which decides how much of a plate is
 * seen. Every late frame places the plates again and redraws their life, or removes those whose
 * fighter is gone. Plates are matched by entity pointer, so a new entity for the same fighter
 * would get a new plate.
 */
#include "combat/Inspectors.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "pets/PetAI.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "text/T.h"

using engine::Concat;
using engine::Vec3;

REFLECT(Inspector::TypeLayout, GaugeWidth, GaugeHeight, GaugeColor, GaugeTrailColor, NameColor)
REFLECT_COMPONENT(Inspector, engine::Component,
                  FIELDS(_nameLabel, _clanLabel, _selectBg, _levelWidget, _levelLabel, _gaugeWidget, _gaugeUpper,
                         _gaugeTrail),
                  CALLS())
REFLECT_COMPONENT(Inspectors, engine::Component, FIELDS(_inspectorBase, _layouts), CALLS())

void Inspector::Set(const DamageableEntityPtr& target, bool isEnemy, const std::vector<TypeLayout>& layouts) {
    _target = target;
    _clanLabel->SetText("");
    _nameLabel->SetText(target->GetName());
    _levelLabel->SetText(Concat(target->GetLevel()));
    Type type = Type::EasyAnimal;
    if (target->Object()->Get<PlayerBehavior>())
        type = ShowPlayer(isEnemy);
    else if (const auto* pet = target->Object()->Get<PetAI>())
        type = ShowPet(*pet, isEnemy);
    else if (target->Object()->Get<Artifact>())
        type = isEnemy ? Type::EnemyArtfaict : Type::AllyArtifact;
    else if (Session::Region.Level() >= target->GetLevel())
        type = Type::HardAnimal;
    // Refresh adds this to the interaction position, which may move, while the offset stays as
    // measured here. With a height of 3 and an interaction point at 1 it is 2, and the plate
    // starts at 3.
    _offset = Vec3(0, target->Height() - target->GetInteractionPosition().y, 0);
    const auto look = static_cast<std::size_t>(type);
    // A type beyond the end of the list gets the default layout, whose size of zero means no
    // gauge.
    SetLayout(look < layouts.size() ? layouts[look] : TypeLayout());
    // Refresh never lets the trail fall below the life, so from zero it starts level with it. A
    // ratio left by an earlier target would show a loss that this one never had.
    _gaugeTrailRatio = 0;
    // Has to follow SetLayout, since it reads _hasGauge and the width of the gauge.
    SetSelectType(SelectType::None);
    Refresh();
}

// The target must have a PlayerBehavior, as Set has checked; it is dereferenced here without
// another test. The local player gets his own type whatever isEnemy says.
Inspector::Type Inspector::ShowPlayer(bool isEnemy) {
    const auto& player = *_target->Object()->Get<PlayerBehavior>();
    _clanLabel->SetText(player.HasClan() ? player.Clan.ClanName : "");
    return player.IsLocalPlayer() ? Type::Player : isEnemy ? Type::EnemyPlayer : Type::AllyPlayer;
}

// A pet has no clan, so that label names its owner instead.
Inspector::Type Inspector::ShowPet(const PetAI& pet, bool isEnemy) {
    _clanLabel->SetText(L10N::T::_("{0}의", pet.OwnerName()));
    return isEnemy ? Type::EnemyPet : Type::AllyPet;
}

void Inspector::SetLayout(const TypeLayout& layout) {
    constexpr float NameHeight = 24, ClanGap = 22;
    _hasGauge = layout.GaugeWidth >= 1 && layout.GaugeHeight > 0;
    _gaugeWidget->Object().SetActive(_hasGauge);
    if (_hasGauge) {
        _gaugeWidget->SetDimensions(layout.GaugeWidth, layout.GaugeHeight);
        _gaugeUpper->SetDimensions(layout.GaugeWidth - 4, layout.GaugeHeight - 4);
        _gaugeTrail->SetDimensions(layout.GaugeWidth - 4, layout.GaugeHeight - 4);
        _gaugeUpper->SetColor(layout.GaugeColor);
        _gaugeTrail->SetColor(layout.GaugeTrailColor);
    }
    _nameLabel->SetColor(layout.NameColor);
    // The texts move down when there is no gauge below them: the name stands at 24 and the clan at
    // 46 with one, at 0 and 22 without.
    const float nameY = _hasGauge ? NameHeight : 0;
    _nameLabel->Place().SetLocalPosition({0, nameY, 0});
    _clanLabel->Place().SetLocalPosition({0, nameY + ClanGap, 0});
}

// Those that the player does not look at are smaller and show their life alone.
void Inspector::SetSelectType(SelectType type) {
    constexpr int Margin = 13;
    const bool isMarked = type != SelectType::None;
    _selectBg->Object().SetActive(type == SelectType::Target && _hasGauge);
    _levelWidget->Object().SetActive(isMarked && _hasGauge);
    _nameLabel->Object().SetActive(isMarked);
    _clanLabel->Object().SetActive(isMarked);
    const float gauge = static_cast<float>(_gaugeWidget->Width()), level = static_cast<float>(_levelWidget->Width());
    // Shifts gauge and level so that the pair is centred as a whole. With a gauge of 100 and a
    // level of 30, pivoted at their middles, the gauge reaches from -35 to 65 and the level from
    // -65 to -35; the background is 143 wide.
    _gaugeWidget->Place().SetLocalPosition({isMarked ? level / 2 : 0, 0, 0});
    _levelWidget->Place().SetLocalPosition({-gauge / 2, 0, 0});
    _selectBg->SetWidth(static_cast<int>(gauge + level) + Margin);
    Place().SetLocalScale(Vec3(isMarked ? 1 : 0.7f));
}

void Inspector::Refresh() {
    constexpr float TrailTime = 5;  // seconds for a whole gauge
    Place().SetLocalPosition(MainCamera::WorldToUIPos(_target->GetInteractionPosition() + _offset));
    const GaugePtr life = _target->GetLife();
    if (!life || !_hasGauge)
        return;
    // A maximum of zero counts as no life instead of being divided by, and life above the maximum
    // fills the gauge just once.
    const float full = life->RealMax();
    const float ratio = full > 0 ? std::clamp(life->Get() / full, 0.0f, 1.0f) : 0;
    // The trail shrinks by a fifth of the gauge per second but stops at the life. After a drop
    // from 1 to 0.4 it needs three seconds to catch up; healing above it lifts it at once.
    _gaugeTrailRatio = std::max(ratio, _gaugeTrailRatio - engine::Time::Delta / TrailTime);
    _gaugeUpper->SetFillAmount(ratio);
    _gaugeTrail->SetFillAmount(_gaugeTrailRatio);
}

void Inspectors::Show(const Entities& allies, const Entities& enemies) {
    Fill(_allyInspectors, allies, false);
    Fill(_enemyInspectors, enemies, true);
}

// Who has a plate keeps it.
void Inspectors::Fill(ListObjectPool<Inspector>& plates, const Entities& entities, bool isEnemy) {
    // Done on the first call only. The template is hidden so that it does not appear as a plate
    // itself.
    if (!plates.BaseObject()) {
        plates.SetBase(_inspectorBase);
        _inspectorBase->Object().SetActive(false);
    }
    // Plates before count are settled, so the search starts there. From plates A, B, C and
    // entities C, A, D, the swaps give C, B, A and then C, A, B; D is added at the end and swapped
    // in, giving C, A, D, B, and the final Set drops B.
    int count = 0;
    for (const DamageableEntityPtr& entity : entities) {
        int known = count;
        while (known < plates.Count() && plates[known]->Target() != entity)
            ++known;
        if (known == plates.Count())
            plates.Add()->Set(entity, isEnemy, _layouts);
        plates.Swap(count++, known);
    }
    plates.Set(count);
}

void Inspectors::UpdateSelectedInspectorState(const DamageableEntityPtr& target, const DamageableEntityPtr& selected) {
    using enum Inspector::SelectType;
    // Who is both target and selected counts as target, because that is asked first. Plates of
    // allies are not touched and stay as Set left them, unmarked.
    for (Inspector* plate : _enemyInspectors)
        plate->SetSelectType(IsHere(target) && IsSame(plate->Target(), target)       ? Target
                             : IsHere(selected) && IsSame(plate->Target(), selected) ? Selected
                                                                                     : None);
}

void Inspectors::OnLateFrame() {
    // The test comes before Refresh, which dereferences the target. After a removal i stays, since
    // another plate now has that place.
    for (ListObjectPool<Inspector>* plates : {&_allyInspectors, &_enemyInspectors})
        for (int i = 0; i < plates->Count();)
            if (IsHere((*plates)[i]->Target()))
                (*plates)[i++]->Refresh();
            else
                plates->Remove(i);
}
