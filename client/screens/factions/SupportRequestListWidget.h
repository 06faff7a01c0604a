#pragma once

#include <vector>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "items/ItemData.h"
#include "messages/progression/SupportRequest.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Logic::Faction {
class Faction;
}
class ItemIconTex;
class SelectableButton;

namespace UI::Faction {

// One thing or sum of money that a request brings.
class SupportRequestRewardWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    void Set(const Messages::Item& item, int count);  // 0 for any number
    void Set(const Money& money);

    void OnClick() override;  // tells what it is

    REFLECTED_COMPONENT(SupportRequestRewardWidget)

private:
    void SetCount(int count);

    engine::Ref<ItemIconTex> _itemIcon;
    engine::Ref<engine::ui::Sprite> _iconSprite;  // of a currency
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _countLabel;
    Logic::Item::ItemPtr _item;  // null for money
    std::string _name;           // of the sum
};

// A row of rewards with a title.
class SupportRequestRewardListWidget : public engine::ui::Widget {
public:
    void Set(std::string_view title, const Messages::SupportRewards& rewards);
    void UpdateLayout();

    REFLECTED_COMPONENT(SupportRequestRewardListWidget)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<SupportRequestRewardWidget> _rewardBase;
    ListObjectPool<SupportRequestRewardWidget> _rewardList;
};

// One request: what it brings, how long it takes, and the button that sends it, cancels it or fetches the rewards.
class SupportRequestWidget : public engine::ui::Widget {
public:
    void Set(const Messages::SupportRequest& request, bool requestable);
    void SetEmpty();
    void UpdateLayout(int width, int height);
    engine::SceneObject* GetButtonIfRequestAvailable() const;

    REFLECTED_COMPONENT(SupportRequestWidget)

private:
    void OnRequestClicked();
    void ConfirmCancel() const;

    engine::Ref<engine::SceneObject> _infoContainer;
    engine::Ref<engine::SceneObject> _emptyContainer;
    engine::Ref<engine::ui::Widget> _rewardArea;
    engine::Ref<engine::ui::Widget> _actionArea;  // below the rewards, or beside them where the slot lies
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<SupportRequestRewardListWidget> _rewardsWidget;
    engine::Ref<SupportRequestRewardListWidget> _randomRewardsWidget;
    engine::Ref<SelectableButton> _requestButton;
    Messages::SupportRequest _supportRequest;
};

// What the player could ask for if they liked him better.
class SupportRequestLockWidget : public engine::ui::Widget {
public:
    void Set(const Logic::Faction::Faction& faction, int level, const std::vector<Messages::SupportRequest>& requests);

    REFLECTED_COMPONENT(SupportRequestLockWidget)

private:
    void PlaceRewards(int width);

    engine::Ref<engine::ui::Label> _mainLabel;
    engine::Ref<engine::ui::Label> _subLabel;
    engine::Ref<SupportRequestRewardWidget> _rewardBase;
    engine::Ref<engine::ui::Widget> _rewardsContainer;
    ListObjectPool<SupportRequestRewardWidget> _rewardList;
};

// The page of one level of amity: three requests, or why there are none yet.
class SupportRequestListWidget : public engine::ui::Widget {
public:
    void Set(const Logic::Faction::Faction& faction, int level, const std::vector<Messages::SupportRequest>& requests,
             bool requestable);
    engine::SceneObject* GetRequestAvailableButton() const;

    REFLECTED_COMPONENT(SupportRequestListWidget)

private:
    void UpdateLayout();

    engine::Ref<SupportRequestWidget> _nodeBase;
    engine::Ref<SupportRequestLockWidget> _lockedRequestWidget;
    ListObjectPool<SupportRequestWidget> _nodes;
};
}
