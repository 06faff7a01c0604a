/*
 * Draws the cells of the land around the player or an estate and lets him declare, expand or
 * shrink an estate by clicking them. _expandEstate decides the mode: null means declaring,
 * otherwise that estate is edited. The Open methods set the mode before the base opens the window,
 * and TryOpen draws it and listens for grid updates until TryClose. A click leads through a walk
 * or a question to a request to EstateSystem, whose reply goes to OnSuccess. Positions come as
 * tiles or as units, a unit being one cell of EstateSize by EstateSize tiles.
 */
#include "estates/EstateGridGroup.h"

#include <algorithm>

#include "buildings/SelectAreaUI.h"
#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateGroup.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstateSystem.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "input/InputSystem.h"
#include "input/UITouches.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "messages/buildings/Cost.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"

using EstateLicenseExtension::DailyCost;
using L10N::T;
using Logic::Item::Inventory;
using Shared::Economy::Currency;
using Role = Shared::Region::Role;

REFLECT(EstateGridGroup::EstateEffect, Particle, Audios, Motion)
REFLECT_COMPONENT(EstateGridGroup, UIBase,
                  FIELDS(_closeButton, _backButton, _sizeWidget, _sizeLabel, _currencyIcon, _currencyLabel, _touchBox,
                         _declareHelp, _estateEffects),
                  CALLS())

namespace {
// Neighbours across an edge; an estate does not grow over a corner.
constexpr Point2 Directions[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
constexpr Point2 CellSize{EstateInfo::EstateSize, EstateInfo::EstateSize};
constexpr float MessageDuration = 3;

Point2 FirstTile(const Point2& unit) {
    return unit * EstateInfo::EstateSize;
}

// The division drops the remainder, so the tiles of one cell share a unit. It rounds towards zero
// and so counts on coordinates from zero up.
Point2 UnitOf(const Point2& tile) {
    return {tile.x / EstateInfo::EstateSize, tile.y / EstateInfo::EstateSize};
}

engine::Vec3 MiddleOf(const Point2& unit) {
    // Half a unit is added before scaling: unit 2 has its middle 2.5 cells from the origin.
    return TerrainA6::TilePositionToClientPosition(
        (unit.ToVector2() + 0.5f) * static_cast<float>(EstateInfo::EstateSize), false);
}

std::string_view IconOf(Shared::Estate::OwnerType owner) {
    // Owners other than a player get the clan icon.
    return owner == Shared::Estate::OwnerType::Player ? Inventory::GetIcon(Currency::TStone)
                                                      : std::string_view("tstone_icon_clan");
}

std::string Stones(std::int64_t amount) {
    return Inventory::CurrencyFormat(amount, Currency::TStone);
}

// Each day costs more from then on, so what is paid in advance lasts shorter: for so many seconds.
std::string ExpansionNotice(const Messages::EstateLicense& license, double lasts) {
    const double now = Connections::Frontend().GetPredictedServerTime();
    // With a deposit that would run out in ten days but lasts seven at the new cost, this is three
    // days. DepositRunsOutAt must be set, which OnExpandEstateClick checks beforehand.
    const double shortened = *license.DepositRunsOutAt - (now + lasts);
    std::string notice(license.Type == Shared::Estate::OwnerType::ClanEstate
                           ? T::_("[icon=icon_make_alert] 확장 시 부족 영토 유지비가 늘어납니다.")
                           : T::_("[icon=icon_make_alert] 확장 시 사유지 유지비가 늘어납니다."));
    // The same limit blocks the button in OnExpandEstateClick: the deposit must cover one day at
    // the size after expanding.
    if (lasts < Times::Day)
        notice += T::_("\n<alert>[icon=icon_make_alert] 예치금이 {0} 이상이어야 확장할 수 있습니다.</alert>",
                       Stones(DailyCost(license.Type, license.Size + 1)));
    else if (shortened > 0)
        notice += T::_("\n[icon=icon_make_alert] 확장 시 유지비 상승으로 유효기간이 {0} 짧아집니다.",
                       L10N::TimedeltaFormatter::FormatTimedelta(shortened, 2, "min"));
    return notice;
}

Point2 PlayerUnit() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    // Without a player, (-1, -1) stands for no cell.
    return player ? UnitOf(player->CurrentTile) : Point2(-1, -1);
}
}

void EstateGridGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    using engine::ui::EventListener;
    // This button closes all windows, the back button just this one.
    EventListener::Get(*_closeButton).Clicked.Add(*this, [](auto*) { CloseAllUI(); });
    EventListener::Get(*_backButton).Clicked.Add(*this, [this](auto*) { Close(); });
    EventListener::Get(*_touchBox).Clicked.Add(*this, [this](auto*) { OnSelectGrid(); });
    UITouches::LetThrough(*_touchBox);  // the player walks
}

void EstateGridGroup::Open(OwnerType ownerType, int largestSize) {
    const Role role = Session::Region.Role();
    if (IsOpened())
        return;
    if (role != Role::Rural && role != Role::Urban && role != Role::Safehouse)
        return UIManager::SystemMsg(T::_("사유지를 선언할 수 없는 곳 입니다"), MessageDuration);
    _declareOwnerType = ownerType;
    _expandEstate = nullptr;
    _largestSize = largestSize;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    // Starts with the cell under the player picked, or with none if he stands on an estate.
    _selectedUnit = player && EstateSystem::GetEstateInfo(player->CurrentTile) ? Point2(-1, -1) : PlayerUnit();
    UIBase::Open();
}

void EstateGridGroup::Open(const std::shared_ptr<EstateInfo>& estate, int largestSize) {
    if (IsOpened())
        return;
    // The picked unit is left alone, since only the declaring grid reads it.
    _expandEstate = estate;
    _largestSize = largestSize;
    _declareOwnerType = OwnerType::Invalid;
    UIBase::Open();
}

bool EstateGridGroup::TryOpen() {
    _declareHelp->SetActive(!_expandEstate);
    RefreshGrid();
    RefreshSizeLabel();
    // The clan fund arrives later, so a balance from the last opening must not stay visible
    // meanwhile.
    _currencyLabel->SetText("");
    RefreshCurrencyLabel();
    // An update may change the estate, the largest size and the money, so all three are drawn
    // again. TryClose removes this handler.
    EstateSystem::Instance().EstateGridUpdated.Add(*this, [this] {
        RefreshGrid();
        RefreshSizeLabel();
        RefreshCurrencyLabel();
    });
    _view.SetZoomOutMode(true);
    return UIBase::TryOpen();
}

bool EstateGridGroup::TryClose() {
    if (SelectAreaUI::HasInstance())
        SelectAreaUI::Instance()->Hide();
    // Undoes what TryOpen set up; a handler left behind would go on redrawing the grid of a closed
    // window.
    EstateSystem::Instance().EstateGridUpdated.Remove(*this);
    _view.SetZoomOutMode(false);
    return UIBase::TryClose();
}

EstateGridGroup::OwnerType EstateGridGroup::Owner() const {
    // While expanding, _declareOwnerType is Invalid, so the licence has to tell the owner.
    return _expandEstate ? _expandEstate->License().Type : _declareOwnerType;
}

void EstateGridGroup::RefreshGrid() {
    if (!SelectAreaUI::HasInstance())
        return;
    // Chosen anew on each refresh, so the update handler needs no knowledge of the mode.
    if (_expandEstate)
        RefreshExpandGrid();
    else
        RefreshDeclareGrid();
}

