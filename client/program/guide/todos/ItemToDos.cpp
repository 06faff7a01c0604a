#include "guide/todos/ItemToDos.h"

#include <algorithm>
#include <set>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildSystem.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "crafting/CraftSlotContainer.h"
#include "crafting/CraftSystem.h"
#include "crafting/browser/RecipeSelectorGroup.h"
#include "estates/EstateInfo.h"
#include "guide/actors/ClientProps.h"
#include "guide/departure/TutorialIslandSystem.h"
#include "guide/todos/ToDoFactory.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionSystem.h"
#include "items/EquipSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemEvaluator.h"
#include "items/TagData.h"
#include "market/MarketSystem.h"
#include "messages/items/Craft.h"
#include "messages/items/Item.h"
#include "text/T.h"

using L10N::T;
using Logic::Item::ItemPtr;
using Logic::Item::SingularTagFilter;
using Logic::Item::TagData;
using Logic::Item::TagEvaluator;

// A tag takes precedence: with one, Count ignores the filters; with an empty one, _tag stays null
// and the filters decide.
GetItemToDo::GetItemToDo(const std::string& tag, std::vector<SingularTagFilter> requiredTags, int count)
    : _tag(tag.empty() ? nullptr : std::make_unique<TagEvaluator>(tag)), RequiredTags(std::move(requiredTags)) {
    TargetProgress = count;
}

// Defined here because the header merely declares TagEvaluator, and unique_ptr needs the complete
// type to delete it.
GetItemToDo::~GetItemToDo() = default;

void GetItemToDo::OnAddItem() {
    Events.Hear(InventorySystem::Instance().PlayerInventoryUpdated, [this] { Count(); });
    // Counts at once, since the items may be in the bag already: with 3 of 5 there, the task
    // starts at 3 without waiting for an update.
    Count();
}

// Reports the total in the bag, not an increase, so the number can also fall when items leave it.
void GetItemToDo::Count() {
    const InventorySystem& inventory = InventorySystem::Instance();
    CallProgressChange(_tag ? inventory.GetTaggedItemCount(_tag.get(), false)
                            : inventory.GetFilteredItemCount(RequiredTags, false));
}

GetSlotItemToDo::GetSlotItemToDo(Logic::Item::OrTagFilter requiredTags, Logic::Item::OrTagFilter requiredMaterials,
                                 std::string_view slotName)
    : RequiredTags(std::move(requiredTags)), RequiredMaterials(std::move(requiredMaterials)) {
    // The slot's name serves the text alone; what counts is decided by the two filters.
    LocalText = T::_("<em>{0}</em> 구하기", slotName);
}

void GetSlotItemToDo::OnAddItem() {
    Events.Hear(InventorySystem::Instance().PlayerInventoryUpdated, [this] { Count(); });
    // What the bag holds already counts from the start.
    Count();
}

void GetSlotItemToDo::Count() {
    // Tags and materials go into one query, which gives a total as in GetItemToDo.
    CallProgressChange(InventorySystem::Instance().GetTaggedItemCount(RequiredTags, RequiredMaterials, false));
}

