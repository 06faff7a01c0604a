/*
 * Turns the conditions of a search into a row of chips, each with a handler that removes its own
 * condition. Set rebuilds the whole row from the option, and Add makes one chip in it. A tap
 * changes the option directly and then raises SearchClicked; the row itself changes only when Set
 * is called again. The handlers hold bare pointers into the option, so it must outlive the chips.
 */
#include "market/SearchInfoWidget.h"

#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "gamedata/Prototypes.h"
#include "items/Inventory.h"
#include "items/TagFilter.h"
#include "items/info/ItemTagWidget.h"
#include "market/SearchOption.h"
#include "text/T.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;
using L10N::T;
using Logic::Item::Inventory;
using Logic::Market::SearchOption;

namespace UI::Market {

REFLECT_COMPONENT(SearchInfoWidget, engine::Component, FIELDS(_scrollView), CALLS())

void SearchInfoWidget::Add(std::string_view text, std::function<void()> remove) {
    // The condition is removed before the signal goes out, so that listeners already see the
    // changed option.
    _scrollView->Nodes().GetNext()->Get<SearchInfoItemNode>()->Set(text, [this, remove = std::move(remove)] {
        remove();
        SearchClicked();
    });
}

void SearchInfoWidget::Set(SearchOption* option) {
    if (!option)
        return Object().SetActive(false);
    // An open end leaves its side blank and Trim cuts the outer space: 5 and 9 give "5 - 9", 5
    // alone gives "5 -", 9 alone gives "- 9".
    const auto rangeText = [](const auto& range, auto toText) {
        const std::string min = range.Min ? toText(*range.Min) : std::string();
        const std::string max = range.Max ? toText(*range.Max) : std::string();
        return std::string(Utils::Extensions::Trim(Concat(min, " - ", max)));
    };
    // Add takes its nodes from GetNext, so every call to it has to lie between BeginLoad and
    // EndLoad.
    _scrollView->Nodes().BeginLoad();
    if (const auto variants = Yaml::PrototypeYaml::Get(option->Prototype); variants && !variants->empty())
        Add(Concat(T::_("원형"), ':', variants->front().Name), [option] { option->Prototype.clear(); });
    if (!option->SearchKeyword.empty())
        Add(Concat(T::_("검색"), ':', option->SearchKeyword), [option] { option->SearchKeyword.clear(); });
    if (option->Price.Min || option->Price.Max)
        Add(T::_("[icon={0}] {1}", Inventory::GetIcon(Inventory::Currency::TStone),
                 rangeText(option->Price, [](std::int64_t price) { return T::Format("{0:N0}", price); })),
            [option] { option->Price.Min = option->Price.Max = std::nullopt; });
    if (option->Level.Min || option->Level.Max)
        Add(Concat("Lv: ", rangeText(option->Level, [](int level) { return Concat(level); })),
            [option] { option->Level = {}; });
    // Tags and materials are handled alike. The handler keeps its own copy of the filter, as the
    // loop variable is gone by the time of a tap.
    for (SearchOption::Filters* filters : {&option->Tags, &option->Materials})
        for (const auto& filter : *filters)
            Add(filter->GetName(), [filters, filter] { filters->Remove(*filter); });
    _scrollView->Nodes().EndLoad();
    const bool isAny = _scrollView->Nodes().Count() > 0;
    Object().SetActive(isAny);
    if (isAny)
        _scrollView->ResetPosition();
}
}
