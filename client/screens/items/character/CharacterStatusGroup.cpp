/*
 * Shows the abilities of the player as titled lists in a scroll view: the basic ones first, then
 * the derived ones by kind. Refresh does the whole work. It reads the values from
 * StatisticsSystem, fills one list after another, and hands their widgets to the scroll view to be
 * stacked. It runs at each opening, and on a resize or a change of abilities while the window is
 * open. Each list places its rows in a grid and opens a tooltip for those that have a help text.
 */
#include "items/character/CharacterStatusGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(AbilityListWidget, engine::Component, FIELDS(_titleLabel, _rowBase, _titleHeight), CALLS())
REFLECT_COMPONENT(CharacterStatusGroup, UIBase, FIELDS(_titleWidget, _scrollView, _listBase), CALLS())

using L10N::T;
using Shared::Ability::Basic;
using Shared::Ability::Derived;

namespace {

struct Explained {
    Basic Ability;
    std::string_view Help;
};
// The order here is the order on screen. The texts are only marked for translation, because the
// table is built once; Refresh translates them each time it runs.
const std::vector<Explained>& BasicAbilities() {
    static const std::vector<Explained> all{{Basic::Strength, T::N_("무거운 무기를 다루고 많은 짐을 나릅니다.")},
                                            {Basic::Agility, T::N_("공격을 피하고 재빨리 움직입니다.")},
                                            {Basic::Endurance, T::N_("오래 버티고 덜 지칩니다.")},
                                            {Basic::Charisma, T::N_("동물과 사람이 잘 따릅니다.")},
                                            {Basic::Intelligence, T::N_("연구와 복잡한 제작이 쉬워집니다.")},
                                            {Basic::Dexterity, T::N_("물건을 정교하게 만듭니다.")},
                                            {Basic::Will, T::N_("추위와 더위, 두려움을 견딥니다.")},
                                            {Basic::Perception, T::N_("멀리서도 알아채고 정확히 맞힙니다.")}};
    return all;
}

struct Kind {
    std::string_view Title;
    std::vector<Derived> Abilities;
};
// Each kind becomes one list, in this order. Refresh takes the number of lists from the size of
// this table, so a new kind needs no change elsewhere.
const std::vector<Kind>& Kinds() {
    static const std::vector<Kind> all{
        {T::N_("몸 상태"), {Derived::MaxHealth, Derived::MaxEnergy, Derived::FatigueMax}},
        {T::N_("공격"), {Derived::Attack, Derived::Accuracy, Derived::Critical, Derived::CounterPower}},
        {T::N_("방어"),
         {Derived::Defense, Derived::Dodge, Derived::GuardProtection, Derived::KnockBackResistance,
          Derived::BlowResistance}},
        {T::N_("채집"), {Derived::Gathering, Derived::Mining, Derived::Butchering, Derived::Farming}},
        {T::N_("제작"),
         {Derived::Weaponcraft, Derived::Armorcraft, Derived::Tailor, Derived::Smith, Derived::Cook,
          Derived::Handicraft, Derived::Furnishing, Derived::Construction}},
        {T::N_("날씨 저항"),
         {Derived::HeatResistant, Derived::ColdResistant, Derived::HumidResistant, Derived::ScorchingSunResistant,
          Derived::GaleResistant, Derived::SnowstormResistant}},
        {T::N_("탐험"),
         {Derived::HidingPower, Derived::Swimming, Derived::TamingPower, Derived::MaxTamingPet,
          Derived::PoiDiscoverRange}}};
    return all;
}
}

// --- A list

void AbilityListWidget::OnCreate() {
    _rows.SetBase(_rowBase);
    _rows.SetUseBase(true);
    _rows.Init([this](KeyValueLabel& row) {
        engine::ui::EventListener::Get(row.Object()).Clicked.Add(*this, [this, &row](engine::SceneObject*) {
            // Looks the row up at the time of the tap, since the row widgets are used again for
            // other abilities. It relies on Set filling the rows in the order of _shown.
            const Row& ability = _shown[static_cast<std::size_t>(_rows.IndexOf(&row))];
            if (ability.Help.empty())
                return;
            auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
            tooltip->Set({}, ability.Help);
            tooltip->Sign = -1;
            tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
            tooltip->Show(*row.Widget());
        });
    });
}

