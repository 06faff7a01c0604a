/*
 * Fills the foldable sections that describe one item, and sets how tall they are. Init has to run
 * before Set, because it prepares the pools that Set loads between BeginLoad and EndLoad. Set then
 * stacks the loaded rows downwards and stores the resulting height in the body. The height of the
 * section as a whole follows in SetExpand, which adds the body to the header, so a caller that has
 * changed the contents calls SetExpand afterwards. A tap on the header changes nothing by itself:
 * it raises OnExpandChanged, and the listener decides.
 */
#include "items/info/ItemContext.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "buildings/Blueprint.h"
#include "crafting/RecipeSystem.h"
#include "crafting/browser/RecipeSelectorGroup.h"
#include "crafting/repair/RepairKitsWidget.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Tags.h"
#include "items/ItemData.h"
#include "messages/items/Item.h"
#include "progression/StatisticsSystem.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/popups/WidgetTooltipControl.h"

REFLECT_COMPONENT(ItemContextBase, engine::ui::Widget,
                  FIELDS(_header, _body, _headerText, _expandButton, _simpleValueBase), CALLS())
REFLECT_COMPONENT(ItemContextPerformance, ItemContextBase,
                  FIELDS(_simpleValueContainer, _colorsContainer, _descriptionContainer, _descriptionLabel, _colorBase,
                         _separatorBase),
                  CALLS())
REFLECT_COMPONENT(ItemContextRepair, ItemContextBase, FIELDS(), CALLS())
REFLECT_COMPONENT(ItemContextCraftInfoValue, engine::ui::Widget, FIELDS(_icon, _text), CALLS())
REFLECT_COMPONENT(ItemContextCraftInfo, ItemContextBase, FIELDS(_baseComponent), CALLS())

using engine::Concat;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;
using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::PerformanceData;
using Yaml::PerformanceVisibleInfo;

namespace {

// The way in which rows and parts are stacked. Up is positive, so the next one has a smaller y.
constexpr Vec3 Down(0, -1, 0);
constexpr float FoldTime = 0.2f;
// Kept free above the contents of a body and again below them, hence the factor of two where
// heights are summed.
constexpr float BodyPadding = 12;

// Where a stack begins, in the coordinates of the widget itself. With the top edge at 40 and 12
// below it, y becomes 28.
Vec3 TopCentre(const Widget& widget, float below) {
    const engine::Rect rect = widget.LocalRect();
    return {rect.Center().x, rect.Top() - below, 0};
}

// A line that waits to be sorted. Numbers and texts of one performance are gathered in this form
// first, since their order mixes the two.
struct Row {
    std::string Text;
    std::string Value;
    int Order = 0;
};

// Cut off, not rounded: nothing is shown better than it is.
std::string FormatNumber(const PerformanceVisibleInfo& info, float value) {
    // A ratio is printed as a percentage, which moves the point by two places, so the cut is made
    // two places further on. With one digit, 0.4567 is multiplied by 1000, cut to 456 and divided
    // again to 0.456, which prints as 45.6 percent. Negative values go down too: -1.25 with one
    // digit becomes -1.3.
    const bool isRatio = info.type == Shared::Item::PerformanceVisibleType::Ratio;
    const float places = std::pow(10.0f, static_cast<float>(info.digits + (isRatio ? 2 : 0)));
    return T::Format(Concat(isRatio ? "{0:P" : "{0:N", info.digits, '}'), std::floor(places * value) / places);
}

// The blueprint may be null, and the id may match none of its slots. Both end in the general word
// for a material, so the row still has a key.
std::string NameOfSlot(const Building::Blueprint* blueprint, std::string_view id) {
    if (blueprint)
        for (const auto& slot : blueprint->Slots)
            if (slot->Id == id)
                return slot->Name;
    return std::string(T::_("재질"));
}

// A minimum of zero means no threshold, and then even a zero is shown. With another minimum a zero
// is hidden, even if it lies above it: for -5, the value -3 is shown, but 0 and -6 are not.
bool IsShown(const PerformanceVisibleInfo& info, float value) {
    return info.min_value == 0 || (value != 0 && value >= info.min_value);
}
}

// --- A section

void ItemContextBase::Init() {
    // A second call returns here, so the header does not get a second handler, which would turn
    // one tap into two changes.
    if (std::exchange(_initialized, true))
        return;
    // Measured once; SetExpand adds the body to it.
    _headerHeight = _header->Height();
    engine::ui::EventListener::Get(_header->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        OnExpandChanged(*this);
    });
    _simpleValues.SetBase(_simpleValueBase);
    _simpleValues.SetUseBase(true);
    _simpleValues.Init();
}

