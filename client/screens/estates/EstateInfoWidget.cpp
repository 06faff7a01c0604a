/*
 * Shows one estate licence: its place, size, deposit, daily upkeep and the time left. Set stores
 * the licence and fills in what is known at once, while emblem, name and level wait for the
 * region's record, which comes through a callback. From then on OnFrame keeps two labels fresh:
 * the timer when its next update is due, and the deposit, which is worked out each frame but
 * written only when the amount differs. Clicks on the captions open tooltips worded for the owner
 * of the licence.
 */
#include "estates/EstateInfoWidget.h"

#include <algorithm>
#include <cmath>

#include "clans/ClanSystem.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateLicenseExtension.h"
#include "gamedata/ExploreData.h"
#include "items/Inventory.h"
#include "map/MapPositionParser.h"
#include "net/Connections.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "world/Regions.h"
#include "world/TerrainA6.h"

using L10N::T;
using Logic::Item::Inventory;
using Shared::Economy::Currency;
using Shared::Estate::OwnerType;

REFLECT_COMPONENT(EstateInfoWidget, engine::Component,
                  FIELDS(_titleLabel, _emblemSprite, _nameLabel, _posLabel, _levelLabel, _periodLabel, _sizeLabel,
                         _sizeValueLabel, _costLabel, _costValueLabel, _costPerDayLabel, _costPerDayValueLabel,
                         _helperLabel),
                  CALLS())

namespace {
// These texts are only marked for translation here; ShowHelp translates the chosen one when a
// tooltip opens.
constexpr std::string_view SizeHelp = T::N_(
    "사유지의 현재 크기가 최대 크기보다 작다면, 최대크기까지 확장하는데는 추가로 티스톤이 들지 않습니다. 최대 크기를 "
    "확장할 때만 티스톤이 필요합니다");
constexpr std::string_view ClanSizeHelp = T::N_(
    "부족 영토의 현재 크기가 최대 크기보다 작다면, 최대크기까지 확장하는데는 추가로 티스톤이 들지 않습니다. 최대 "
    "크기를 "
    "확장할 때만 티스톤이 필요합니다");
constexpr std::string_view CostHelp = T::N_(
    "사유지의 크기와 예치금 액수에 따라 사유지 기간이 결정됩니다. 예치금을 늘리려면 우측의 사유지 기간 연장 버튼을 "
    "누르세요");
constexpr std::string_view ClanCostHelp = T::N_(
    "부족 영토의 크기와 예치금 액수에 따라 부족 영토 기간이 결정됩니다. 예치금을 늘리려면 우측의 부족 영토 기간 연장 "
    "버튼을 누르세요");
constexpr std::string_view DailyHelp =
    T::N_("사유지의 크기에 비례하여 1일 유지비가 결정됩니다. 유지비는 지속적으로 예치금에서 차감됩니다");
constexpr std::string_view ClanDailyHelp =
    T::N_("부족 영토의 크기에 비례하여 1일 유지비가 결정됩니다. 유지비는 지속적으로 예치금에서 차감됩니다");
constexpr std::string_view AgainHelp = T::N_(
    "사유지 권한을 포기한 뒤, 다시 사유지를 선언할 때에는 <em>사유지 선언 비용만 들고, 한번 확장했던 땅 크기만큼은 "
    "확장 "
    "비용이 무료</em>입니다!");
}

void EstateInfoWidget::OnFirstFrame() {
    // Both wordings are bound once. ShowHelp picks one at the click by the licence then shown, so
    // Set need not register anything again.
    const auto help = [this](engine::ui::Label* label, std::string_view player, std::string_view clan) {
        engine::ui::EventListener::Get(label->Object()).Clicked.Add(*this, [this, label, player, clan](auto*) {
            ShowHelp(label, player, clan);
        });
    };
    help(_sizeLabel, SizeHelp, ClanSizeHelp);
    help(_costLabel, CostHelp, ClanCostHelp);
    help(_costPerDayLabel, DailyHelp, ClanDailyHelp);
    help(_helperLabel, AgainHelp, AgainHelp);
}

void EstateInfoWidget::ShowHelp(engine::ui::Label* label, std::string_view playerText, std::string_view clanText) {
    constexpr int Width = 400;
    constexpr float Duration = 30;
    auto* tooltip = UIManager::Popup() ? UIManager::Popup()->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Set({}, std::string(T::_(_license.Type == OwnerType::ClanEstate ? clanText : playerText)), Width);
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*label, engine::Vec2(0), Duration);
}