// All cells around the player, with a button on the one that he has picked.
void EstateGridGroup::RefreshDeclareGrid() {
    constexpr int Window = 12;
    constexpr int ChunkTiles = TerrainA6::NumTilesInChunkX;
    const Point2 centre = TerrainA6::HasInstance() ? TerrainA6::Instance()->CenterChunkCoords() : Point2();
    // The window begins one chunk before the centre chunk on both axes: with the centre at chunk
    // (5, 5), at the first tile of chunk (4, 4).
    const Point2 origin = UnitOf(centre * ChunkTiles - Point2(ChunkTiles, ChunkTiles));
    const auto& periods = Yaml::Constants::Instance()->Estate.ActivationPeriod;
    const auto period = periods.Find(_declareOwnerType);
    // The price covers the activation period in advance at the daily cost of a single cell: a
    // period of 7 at 10 a day gives 70. An owner type without a period gives 0.
    const std::int64_t price = (period ? *period : 0) * DailyCost(_declareOwnerType, 1);

    std::vector<SelectAreaUI::AreaStruct> areas;
    for (int x = 0; x < Window; ++x)
        for (int y = 0; y < Window; ++y) {
            const Point2 unit = origin + Point2(x, y);
            // The first tile answers for the whole cell.
            const bool isTaken = EstateSystem::GetEstateInfo(FirstTile(unit)) != nullptr;
            SelectAreaUI::AreaStruct area{.Tile = FirstTile(unit),
                                          .Size = CellSize,
                                          .Color = isTaken ? PresetColor::UILightRed : PresetColor::UILightGreen};
            // The picked cell is yellow whatever its state, and is the only one with a button.
            if (unit == _selectedUnit) {
                area.Color = PresetColor::UIYellow;
                area.ButtonText = T::_("선언 {0}", Inventory::CurrencyFormat(price, IconOf(_declareOwnerType), 1));
                area.OnSelect = [this](const Point2& tile) { OnDeclareEstateClick(tile); };
            }
            areas.push_back(std::move(area));
        }
    SelectAreaUI::Instance()->Show(std::move(areas), SelectAreaUI::LayerType::Bottom);
}

// Walks around the cell and counts unbroken runs of neighbours that belong to the estate. With
// only the left and right ones there are two runs, and taking the cell out would split them.
// Right, upper corner and top form one run, so the cell may go.
bool EstateGridGroup::IsShrinkable(const std::vector<Point2>& units, const Point2& unit) {
    constexpr Point2 Ring[] = {{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}};
    int runs = 0;  // of neighbours that belong to it, going around the cell
    for (std::size_t i = 0; i < std::size(Ring); ++i) {
        // The index wraps, so the last neighbour is compared with the first and a run across the
        // start is not counted twice.
        const auto belongs = [&](std::size_t at) { return std::ranges::count(units, unit + Ring[at % 8]) > 0; };
        runs += belongs(i) && !belongs(i + 1);
    }
    // Zero runs means no neighbours, as for the last cell, or all eight. The test looks no further
    // than the ring, so a cell with two runs is refused even if they meet elsewhere.
    return runs <= 1;
}

void EstateGridGroup::RefreshExpandGrid() {
    const Messages::EstateLicense& license = _expandEstate->License();
    const std::vector<Point2>& units = _expandEstate->Units();
    // The current size counts as reached. This also keeps the number in RefreshSizeLabel up to
    // date, so the grid is refreshed before the label.
    _largestSize = std::max(license.Size, _largestSize);
    const std::string_view icon = IconOf(license.Type);
    // Growing back to a size once reached is free: at size 3 with a largest size of 5 the next
    // cell costs nothing, at size 5 it has its price.
    const std::string expand =
        license.Size < _largestSize
            ? T::_("확장 {0}무료!", engine::Concat("[c][ffffff][icon=", icon, "][-][/c]"))
            : Inventory::CurrencyFormat(
                  Yaml::CostsYaml::Instance()->Estate.GetExpandingCost(license.Type, license.Size), icon, 1);

    std::vector<SelectAreaUI::AreaStruct> areas;
    for (const Point2& unit : units)
        for (const Point2& direction : Directions) {
            // Offers each free cell next to the estate once. With units (0, 0), (1, 0) and (0, 1),
            // the cell (1, 1) borders two of them, and the search through the areas keeps it from
            // being added twice.
            const Point2 tile = FirstTile(unit + direction);
            if (!EstateSystem::GetEstateInfo(tile) && !_expandEstate->HasUnit(unit + direction) &&
                !std::ranges::count(areas, tile, &SelectAreaUI::AreaStruct::Tile))
                areas.push_back({.Tile = tile,
                                 .Size = CellSize,
                                 .Color = {1, 1, 1, 1},
                                 .ButtonText = expand,
                                 .OnSelect = [this](const Point2& picked) { OnExpandEstateClick(picked); }});
        }
    // The estate's own cells get a button only where removal leaves their neighbours joined.
    for (const Point2& unit : units)
        if (IsShrinkable(units, unit))
            areas.push_back({.Tile = FirstTile(unit),
                             .Size = CellSize,
                             .Color = {1, 1, 1, 1},
                             .ButtonText = std::string(T::_("축소")),
                             .ButtonStyle = PresetButton::Style::Border,
                             .ButtonColor = PresetColor::UILightRed,
                             .OnSelect = [this](const Point2& picked) { OnShrinkEstateClick(picked); }});
    SelectAreaUI::Instance()->Show(std::move(areas), SelectAreaUI::LayerType::Bottom);
}