namespace {
// Counts gathering signals, not the contents of the bag: a signal adds one whatever item it
// carries, and items gathered before the task was added don't count.
class GatherItemToDo : public ListeningToDo {
public:
    // A record with a count of 0 still asks for one item.
    explicit GatherItemToDo(int count) { TargetProgress = std::max(count, 1); }
    void OnAddItem() override {
        Events.Hear(GatheringSystem::Instance().ItemCollected,
                    [this](const Messages::Item&) { CallProgressChange(++_gatherCount); });
    }

private:
    int _gatherCount = 0;
};

class UseItemToDo : public ListeningToDo {
public:
    explicit UseItemToDo(const std::string& tag) : _tag(tag) { LocalText = TagData::GetTagName(tag); }
    void OnAddItem() override {
        Events.Hear(InventorySystem::Instance().UseItemSucceed, [this](const ItemPtr& item) {
            // Uses of other items pass without effect; a matching one adds one.
            if (_tag.Evaluate(item.get()))
                CallProgressChange(++_useCount);
        });
    }

private:
    TagEvaluator _tag;
    int _useCount = 0;
};

class EquipToDo : public ListeningToDo {
public:
    EquipToDo(std::string slots, const std::string& tag)
        : _slots(std::move(slots)), _tag(tag.empty() ? nullptr : std::make_unique<TagEvaluator>(tag)) {}
    void OnAddItem() override {
        Events.Hear(EquipSystem::Instance().EquipmentsUpdated, [this] { Check(); });
        // The right thing may be worn already, in which case no update would come to tell.
        Check();
    }

private:
    void Check() {
        const EquipSystem& equipment = EquipSystem::Instance();
        // The first slot that holds something decides. For "main|sub", a wrong item in main ends
        // the search even if sub holds the right one; sub is looked at when main is empty. Slots
        // are looked up in the current preset.
        for (const std::string_view slot : Utils::Extensions::SplitAndTrim(_slots, '|'))
            if (const ItemPtr item = equipment.FindEquippedItem(equipment.CurrentEquipPreset, {slot})) {
                // Without a tag, whatever is worn there will do.
                if (!_tag || _tag->Evaluate(item.get()))
                    CallComplete();
                return;
            }
    }
    std::string _slots;  // "main|sub": only what the first one holds counts
    std::unique_ptr<TagEvaluator> _tag;
};

class CraftToDo : public ListeningToDo {
public:
    CraftToDo(const std::string& tag, std::string id) : _tag(tag), _id(std::move(id)) {
        LocalText = T::_("<link>{0}</link> 제작", TagData::GetTagName(tag));
    }
    void OnAddItem() override {
        Events.Hear(CraftSystem::Instance().CraftSucceed, [this](const Messages::Crafted& crafted) {
            // The recipe is read from the crafting slots, not from the message. When an id is
            // asked for, having no recipe there counts as a mismatch.
            const auto& recipe = CraftSystem::Instance().SlotContainer().Recipe;
            if (!_id.empty() && (!recipe || recipe->Id != _id))
                return;
            // One fitting item among those crafted is enough. The evaluator works on item data, so
            // the message's items are converted first.
            if (std::ranges::any_of(crafted.Items, [this](const Messages::Item& item) {
                    return _tag.Evaluate(InventorySystem::GetOrMakeItemData(item).get());
                }))
                CallComplete();
        });
    }
    bool OnClicked() override {
        // Passes _id even when it is empty, which is the case for tasks that accept any recipe.
        RecipeSelectorGroup::OpenRecipeSelectorOrSkillUI(RecipeSystem::RecipeType::Crafting, _id);
        return true;
    }

private:
    TagEvaluator _tag;
    std::string _id;  // empty for any recipe
};

// "campfire", or "campfire:mine" for one on the player's own estate.
template <engine::Signal<Artifact&> BuildSystem::*Event>
class BuildingToDo : public ListeningToDo {
public:
    // "campfire" gives one part, so the place doesn't matter; "campfire:mine" gives two, so the
    // estate is checked. The second part's text isn't compared: its presence alone makes the
    // difference.
    explicit BuildingToDo(std::string_view id) {
        const auto parts = Utils::Extensions::SplitAndTrim(id, ':');
        _id = parts.empty() ? std::string() : std::string(parts[0]);
        _skipEstate = parts.size() < 2;
    }
    void OnAddItem() override {
        // The template argument is a pointer to a member of BuildSystem, so the derived classes
        // share this code and differ in the signal they hear.
        Events.Hear(BuildSystem::Instance().*Event, [this](Artifact& artifact) {
            if (CanComplete(artifact))
                CallComplete();
        });
    }

protected:
    // Used by the derived constructors, which works because _id is set in this class's constructor
    // before theirs run. An id without a blueprint is shown as it is.
    std::string Name() const {
        const auto blueprint = RecipeSystem::Instance().GetBlueprint(_id);
        return blueprint ? blueprint->Name : _id;
    }
    std::string _id;

private:
    // An empty id fits whatever is built, and case is ignored, so "Campfire" fits "campfire". When
    // the estate matters, an artifact that stands on none doesn't count.
    bool CanComplete(const Artifact& artifact) const {
        if (!_id.empty() && !Utils::Extensions::EqualsIgnoreCase(_id, artifact.BlueprintId))
            return false;
        const auto estate = _skipEstate ? nullptr : artifact.GetEstateInfo();
        return _skipEstate || (estate && estate->IsLocalPlayers());
    }
    bool _skipEstate;  // it may stand anywhere
};

// Hears BuildFinished, and a click opens the building recipes at this id.
class BuildToDo : public BuildingToDo<&BuildSystem::BuildFinished> {
public:
    explicit BuildToDo(std::string_view id) : BuildingToDo(id) { LocalText = T::_("<link>{0}</link> 건설", Name()); }
    bool OnClicked() override {
        RecipeSelectorGroup::OpenRecipeSelectorOrSkillUI(RecipeSystem::RecipeType::Building, _id);
        return true;
    }
};

// Hears BuildCompleted instead, and adds no click action of its own.
class BuildCompleteToDo : public BuildingToDo<&BuildSystem::BuildCompleted> {
public:
    explicit BuildCompleteToDo(std::string_view id) : BuildingToDo(id) {
        LocalText = T::_("<em>{0}</em> 건설 완료", Name());
    }
};

class MarketBuyToDo : public ListeningToDo {
    void OnAddItem() override {
        // The signal brings no item, so whichever purchase succeeds completes the task.
        Events.Hear(MarketSystem::Instance().SuccessItemBuy, [this] { CallComplete(); });
    }
};

// Touches of one kind of thing, or different kinds of things.
class InteractToDo : public ListeningToDo {
public:
    InteractToDo(std::string targetType, int count) : _targetType(std::move(targetType)) {
        // At least one touch is needed, even if the record gives 0.
        TargetProgress = std::max(count, 1);
    }
    void OnAddItem() override {
        Events.Hear(InteractionSystem::Instance().OnTouchItemSucceed, [this](const std::string& target) {
            // Without a type, different targets count: touching tree, tree, rock gives 1, 1, 2.
            // With the type "tree", repeated touches count, and the same sequence gives 1, 2 and
            // no change for the rock.
            if (_targetType.empty()) {
                _interactedList.insert(target);
                CallProgressChange(static_cast<int>(_interactedList.size()));
            } else if (target == _targetType) {
                CallProgressChange(++_interactedCount);
            }
        });
    }

private:
    std::string _targetType;
    int _interactedCount = 0;
    std::set<std::string> _interactedList;
};

class DoInteractionToDo : public ListeningToDo {
public:
    using Interaction = InteractionData::Interaction;
    // An id that names no interaction becomes None.
    explicit DoInteractionToDo(std::string_view id) : _id(Utils::Extensions::ToEnum(id, Interaction::None)) {}
    void OnAddItem() override {
        Events.Hear(InteractionSystem::Instance().Executed, [this](Interaction interaction) {
            if (interaction == _id)
                CallComplete();
        });
    }

private:
    Interaction _id;
};

// Something in the scene that is in the way.
class DestructPropToDo : public ListeningToDo {
public:
    explicit DestructPropToDo(std::string id) : _targetId(std::move(id)) {}
    void OnAddItem() override {
        // This signal belongs to the class, not to one prop, so the id has to be compared to find
        // the prop that is meant.
        Events.Hear(ClientRemovableProp::ClientPropDestructed, [this](const std::string& id) {
            if (id == _targetId)
                CallComplete();
        });
    }

private:
    std::string _targetId;
};

// Materials for one slot of the raft, whoever brings them.
class TutorialBoatToDo : public ListeningToDo {
public:
    TutorialBoatToDo(std::string slotId, int count) : _slotId(std::move(slotId)) { TargetProgress = count; }
    void OnAddItem() override {
        Events.Hear(TutorialIslandSystem::Instance().TutorialSessionUpdated, [this] { Count(); });
        // Materials may have been brought before the task was added, so the session is read once
        // at the start.
        Count();
    }

private:
    void Count() {
        // Taken off before the recount, so that the mark doesn't stand merely because of an
        // earlier amount. The number reported is the slot's present total.
        IsCompleted = false;
        CallProgressChange(TutorialIslandSystem::Instance().TutorialSession().Materials.Get(_slotId));
    }

