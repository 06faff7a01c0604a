/*
 * Shows the tribe's warphole in one of three forms: held, lost, or none at all. ClanBasePage
 * chooses the form from the data and passes it on; the two widgets rely on that choice and read
 * optional fields without checking them again. The held page keeps a copy of the data and redraws
 * itself from it when a deadline passes or its battle bar changes width. It also leads to the
 * warphole, for a price during war while the free visit is not yet due, and sends a changed fee
 * when it is disabled.
 */
#include "clans/ClanBasePage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "clans/AdvancedResearchInfoWidget.h"
#include "clans/ClanBattleCycleWidget.h"
#include "clans/ClanSystem.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateGroup.h"
#include "estates/EstateSystem.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "gamedata/ExploreData.h"
#include "items/Inventory.h"
#include "map/MapPositionParser.h"
#include "net/Connections.h"
#include "net/Money.h"
#include "player/PlayerBehavior.h"
#include "text/Culture.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/IntSelector.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/labels/Countdown.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"
#include "world/TerrainA6.h"

using L10N::T;
using L10N::TimedeltaFormatter;
using Logic::Item::Inventory;
using Shared::Economy::Currency;
using Shared::Estate::OwnerType;

REFLECT_COMPONENT(ClanBaseWidget, engine::ui::Widget,
                  FIELDS(_titleLabel, _subtitleLabel, _cycleCountLabel, _stateSprite, _stateChangeAtLabel,
                         _stateChangeAtTimeLabel, _scrollView, _tunerHelpTooltip, _tunerStrengthHelpTooltip,
                         _taxHelpTooltip, _taxRatioHelpTooltip, _advancedResearchInfoWidget, _battleCycleInfoWidget,
                         _tunerSpritebase, _tunerStrengthLabel, _taxLabel, _taxRateLabel, _taxRateSelector, _warpButton,
                         _warpCooltimeLabel),
                  CALLS())
REFLECT_COMPONENT(ClanBaseLostWidget, engine::ui::Widget,
                  FIELDS(_locationLabel, _defenceCycleLabel, _defenceDurationValueLabel, _unoccupiedAtValueLabel,
                         _unoccupiedByValueLabel),
                  CALLS())
REFLECT_COMPONENT(ClanBasePage, engine::Component, FIELDS(_emptyPage, _mainPage, _lostPage), CALLS())

namespace {
// "바람 잔 바닷가 (120, 45)"
std::string PlaceOf(const Messages::RegionTile& location) {
    // The tile goes through world position to the coordinates that players see, and is rounded
    // there for the text.
    const Point2 place = MapPositionParser::Round(
        MapPositionParser::PositionToHumaneTile(TerrainA6::TilePositionToWorldPosition(location.Tile, false)));
    return engine::Concat(std::string(location.Region.Name), ' ', MapPositionParser::ToString(place));
}

int ToPercent(float share) {
    // Rounds where a bare cast would cut off: 0.126 gives 13, not 12. A whole percent divided by
    // 100 comes back as the same percent, which OnDisable relies on.
    return static_cast<int>(std::nearbyint(share * 100));
}

// A caption that explains itself when it is tapped.
void Explain(engine::ui::Label& caption, std::string_view text, std::string help) {
    caption.SetText(engine::Concat(text, " [icon=icon_question_big]"));
    // The handler refers to the caption and hangs on the caption's own object. It takes over the
    // help text, as the caller's string is gone by the time of a tap.
    engine::ui::EventListener::Get(caption.Object()).Clicked.Set([&caption, help = std::move(help)](auto*) {
        constexpr float ShownFor = 30;
        auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
        popup->Set({}, help, 400);
        popup->Direction = TooltipBase::TooltipDirection::Vertical;
        popup->Show(caption, {0, 5}, ShownFor);
    });
}
}

void ClanBasePage::Show(const Messages::EstateLicenses& estateLicenses) {
    const auto& base = estateLicenses.ClanCargoWaphole;
    // These conditions are what the pages need: the held one reads Location and BattleInfo, the
    // lost one Location and both times of occupation. A warphole with a place and both times but
    // no battle counts as lost; with a place alone, the empty page is shown.
    const bool isHeld = base && base->Location && base->BattleInfo;
    const bool isLost = !isHeld && base && base->Location && base->OccupiedAt && base->OccupiedUntil;
    Object().SetActive(true);
    _mainPage->Object().SetActive(isHeld);
    _lostPage->Object().SetActive(isLost);
    _emptyPage->SetActive(!isHeld && !isLost);
    if (isHeld)
        _mainPage->Set(estateLicenses);
    else if (isLost)
        _lostPage->Set(*base);
}

