#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "sound/SoundTypes.h"
#include "uikit/ListObjectPool.h"

namespace Messages {
struct QuestRewardResults;
struct RewardInfo;
}
namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;
class TweenerPlayer;

// One of the things that a finished chapter brought: an item, or money.
class FinishedRewardNode : public engine::Component {
public:
    ItemIconTex& ShowItem(std::string_view level);
    void ShowMoney(std::string_view icon, std::string_view amount);

    REFLECTED_COMPONENT(FinishedRewardNode)

private:
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<ItemIconTex> _itemIcon;
    engine::Ref<engine::ui::Label> _count;
    engine::Ref<engine::ui::Label> _level;
};

// Celebrates that the last quest of a chapter is done.
class QuestFinishedEffect : public engine::Component {
public:
    void Set(const Messages::QuestRewardResults& results);  // an unknown quest changes nothing
    void Show(std::function<void()> onFinished);
    void Stop();

    REFLECTED_COMPONENT(QuestFinishedEffect)

private:
    void SetRewards(const Messages::RewardInfo& reward);

    engine::Ref<TweenerPlayer> _tweeners;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _rewardTitleLabel;
    std::vector<engine::Ref<engine::ui::Sprite>> _iconSprites;
    engine::Ref<FinishedRewardNode> _rewardBase;
    AudioClipType _sound;
    ListObjectPool<FinishedRewardNode> _rewardList;
};
