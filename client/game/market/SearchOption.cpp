/*
 * Turns a buyer's choices into a product query. Tag and material filters are collected without
 * duplicates, and ToMessage puts them, the keyword, the categories and the ranges into one
 * message, where whatever was not chosen stays unset. Filter narrows a list by name on the client.
 */
#include "market/SearchOption.h"

#include <algorithm>

#include "core/StringExtensions.h"
#include "items/TagFilter.h"

using Logic::Item::TagFilterBase;
using Logic::Item::TagFilterComparer;

namespace Logic::Market {
namespace {
template <class Range>
std::optional<Range> IfSet(const Range& range) {
    // One bound is enough for a range to count. The currency that Price carries from the start
    // does not make it one.
    return range.Min || range.Max ? std::optional(range) : std::nullopt;
}
}

void SearchOption::Filters::Add(FilterPtr filter) {
    const bool isKnown = std::ranges::any_of(
        _filters, [&](const FilterPtr& known) { return TagFilterComparer::CheckEqual(known.get(), filter.get()); });
    if (filter && filter->Count() > 0 && !isKnown)
        _filters.push_back(std::move(filter));
}

void SearchOption::Filters::Remove(const TagFilterBase& filter) {
    RemoveIf([&filter](const TagFilterBase& known) { return TagFilterComparer::CheckEqual(&known, &filter); });
}

bool SearchOption::Filter(std::string_view name) const {
    // Without both a main category and a keyword, every name passes.
    return !IsResultSearch() || Utils::Extensions::ContainsIgnoreCase(name, SearchKeyword);
}

void SearchOption::ClearExceptCategory() {
    // Starting from a fresh object gives each other field its default again, the currency of Price
    // included.
    SearchOption kept;
    kept.MainCategory = std::move(MainCategory);
    kept.SubCategory = std::move(SubCategory);
    *this = std::move(kept);
}

std::vector<std::vector<std::string>> SearchOption::GetNestedTag() const {
    std::vector<std::vector<std::string>> nested;
    // One inner list for each filter, those of the tags first.
    for (const Filters* filters : {&Tags, &Materials})
        for (const auto& filter : *filters)
            nested.push_back(filter->GetIdArray());
    return nested;
}

Messages::SearchProducts SearchOption::ToMessage() const {
    Messages::SearchProducts message{.NestedTags = GetNestedTag(), .Price = IfSet(Price), .Level = IfSet(Level)};
    if (!SearchKeyword.empty())
        message.ItemName = SearchKeyword;
    if (!Prototype.empty())
        message.PrototypeId = Prototype;
    if (MainCategory)
        message.Category = MainCategory->Id;
    if (SubCategory)
        message.SubCategories = {SubCategory->Id};
    return message;
}
}
