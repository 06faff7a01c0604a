/*
 * Fills and plays the celebration for a finished quest: title, icons and a centred row of rewards.
 * Set loads the content and Show plays the tweens and the sound, so Set belongs before Show; Stop
 * ends the tweens and hides the object. The reward nodes come from a pool and can switch between
 * item and money from one use to the next.
 */
#include "progression/quests/QuestFinishedEffect.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Quests.h"
#include "items/Inventory.h"
#include "messages/progression/Quest.h"
#include "messages/progression/Season.h"
#include "progression/QuestCategory.h"
#include "progression/QuestSystem.h"
#include "progression/SeasonSystem.h"
#include "sound/SoundManager.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "uikit/ItemIconTex.h"
#include "uikit/TweenerPlayer.h"

using engine::Concat;
using L10N::T;

REFLECT_COMPONENT(FinishedRewardNode, engine::Component, FIELDS(_icon, _itemIcon, _count, _level), CALLS())
REFLECT_COMPONENT(QuestFinishedEffect, engine::Component,
                  FIELDS(_tweeners, _titleLabel, _rewardTitleLabel, _iconSprites, _rewardBase, _sound), CALLS())

ItemIconTex& FinishedRewardNode::ShowItem(std::string_view level) {
    // The node may have shown money before, so each of the two Show methods hides what the other
    // one displays.
    _icon->Object().SetActive(false);
    _itemIcon->Object().SetActive(true);
    _count->SetText("x1");
    _level->SetText(level);
    // Handed back so that the caller can set the picture from the item itself; this method knows
    // only the level.
    return *_itemIcon;
}

void FinishedRewardNode::ShowMoney(std::string_view icon, std::string_view amount) {
    _itemIcon->Object().SetActive(false);
    _icon->Object().SetActive(true);
    _icon->SetSpriteName(icon);
    _count->SetText(amount);
    // Clears the level that an item may have left in this node.
    _level->SetText("");
}

void QuestFinishedEffect::Set(const Messages::QuestRewardResults& results) {
    const auto quest = Yaml::QuestsYml::Get(results.QuestId);
    if (!quest)
        return;
    const auto* category = Logic::QuestSystem::Instance().GetCategory(quest->Category);
    const auto* season = Logic::SeasonSystem::Instance().GetSeason(category ? category->Season : std::string());
    // The season's name comes first; without a season the quest's own subject serves as the title.
    _titleLabel->SetText(season ? std::string_view(season->Name) : std::string_view(quest->Subject));
    _rewardTitleLabel->SetText(T::_("아래의 보상을 획득하였습니다."));
    for (const auto& sprite : _iconSprites)
        sprite->SetSpriteName(quest->Icon);
    // Missing rewards are passed on as an empty set rather than skipped, so that the list is
    // loaded afresh and doesn't keep the previous rewards.
    SetRewards(results.Reward.value_or(Messages::RewardInfo()));
}

void QuestFinishedEffect::SetRewards(const Messages::RewardInfo& reward) {
    // The base is given to the pool once, on first use, because there is no OnCreate here to do
    // it.
    if (!_rewardList.BaseObject())
        _rewardList.SetBase(_rewardBase);
    _rewardList.BeginLoad();
    // Currency and items are both optional. Money is loaded first and so stands ahead of the
    // items.
    if (reward.Currency)
        for (const auto& [currency, amount] : *reward.Currency)
            _rewardList.GetNext()->ShowMoney(Logic::Item::Inventory::GetIcon(currency), Concat('x', amount));
    if (reward.Items)
        for (const Messages::RewardItem& item : *reward.Items)
            _rewardList.GetNext()->ShowItem(LocalizeUtil::FormatLevel(item.Level)).SetIcon(item);
    _rewardList.EndLoad();
    constexpr int Margin = 12;
    const auto width = static_cast<float>(_rewardBase->Object().Get<engine::ui::Widget>()->Width());
    const float length = _rewardList.Reposition({1, 0, 0}, Margin);
    const engine::Vec3 place = _rewardList.Parent()->Place().LocalPosition();
    // Centres the row by moving its parent, from the width of one node and the length of the row.
    // With nodes 100 wide and a length of 324 the shift is -112; a single node of length 100 stays
    // at 0.
    _rewardList.Parent()->Place().SetLocalPosition({(width - length) / 2, place.y, place.z});
}

void QuestFinishedEffect::Show(std::function<void()> onFinished) {
    // Activated before the tweens start, so that they play on an active object.
    Object().SetActive(true);
    SoundManager::PlayEvent(_sound);
    _tweeners->Play(std::move(onFinished));
}

void QuestFinishedEffect::Stop() {
    _tweeners->Stop();
    Object().SetActive(false);
}
