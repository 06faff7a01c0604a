/*
 * Finds the object on the screen at which a guide should point for a given kind of task.
 * Factory::Create looks the kind up in Kinds, builds its locator and gives it the parameters. A
 * locator then works in two halves: SelectPhase names the step that the state of the interface
 * calls for, and UpdateTargetTransform points at the object for CurrentPhase. Most kinds wrap a
 * window, and while it is closed they leave both halves to a base locator that leads to it.
 */
#include "guide/pointing/ClickTargetFactory.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "estates/EstateGroup.h"
#include "events/EventGroup.h"
#include "factions/DeliveryGroup.h"
#include "factions/FactionGroup.h"
#include "factions/MissionGroup.h"
#include "gamedata/Constants.h"
#include "guide/pointing/LocatorCraft.h"
#include "guide/pointing/LocatorInteraction.h"
#include "guide/pointing/LocatorMenu.h"
#include "interaction/ContextActionGroup.h"
#include "items/EquipSystem.h"
#include "items/InventoryGroup.h"
#include "items/InventorySystem.h"
#include "items/ItemEvaluator.h"
#include "items/ItemUtil.h"
#include "items/character/CharacterInfoGroup.h"
#include "items/character/EquipWidget.h"
#include "items/icons/ItemIcon.h"
#include "map/MinimapGroup.h"
#include "map/WorldMapGroup.h"
#include "map/routes/ExploreGroup.h"
#include "map/routes/RouteInfoTooltip.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/quests/QuestGroup.h"
#include "progression/skills/SkillGroup.h"
#include "social/hud/BottomLeftMenuGroup.h"
#include "social/hud/CommunicationButton.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using engine::SceneObject;
using Utils::Extensions::ToEnum;
using Utils::Extensions::ToInt;

namespace Logic::PlayGuide::ClickTarget {
namespace {
using MenuType = MenuSystem::MenuType;

// A task in a window, and the way there: by default the main menu opens it.
template <class Window, class Way = LocatorMenu>
class LocatorWindow : public Way {
public:
    using Way::Way;

protected:
    // Looks the window up anew at each selection and keeps it for UpdateTargetTransform. Before
    // the first selection _window is null, which counts as closed.
    std::string_view SelectPhase() override {
        _window = UIManager::FindScript<Window>();
        return IsOpen() ? SelectPhaseIn(*_window) : Way::SelectPhase();
    }
    void UpdateTargetTransform() override {
        // Tested again and not concluded from the phase, because the window may have closed or
        // vanished since the phase was chosen.
        if (IsOpen())
            UpdateTargetIn(*_window);
        else
            Way::UpdateTargetTransform();
    }
    // Both are called with an open window only, so overrides need no test of their own. The name
    // returned here is what UpdateTargetIn finds in CurrentPhase.
    virtual std::string_view SelectPhaseIn(Window& window) = 0;
    virtual void UpdateTargetIn(Window& window) = 0;

private:
    bool IsOpen() const { return _window && _window->IsOpened(); }

