/*
 * Fills the page about the level of the player's own tribe: name, emblem, experience gauge and a
 * row for each level that has a described reward. Each time the page is enabled it reads the tribe
 * again, but the reward rows are built from the game data once and then only dimmed or lit. The
 * level list and the scroll rows share one index, so both must be filled in the same order.
 */
#include "clans/ClanLevelPage.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Clans.h"
#include "text/T.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;

REFLECT_COMPONENT(ClanLevelInfoNode, SelectableWidget, FIELDS(_levelLabel, _commentLabel), CALLS())
REFLECT_COMPONENT(ClanLevelPage, ClanMenuPage,
                  FIELDS(_emblemTexure, _noEmblem, _nameLabel, _levelLabel, _expGaugeUpper, _expGaugeLabel,
                         _levelRewards),
                  CALLS())

void ClanLevelInfoNode::Set(int level, std::string_view description) {
    _levelLabel->SetText(T::Format("{0:lv:}", level));
    _commentLabel->SetText(description);
}

void ClanLevelPage::OnEnable() {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    if (!clan)
        return;
    InitLevelRewards();
    _nameLabel->SetText(clan->Name);
    _levelLabel->SetText(T::Format("[icon=icon_align_lv:1.2] {0}", clan->Level));
    EmblemTexture::Set(_emblemTexure, EmblemAtlas::NoEmblem, _noEmblem);
    // The answer may come after the page is gone, hence the checked reference. Until then the sign
    // for no emblem is shown.
    ClanSystem::GetEmblem(clan->Id, [self = engine::Ref(this)](const Point2& cell) {
        if (self)
            EmblemTexture::Set(self->_emblemTexure, cell, self->_noEmblem);
    });
    // Row i belongs to _levels[i]. With rows for levels 2, 5 and 8 and a tribe of level 5, only
    // the last is suppressed.
    for (std::size_t i = 0; i < _levels.size(); ++i)
        _levelRewards->Nodes()[static_cast<int>(i)]->Get<ClanLevelInfoNode>()->SetSuppressed(_levels[i] > clan->Level);
    SetExp(*clan);
}

void ClanLevelPage::InitLevelRewards() {
    const auto& document = Yaml::ClanYaml::Instance();
    // A filled list means that the rows exist. Without the document the list stays empty, so the
    // next enabling tries again.
    if (!_levels.empty() || !document)
        return;
    std::vector<std::pair<int, std::string_view>> rewards;
    for (const auto& [level, reward] : document->LevelRewards)
        if (!reward.Description.empty())
            rewards.emplace_back(level, reward.Description);
    // Pairs sort by level first, which puts the rows in rising order.
    std::ranges::sort(rewards);
    auto& nodes = _levelRewards->Nodes();
    nodes.BeginLoad();
    for (const auto& [level, description] : rewards) {
        nodes.GetNext()->Get<ClanLevelInfoNode>()->Set(level, description);
        _levels.push_back(level);
    }
    nodes.EndLoad();
    _levelRewards->ResetPosition();
}

void ClanLevelPage::SetExp(const Logic::Clan::Clan& clan) {
    std::int64_t min = 0;
    std::int64_t max = 0;
    ClanSystem::GetExpRange(clan.Level, min, max);
    if (max <= min) {  // there is no higher level
        _expGaugeUpper->SetFillAmount(1);
        return _expGaugeLabel->SetText(T::Format("{0:lv:}", clan.Level));
    }
    // With a range of 100 to 300 and 150 points, the gauge stands at 0.25 and the label reads 50
    // of 200. The check above keeps the divisor positive.
    const auto progress = static_cast<float>(clan.Exp - min) / static_cast<float>(max - min);
    _expGaugeUpper->SetFillAmount(std::clamp(progress, 0.f, 1.f));
    _expGaugeLabel->SetText(
        T::Format("{0:lv:} ( <em>{1:N0}</em> [FFFFFF7F]/[-] {2:N0} )", clan.Level, clan.Exp - min, max - min));
}