void EstateGridGroup::RefreshSizeLabel() {
    // The whole widget is hidden while no largest size is known; when declaring, the first number
    // is 0.
    _sizeWidget->SetActive(_largestSize != 0);
    const int size = _expandEstate ? _expandEstate->License().Size : 0;
    _sizeLabel->SetText(engine::Concat(size, " [FFFFFF7F]/ ", _largestSize, "[-]"));
}

void EstateGridGroup::RefreshCurrencyLabel() {
    _currencyIcon->SetSpriteName(IconOf(Owner()));
    // The player's wallet is at hand, while the clan fund has to be asked for.
    if (Owner() == OwnerType::Player)
        return _currencyLabel->SetText(
            Inventory::CurrencyFormat(WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::TStone)));
    ClanSystem::GetClanFund([self = engine::Ref(this)](const Messages::Costs& fund) {
        // A fund without this currency is shown as 0.
        const auto* stones = fund._Costs.Find(Currency::TStone);
        // The window may have been closed while the fund was on its way.
        if (self && self->IsOpened())
            self->_currencyLabel->SetText(Inventory::CurrencyFormat(stones ? *stones : 0));
    });
}

void EstateGridGroup::OnSelectGrid() {
    const TouchEvent* touch = InputSystem::Instance().Touch().CurrentTouchEvent();
    // Picking a cell belongs to declaring; an existing estate is changed through the buttons on
    // its cells.
    if (_expandEstate || !touch)
        return;
    const engine::Vec3 place = MainCamera::ScreenPosToWorldPos({touch->CurrentPos.x, touch->CurrentPos.y, 0});
    const engine::Vec2 at = TerrainA6::ClientPositionToTilePosition(place);
    const Point2 tile(static_cast<int>(at.x), static_cast<int>(at.y));
    if (const auto estate = EstateSystem::GetEstateInfo(tile))
        return UIManager::SystemMsg(estate->License().Type == OwnerType::System
                                        ? T::_("사유지를 선언할 수 없는 곳입니다")
                                        : T::_("다른 사람의 사유지 입니다"),
                                    MessageDuration);
    // Clicking the picked cell again changes nothing, so the grid is not rebuilt.
    if (UnitOf(tile) == _selectedUnit)
        return;
    _selectedUnit = UnitOf(tile);
    RefreshGrid();
}

// He has to go there to plant his flag.
void EstateGridGroup::OnDeclareEstateClick(const Point2& tile) {
    const Point2 unit = UnitOf(tile);
    if (!PlayerController::HasInstance())
        return;
    // The request is sent from the callback of the walk, not at the click. Unit and owner are
    // captured by value, because the members may have changed for another opening by then.
    PlayerController::Instance()->MoveToPosition(
        MiddleOf(unit),
        [self = engine::Ref(this), unit, owner = _declareOwnerType] {
            EstateSystem::Instance().DeclareEstate(owner, unit, [self, unit, owner](const auto& license) {
                if (!self)
                    return;
                // The windows were closed right after the request, so the effect is played over
                // the bare ground when the reply comes.
                self->ShowPlayerEstateDeclareEffect(
                    owner == OwnerType::Player ? EstateEffectType::PrivateDeclare : EstateEffectType::ClanDeclare,
                    unit);
                self->OnSuccess(license);
            });
            CloseAllUI();
        },
        TerrainA6::SingleTileSize);
}