void ClanBaseWidget::OnCreate() {
    const auto constants = Yaml::Constants::Instance();
    _tuners.SetBase(_tunerSpritebase);
    _tuners.SetUseBase(true);
    _tuners.Init();
    _warpButton->Clicked.Add(*this, &ClanBaseWidget::OnClickWarp);
    Explain(*_tunerHelpTooltip, T::_("워프홀 튜너"),
            T::_("워프홀 튜너는 화물 워프홀이 전쟁 기간일 때 점령되는 것을 막습니다. 워프홀 튜너가 하나라도 존재하는 "
                 "거점은 점령이 불가능합니다. 최대 {0}개까지만 건설할 수 있습니다.",
                 constants ? constants->War.MaxTunerCount : 0));
    Explain(
        *_tunerStrengthHelpTooltip, T::_("워프홀 튜너의 강인도"),
        std::string(T::_("워프홀 튜너의 강인도가 높으면 공격으로부터 피해를 덜 입습니다. 강인도가 낮아질수록 더 많은 "
                         "피해를 입게 됩니다.")));
    Explain(*_taxHelpTooltip, T::_("누적 이용료"),
            std::string(T::_("화물 워프홀 이용자들로부터 징수한 이용요금입니다. 이 금액은 부족 자금으로 자동 "
                             "이체됩니다.")));
    Explain(*_taxRatioHelpTooltip, T::_("이용 요금 조정"),
            std::string(T::_("화물 워프홀을 이용하는 이용자들에게 받을 이용요금 비율을 조정합니다.")));
}

void ClanBaseWidget::Set(const Messages::EstateLicenses& data) {
    // Stored first, as all the steps below read _data. The tuner pool must have been prepared by
    // OnCreate, and the scroll view is laid out last, once the contents are in place.
    _data = data;
    RefreshTitle();
    RefreshWarpButton();
    _advancedResearchInfoWidget->RefreshList();
    RefreshBattleInfo();
    RefreshTuner();
    RefreshTax();
    CalcNextUpdateAt();
    _scrollView->Reposition(false, true);
}

void ClanBaseWidget::OnFrame() {
    // The bar of the battles gets its width only when the page has been laid out.
    const int width = _battleCycleInfoWidget->Width();
    // The exchange runs on every frame, so one change of width causes one redraw. The width starts
    // at 0, so the first real width counts as a change; without data there is nothing to redraw.
    const bool isResized = std::exchange(_barWidth, width) != width && _data.ClanCargoWaphole;
    if (isResized || (_nextRefreshTime > 0 && engine::Time::Now > _nextRefreshTime)) {
        _nextRefreshTime = 0;
        // Set assigns to _data, so it gets a copy and not a reference to the very member it
        // overwrites. It also works out the next deadline anew.
        Set(Messages::EstateLicenses(_data));
    }
}

// The fee is sent once, when the chief leaves the page.
void ClanBaseWidget::OnDisable() {
    // RefreshTax switches the selector on for the chief alone, so its own flag tells whether there
    // is a choice to send.
    if (const auto& base = _data.ClanCargoWaphole; base && _taxRateSelector->Object().OwnActive()) {
        const int percent = _taxRateSelector->Value();
        const float rate = static_cast<float>(percent) / 100;
        // Compared in whole percents, the unit of the selector: a stored rate of 0.126 shows as
        // 13, and leaving it at 13 sends nothing. After a change the new rate goes into _data too,
        // so that disabling the page again does not send it twice, and the window gets the same
        // data.
        if (percent != ToPercent(base->RewardInfo.TaxRate)) {
            EstateSystem::SetCargoWarpholeTaxRate(rate);
            _data.ClanCargoWaphole->RewardInfo.TaxRate = rate;
            if (auto* window = Object().GetInParent<EstateGroup>())
                window->OnClanCargoWarpholeChange(_data.ClanCargoWaphole);
        }
    }
    Widget::OnDisable();
}