    engine::Ref<Window> _window;
};

class LocatorInventory : public LocatorWindow<InventoryGroup> {
public:
    // The menu type passes through LocatorWindow to the inherited constructor of LocatorMenu,
    // which leads the way while the window is closed.
    LocatorInventory() : LocatorWindow(MenuType::Inventory) {}

protected:
    // The id of item_select is a tag and not one item, so whatever carries the tag will do.
    void OnInitialized() override {
        if (const Parameter* item = ParameterOf("item_select"))
            _tag = item->id;
    }
    std::string_view SelectPhaseIn(InventoryGroup& window) override {
        const ItemIcon* icon = FindIcon(window);
        // With no icon for the tag the phase stays at item_select, and UpdateTargetIn clears the
        // target.
        return icon && icon->Selected() ? "use_button" : "item_select";
    }
    void UpdateTargetIn(InventoryGroup& window) override {
        if (CurrentPhase() == "use_button")
            return PointAt(window.GetUseButtonTransform());
        const ItemIcon* icon = FindIcon(window);
        SetTargetTransform(icon ? &icon->Object() : nullptr);
    }

private:
    // Gives the icon of the first tagged item, in default order, that the window has an icon for.
    // If the first of three has none, the second is taken. Both halves of the locator search this
    // way, so they agree on the item as long as the inventory stays the same.
    ItemIcon* FindIcon(const InventoryGroup& window) const {
        auto items = InventorySystem::Instance().FilteringByTag(_tag);
        Item::Util::SortItems(items, Item::Util::SortOption::Default, false);
        for (const auto& item : items)
            if (ItemIcon* icon = window.FindItem(item->Id))
                return icon;
        return nullptr;
    }
    std::string _tag;
};

class LocatorEstate : public LocatorWindow<EstateGroup> {
public:
    LocatorEstate() : LocatorWindow(MenuType::Estate) {}

protected:
    // With the window open a single step is left, so the phase is fixed and UpdateTargetIn need
    // not look at it.
    std::string_view SelectPhaseIn(EstateGroup&) override { return "declare_estate"; }
    void UpdateTargetIn(EstateGroup& window) override { SetTargetTransform(window.DelcarePrivateEstateButton()); }
};

class LocatorLearningGuide : public LocatorWindow<UI::Skill::SkillGroup> {
public:
    LocatorLearningGuide() : LocatorWindow(MenuType::Skill) {}

protected:
    std::string_view SelectPhaseIn(UI::Skill::SkillGroup&) override { return "learning_guide"; }
    void UpdateTargetIn(UI::Skill::SkillGroup& window) override { SetTargetTransform(window.LearningGuideButton()); }
};

// To a skill that can be learned, or without one to the skills of a category.
class LocatorSkill : public LocatorWindow<UI::Skill::SkillGroup> {
public:
    LocatorSkill() : LocatorWindow(MenuType::Skill) {}

protected:
    using Category = Shared::Skill::Category;

