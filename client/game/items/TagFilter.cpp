/*
 * Describes which tags something must have and compares such demands. The first tag speaks for the
 * whole filter in RequiredLevel and FirstElementId, so the order of Tags matters: the constructors
 * from a tag list and from a level map sort by id, while the one from a span keeps the caller's
 * order.
 */
#include "items/TagFilter.h"

#include <algorithm>
#include <functional>

#include "items/ItemUtil.h"
#include "items/TagData.h"

namespace Logic::Item {

std::string TagFilterBase::Tag::GetName() const {
    return TagData::GetTagName(Id);
}

OrTagFilter::OrTagFilter(std::vector<Tag> tags) : Tags(std::move(tags)) {
    std::ranges::stable_sort(Tags, {}, &Tag::Id);
}

OrTagFilter::OrTagFilter(const engine::OrderedMap<std::string, int>& levels) {
    // Bare hands are dropped only when they stand alone; next to another tag they stay in as a
    // tag.
    if (levels.size() == 1 && levels.Contains("bare_hands"))
        return;
    for (const auto& [id, level] : levels)
        Tags.push_back({id, level});
    std::ranges::stable_sort(Tags, {}, &Tag::Id);
}

OrTagFilter::OrTagFilter(std::span<const std::string> tags, int level) {
    for (const std::string& id : tags)
        Tags.push_back({id, level});
}

std::string OrTagFilter::GetName() const {
    return Util::LocalizedTagRequiredMsg(*this, true);
}

std::vector<std::string> OrTagFilter::GetIdArray() const {
    std::vector<std::string> ids;
    for (const Tag& tag : Tags)
        ids.push_back(tag.Id);
    return ids;
}

int OrTagFilter::GetLevelFromFirstTag(const OrTagFilter& tags, const OrTagFilter& materials) {
    // The materials' level counts only when there are no tags at all, not when the tags ask for
    // level 0.
    return tags.Tags.empty() ? materials.RequiredLevel() : tags.RequiredLevel();
}

bool operator==(const OrTagFilter& a, const OrTagFilter& b) {
    return TagFilterComparer::CheckEqual(&a, &b);
}

std::string SingularTagFilter::GetName() const {
    return TagData::GetTagName(Id);
}

bool TagFilterComparer::CheckEqual(const TagFilterBase* x, const TagFilterBase* y) {
    const int count = x ? x->Count() : 0;
    if (count != (y ? y->Count() : 0))
        return false;
    // The counts are equal here, so a null filter and an empty one are the same.
    if (x == y || count == 0)
        return true;
    // Both must be of the same kind. For OrTagFilter the mismatch below runs with not_equal_to, so
    // it stops at the first place where the ids agree: {axe, saw} equals {knife, saw} through
    // place 1. Levels are compared only by the first tag.
    const auto* left = dynamic_cast<const OrTagFilter*>(x);
    const auto* right = dynamic_cast<const OrTagFilter*>(y);
    if (!left != !right || x->RequiredLevel() != y->RequiredLevel())
        return false;
    if (!left)
        return x->FirstElementId() == y->FirstElementId();
    // One tag in common at the same place is enough.
    return std::ranges::mismatch(left->Tags, right->Tags, std::ranges::not_equal_to(), &OrTagFilter::Tag::Id,
                                 &OrTagFilter::Tag::Id)
               .in1 != left->Tags.end();
}

std::size_t TagFilterComparer::GetHashCode(const TagFilterBase& filter) {
    return std::hash<std::string>()(filter.GetName());
}
}
