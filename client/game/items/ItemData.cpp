/*
 * Turns an item record from the server into the client's ItemData and answers questions about it.
 * Set fills the object and may run again on the same one, which is how inventories refresh items
 * without replacing them. Values missing from the record come partly from the prototype, which may
 * itself be missing, so its uses are guarded. Containers hold further items, and the queries
 * differ in how deep they look: some ask the item alone, some its direct contents, some every
 * level.
 */
#include "items/ItemData.h"

#include <algorithm>
#include <cmath>
#include <variant>

#include "gamedata/Prototypes.h"
#include "items/ItemUtil.h"
#include "messages/items/Item.h"

namespace Logic::Item {
namespace {

// Share of the full durability below which an item is in the warning state.
constexpr float WarningShare = 0.2f;

// The item or anything in it, at any depth.
template <class Test>
bool AnyWithin(const ItemData& item, Test test) {
    return test(item) ||
           std::ranges::any_of(item.Contents, [&](const ItemPtr& inside) { return AnyWithin(*inside, test); });
}

void AddTags(std::vector<TagData>& tags, const std::vector<Messages::Tag>& records) {
    // Records from which no tag can be created are left out.
    for (const Messages::Tag& record : records)
        if (auto tag = TagData::Create(record.Id, record.Level))
            tags.push_back(std::move(*tag));
}

// Servers count the units of UTF-16. Those with an odd value decide how an oblong picture lies.
bool HasOddHash(std::string_view id) {
    // Only the parity is kept, so the last bits are simply combined: "ab" has one odd unit and
    // gives true, "ac" has two and gives false.
    bool isOdd = false;
    for (std::size_t i = 0; i < id.size(); ++i) {
        const auto byte = static_cast<unsigned char>(id[i]);
        // The last bit of a sign is that of its last byte; signs beyond the first plane are two units.
        const bool endsSign = i + 1 == id.size() || (static_cast<unsigned char>(id[i + 1]) & 0xC0) != 0x80;
        if (endsSign)
            isOdd ^= (byte & 1) != 0;
        // Bit 4 of the third byte is bit 10 of the code point, which ends up as the last bit of
        // the high surrogate. U+10400 is F0 90 90 80 in UTF-8 and D801 DC00 in UTF-16: the 90
        // supplies the odd D801, the final 80 the even DC00.
        if (byte >= 0xF0 && i + 2 < id.size())
            isOdd ^= (static_cast<unsigned char>(id[i + 2]) >> 4 & 1) != 0;
    }
    return isOdd;
}
}

// The order matters in places: SetDyeable needs Prototype and Colors, AllocatedIconSize needs Size
// and Id, and SetExtension appends to tags and performances that must already be refilled.
// Pointers into the old tags or performances do not survive this call.
void ItemData::Set(const Messages::Item& record) {
    Prototype = Yaml::PrototypeYaml::GetItemPrototype(record.Prototype, record.Level);
    PrototypeId = record.Prototype;
    Name = record.Name;
    Icon = !record.Icon.empty() ? record.Icon : Prototype ? Prototype->Icon : std::string(Util::UnknownIcon);
    Description = record.Description;
    if (Description.empty() && Prototype)
        Description = Prototype->Description;
    PrototypeName = Prototype ? std::string(Prototype->Name) : std::string();
    Id = record.Id;
    Level = record.Level;
    ModifiableCount = record.ModifiableCount;
    ModifiedCount = record.ModifiedCount;
    Size = record.Size;
    // A missing gauge travels as one without a course.
    Durability = record.Durability && !record.Durability->Determination.empty() ? record.Durability : nullptr;
    OriginalLevel = record.OriginalLevel;
    Unstable = record.Unstable;
    CollectibleId = record.CollectibleId.value_or("");
    GeneratorId = record.GeneratorId.value_or("");
    // The record does not tell what is worn, so the inventory has to set this again after each
    // refill.
    IsEquipments = false;
    Colors = ItemColor::Of(record);
    SetDyeable();
    FounderId = record.FounderId;
    FounderCategory = record.FounderCategory.value_or("");
    AllocatedIconSize();

    Tags.clear();
    AddTags(Tags, record.Tags);
    TagModifications.clear();
    AddTags(TagModifications, record.TagModifications);
    Performances.assign(record.Performance.begin(), record.Performance.end());
    RepairRequirement.reset();
    if (record.RepairRequirement)
        RepairRequirement = {record.RepairRequirement->TagId, record.RepairRequirement->RepairPerformance};
    SetExtension(record);
    // Sorted last, so that the tags of a capsule take part. Lookups return the first match, which
    // is thereby the one of the highest grade; equal grades keep their order.
    std::ranges::stable_sort(Tags, std::ranges::greater(), &TagData::Grade);
}

void ItemData::SetDyeable() {
    if (!Prototype || Prototype->Dyeables.empty())
        return;
    if (_dyeables.empty())
        _dyeables.resize(static_cast<std::size_t>(Colors.Count()));
    // The list has one entry per colour of the item, so a channel beyond that number is ignored.
    for (const auto channel : Prototype->Dyeables)
        if (const auto index = static_cast<std::size_t>(channel); index < _dyeables.size())
            _dyeables[index] = true;
}

// Finds a box of cells that holds Size. A size of 6 gives a shorter side of 2 and a longer one of
// 3; a size of 10 gives 3 and 4. Zero or less still takes one cell.
void ItemData::AllocatedIconSize() {
    const auto size = static_cast<float>(Size);
    const int shorter = std::clamp(static_cast<int>(std::sqrt(std::max(size, 0.0f))), 1, 3);
    const int longer = std::max(static_cast<int>(std::ceil(size / static_cast<float>(shorter))), 1);
    Width = shorter;
    Height = longer;
    // The id decides the direction, so an item lies the same way each time. A box longer than 3 is
    // never turned and stays upright.
    if (longer <= 3 && HasOddHash(Id))
        std::swap(Width, Height);
}

void ItemData::SetExtension(const Messages::Item& record) {
    if (const auto* container = std::get_if<Messages::Container>(&record.Ext)) {
        Contents.clear();
        for (const Messages::Item& inside : container->Contents)
            Contents.push_back(std::make_shared<ItemData>(inside));
    } else if (const auto* reins = std::get_if<Messages::Reins>(&record.Ext)) {
        Reins = std::make_shared<const Messages::Reins>(*reins);
    } else if (const auto* capsule = std::get_if<Messages::ArtifactCapsule>(&record.Ext)) {
        Capsule = std::make_shared<const Messages::ArtifactCapsule>(*capsule);
        // A capsule's own tags and performances are added to those of the item, so ordinary
        // queries find them too.
        AddTags(Tags, capsule->Tags);
        Performances.insert(Performances.end(), capsule->Performance.begin(), capsule->Performance.end());
    }
}

// Without a prototype the answer is no, here as in the two checks that follow.
bool ItemData::Tradable() const {
    return Prototype && !Prototype->TradeLocked;
}
bool ItemData::Dumpable() const {
    return Prototype && !Prototype->DumpLocked;
}
bool ItemData::IsImmuneToTime() const {
    return Prototype && Prototype->ImmuneToTime;
}
bool ItemData::IsDestroyed() const {
    return Durability && Durability->Get() <= 0;
}

// Returns false for an item without durability, with the state left at Good and the period at 0.
bool ItemData::GetDurabilityState(DurabilityState& state, float& refreshPeriod) const {
    state = DurabilityState::Good;
    refreshPeriod = 0;
    if (!Durability)
        return false;
    const double now = Gauge::CurrentTime();
    const float max = Durability->RealMax();
    const float value = Durability->Get(now);
    // With a maximum of 50, a value of 25 is Good, 9 is Warning and 0 is Destroyed.
    if (value / max < WarningShare)
        state = value <= 0 ? DurabilityState::Destroyed : DurabilityState::Warning;
    // Measured from the same moment as the value above, up to the time the gauge gives for the
    // warning limit.
    refreshPeriod = static_cast<float>(Durability->When(max * WarningShare) - now);
    return true;
}

const TagData* ItemData::GetTagData(std::string_view tag) const {
    return GetSuitableTag({std::string(tag), 0}, true);
}

// The wanted level is a minimum: asking for 3 accepts 3 or 5, but not 2. The result points into
// Tags.
const TagData* ItemData::GetSuitableTag(const TagFilterBase::Tag& wanted, bool ignoreLevel) const {
    const auto found = std::ranges::find_if(
        Tags, [&](const TagData& tag) { return tag.Id == wanted.Id && (ignoreLevel || tag.Level >= wanted.Level); });
    return found == Tags.end() ? nullptr : &*found;
}

bool ItemData::ExistTag(const OrTagFilter& filter, bool ignoreLevel) const {
    return std::ranges::any_of(filter.Tags, [&](const auto& tag) { return GetSuitableTag(tag, ignoreLevel); });
}

// Looks at the direct contents only; things inside those are not asked.
bool ItemData::ExistTagInContents(const OrTagFilter& filter, bool ignoreLevel) const {
    return std::ranges::any_of(Contents, [&](const ItemPtr& item) { return item->ExistTag(filter, ignoreLevel); });
}

// A filled container is judged by what it holds and its own tags are ignored; anything empty is
// judged by itself.
bool ItemData::HasTagInContents(const OrTagFilter& filter, bool ignoreLevel) const {
    return Contents.empty() ? ExistTag(filter, ignoreLevel) : ExistTagInContents(filter, ignoreLevel);
}

// Accepts a match in the item or its direct contents, unlike the overload below, which searches
// every depth and knows no levels.
bool ItemData::HasTag(const OrTagFilter& filter, bool ignoreLevel) const {
    return ExistTagInContents(filter, ignoreLevel) || ExistTag(filter, ignoreLevel);
}

bool ItemData::HasTag(std::string_view tag) const {
    return AnyWithin(*this, [&](const ItemData& item) {
        return std::ranges::any_of(item.Tags, [&](const TagData& own) { return own.Id == tag; });
    });
}

// Tags and materials are checked separately, so in a container two different things may satisfy
// them.
bool ItemData::HasTagsAndMaterials(const OrTagFilter& requiredTags, const OrTagFilter& requiredMaterials,
                                   bool ignoreLevel) const {
    return (requiredTags.Count() == 0 || HasTagInContents(requiredTags, ignoreLevel)) &&
           (requiredMaterials.Count() == 0 || HasTagInContents(requiredMaterials, ignoreLevel));
}

const PerformanceData* ItemData::GetPerformanceData(std::string_view id) const {
    const auto found = std::ranges::find(Performances, id, &PerformanceData::id);
    return found == Performances.end() ? nullptr : &*found;
}

bool ItemData::HasAttribute(std::string_view key) const {
    return AnyWithin(*this, [&](const ItemData& item) {
        return std::ranges::any_of(item.Performances, [&](const PerformanceData& performance) {
            return performance.num_attrs.Contains(key) || performance.str_attrs.Contains(key);
        });
    });
}

// Compares text attributes only, while the overload without a value also accepts numeric ones.
bool ItemData::HasAttribute(std::string_view key, std::string_view value) const {
    return AnyWithin(*this, [&](const ItemData& item) {
        return std::ranges::any_of(item.Performances, [&](const PerformanceData& performance) {
            const std::string* own = performance.str_attrs.Find(key);
            return own && *own == value;
        });
    });
}

// Asks the item's own performances, not its contents, and the first that has the key wins.
std::string ItemData::GetStringAttribute(std::string_view key) const {
    for (const PerformanceData& performance : Performances)
        if (const std::string* value = performance.str_attrs.Find(key))
            return *value;
    return {};
}

float ItemData::GetFloatAttribute(std::string_view key) const {
    for (const PerformanceData& performance : Performances)
        if (const float* value = performance.num_attrs.Find(key))
            return *value;
    // A missing attribute cannot be told from one that is 0; HasAttribute can tell them apart for
    // the item and its contents together.
    return 0;
}

bool ItemData::IsDyeable() const {
    return std::ranges::count(_dyeables, true) > 0;
}
bool ItemData::IsDyeable(Shared::Item::ColorChannel channel) const {
    // A negative channel turns into a huge index, so the single upper bound check rejects it as
    // well.
    const auto index = static_cast<std::size_t>(channel);
    return index < _dyeables.size() && _dyeables[index];
}
}
