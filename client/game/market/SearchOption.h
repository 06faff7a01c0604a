#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "market/Category.h"
#include "messages/items/Products.h"

namespace Logic::Item {
class TagFilterBase;
}

namespace Logic::Market {

// What a buyer is looking for.
class SearchOption {
public:
    // Filters in the order in which they came, each once.
    class Filters {
    public:
        using FilterPtr = std::shared_ptr<const Logic::Item::TagFilterBase>;

        void Add(FilterPtr filter);  // one that asks for nothing is left out
        void Remove(const Logic::Item::TagFilterBase& filter);
        template <class Test>
        void RemoveIf(Test test) {
            std::erase_if(_filters, [&](const FilterPtr& filter) { return test(*filter); });
        }
        void Clear() { _filters.clear(); }

        bool IsEmpty() const { return _filters.empty(); }
        auto begin() const { return _filters.begin(); }
        auto end() const { return _filters.end(); }

    private:
        std::vector<FilterPtr> _filters;
    };

    std::optional<Category::Main> MainCategory;
    std::optional<Category::Sub> SubCategory;
    std::string SearchKeyword;
    Messages::PriceRangePredicate Price{.Currency = Shared::Economy::Currency::TStone};
    Messages::RangePredicate Level;
    std::string Prototype;
    Filters Tags;
    Filters Materials;

    bool IsSlotSearch() const { return !Tags.IsEmpty() || !Materials.IsEmpty(); }
    bool IsResultSearch() const { return MainCategory && !SearchKeyword.empty(); }  // among what was found
    bool Filter(std::string_view name) const;

    void Clear() { *this = {}; }
    void ClearExceptCategory();

    std::vector<std::vector<std::string>> GetNestedTag() const;
    Messages::SearchProducts ToMessage() const;  // its order and place are up to the list that sends it
};
}