void EstateGridGroup::OnExpandEstateClick(const Point2& tile) {
    const Messages::EstateLicense license = _expandEstate->License();
    const bool isClan = license.Type == OwnerType::ClanEstate;
    const std::int64_t costNext = DailyCost(license.Type, license.Size + 1);
    // The cost is a divisor below, and ExpansionNotice reads DepositRunsOutAt unchecked, so
    // neither may be missing.
    if (!license.Deposit || !license.DepositRunsOutAt || costNext <= 0)
        return;
    // The deposit divided by the new daily cost gives days, turned into seconds: 300 left at 100 a
    // day lasts three days, 50 only half a day, which blocks expanding.
    const double lasts =
        static_cast<double>(EstateLicenseExtension::DepositLeft(license)) * Times::Day / static_cast<double>(costNext);
    const bool isBlocked = lasts < Times::Day;

    MessageBox& box = *UIManager::MessageBox();
    box.AddKeyValueInfo(T::_("1일 유지비"),
                        engine::Concat(Stones(DailyCost(license.Type, license.Size)), " [preset=animation_arrow] <em>",
                                       Stones(costNext), "</em>"));
    if (isClan)
        box.SetClanFund();
    else
        box.SetCurrencyInfo(Currency::TStone);
    // Follows the same rule as the buttons on the grid, so both name the same price.
    const std::string confirm =
        license.Size < _largestSize
            ? std::string(T::_("확장 무료!"))
            : Inventory::ToCurrencyButtonText(
                  T::_("확장"), Yaml::CostsYaml::Instance()->Estate.GetExpandingCost(license.Type, license.Size),
                  Currency::TStone);
    // Stays empty when blocked; the confirm button is disabled then as well, but the costs can
    // still be read.
    MessageBox::OnSelect onSelect;
    if (!isBlocked)
        onSelect = [self = engine::Ref(this), id = license.EstateId, unit = UnitOf(tile)](int index) {
            // Index 0 is the confirm button, the first in the list given to Show; cancelling gives
            // another index and does nothing.
            if (index == 0 && self)
                self->Expand(id, unit);
        };
    box.Show(isClan ? T::_("부족 영토를 {0}칸으로 확장합니다.", license.Size + 1)
                    : T::_("사유지를 {0}칸으로 확장합니다.", license.Size + 1),
             ExpansionNotice(license, lasts), std::move(onSelect),
             {{confirm, !isBlocked}, {std::string(T::_("취소"))}});
}

void EstateGridGroup::Expand(const std::string& estateId, const Point2& unit) {
    EstateSystem::ExpandEstate(estateId, unit,
                               [self = engine::Ref(this), unit](const Messages::EstateLicense& license) {
                                   if (!self)
                                       return;
                                   // The owner is taken from the licence in the reply, so the
                                   // effect does not depend on what the window shows by then.
                                   const bool isClan = license.Type == OwnerType::ClanEstate;
                                   self->ShowPlayerEstateDeclareEffect(
                                       isClan ? EstateEffectType::ClanExpand : EstateEffectType::PrivateExpand, unit);
                                   self->OnSuccess(license);
                               });
}