void EstateInfoWidget::Set(const Messages::EstateLicense& info, int largestSize) {
    _license = info;
    if (info.Type == OwnerType::ClanEstate) {
        const auto& clan = ClanSystem::Instance().PlayerClan();
        _titleLabel->SetText(T::_("<em>{0} 부족</em> 영토", clan ? clan->Name : ""));
    } else {
        _titleLabel->SetText(T::_("개인 사유지"));
    }
    const engine::Vec2 place =
        MapPositionParser::PositionToHumaneTile(TerrainA6::TilePositionToWorldPosition(info.Tile, false));
    _posLabel->SetText(engine::Concat(static_cast<int>(place.x), ", ", static_cast<int>(place.y)));
    _sizeValueLabel->SetText(engine::Concat("<em>", info.Size, "</em> / ", largestSize));
    _costPerDayValueLabel->SetText(
        Inventory::CurrencyFormat(EstateLicenseExtension::DailyCost(info), Currency::TStone));
    // Emptied first, or the region of the former licence would stay on view until the new record
    // arrives.
    _emblemSprite->SetActive(false);
    _nameLabel->SetText("");
    _levelLabel->SetText("");

    UpdateLabels();
    UpdateTimer();
    // UpdateCost works with amounts of 0 or more, so -1 matches none of them and the label is
    // surely written for the new licence.
    _costValue = -1;
    UpdateCost();
    // Set may be called with another licence before the answer comes, so a record for a region no
    // longer shown is dropped, as is one without an id.
    Regions::GetRegion(info.RegionId, [self = engine::Ref(this), id = info.RegionId](const Messages::Region& region) {
        if (self && self->_license.RegionId == id && !region.Id.empty())
            self->OnRegion(region);
    });
}

void EstateInfoWidget::UpdateLabels() {
    _sizeLabel->SetText(_license.Type == OwnerType::ClanEstate
                            ? T::_("부족 영토 크기 현재 / 최대 [icon=icon_question_big]")
                            : T::_("사유지 크기 현재 / 최대 [icon=icon_question_big]"));
    _costLabel->SetText(T::_("예치금 [icon=icon_question_big]"));
    _costPerDayLabel->SetText(T::_("1일 유지비 [icon=icon_question_big]"));
    _helperLabel->SetText(T::_("사유지 이사할 때 <em>재확장 비용 무료</em> [icon=icon_question_big]"));
}

void EstateInfoWidget::OnRegion(const Messages::Region& record) {
    const ExploreData::Region region(record);
    _emblemSprite->SetActive(true);
    ExploreData::Region::InstantiateIcon(*_emblemSprite, region.GetEmblem());
    _nameLabel->SetText(region.Name);
    _levelLabel->SetText(T::Format("{0:lv:} {1}", region.Level(), T::GetName(region.MajorBiome())));
}

void EstateInfoWidget::GetTimerText(const Messages::EstateLicense& license, std::string& text, engine::Color& color,
                                    float& nextUpdateDelay) {
    constexpr double ThreeDays = 3 * 86400;
    constexpr engine::Color Urgent = engine::Color::FromBytes(245, 62, 62);
    const double now = Connections::Frontend().GetPredictedServerTime();
    text.clear();
    color = {1, 1, 1, 1};
    nextUpdateDelay = 0;
    // Without both times, or once the licence has ended, the text stays empty and the delay 0,
    // which stops the timer.
    if (!license.DepositRunsOutAt || !license.ExpiresAt || now > *license.ExpiresAt)
        return;
    const double paid = *license.DepositRunsOutAt - now;
    // Counts down to the end of the deposit and, after that, to the end of the licence. A deposit
    // for 4 more days gives plain white text; for 2 days, red with an alert; a spent one with 20
    // hours until ExpiresAt gives the expired text with those 20 hours.
    const double left = paid > 0 ? paid : *license.ExpiresAt - now;
    const std::string duration = L10N::TimedeltaFormatter::FormatTimedelta(left, 2, "min");
    // The next update waits for what is left over beyond whole units of the smallest unit shown.
    // With 7325 seconds left and a unit of 60 the remainder is 5, so the text is renewed in 5
    // seconds.
    const int unit = L10N::TimedeltaFormatter::CurrentMinUnit();
    nextUpdateDelay = unit >= 1 ? static_cast<float>(std::fmod(left, unit)) : 0;
    if (paid > ThreeDays) {
        text = T::_("{0} 남음", duration);
        return;
    }
    color = Urgent;
    text = paid > 0 ? T::_("[icon=icon_make_alert] {0} 남음", duration)
                    : T::_("[icon=icon_make_alert] 만료됨 ({0} 후 완전히 사라짐)", duration);
}

void EstateInfoWidget::UpdateTimer() {
    std::string text;
    engine::Color color;
    float delay = 0;
    GetTimerText(_license, text, color, delay);
    _periodLabel->SetText(text);
    _periodLabel->SetColor(color);
    // The delay becomes a moment on the engine clock, which OnFrame checks; 0 means no further
    // update.
    _timerUpdateAt = delay > 0 ? engine::Time::Now + delay : 0;
}

void EstateInfoWidget::UpdateCost() {
    // A negative rest is shown as 0. The comparison spares formatting and setting the label on
    // frames where the amount is the same.
    const std::int64_t left = std::max<std::int64_t>(EstateLicenseExtension::DepositLeft(_license), 0);
    if (left == _costValue)
        return;
    _costValue = left;
    _costValueLabel->SetText(Inventory::CurrencyFormat(left, Currency::TStone));
}

void EstateInfoWidget::OnFrame() {
    if (_timerUpdateAt > 0 && _timerUpdateAt < engine::Time::Now)
        UpdateTimer();
    // Before the first Set there is no licence to work out a deposit from.
    if (!_license.EstateId.empty())
        UpdateCost();
}