void ItemContextBase::SetHeaderText(std::string_view text) {
    UIUtility::SetLabelText(_headerText, text);
}

// Fractions are cut, so 50.9 becomes 50. The section keeps its old height until the next
// SetExpand.
void ItemContextBase::SetBodyHeight(float height) {
    _body->SetHeight(static_cast<int>(height));
}

// Takes the height of the body as it is now, so the contents must be laid out before. With a
// header of 40 and a body of 100, the section is 140 high when open and 40 when folded. The
// anchors are updated after the height, because what hangs on the section has to follow it.
void ItemContextBase::SetExpand(bool expand, bool instant) {
    _isExpanded = expand;
    SetHeight(_headerHeight + (expand ? _body->Height() : 0));
    UIUtility::UpdateAnchors(&Object());
    const float time = instant ? 0 : FoldTime;
    // Has to be active before the fade begins, or an opening body would not be seen fading in.
    if (expand)
        _body->Object().SetActive(true);
    AnimationWidget::Get(_body->Object(), time, 0, true)->SetAlpha(expand ? 1.0f : 0.0f, !instant);
    if (_expandButton)
        engine::ui::TweenRotation::Begin(*_expandButton, time, {0, 0, expand ? 0 : 180});
}

// Takes the next row of the pool, so it belongs between BeginLoad and EndLoad of _simpleValues.
void ItemContextBase::AddKeyValueInfo(std::string_view key, std::string_view value) {
    _simpleValues.GetNext()->Set(std::string(key), std::string(value));
}

// Gives the rows the width of the body first, as their layout must be settled before they are
// stacked. Callers use the result as the height of the stack, without the distance given in top.
float ItemContextBase::StackRows(Widget& container, float top) {
    constexpr int Margin = 16;
    std::vector<Widget*> rows;
    for (KeyValueLabel* row : _simpleValues) {
        row->UpdateLayout(_body->Width());
        rows.push_back(row->Widget());
    }
    return UIUtility::WidgetsReposition(rows, TopCentre(container, top), Down, Margin);
}

// --- What it can do

void ItemContextPerformance::Init() {
    ItemContextBase::Init();
    SetHeaderText(T::_("정보"));
    _colors.SetBaseObject(_colorBase);
    _colors.SetUseBase(true);
    // The handler is set up here and not in FillColors, which runs again for each item. It takes
    // the swatch that was touched, so it needs to know nothing of the item.
    _colors.Init([this](engine::SceneObject& swatch) {
        engine::ui::EventListener::Get(swatch).Clicked.Add(
            *this, [this](engine::SceneObject* touched) { ShowColor(*touched); });
    });
    _separators.SetBase(_separatorBase);
    _separators.SetUseBase(true);
    _separators.Init();
}

// Loads the rows, then the colours and the description, and shows the containers that have
// something in them. The layout comes last because it reads which containers are active. With
// nothing to tell, the whole section is hidden.
void ItemContextPerformance::Set(const ItemData& item) {
    Object().SetActive(true);
    _simpleValues.BeginLoad();
    if (item.HasAttribute("slot")) {
        // Without a prototype the level of the item itself is the one required. If 20 is required
        // and the player has 18, both key and number turn red; from 20 on they are white.
        const int least = item.Prototype ? item.Prototype->MinLevel : item.Level;
        const std::string_view color = StatisticsSystem::Instance().Level() >= least ? "[FFFFFF]" : "[DD5C56]";
        AddKeyValueInfo(Concat(color, T::_("착용 가능 레벨"), "[-]"), Concat(color, least, "[-]"));
    }
    // Rows are sorted within one performance, so the groups themselves keep the order of the list.
    for (const PerformanceData& performance : item.Performances)
        FillData(performance);
    if (item.Reins) {
        AddKeyValueInfo(T::_("덩치"), Concat(item.Reins->Size));
        AddKeyValueInfo(T::_("가방"), Concat(item.Reins->Capacity));
    }
    if (item.Capsule) {
        const auto blueprint = RecipeSystem::Instance().GetBlueprint(item.Capsule->BlueprintId);
        AddKeyValueInfo(T::_("레벨"), LocalizeUtil::FormatLevel(item.Capsule->ArtifactLevel));
        // Without a blueprint the size is left out, but the looks below are still listed, under
        // the general name.
        if (blueprint)
            AddKeyValueInfo(T::_("크기"), Concat(blueprint->Size.x, 'x', blueprint->Size.y));
        for (const auto& [slotId, look] : item.Capsule->LookNames)
            AddKeyValueInfo(NameOfSlot(blueprint.get(), slotId), look);
    }
    _simpleValues.EndLoad();
    FillColors(item);
    UIUtility::SetLabelText(_descriptionLabel, item.Description);

    // The counts are read after EndLoad of both pools, when they stand for this item.
    const std::array<std::pair<Widget*, bool>, 3> parts{{{_simpleValueContainer, _simpleValues.Count() > 0},
                                                         {_colorsContainer, _colors.Count() > 0},
                                                         {_descriptionContainer, !item.Description.empty()}}};
    bool hasAny = false;
    for (const auto& [part, isShown] : parts) {
        part->Object().SetActive(isShown);
        hasAny |= isShown;
    }
    Object().SetActive(hasAny);
    if (hasAny)
        UpdateLayout();
}