engine::ui::Widget* AbilityListWidget::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

// Columns must be above zero, as it is divided by. The rows are copied into _shown because Refresh
// clears and refills its own vector for the next list, while a tap needs them later.
void AbilityListWidget::Set(std::string_view title, const std::vector<Row>& rows, int width, int columns) {
    constexpr int Room = 12, RowHeight = 40;
    _shown = rows;
    _titleLabel->SetText(title);
    // Rounds up, so that a line that is partly filled still gets its height: 5 rows in 4 columns
    // give (5 + 3) / 4 = 2 lines, and in 2 columns (5 + 1) / 2 = 3.
    const int lines = (static_cast<int>(rows.size()) + columns - 1) / columns;
    Widget()->SetDimensions(width, _titleHeight + lines * RowHeight + Room);
    // Read only after the new dimensions are set, since the rows are placed from the left and top
    // edges of this area.
    const engine::Rect area = Widget()->LocalRect();
    const int rowWidth = (width - 2 * Room) / columns;
    _rows.BeginLoad();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        KeyValueLabel& row = *_rows.GetNext();
        const int index = static_cast<int>(i);
        // The question mark appears on just those rows whose tap opens a tooltip.
        row.Set(rows[i].Help.empty() ? rows[i].Name : engine::Concat(rows[i].Name, " [icon=icon_question_big]"),
                engine::Concat(rows[i].Value))
            .UpdateLayout(rowWidth);
        UIUtility::SetPosition(*row.Widget(),
                               {area.X + static_cast<float>(Room + index % columns * rowWidth),
                                area.Top() - static_cast<float>(_titleHeight + index / columns * RowHeight), 0},
                               {0, 1});
    }
    _rows.EndLoad();
    UIUtility::UpdateAnchors(&Object());
}

// --- The window

void CharacterStatusGroup::OnFirstFrame() {
    _titleWidget->SetTitle(T::_("능력치"));
    StatisticsSystem::Instance().AbilitiesUpdated.Add(*this, [this] {
        // Changes that come while the window is closed can be passed over, because TryOpen
        // refreshes anyway.
        if (IsOpened())
            Refresh();
    });
    _lists.SetBase(_listBase);
    _lists.SetUseBase(true);
    _lists.Init();
}

bool CharacterStatusGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    Refresh();
    // Goes back to the start once the lists are in place. Refresh leaves this out, so a change of
    // values doesn't itself ask for a jump to the top.
    _scrollView->ResetPosition();
    return true;
}

void CharacterStatusGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        Refresh();
}

void CharacterStatusGroup::Refresh() {
    const auto& statistics = StatisticsSystem::Instance();
    // The width of the lists is taken from the panel, so its anchors must be brought up to date
    // first, above all after a resize.
    UIUtility::UpdateAnchors(&_scrollView->Object());
    const int width = static_cast<int>(UIUtility::PanelInnerSize(*_scrollView->Panel()).x);
    const int columns = UIManager::IsPortrait ? 2 : 4;
    // One list for the basic abilities and one for each kind, 1 + 7 = 8. The index below moves on
    // once per list and so ends exactly at this count.
    _lists.Set(1 + static_cast<int>(Kinds().size()));
    int next = 0;
    std::vector<AbilityListWidget::Row> rows;
    for (const auto& [ability, help] : BasicAbilities())
        rows.push_back({T::GetName(ability), std::string(T::_(help)), statistics.GetBasicAbility(ability, 0)});
    _lists[next++]->Set(T::_("기본 능력"), rows, width, columns);
    for (const Kind& kind : Kinds()) {
        rows.clear();
        // Derived abilities get an empty help text, hence no question mark and no tooltip.
        for (const Derived ability : kind.Abilities)
            rows.push_back({T::GetName(ability), {}, statistics.GetDerivedAbility(ability, 0)});
        _lists[next++]->Set(T::_(kind.Title), rows, width, columns);
    }
    // Without clearing, each refresh would add the same widgets once more. They go in by list
    // order, and Reposition follows when all have their new heights.
    _scrollView->Widgets.clear();
    for (const AbilityListWidget* list : _lists)
        _scrollView->Widgets.emplace_back(list->Widget());
    _scrollView->Reposition(false, true);
}