void ClanBaseWidget::RefreshTitle() {
    const Messages::RegionTile& location = *_data.ClanCargoWaphole->Location;
    const ExploreData::Region region(location.Region);
    _titleLabel->SetText(PlaceOf(location));
    _subtitleLabel->SetText(engine::Concat(LocalizeUtil::FormatLevel(region.Level()), ' ', T::GetName(region.Role())));
}

// In times of war, whoever has been there lately pays.
bool ClanBaseWidget::IsWarpPaid() const {
    const double now = Times::ServerTime();
    const auto& base = _data.ClanCargoWaphole;
    // Both must hold: the free visit is still ahead, and the protection is over. At 1000, with the
    // visit free from 1300, a protection until 900 means paying, and one until 1100 means going
    // free.
    return now < _data.ClanCargoWarpholeVisitAvailableAt && base && base->BattleInfo &&
           base->BattleInfo->CycleProtectionUntil <= now;
}

std::int64_t ClanBaseWidget::WarpPrice() const {
    const auto& costs = Yaml::CostsYaml::Instance();
    // The price depends on the time left, so it is worked out anew at each call and not stored.
    const double left = _data.ClanCargoWarpholeVisitAvailableAt - Times::ServerTime();
    return costs ? costs->ClanWarpholeVisit.GetAmount({{"left_time", left}}) : 0;
}

void ClanBaseWidget::RefreshWarpButton() {
    const bool isPaid = IsWarpPaid();
    _warpButton->SetStyle(isPaid ? PresetButton::Style::Border : PresetButton::Style::Solid);
    _warpButton->SetText(T::_("거점으로 워프"));
    if (!isPaid)
        return _warpCooltimeLabel->SetText("");
    // Each update writes the price into the button as well as the time into the label, so the two
    // stay in step. When the wait is over, the refresh planned by CalcNextUpdateAt brings back the
    // free look.
    Countdown::Until(_data.ClanCargoWarpholeVisitAvailableAt, [this](double left) {
        const auto& costs = Yaml::CostsYaml::Instance();
        if (costs)
            _warpButton->SetText(
                T::_("거점으로 워프 {0}", Inventory::CurrencyFormat(WarpPrice(), costs->ClanWarpholeVisit.Currency)));
        return T::_("{0} 후 무료", TimedeltaFormatter::ColonFormatTimedelta(left));
    }).ShowIn(*_warpCooltimeLabel);
}

void ClanBaseWidget::OnClickWarp() {
    const auto& costs = Yaml::CostsYaml::Instance();
    if (!IsWarpPaid() || !costs)
        return Warp(0);
    const Currency currency = costs->ClanWarpholeVisit.Currency;
    UIManager::MessageBox()->ShowPayConfirm(
        WarpPrice(), currency,
        T::_("재사용 대기시간 중 거점으로 귀환하려면 워프젬이 소모됩니다.\n{0:을} 사용하여 거점으로 귀환하시겠습니까?",
             Inventory::CurrencyFormat(WarpPrice(), currency)),
        [self = engine::Ref(this)](bool isSure) {
            // Time passes while the question is open, so the price is taken again at the answer.
            // If the wait or the war has ended by then, the warp is free.
            if (self && isSure)
                Warp(self->IsWarpPaid() ? self->WarpPrice() : 0);
        });
}

void ClanBaseWidget::Warp(std::int64_t price) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const auto& costs = Yaml::CostsYaml::Instance();
    if (!player)
        return;
    std::optional<Money> cost;
    if (price > 0 && costs)
        cost = Money(price, costs->ClanWarpholeVisit.Currency);
    // Closing the UI may end the page that called; this method is static and uses none of its
    // members afterwards. A free visit is sent with no cost at all, not with a cost of 0.
    UIBase::CloseAllUI();
    EstateSystem::VisitEstate(OwnerType::ClanWarphole, player->Clan.ClanId, cost);
}

