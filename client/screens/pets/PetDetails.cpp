/*
 * Shows a pet in two parts: its model with name, race and one action button, and a panel of facts
 * with its age on top. Both keep a copy of the pet from Set, which later clicks read. Gauges and
 * the remaining age are passed as SyncString functions, which build their text anew and say
 * through a period when to do so again. The panel reuses its rows, and lays them out after each
 * Set and after the screen has changed its size.
 */
#include "pets/PetDetails.h"

#include <cmath>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "gamedata/Animals.h"
#include "gamedata/Tags.h"
#include "map/MapPositionParser.h"
#include "market/shop/UIModelViewer.h"
#include "net/Connections.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/PlayerText.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "world/TerrainA6.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Widget;
using L10N::T;
using L10N::TimedeltaFormatter;
using PreviewAction = PetPreviewWidget::PetAction;

REFLECT_MEMBER_ENUM(PetPreviewWidget, PetAction, Release, CagePosition)
REFLECT_COMPONENT(PetPreviewWidget, engine::Component,
                  FIELDS(_petNameLabel, _petRaceLabel, _petPreviewViewer, _baseButton), CALLS())
REFLECT_COMPONENT(PetInfoWidget, engine::Component, FIELDS(_ageLabel, _infoLabelBase, _separatorBase), CALLS())

namespace {
constexpr float ReadingTime = 60;

void ShowTooltip(Widget& beside, const std::string& title, const std::string& text, int maxWidth = 0) {
    PopupGroup* popups = UIManager::Popup();
    auto* tooltip = popups ? popups->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Set(title, text, maxWidth);
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(beside, Vec2(0), ReadingTime);
}

// The period of 1 has the gauge read again while the text is on show, so it follows the current
// value. A null gauge reads "0 / 0".
SyncString GaugeText(GaugePtr gauge) {
    return SyncString([gauge = std::move(gauge)](float& period) {
        period = 1;
        return T::Format("{0:0} / {1:0}", gauge ? gauge->Get() : 0, gauge ? gauge->Max() : 0);
    });
}
}

// --- Its model

void PetPreviewWidget::Set(const Messages::Pet& pet) {
    // Set may run again for another pet, but the click handler must be added once, or one click
    // would act several times.
    if (!std::exchange(_isInit, true))
        _baseButton->Clicked.Add(*this, &PetPreviewWidget::OnClickPetActionButton);
    _pet = pet;
    _petNameLabel->SetText(PlayerText(pet.Name));
    const std::string race = Yaml::AnimalYaml::GetName(pet.AnimalEntityType);
    // A pet that bears the name of its race would show the same word twice, so the second label
    // stays empty.
    _petRaceLabel->SetText(race == pet.Name ? std::string() : race);
    ShowModel();

    constexpr int Padding = 40;
    // An empty region id means the pet is in no cage, and the button offers Release. Otherwise it
    // tells where the cage is.
    _action = pet.CageInfo.RegionId.empty() ? PreviewAction::Release : PreviewAction::CagePosition;
    _baseButton->SetText(T::GetName(_action));
    // The width is measured from the text just set, so this has to come after SetText. A text 100
    // wide gives a button of 140.
    _baseButton->Widget()->SetWidth(_baseButton->GetPreferredSize().x + Padding);
}

void PetPreviewWidget::ShowModel() {
    // An animal without a model path gets no viewer at all, so the model of the pet shown before
    // does not stay visible.
    const bool isKnown = !Yaml::AnimalYaml::GetModelPath(_pet.AnimalEntityType).empty();
    _petPreviewViewer->Object().SetActive(isKnown);
    if (!isKnown)
        return;
    const GaugePtr life = _pet.Stat ? _pet.Stat->Life : nullptr;
    // A pet without stats or without a life gauge counts as alive.
    const bool isDead = life && life->Ratio() <= 0;
    constexpr Vec3 Angle{35, 180, 0};
    constexpr float Rotation = -40;
    _petPreviewViewer->SetPlainModel(Yaml::AnimalYaml::GetTemplatePath(_pet.AnimalEntityType), Angle, Rotation, 0,
                                     Vec3(0), UIModelViewer::DefaultAnimalPlay(isDead, _pet.Stat && _pet.Stat->IsOld));
}