// Turns one performance into sorted rows. An id without display rules adds nothing, and that holds
// for "modifiers" too, although its numbers do not consult the rules afterwards.
void ItemContextPerformance::FillData(const PerformanceData& data) {
    const auto infos = Yaml::PerformanceVisibleInfoDict::Get(data.id);
    if (data.IsEmpty() || !infos)
        return;
    std::vector<Row> rows;
    // An attribute without a localized name is dropped. An order below 1 means none was given and
    // puts the row last: orders 3, 0 and 1 come out as 1, 3 and 0.
    const auto add = [&](std::string_view name, std::string value, int order) {
        const std::string key = Concat("#attribute_", name);
        if (LocalizeSystem::Has(key))
            rows.push_back({std::string(LocalizeSystem::Get(key)), std::move(value),
                            order < 1 ? std::numeric_limits<int>::max() : order});
    };
    for (const auto& [name, value] : data.num_attrs) {
        const PerformanceVisibleInfo* info = infos->Find(name);
        // Modifiers have their own names and number formats. Zeros and nameless ones are skipped,
        // and the rest go behind the rows that have an order.
        if (data.id == "modifiers") {
            if (value != 0 && !name.empty())
                rows.push_back({LocalizeUtil::GetModifierName(name), LocalizeUtil::GetModifierValueString(name, value),
                                std::numeric_limits<int>::max()});
        } else if (info && IsShown(*info, value)) {
            add(name, FormatNumber(*info, value), info->order);
        }
    }
    // The value of a text attribute is itself part of a localization key. No minimum applies here;
    // having a rule is enough.
    for (const auto& [name, value] : data.str_attrs)
        if (const PerformanceVisibleInfo* info = infos->Find(name))
            add(name, std::string(LocalizeSystem::Get(Concat("#attribute_value_", value))), info->order);
    // Stable, so rows of equal order stay as they were gathered, numbers before texts.
    std::ranges::stable_sort(rows, {}, &Row::Order);
    for (const Row& row : rows)
        AddKeyValueInfo(row.Text, row.Value);
}

void ItemContextPerformance::FillColors(const ItemData& item) {
    _colors.BeginLoad();
    if (!item.Prototype || !item.Prototype->HidingColor)
        for (int channel = 0; channel < item.Colors.Count(); ++channel)
            if (item.Colors.GetColor(channel, true).A > 0)
                if (auto* upper = _colors.GetNext()->GetInChildren<engine::ui::Sprite>(true))
                    upper->SetColor(item.Colors[channel]);
    _colors.EndLoad();
}

// Reads the colour back from the sprite that FillColors painted.
void ItemContextPerformance::ShowColor(engine::SceneObject& swatch) {
    auto* upper = swatch.GetInChildren<engine::ui::Sprite>(true);
    if (!upper || !UIManager::Popup())
        return;
    // Clamped first, then cut: 0.5 gives 127, and 1.2 gives 255.
    const auto byteOf = [](float part) { return static_cast<int>(std::clamp(part, 0.0f, 1.0f) * 255); };
    const engine::Color& color = upper->Color();
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    tooltip->Set({}, Concat("R: ", byteOf(color.R), "\nG: ", byteOf(color.G), "\nB: ", byteOf(color.B)));
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Sign = 1;
    tooltip->Show(*upper, {}, 3600);
}