    void OnInitialized() override {
        const auto& skills = SkillSystem::Instance();
        // An id of two parts, say cook:soup, looks for soup under cook, while cook alone uses the
        // base key. When no skill is found, _skill stays null and the locator leads to a category.
        if (const Parameter* skill = ParameterOf("select_skill")) {
            const auto parts = Utils::Extensions::SplitAndTrim(skill->id, ':');
            if (!parts.empty())
                _skill = skills.FindSkill(parts[0], parts.size() > 1 ? parts[1] : Skill::Bundle::BaseKey);
        }
        // The category of the skill comes first, or the one with the highest level if there is no
        // skill. A select_category parameter overrides both, and an id that names no category
        // keeps what was chosen here.
        _category = _skill ? _skill->Category() : skills.GetMaxLevelCategory();
        if (const Parameter* category = ParameterOf("select_category"))
            _category = ToEnum(category->id, _category);
    }
    // Tests from the last step back to the first, so a player who is already further on is not
    // sent back.
    std::string_view SelectPhaseIn(UI::Skill::SkillGroup& window) override {
        const Skill::Node* node = window.SelectedSkillNode;
        // The node has to be the next level of this very skill: at level 2 only the node for level
        // 3 leads to the learn button.
        if (_skill && node && &node->Parent == _skill && node->Level == _skill->Level + 1)
            return "learn_button";
        // Another open group sends the player to the right one first. With no group open, the
        // steps for the category below apply, even if there is a skill.
        if (_skill && window.SelectedSkillGroup)
            return window.SelectedSkillGroup->Contains(_skill->Id()) ? "select_skill" : "select_skill_group";
        return window.SelectedCategory() == _category ? "category_button" : "select_category";
    }
    void UpdateTargetIn(UI::Skill::SkillGroup& window) override {
        const std::string& phase = CurrentPhase();
        // True in the first update of a phase only. The phase is recorded in all branches, so
        // coming back to select_skill scrolls again.
        const bool isNew = std::exchange(_shownPhase, phase) != phase;
        if (phase == "learn_button") {
            PointAt(window.GetLearnButtonTransform());
        } else if (phase == "select_skill") {
            // Scrolling at each update would pull the list back whenever the player moves it.
            if (isNew)
                window.ScrollToSkill(_skill->Id(), _skill->SubId, _skill->Level + 1);
            PointAt(window.GetSkillNodeTransform(_skill->Id(), _skill->SubId, _skill->Level + 1));
        } else if (phase == "select_skill_group") {
            SetTargetTransform(window.GetSkillListNodeTransform(_skill->Id()));
        } else if (phase == "category_button") {
            PointAt(window.GetCategoryInfoButtonTransform());
        } else {
            SetTargetTransform(window.GetCategoryTransform(_category));
        }
    }

private:
    const Skill::Skill* _skill = nullptr;
    Category _category{};
    std::string _shownPhase;
};

class LocatorFactionSupportRequest : public LocatorWindow<UI::Faction::FactionGroup> {
public:
    LocatorFactionSupportRequest() : LocatorWindow(MenuType::Faction) {}

protected:
    // The page shown by the window decides: the request button can be pointed at on the
    // SupportRequest page, and elsewhere the button that leads there comes first.
    std::string_view SelectPhaseIn(UI::Faction::FactionGroup& window) override {
        const bool isAsking = window.CurrentMode() == UI::Faction::FactionGroup::Mode::SupportRequest;
        return isAsking ? "request_button" : "support_page";
    }
    void UpdateTargetIn(UI::Faction::FactionGroup& window) override {
        SetTargetTransform(CurrentPhase() == "request_button" ? window.GetRequestAvailableButton()
                                                              : window.GetSupportAvailableButton());
    }
};

// To a place on the body, then to something that fits there.
class LocatorEquip : public LocatorWindow<CharacterInfoGroup> {
public:
    LocatorEquip() : LocatorWindow(MenuType::Character) {}

protected:
    // The slot is read from the id, but the item's tag from param. An unknown slot falls back to
    // Precious, and without a tag whatever fits the slot is accepted.
    void OnInitialized() override {
        if (const Parameter* slot = ParameterOf("select_slot"))
            _slot = ToEnum(slot->id, EquipPlace::Precious);
        if (const Parameter* item = ParameterOf("select_item"); item && !item->param.empty())
            _tag = std::make_unique<Item::TagEvaluator>(item->param);
    }
    std::string_view SelectPhaseIn(CharacterInfoGroup& window) override {
        const EquipWidget& equip = window.Equip();
        const auto& item = equip.LastSelected;
        if (equip.SelectedSlot() != _slot)
            return "select_slot";
        // An item that is worn already does not count, or the guide would point at the equip
        // button with nothing left to put on.
        return item && (!_tag || _tag->Evaluate(item.get())) && !EquipSystem::Instance().IsEquippedItem(*item)
                   ? "equip_button"
                   : "select_item";
    }
    void UpdateTargetIn(CharacterInfoGroup& window) override {
        const EquipWidget& equip = window.Equip();
        if (CurrentPhase() == "equip_button")
            PointAt(equip.GetEquipButtonTransform());
        else
            SetTargetTransform(CurrentPhase() == "select_slot" ? equip.GetSlotTransform(_slot)
                                                               : equip.GetItemTransform(_tag.get()));
    }

private:
    EquipPlace _slot = EquipPlace::Precious;
    std::unique_ptr<Item::TagEvaluator> _tag;  // null for anything
};

// To an island that is good to settle on.
class LocatorRecommendedRegion : public LocatorWindow<EstateGroup> {
public:
    LocatorRecommendedRegion() : LocatorWindow(MenuType::Estate) {}

protected:
    using Role = Shared::Region::Role;