void ClanBaseWidget::RefreshBattleInfo() {
    const Messages::ClanBattle& battle = *_data.ClanCargoWaphole->BattleInfo;
    _battleCycleInfoWidget->Set(battle);
    _cycleCountLabel->SetText(T::_("{0} 회차", engine::Concat("[b]", battle.Cycle, "[/b]")));
    const bool isPeace = Times::ServerTime() < battle.CycleProtectionUntil;
    _stateSprite->SetSpriteName(isPeace ? "estate_peace" : "act_Attack");
    _stateSprite->SetColor(isPeace ? PresetColor::UIWhite : engine::Color::FromBytes(186, 46, 46));
    _stateChangeAtLabel->SetText(isPeace ? T::_("전쟁 시작까지 남은 시간") : T::_("전쟁 기간 종료까지 남은 시간"));
    // A cycle begins with peace and ends with war, so the time left runs to the end of the
    // protection first and then to the end of the cycle.
    Countdown::Until(isPeace ? battle.CycleProtectionUntil : battle.CycleUntil, [](double left) {
        return TimedeltaFormatter::FormatTimedelta(left, 2, "sec");
    }).ShowIn(*_stateChangeAtTimeLabel);
}

void ClanBaseWidget::RefreshTuner() {
    constexpr int Gap = 14;
    const Messages::ClanBattle& battle = *_data.ClanCargoWaphole->BattleInfo;
    const auto constants = Yaml::Constants::Instance();
    // Shows a place for each tuner that could be built, but never fewer than there are. With a
    // maximum of 5 and 2 built, two of five are yellow and three pale; without constants, just the
    // two are shown.
    _tuners.Set(std::max(constants ? constants->War.MaxTunerCount : 0, battle.TunerCount));
    for (int i = 0; i < _tuners.Count(); ++i)
        _tuners[i]->SetColor(i < battle.TunerCount ? PresetColor::UIYellow : engine::Color{1, 1, 1, 0.5f});
    _tuners.Reposition({-1, 0, 0}, Gap);
    _tunerStrengthLabel->SetText(T::Format("{0:P0}", battle.TunerStrength));
}

void ClanBaseWidget::RefreshTax() {
    const Messages::ClanBattleReward& reward = _data.ClanCargoWaphole->RewardInfo;
    const bool isChief = ClanSystem::IsPlayerChief();
    _taxLabel->SetText(Inventory::CurrencyFormat(reward.TotalTax, Currency::TStone));
    _taxRateLabel->SetText(isChief ? std::string() : T::Format("{0:P0}", reward.TaxRate));
    _taxRateSelector->Object().SetActive(isChief);
    _taxRateSelector->Set(ToPercent(reward.TaxRate), 0, 100);
}

// Whatever changes first.
void ClanBaseWidget::CalcNextUpdateAt() {
    const Messages::ClanBattle& battle = *_data.ClanCargoWaphole->BattleInfo;
    const double now = Times::ServerTime();
    _nextRefreshTime = 0;
    // Times already past are skipped, or the page would redraw on every frame. At 1000, with times
    // 1300, 900 and 5000, the choice is 1300. It is kept as frame time because OnFrame compares it
    // with the engine's clock; if nothing lies ahead, it stays 0.
    for (const double time : {_data.ClanCargoWarpholeVisitAvailableAt, battle.CycleProtectionUntil, battle.CycleUntil})
        if (const float at = Times::UnixTimeToFrameTime(time);
            time > now && (_nextRefreshTime <= 0 || at < _nextRefreshTime))
            _nextRefreshTime = at;
}

void ClanBaseLostWidget::Set(const Messages::ClanCargoWarphole& data) {
    _locationLabel->SetText(PlaceOf(*data.Location));
    _defenceCycleLabel->SetText(T::_("<em>{0}</em>회차 방어 성공", data.MaxDefensedDays));
    _defenceDurationValueLabel->SetText(
        TimedeltaFormatter::FormatTimedelta(*data.OccupiedUntil - *data.OccupiedAt, 2, "min"));
    _unoccupiedAtValueLabel->SetText(T::Culture().Format(Times::UnixTimeToClientTime(*data.OccupiedUntil), "g"));
    _unoccupiedByValueLabel->SetText("");
    // Stored before asking, as the reply is matched against it: an answer for an earlier tribe
    // must not put its name here. The label was emptied above, so it stays blank when nobody is
    // named.
    _unoccupiedBy = data.UnoccupiedBy.value_or("");
    if (!_unoccupiedBy.empty())
        ClanSystem::GetClanInfo(
            _unoccupiedBy,
            [self = engine::Ref(this)](const ClanSystem::ClanPtr& clan) {
                if (self && clan && clan->Id == self->_unoccupiedBy)
                    self->_unoccupiedByValueLabel->SetText(clan->Name);
            },
            false, false);
}