void EstateGridGroup::OnShrinkEstateClick(const Point2& tile) {
    const Messages::EstateLicense& license = _expandEstate->License();
    const bool isClan = license.Type == OwnerType::ClanEstate;
    // Giving up the last cell means losing the estate, so texts and confirmation differ.
    const bool isLast = license.Size <= 1;
    const auto free = T::_("축소 후 다시 확장할 때는 비용이 들지 않습니다.");
    const auto refund = isClan ? T::_("최대 유효기한을 초과하는 부분의 예치금은 부족 자금으로 돌려받습니다.")
                               : T::_("최대 유효기한을 초과하는 부분의 예치금은 소지금으로 돌려받습니다.");
    const auto atOnce = T::_("[icon=icon_make_alert] 즉시 소유권을 잃게 되므로 건물을 미리 포장하는 것이 좋습니다.");
    const auto warning =
        isLast   ? atOnce
        : isClan ? T::_(
                       "[icon=icon_make_alert] 축소한 부족 영토의 소유권을 잃게 되므로, 건물을 미리 포장하는 것이 "
                       "좋습니다.")
                 : T::_(
                       "[icon=icon_make_alert] 축소한 사유지의 소유권을 잃게 되므로, 건물을 미리 포장하는 것이 "
                       "좋습니다.");
    const std::string question = isLast ? std::string(isClan ? T::_("마지막 부족 영토 입니다. 정말 포기하시겠습니까?")
                                                             : T::_("마지막 사유지 입니다. 정말 포기하시겠습니까?"))
                                 : isClan ? T::_("부족 영토를 {0}칸으로 축소합니다.", license.Size - 1)
                                          : T::_("사유지를 {0}칸으로 축소합니다.", license.Size - 1);

    // Serves both questions below. The window may have been opened for declaring in the meantime,
    // which leaves _expandEstate null, so it is checked at the answer.
    const auto shrink = [self = engine::Ref(this), unit = UnitOf(tile)](bool isOk) {
        if (isOk && self && self->_expandEstate)
            self->Shrink(unit);
    };
    const std::string last = engine::Concat(isClan ? T::_("부족 영토 포기 후 다시 확장할 때 비용이 들지 않습니다.")
                                                   : T::_("사유지 포기 후 다시 확장할 때 비용이 들지 않습니다."),
                                            '\n', atOnce);
    MessageBox& box = *UIManager::MessageBox();
    box.AddKeyValueInfo(T::_("1일 유지비"),
                        engine::Concat(Stones(DailyCost(license.Type, license.Size)), " [preset=animation_arrow] ",
                                       Stones(DailyCost(license.Type, license.Size - 1))));
    box.Show(
        question, engine::Concat(free, '\n', refund, '\n', warning),
        [isLast, shrink, last](bool isOk) {
            // With more cells left, one yes is enough. For the last cell a yes leads to a second
            // question, and only its answer shrinks; a no is passed on and ignored.
            if (!isLast || !isOk)
                return shrink(isOk);
            UIManager::MessageBox()->Show(T::_("모든 건물의 소유권을 잃습니다. 정말 포기하시겠습니까?"), last, shrink);
        },
        T::_("축소"), T::_("취소"));
}

// The estate may have changed while the player was thinking.
void EstateGridGroup::Shrink(const Point2& unit) {
    const Messages::EstateLicense& license = _expandEstate->License();
    // The size is read again now: if two cells were left when the question came up and one is left
    // at the answer, the estate is removed, not shrunk.
    if (license.Size <= 1) {
        EstateSystem::RemoveEstate(license.EstateId);
        return CloseAllUI();
    }
    EstateSystem::ShrinkEstate(license.EstateId, unit, [self = engine::Ref(this)](const auto& shrunk) {
        if (self)
            self->OnSuccess(shrunk);
    });
    // When the player stands on the cell given up, the windows close at once, without waiting for
    // the reply.
    if (PlayerUnit() == unit)
        CloseAllUI();
}

void EstateGridGroup::OnSuccess(const Messages::EstateLicense& license) {
    // The estate window is told only if it can be found; the grid itself is redrawn through
    // EstateGridUpdated.
    if (auto* estates = UIManager::FindScript<EstateGroup>())
        estates->OnEstateLicenseChange(license.Type, license);
}

void EstateGridGroup::ShowPlayerEstateDeclareEffect(EstateEffectType type, const Point2& unit) {
    // The type is used as an index, so the configured effects must stand in the order of the enum.
    // A type past the end of the list has no effect.
    const auto index = static_cast<std::size_t>(type);
    if (index >= _estateEffects.size())
        return;
    const EstateEffect& effect = _estateEffects[index];
    for (const AudioClipType& sound : effect.Audios)
        SoundManager::PlayEvent(sound);
    // An effect may come without a motion; its sounds and particles are still played.
    if (!effect.Motion.empty() && PlayerController::HasInstance())
        PlayerController::MotionUpdater()->Motion(effect.Motion);
    // The particles appear in the middle of the cell, wherever the player is.
    ParticleManager::Emit(effect.Particle, {.Position = MiddleOf(unit)});
}