    // Rural below the level at which Urban opens, Urban from that level on: if it opens at 20,
    // level 19 gives Rural and 20 gives Urban.
    static Role RecommendedRole() {
        const int level = Yaml::Constants::Instance()->Sailing.RoleOpeningLevels.Get(static_cast<int>(Role::Urban));
        return StatisticsSystem::Instance().Level() < level ? Role::Rural : Role::Urban;
    }
    static SceneObject* SailButton() {
        PopupGroup* popups = UIManager::Popup();
        const auto* tooltip = popups ? popups->Object().GetInChildren<RouteInfoTooltip>(true) : nullptr;
        // The tooltip lives among the popups and not in the estate window, so it may be hidden or
        // belong to another island. Only a visible one for the recommended role counts.
        const bool isIt = tooltip && tooltip->IsVisible() && tooltip->GetRouteRole() == RecommendedRole();
        return isIt ? tooltip->ButtonTransform() : nullptr;
    }
    std::string_view SelectPhaseIn(EstateGroup& window) override {
        if (window.SelectedMenu() != EstateGroup::Menu::RecommendedRegion)
            return "open_recommended_region";
        // UpdateTargetIn looks for the button again. If the tooltip closes in between, the target
        // is null until the next phase is chosen.
        return SailButton() ? "touch_sail_button" : "select_region";
    }
    void UpdateTargetIn(EstateGroup& window) override {
        if (CurrentPhase() == "open_recommended_region")
            PointAt(window.GetTabWidgetTransform(EstateGroup::Menu::RecommendedRegion));
        else
            SetTargetTransform(CurrentPhase() == "touch_sail_button"
                                   ? SailButton()
                                   : window.GetRecommendedRegionNodeTransform(RecommendedRole()));
    }
};

// To an emoticon.
class LocatorEmoticon : public Locator {
protected:
    // Null while the group is missing, so both halves below test it. The menu is no window to be
    // opened, hence the plain Locator as base.
    static const BottomMenuWidget* Menu() {
        const auto* group = UIManager::FindScript<BottomLeftMenuGroup>();
        return group ? group->BottomMenuWidget() : nullptr;
    }
    std::string_view SelectPhase() override {
        return Menu() && Menu()->IsEmotionSelectorVisible() ? "click_emoticon" : "open_selector";
    }
    void UpdateTargetTransform() override {
        const BottomMenuWidget* menu = Menu();
        if (!menu)
            return SetTargetTransform(nullptr);
        // The selector has to be open before an emoticon can be pointed at; until then the target
        // is the button that opens it.
        SetTargetTransform(CurrentPhase() == "click_emoticon" ? menu->FindEmoticonWidget(CurrentParameter.id)
                                                              : &menu->CommunicationButton()->Object());
    }
};

// To the reward of a quest.
class LocatorQuest : public LocatorWindow<QuestGroup> {
public:
    LocatorQuest() : LocatorWindow(MenuType::Quest) {}

protected:
    // One parameter serves both steps: its id names the tab to select, its param the quest whose
    // reward is taken there.
    void OnInitialized() override {
        if (const Parameter* reward = ParameterOf("get_reward")) {
            _category = reward->id;
            _todoId = reward->param;
        }
    }
    std::string_view SelectPhaseIn(QuestGroup& window) override {
        return window.SelectedCategory() == _category ? "touch_reward" : "select_category";
    }
    void UpdateTargetIn(QuestGroup& window) override {
        SetTargetTransform(CurrentPhase() == "touch_reward" ? window.GetQuestReceiveButtonTransform(_todoId)
                                                            : window.GetQuestMenuTabTransform(_category));
    }

private:
    std::string _category;
    std::string _todoId;
};

// To a day's gift of a calendar.
class LocatorEvent : public LocatorWindow<UI::EventGroup> {
public:
    LocatorEvent() : LocatorWindow(MenuType::Event) {}

protected:
    // The id names the calendar and param the index of the day's node. An id that names no
    // category leaves Invalid in place.
    void OnInitialized() override {
        if (const Parameter* reward = ParameterOf("get_reward")) {
            _targetCategory = ToEnum(reward->id, _targetCategory);
            _rewardIndex = ToInt(reward->param);
        }
    }
    std::string_view SelectPhaseIn(UI::EventGroup& window) override {
        return window.GetCurrenCategoryType() == _targetCategory ? "touch_reward" : "select_category";
    }
    void UpdateTargetIn(UI::EventGroup& window) override {
        SetTargetTransform(CurrentPhase() == "touch_reward" ? window.GetCategoryNodeWidget(_rewardIndex)
                                                            : window.GetCategoryTransform(_targetCategory));
    }

private:
    Shared::Attendance::CategoryType _targetCategory = Shared::Attendance::CategoryType::Invalid;
    int _rewardIndex = 0;
};

// To the radio of the factions, then to a mission.
class LocatorMissionStart : public LocatorWindow<UI::Faction::MissionGroup, LocatorInteraction> {
protected:
    std::string_view SelectPhaseIn(UI::Faction::MissionGroup& window) override {
        return window.InfoPopupVisible() ? "confirm_mission" : "start_mission";
    }
    void UpdateTargetIn(UI::Faction::MissionGroup& window) override {
        const auto* button = CurrentPhase() == "confirm_mission" ? window.ConfirmButton() : window.StartButton();
        // The window hands out a button, but the target is its scene object; a missing button
        // clears the target.
        SetTargetTransform(button ? &button->Object() : nullptr);
    }
};

// To the one who waits for the goods of a mission, then to the goods.
class LocatorMissionDelivery : public LocatorWindow<UI::Faction::DeliveryGroup, LocatorInteraction> {
protected:
    std::string_view SelectPhaseIn(UI::Faction::DeliveryGroup& window) override {
        // Goes by whether the delivery can be made and not by what was touched, so the guide
        // returns to the goods if that changes.
        return window.CanDeliver() ? "delivery_button" : "select_item";
    }
    void UpdateTargetIn(UI::Faction::DeliveryGroup& window) override {
        SetTargetTransform(CurrentPhase() == "delivery_button" ? window.GetConfirmButton()
                                                               : window.GetSelectableItem());
    }
};

// To the chart of a port, then to an island.
class LocatorSailing : public LocatorWindow<ExploreGroup, LocatorInteraction> {
protected:
    using Role = Shared::Region::Role;
    using Biome = Shared::Region::Biome;