    std::string _slotId;
};

using ToDoPtr = ToDoFactory::ToDoPtr;

// Gives null instead of a task when the record has no id; for these two kinds, an empty id would
// otherwise fit whatever is built.
template <class T>
ToDoPtr MakeBuilding(const ToDoJson& record) {
    return record.id.empty() ? nullptr : std::make_shared<T>(record.id);
}

ToDoPtr MakeGetItem(const ToDoJson& record) {
    // Without a tag or a filter there is nothing to count by, so no task is made.
    if (record.tag.empty() && record.filters.empty())
        return nullptr;
    std::vector<SingularTagFilter> filters;
    // Just the key of a filter is used; its values are left aside.
    for (const auto& [tag, values] : record.filters)
        filters.emplace_back(tag, 0);
    return std::make_shared<GetItemToDo>(record.tag, std::move(filters), record.count);
}

constexpr ToDoFactory::Kind OfItems[] = {
    {"gather_item", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<GatherItemToDo>(r.count); }},
    {"use_item",
     [](const ToDoJson& r) -> ToDoPtr { return r.tag.empty() ? nullptr : std::make_shared<UseItemToDo>(r.tag); }},
    {"get", MakeGetItem},
    {"equip",
     [](const ToDoJson& r) -> ToDoPtr { return r.id.empty() ? nullptr : std::make_shared<EquipToDo>(r.id, r.tag); }},
    {"craft",
     [](const ToDoJson& r) -> ToDoPtr { return r.tag.empty() ? nullptr : std::make_shared<CraftToDo>(r.tag, r.id); }},
    {"build", MakeBuilding<BuildToDo>},
    {"build_complete", MakeBuilding<BuildCompleteToDo>},
    {"market_buy", [](const ToDoJson&) -> ToDoPtr { return std::make_shared<MarketBuyToDo>(); }},
    {"interact", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<InteractToDo>(r.id, r.count); }},
    {"destruct_prop", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<DestructPropToDo>(r.id); }},
    {"tutorial_boat", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<TutorialBoatToDo>(r.id, r.count); }},
    {"do_interaction", [](const ToDoJson& r) -> ToDoPtr { return std::make_shared<DoInteractionToDo>(r.id); }},
};
}

// The span refers to the static table without copying it, so it stays valid as long as the program
// runs.
std::span<const ToDoFactory::Kind> ToDoFactory::ItemKinds() {
    return OfItems;
}