void PetPreviewWidget::OnClickPetActionButton() {
    if (_baseButton->Suppressed())
        return;
    // The cage position is answered here with a tooltip; PetActionClicked is raised just for the
    // other action.
    if (_action == PreviewAction::CagePosition)
        return ShowCagePosition();
    // A copy, because a listener may call Set and replace _pet while the signal is still running.
    const Messages::Pet pet = _pet;
    PetActionClicked(_action, pet);
}

void PetPreviewWidget::ShowCagePosition() {
    const Messages::CageInfo& cage = _pet.CageInfo;
    const Vec3 place = TerrainA6::TilePositionToWorldPosition(cage.Tile, true);
    const Point2 position = MapPositionParser::Round(MapPositionParser::PositionToHumaneTile(place));
    ShowTooltip(*_baseButton->Widget(),
                T::Format("[FFFFFF4D][size=20][icon={0}] {1}[/size][-]", "icon_map_pinpoint",
                          T::_("동물이 보관중인 축사 위치")),
                T::Format("[FFD85B90][size=26]{0}[/size]\n[size=20]{1}[/size][-]", cage.RegionName,
                          MapPositionParser::GetPositionText(position)));
}

// --- What it can do

void PetInfoWidget::Init() {
    // Each Set calls this, and the exchange lets the setup through once, so that no signal is
    // subscribed twice.
    if (std::exchange(_isInit, true))
        return;
    _infoLabels.SetBase(_infoLabelBase);
    _infoLabels.SetUseBase(true);
    _infoLabels.Init([this](KeyValueLabel& row) {
        engine::ui::EventListener::Get(row.Object()).Clicked.Add(*this, [this, &row](engine::SceneObject*) {
            // The action is looked up at the time of the click, because the rows are reused while
            // Set replaces the actions. A row without an action does nothing, and a negative index
            // would become a huge one here and fail the same test.
            const auto index = static_cast<std::size_t>(_infoLabels.IndexOf(&row));
            if (index < _infoClickActions.size() && _infoClickActions[index])
                _infoClickActions[index](*row.Widget());
        });
    });
    _separators.SetBase(_separatorBase);
    _separators.SetUseBase(true);
    _separators.Init();
    // It has its new width a frame later.
    UIManager::ScreenResized.Add(*this, [this] {
        Object().Owner().CallLater(*this, 0, [this] {
            // The panel may have been hidden during the wait.
            if (Object().IsActive())
                Layout();
        });
    });
    engine::ui::EventListener::Get(_ageLabel->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        OnClickAgeLabel();
    });
}

void PetInfoWidget::Set(const Messages::Pet& pet) {
    Init();
    _pet = pet;
    ShowAge();

    using enum Shared::Ability::Derived;
    // Without stats the defaults stand in, so the same eight rows appear for each pet.
    const Messages::PetStats stats = pet.Stat.value_or(Messages::PetStats());
    const auto paleRed = [](std::string_view text) {
        return UIExtension::ToEncodedColor(text, PresetColor::UIPaleRed);
    };
    const auto fight = [&](Shared::Ability::Derived ability) {
        // An ability that is not in the table reads 0; a pet that cannot fight gets the red text
        // instead of a number.
        const std::int32_t* value = stats.Statistics.DerivedsAbilities.Find(ability);
        return stats.IsFightable ? engine::Concat(value ? *value : 0) : paleRed(T::_("공격 불가"));
    };
    const std::string taste = stats.Taste.empty()
                                  ? std::string()
                                  : std::string(LocalizeSystem::Get(engine::Concat("#pet_taste_", stats.Taste)));
    // Actions and rows start again together, and AddRow appends one of each, so a row and its
    // action share an index.
    _infoClickActions.clear();
    _infoLabels.BeginLoad();
    AddRow(T::_("생명"), GaugeText(stats.Life));
    AddRow(T::_("이동속도"), stats.IsRidable ? engine::Concat(stats.Speed) : paleRed(T::_("탑승 불가")));
    AddRow(T::_("식성"), T::Format("{0} [icon=icon_question_big]", taste), [this](Widget& row) { ShowDiet(row); });
    AddRow(T::_("공격"), fight(Attack));
    AddRow(T::_("배고픔"), GaugeText(stats.Hungry));
    AddRow(T::_("방어"), fight(Defense));
    AddRow(T::_("가방"), T::Format("{0} / {1}", stats.InventoryUsage, stats.InventoryCapacity));
    AddRow(T::_("명중"), fight(Accuracy));
    _infoLabels.EndLoad();
    Layout();
}

