/*
 * Fills and lays out a popup for one slot: its name, lowest level, accepted tags and materials, a
 * line for each source that has a sentence, and a button that searches the market for the same
 * things. FillData works from the stored _slot, writes the labels, takes a pooled line per source
 * and settles _width by what they want. UpdateLayout then gives that width to the rows and sizes
 * the popup by their height, so FillData has to run before it.
 */
#include "crafting/browser/SlotInfoPopup.h"

#include <algorithm>
#include <cmath>

#include "crafting/RecipeSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "gamedata/Prototypes.h"
#include "items/ItemUtil.h"
#include "market/MarketGroup.h"
#include "menus/MenuSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/BlurMaskingGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/KeyValueLabel.h"

namespace UI {

REFLECT_COMPONENT(SlotSourceItem, engine::ui::Widget, FIELDS(_textLabel), CALLS())
REFLECT_COMPONENT(SlotInfoPopup, TooltipBase,
                  FIELDS(_titleLabel, _levelLabel, _materialLabel, _tagLabel, _source, _searchButton, _minWidth,
                         _maxWidth),
                  CALLS())

using L10N::T;
using Logic::Item::OrTagFilter;
using Logic::Item::Util;
using Shared::Item::SourceDescription;

namespace {

// Margin lies between the popup's edge and its content. Gap lies between rows, and also narrows
// the source lines on either side.
constexpr int Margin = 24, Gap = 12;

// Falls back to the id, as the helpers below do, so a source line still names something when the
// data has no name for it.
std::string NameOfRecipe(const std::string& id) {
    const auto recipe = RecipeSystem::Instance().GetRecipe(id);
    return recipe ? recipe->Name : id;
}
std::string NameOfCollectible(const std::string& id) {
    const auto name = Yaml::CollectibleYaml::Get(id);
    return name->empty() ? id : std::string(*name);
}
std::string NameOfGenerator(const std::string& id) {
    const auto generator = Yaml::GeneratorYaml::Get(id);
    return generator ? std::string(generator->name) : id;
}
std::string NameOfPrototype(const std::string& id, int level) {
    const auto prototype = Yaml::PrototypeYaml::GetItemPrototype(id, level);
    return prototype ? std::string(prototype->Name) : id;
}
}

// The wrap width has to be set before the text is measured. Room counts twice across and once
// down: with a limit of 560 the text wraps at 520, and text printed 300 wide and 18 high returns
// 340 and makes the item 38 high.
int SlotSourceItem::Set(std::string_view text, int limitWidth) {
    constexpr int Room = 20;
    _textLabel->SetWrapWidth(limitWidth - 2 * Room);
    _textLabel->SetText(text);
    const engine::Vec2 size = _textLabel->PrintedSize();
    SetHeight(static_cast<int>(std::ceil(size.y)) + Room);
    return static_cast<int>(std::ceil(size.x)) + 2 * Room;
}

std::string SlotInfoPopup::SourceText(const Yaml::SlotSourceInfo& info, int level) {
    switch (info.type) {
        case SourceDescription::Text:
            return info.text;
        case SourceDescription::Craft:
            // Without a second recipe the sentence is about making recipe_id itself. With one,
            // recipe_id is the step before, and its result goes into recipe_id2.
            if (info.recipe_id2.empty())
                return T::_("<ref>ui://Recipe/Crafting/{1},{0}</ref>{0:-으로} 제작합니다", NameOfRecipe(info.recipe_id),
                            info.recipe_id);
            return T::_(
                "<ref>ui://Recipe/Crafting/{1},{0}</ref> 결과물로 "
                "<ref>ui://Recipe/Crafting/{3},{2}</ref>{2:-을} 제작합니다",
                NameOfRecipe(info.recipe_id), info.recipe_id, NameOfRecipe(info.recipe_id2), info.recipe_id2);
        case SourceDescription::Collect:
            return T::_("<em>{0}</em>에서 <em>{1}</em>{1:-을} 채집합니다", NameOfCollectible(info.collectible_id),
                        NameOfGenerator(info.generator_id));
        // The same sentence as for Collect, but the second name comes from an item prototype,
        // which is looked up with the slot's level.
        case SourceDescription::BoxCollect:
            return T::_("<em>{0}</em>에서 <em>{1}</em>{1:-을} 채집합니다", NameOfCollectible(info.collectible_id),
                        NameOfPrototype(info.prototype_id, level));
        case SourceDescription::CollectAndCraft:
            return T::_(
                "<em>{0}</em>에서 <em>{1}</em>{1:-을} 채집하여 "
                "<ref>ui://Recipe/Crafting/{3},{2}</ref>{2:-을} 제작 합니다",
                NameOfCollectible(info.collectible_id), NameOfGenerator(info.generator_id),
                NameOfRecipe(info.recipe_id), info.recipe_id);
        default:
            return {};
    }
}

void SlotInfoPopup::OnAwake() {
    _slotSources.SetBase(_source);
    _slotSources.SetUseBase(true);
    _slotSources.Init();
    _searchButton->SetText(engine::Concat("[icon=market_icon_search:1.4] ", T::_("장터에서 검색")));
    _searchButton->Clicked.Add(*this, [this] {
        Hide();
        if (auto* market = UIManager::FindScript<Market::MarketGroup>())
            market->OpenAndSearch(_slot.Tags, _slot.Materials, _slot.Level);
    });
}

void SlotInfoPopup::FillData() {
    const bool hasTags = _slot.Tags.Count() > 0, hasMaterials = _slot.Materials.Count() > 0;
    const std::string tags = Util::LocalizedTagRequiredMsg(_slot.Tags, false);
    const std::string materials = Util::LocalizedTagRequiredMsg(_slot.Materials, false);
    _titleLabel->SetText(_slot.Name);
    _levelLabel->Set(T::_("레벨"), T::_("{0:lv:} 이상", _slot.Level));
    _tagLabel->Set(T::_("속성"), tags);
    _materialLabel->Set(T::_("재질"), materials);
    // Has to come before the widths are gathered below, where rows that are switched off are
    // skipped.
    _tagLabel->Object().SetActive(hasTags);
    _materialLabel->Object().SetActive(hasMaterials);
    _searchButton->Object().SetActive(MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Market));