// Works from the inside out: the anchors, the height of the parts, their stacking, and at last the
// separators, which need the final positions.
void ItemContextPerformance::UpdateLayout() {
    constexpr int Margin = 26;
    UIUtility::UpdateAnchors(&Object());  // the description wraps at the width that the panel has now
    if (_simpleValueContainer->Object().OwnActive())
        _simpleValueContainer->SetHeight(static_cast<int>(StackRows(*_simpleValueContainer, 0)));
    const engine::Rect colors = _colorsContainer->LocalRect();
    // Spreads up to three swatches from left to right. In a container that begins at 0 and is 240
    // wide they stand at 20, 120 and 220. The pivot moves along with the share, so the outer two
    // touch those points with their outer edges.
    for (int i = 0; i < std::min(_colors.Count(), 3); ++i) {
        const float share = static_cast<float>(i) / 2;
        const float x = colors.X + 20 + share * (colors.Width - 40);
        UIUtility::SetPosition(*_colors.Get<Widget>(i), {x, colors.Top(), 0}, Vec2(share, 1));
    }
    if (_descriptionContainer->Object().OwnActive())
        _descriptionContainer->SetHeight(static_cast<int>(std::ceil(_descriptionLabel->PrintedSize().y)));

    std::vector<Widget*> parts;
    for (Widget* part : {_simpleValueContainer.Get(), _colorsContainer.Get(), _descriptionContainer.Get()})
        if (part->Object().OwnActive())
            parts.push_back(part);
    SetBodyHeight(UIUtility::WidgetsReposition(parts, TopCentre(Body(), BodyPadding), Down, Margin) + 2 * BodyPadding);
    _separators.BeginLoad();
    // Starts at the second part, so a single part gets no line. A line lies 13 above the top of
    // its part, in the middle of the gap of 26.
    for (std::size_t i = 1; i < parts.size(); ++i) {
        constexpr int Indent = 12;
        auto& separator = *_separators.GetNext();
        separator.SetWidth(Body().Width() - 2 * Indent);
        UIUtility::SetPosition(
            separator,
            {Body().LocalRect().Center().x, UIUtility::GetPosition(*parts[i], Vec2(0.5f, 1)).y + Margin / 2, 0},
            Vec2(0.5f));
    }
    _separators.EndLoad();
}

// --- Repair

void ItemContextRepair::Set(const ItemData& item) {
    // Any one of the three tags makes the item a kit, which is described by what it can repair
    // instead of what its own repair needs. Set leaves the section active in both cases.
    const auto isKit = [&](std::string_view tag) { return item.HasTag(tag); };
    _simpleValues.BeginLoad();
    if (isKit("artifact_repair_kit") || isKit("tool_repair_kit") || isKit("clothes_repair_kit")) {
        SetHeaderText(T::_("수리키트 정보"));
        AddKeyValueInfo(T::_("키트의 성능"), Concat(RepairKitsWidget::GetRepairPerformance(item)));
    } else {
        const bool isRepairable = item.IsRepairable();
        SetHeaderText(T::_("유지보수 정보"));
        AddKeyValueInfo(T::_("수리"), isRepairable ? T::_("가능") : T::_("불가능"));
        // The requirement is read only for what can be repaired; otherwise a dash stands in its
        // place.
        AddKeyValueInfo(T::_("필요 성능"), isRepairable ? Concat(item.RepairRequirement->RepairPerformance) : "-");
    }
    _simpleValues.EndLoad();
    SetBodyHeight(StackRows(Body(), BodyPadding) + 2 * BodyPadding);
}

// --- What can be made with it

void ItemContextCraftInfoValue::Set(const std::shared_ptr<Crafting::CategoryItem>& item, bool enableCraftLink) {
    // Kept for OnClick, which comes later and needs the type and the id.
    _item = item;
    _enableCraftLink = enableCraftLink;
    RecipeSystem::ShowIcon(*_icon, *item);
    // The half transparent arrow tells that a tap leads somewhere, so it appears only with the
    // link.
    UIUtility::SetLabelText(_text, enableCraftLink ? Concat(item->Name, " [FFFFFF7F]>[-]") : item->Name);
}

void ItemContextCraftInfoValue::OnClick() {
    if (!_enableCraftLink || !_item)
        return;
    RecipeSelectorGroup::OpenRecipeSelectorOrSkillUI(RecipeSystem::TypeOf(*_item), _item->Id);
    // Outside a tooltip there is nothing to close, and the search gives null.
    if (auto* popup = Object().GetInParent<TooltipBase>())
        popup->Hide();
}

void ItemContextCraftInfo::Init() {
    ItemContextBase::Init();
    _components.SetBase(_baseComponent);
    _components.Init();
}

// An empty list hides the section and leaves its old rows and height as they are; the next list
// that is not empty replaces them.
void ItemContextCraftInfo::Set(std::string_view header, const Items& items, bool enableCraftLink) {
    Object().SetActive(!items.empty());
    if (items.empty())
        return;
    constexpr float Padding = 5;
    SetHeaderText(header);
    _components.BeginLoad();
    for (const auto& item : items)
        _components.GetNext()->Set(item, enableCraftLink);
    _components.EndLoad();
    const std::vector<Widget*> rows(_components.begin(), _components.end());
    SetBodyHeight(UIUtility::WidgetsReposition(rows, TopCentre(Body(), Padding), Down, 0) + 2 * Padding);
}