void PetInfoWidget::AddRow(std::string_view key, const SyncString& value, std::function<void(Widget&)> onClick) {
    _infoLabels.GetNext()->Set(key, value);
    // Rows that do nothing on a click push an empty function too, or the actions after them would
    // move to the wrong rows.
    _infoClickActions.push_back(std::move(onClick));
}

void PetInfoWidget::ShowAge() {
    const bool isOld = _pet.Stat && _pet.Stat->IsOld;
    const double until = _pet.Stat ? _pet.Stat->AgingUntil : 0;
    _ageLabel->Set(T::Format("{0} [icon=icon_question_big]", T::_("수명")),
                   SyncString([isOld, until](float& period) -> std::string {
                       // This text does not count down, so the period is left as it came.
                       if (isOld)
                           return std::string(T::_("<alert>노화</alert> (능력치가 하락합니다)"));
                       // Measured by the predicted server time, and held at 0 once the moment has
                       // passed.
                       const double left = std::max(until - Connections::Frontend().GetPredictedServerTime(), 0.0);
                       // Asks again when the next whole second is reached: with 75.3 left, after
                       // 0.3. Exactly 75 left would give 0, so the period is kept at 0.01 or more.
                       period = std::max(static_cast<float>(std::fmod(left, 1)), 0.01f);
                       return T::_("노화까지 {0} 남음", TimedeltaFormatter::FormatTimedelta(left, 2, "sec"));
                   }));
}

// The age above, and below it two rows side by side.
void PetInfoWidget::Layout() {
    auto& widget = *Object().Get<Widget>();
    const int width = widget.Width(), half = width / 2;
    // The top left corner, less the widget's own local position, as the children are placed
    // relative to the widget.
    const Vec3 corner = UIUtility::GetPosition(widget, {0, 1}) - widget.Place().LocalPosition();
    _ageLabel->UpdateLayout(width);
    UIUtility::SetPosition(*_ageLabel->Widget(), corner, {0, 1});

    std::vector<Widget*> rows;
    for (KeyValueLabel* row : _infoLabels) {
        // The rows get their width first, because the grid below takes its cell height from the
        // first of them.
        row->UpdateLayout(half);
        rows.push_back(row->Widget());
    }
    const int ageHeight = _ageLabel->Widget()->Height();
    // The first row's height serves for all cells. There has to be a row for front(), and there
    // is: Set adds eight before it calls this, and the resize handler is subscribed in Init, which
    // Set runs. With a width of 400 each cell is 200 wide, so two fit side by side.
    const auto grid = UIUtility::WidgetsGridReposition(rows, {.Base = corner - Vec3(0, ageHeight, 0),
                                                              .Breadth = static_cast<float>(width),
                                                              .NodeSize = {half, rows.front()->Height()},
                                                              .Separators = &_separators});
    // The panel grows with its content: an age label of 30 and a grid of 120 make it 150 high.
    widget.SetHeight(ageHeight + static_cast<int>(grid.Size.y));
}

void PetInfoWidget::OnClickAgeLabel() {
    constexpr int MaxWidth = 400;
    ShowTooltip(*_ageLabel->Widget(), T::Format("<em>{0}</em>", T::_("수명")),
                std::string(T::_("모든 동물들은 수명이 정해져있으며, 수명 한계를 넘으면 노화되어 능력치가 현저히 "
                                 "낮아집니다. 동물 영약을 통해 노화를 되돌릴 수 있습니다.")),
                MaxWidth);
}

void PetInfoWidget::ShowDiet(Widget& row) {
    // With no known food there is no tooltip, rather than an empty one.
    if (!_pet.Stat || _pet.Stat->EatableTags.empty())
        return;
    std::vector<std::string> names;
    for (const std::string& id : _pet.Stat->EatableTags) {
        const auto tag = Yaml::TagYaml::Get(id);
        // An id without an entry in the tag data is shown as it is, so the list stays complete.
        names.push_back(tag ? std::string(tag->Name) : id);
    }
    ShowTooltip(row, {}, T::_("{0:l:{}|, }", names));
}