    // Starts from _minWidth or the title with its margins, whichever is wider, then grows to the
    // widest row or source. With a minimum of 360, a title 250 wide needs 298 and leaves it at
    // 360; a source that wants 480 raises it to 480.
    int width = std::max(_minWidth, static_cast<int>(_titleLabel->PrintedSize().x) + 2 * Margin);
    for (KeyValueLabel* row : {_levelLabel.Get(), _materialLabel.Get(), _tagLabel.Get()})
        if (row->Object().OwnActive())
            width = std::max(width, static_cast<int>(row->GetPreferredSize().x));
    _slotSources.BeginLoad();
    // The text is made before GetNext, so a source without a sentence takes no line from the pool
    // and leaves no blank row.
    for (const Yaml::SlotSourceInfo& info : _slot.SourceInfos)
        if (const std::string text = SourceText(info, _slot.Level); !text.empty())
            width = std::max(width, _slotSources.GetNext()->Set(text, _maxWidth));
    _slotSources.EndLoad();
    // The title and the rows were measured without a limit, so the cap is applied here.
    _width = std::min(width, _maxWidth);
}

void SlotInfoPopup::UpdateLayout() {
    std::vector<engine::ui::Widget*> rows{_titleLabel};
    for (KeyValueLabel* row : {_levelLabel.Get(), _materialLabel.Get(), _tagLabel.Get()}) {
        row->UpdateLayout(_width);
        rows.push_back(row->Widget());
    }
    for (SlotSourceItem* source : _slotSources) {
        source->SetWidth(_width - 2 * Gap);
        rows.push_back(source);
    }
    rows.push_back(_searchButton->Widget());
    const engine::Vec3 down(0, -1, 0);
    // The rows are placed twice. The first pass only serves to get their height, since the top
    // edge is not known until the popup has its size. Rows 300 high give a popup of 348, and the
    // second pass starts 24 below its top.
    const float height = UIUtility::WidgetsReposition(rows, engine::Vec3(0), down, Gap);
    Widget().SetDimensions(_width, static_cast<int>(height) + 2 * Margin);
    const engine::Rect own = Widget().LocalRect();
    UIUtility::WidgetsReposition(rows, {own.Center().x, own.Top() - Margin, 0}, down, Gap);
    UIUtility::UpdateAnchors(&Object());
}

void SlotInfoPopup::BlurAllBut(std::initializer_list<engine::SceneObject*> objects) {
    auto* blur = UIManager::FindScript<BlurMaskingGroup>();
    if (!blur)
        return;
    // Drops what an earlier use left in the group, which would otherwise stay sharp as well.
    blur->ClearObject();
    blur->AddObject(&Object());
    for (engine::SceneObject* object : objects)
        blur->AddObject(object);
    blur->CloseMethod = BlurMaskingGroup::CloseTouchObject::None;
    blur->Open();
    // Holds a Ref, since the group may be gone by the time the popup finishes.
    AddOnFinished([group = engine::Ref<BlurMaskingGroup>(blur)] {
        if (group)
            group->Close();
    });
}
}