    void OnInitialized() override {
        // The set-up of LocatorInteraction has to run too, since this override would otherwise
        // replace it and the way to the port would lack its parameters.
        LocatorWindow::OnInitialized();
        const Parameter* island = ParameterOf("select_island");
        // The id holds a role and, if wanted, a biome after a colon; param holds the level. An id
        // of Rural alone leaves the biome Invalid, and without the parameter the role and biome
        // stay Invalid and the level 0.
        const auto parts = island ? Utils::Extensions::SplitAndTrim(island->id, ':') : std::vector<std::string_view>();
        if (parts.empty())
            return;
        _role = ToEnum(parts[0], Role::Invalid);
        _biome = parts.size() > 1 ? ToEnum(parts[1], Biome::Invalid) : Biome::Invalid;
        _level = ToInt(island->param);
    }
    std::string_view SelectPhaseIn(ExploreGroup& chart) override {
        // The tooltip has to match role, biome and level, so one opened for another island leads
        // back to select_island.
        return chart.IsTargetToolTipVisible(_role, _biome, _level) ? "click_tooltip" : "select_island";
    }
    void UpdateTargetIn(ExploreGroup& chart) override {
        SetTargetTransform(CurrentPhase() == "click_tooltip" ? chart.GetTooltipButtonTransoform()
                                                             : chart.GetIslandTransoform(_role, _biome, _level));
    }

private:
    Role _role = Role::Invalid;
    Biome _biome = Biome::Invalid;
    int _level = 0;
};

// Has no key in Kinds: it serves as the way to the world map, which is opened by touching the
// minimap.
class LocatorMinimap : public Locator {
protected:
    std::string_view SelectPhase() override { return "minimap"; }
    void UpdateTargetTransform() override {
        const auto* minimap = UIManager::FindScript<MinimapGroup>();
        SetTargetTransform(minimap ? minimap->GetTouchTransform() : nullptr);
    }
};

// To a button of the world map.
class LocatorWorldMap : public LocatorWindow<WorldMapGroup, LocatorMinimap> {
protected:
    std::string_view SelectPhaseIn(WorldMapGroup&) override { return "select_button"; }
    void UpdateTargetIn(WorldMapGroup& map) override {
        // An id that names no button falls back to WarpBack.
        SetTargetTransform(map.GetButtonTransform(ToEnum(CurrentParameter.id, WorldMapGroup::ButtonType::WarpBack)));
    }
};

// To a button beside the player's hand. At some places the hand has to come from the other side.
class LocatorContextAction : public Locator {
protected:
    void UpdateTargetTransform() override {
        constexpr int FromAbove[] = {0, 1, 2, 8};
        const auto* group = UIManager::FindScript<ContextActionGroup>();
        const auto verb = ToEnum(CurrentParameter.id, InteractionData::Interaction::None);
        int index = 0;
        SetTargetTransform(group ? group->GetActionTransform(verb, index) : nullptr);
        // Written at each update, so no turn is left over from another button: index 8 gives 180
        // degrees, index 3 gives 0.
        CurrentParameter.rotate = std::ranges::count(FromAbove, index) > 0 ? 180.0f : 0.0f;
    }
};

// Holds a plain function pointer and no locator, so the table can be constexpr and a locator is
// built only when its kind is asked for.
struct Kind {
    std::string_view Key;
    std::unique_ptr<Locator> (*Make)();
};

// Gives all kinds the same signature, with the new object returned as its base type.
template <class T>
std::unique_ptr<Locator> Make() {
    return std::make_unique<T>();
}

// A new locator needs a row here to be reachable. Create takes the first row with an equal key, so
// keys have to be unique.
constexpr Kind Kinds[] = {
    {"menu", Make<LocatorMenu>},
    {"inventory", Make<LocatorInventory>},
    {"interaction", Make<LocatorInteraction>},
    {"estate", Make<LocatorEstate>},
    {"learning_guide", Make<LocatorLearningGuide>},
    {"skill", Make<LocatorSkill>},
    {"craft", Make<LocatorCraft>},
    {"interaction_and_craft", Make<LocatorInteractionAndCraft>},
    {"build", Make<LocatorBuild>},
    {"tutorial_boat", Make<LocatorTutorialBoat>},
    {"sailing", Make<LocatorSailing>},
    {"worldmap", Make<LocatorWorldMap>},
    {"context_action", Make<LocatorContextAction>},
    {"equip", Make<LocatorEquip>},
    {"emoticon", Make<LocatorEmoticon>},
    {"recommended_region", Make<LocatorRecommendedRegion>},
    {"mission_start", Make<LocatorMissionStart>},
    {"delivery", Make<LocatorMissionDelivery>},
    {"faction_support_request", Make<LocatorFactionSupportRequest>},
    {"event", Make<LocatorEvent>},
    {"quest", Make<LocatorQuest>},
};
}

// Never gives null: an unknown kind gets a plain Locator, which is initialized like the others.
// The caller owns the result.
std::unique_ptr<Locator> Factory::Create(std::string_view kind, const Parameters& parameters) {
    const auto* known = std::ranges::find(Kinds, kind, &Kind::Key);
    auto locator = known == std::end(Kinds) ? std::make_unique<Locator>() : known->Make();
    // Done on the finished object, because a constructor of the base could not reach the
    // OnInitialized overrides that read the parameters.
    locator->Initialize(parameters);
    return locator;
}
}
