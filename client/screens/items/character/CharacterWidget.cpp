/*
 * Fills the player's card and the short table of his abilities. Both widgets add their handlers to
 * the shared systems in OnEnable, take them away in OnDisable and refresh at once when enabled, so
 * a change that came while they were off is still picked up. Their Refresh methods keep no copy of
 * the numbers: they read LocalPlayer, ClanSystem and StatisticsSystem anew and write to the
 * labels. The ability labels are made once in OnCreate, and later refreshes reach them by their
 * index.
 */
#include "items/character/CharacterWidget.h"

#include <array>

#include "clans/Clan.h"
#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "menus/MenuSystem.h"
#include "player/PlayerBehavior.h"
#include "player/appearance/PortraitBuilder.h"
#include "progression/StatisticsSystem.h"
#include "social/PlayerInfoPopup.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/labels/KeyValueLabel.h"

REFLECT_COMPONENT(CharacterWidget, engine::Component,
                  FIELDS(_portrait, _nameLabel, _radioLabel, _expLabel, _expGauge, _clanWidget, _clanLabel), CALLS())
REFLECT_COMPONENT(AbilityWidget, engine::Component, FIELDS(_combatNames, _combatValues, _abilityWidget, _abilityLabel),
                  CALLS())

using L10N::T;
using Shared::Ability::Basic;
using Shared::Ability::Derived;

namespace {

struct CombatValue {
    const char* Icon;
    Derived Ability;
};
// The index here is also the index into _combatNames and _combatValues, so both lists in the scene
// need an entry for each row, in this order.
constexpr std::array CombatValues{CombatValue{"icon_equip_offence", Derived::Attack},
                                  CombatValue{"icon_equip_defence2", Derived::Defense},
                                  CombatValue{"icon_equip_hit", Derived::Accuracy}};
// Of the body, then of the mind.
constexpr std::array Abilities{Basic::Strength,     Basic::Agility,   Basic::Endurance, Basic::Charisma,
                               Basic::Intelligence, Basic::Dexterity, Basic::Will,      Basic::Perception};
}

// --- The card

void CharacterWidget::OnFirstFrame() {
    engine::ui::EventListener::Get(_portrait->Object()).Clicked.Add(*this, [](engine::SceneObject*) {
        // The player is looked up at the tap, not when the handler is added, since he may be
        // missing or another one by then.
        if (PlayerBehavior::LocalPlayer)
            UI::PlayerInfoPopup::RequestShow(PlayerBehavior::LocalPlayer->EntityId);
    });
}

void CharacterWidget::OnEnable() {
    StatisticsSystem::Instance().ExpChanged.Add(*this, [this](int, int) { Refresh(); });
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, &CharacterWidget::Refresh);
    Refresh();
}

void CharacterWidget::OnDisable() {
    StatisticsSystem::Instance().ExpChanged.Remove(*this);
    ClanSystem::Instance().ClanInfoUpdated.Remove(*this);
}

// Without a local player the card stays as it was. A later event or the next OnEnable fills it.
void CharacterWidget::Refresh() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return;
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(player->Display, player->IsMale), *_portrait);
    _nameLabel->SetText(player->PlayerName);
    _radioLabel->SetText(T::Format("#{0:0000} [size=16]kHz[/size]", player->Freq));
    const auto& clan = ClanSystem::Instance().PlayerClan();
    _clanWidget->SetActive(MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Clan));
    _clanLabel->SetText(clan ? T::_("{0} 부족", clan->Name) : std::string(T::_("부족이 없습니다")));
    int level, current, currentMax;
    StatisticsSystem::Instance().GetLevel(level, current, currentMax);
    SetExp(level, current, currentMax);
}

void CharacterWidget::SetExp(int level, int current, int currentMax) {
    // The casts keep the fraction: 30 of 120 gives 0.25, where whole numbers would give 0. A
    // currentMax of 0 gives an empty gauge instead of a division by zero.
    const float ratio = currentMax > 0 ? static_cast<float>(current) / static_cast<float>(currentMax) : 0;
    _expGauge->SetFillAmount(ratio);
    _expGauge->Object().SetActive(ratio > 0);
    _expLabel->SetText(
        T::_("[ffffff]{0:lv:}[-]  ([ffd85b]{1}[-] [909090]/[-] [ffffff]{2})[-]", level, current, currentMax));
}

// --- The abilities

void AbilityWidget::OnCreate() {
    _abilityLabels.SetBase(_abilityLabel);
    _abilityLabels.SetUseBase(true);
    _abilityLabels.Init();
    _abilityLabels.BeginLoad();
    // The labels are made in the order of Abilities, and Refresh finds each value's label by the
    // same index. Names are set here once, and only the values change later.
    for (const Basic ability : Abilities)
        _abilityLabels.GetNext()->SetKey(T::GetName(ability));
    _abilityLabels.EndLoad();
    for (std::size_t i = 0; i < CombatValues.size(); ++i)
        _combatNames[i]->SetText(
            engine::Concat("[icon=", CombatValues[i].Icon, "] ", T::GetName(CombatValues[i].Ability)));
}

void AbilityWidget::OnEnable() {
    StatisticsSystem::Instance().AbilitiesUpdated.Add(*this, &AbilityWidget::Refresh);
    Refresh();
}

void AbilityWidget::OnDisable() {
    StatisticsSystem::Instance().AbilitiesUpdated.Remove(*this);
}

void AbilityWidget::Refresh() {
    const auto& statistics = StatisticsSystem::Instance();
    for (std::size_t i = 0; i < Abilities.size(); ++i)
        _abilityLabels[static_cast<int>(i)]->SetValue(engine::Concat(statistics.GetBasicAbility(Abilities[i], 0)));
    for (std::size_t i = 0; i < CombatValues.size(); ++i)
        _combatValues[i]->SetText(engine::Concat(statistics.GetDerivedAbility(CombatValues[i].Ability, 0)));
    UpdateLayout();
}

// Two beside each other.
void AbilityWidget::UpdateLayout() {
    // Eight abilities in two columns make four rows. In an area 300 wide and 200 high a cell is
    // 150 by 50, and label 5 has column 5 % 2 = 1 and row 5 / 2 = 2, so it stands 150 right of the
    // left edge and 100 below the top.
    const engine::Rect area = _abilityWidget->LocalRect();
    const int width = _abilityWidget->Width() / 2;
    const float height = area.Height / static_cast<float>(Abilities.size() / 2);
    for (int i = 0; i < _abilityLabels.Count(); ++i) {
        _abilityLabels[i]->UpdateLayout(width);
        UIUtility::SetPosition(
            *_abilityLabels[i]->Widget(),
            {area.X + static_cast<float>(i % 2 * width), area.Top() - static_cast<float>(i / 2) * height, 0}, {0, 1});
    }
}
