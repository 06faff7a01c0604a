// What a building's page tells, section by section.
#include <algorithm>
#include <cmath>

#include "buildings/Blueprint.h"
#include "buildings/info/ArtifactInfoGroup.h"
#include "buildings/info/ArtifactInfoManageRights.h"
#include "buildings/info/ArtifactInfoRights.h"
#include "buildings/info/ArtifactStatsInfo.h"
#include "buildings/kinds/Landowner.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstateSystem.h"
#include "gamedata/Tags.h"
#include "items/icons/ItemGradeViewer.h"
#include "items/info/ItemTagInfo.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

// What the window tells of a building, from top to bottom.
using engine::Concat;
using L10N::T;
using L10N::TimedeltaFormatter;
using Shared::Artifact::BuildingState;
using Shared::Artifact::Condition;
using Shared::Estate::OwnerType;

namespace {
double Now() {
    return Connections::Frontend().GetPredictedServerTime();
}

// ActivatedSince itself counts as open, ActivatedUntil no longer does. Without a start the crack
// is closed; with a start and no end it stays open. This goes by the buffered server time, not by
// the predicted one of Now().
bool IsOpen(const Messages::Crack& crack) {
    const double now = Connections::Frontend().GetBufferedServerTime();
    return crack.ActivatedSince && *crack.ActivatedSince <= now &&
           (!crack.ActivatedUntil || *crack.ActivatedUntil > now);
}

std::string Join(const std::vector<std::string>& texts, std::string_view between) {
    std::string all;
    // The separator is left out before the first text: "a" and "b" with ", " give "a, b", and an
    // empty list gives an empty string.
    for (const std::string& text : texts)
        all += Concat(all.empty() ? std::string_view() : between, text);
    return all;
}

// 3 of 4 comes back as formatted; 4 of 4, or more, is wrapped in a tag that sets a full count
// apart.
std::string CountText(std::string_view format, std::size_t count, int most) {
    const std::string text = T::Format(format, count, most);
    return static_cast<int>(count) < most ? text : Concat("[9E0B0F]", text, "[-]");
}
}

// Rebuilds the whole page from _artifact. The order in Widgets is the order on the page, so the
// Fill methods append in the order they are called. Labels and separators are drawn from pools
// between BeginLoad and EndLoad, so AddLine and AddSeparator belong inside that span.
void ArtifactInfoGroup::Refresh() {
    // Tells the callback in FillPeople that a fill is running, so that names arriving at once
    // don't start a second Refresh inside this one.
    _isFillData = true;
    _areRightsManaged = false;
    _scrollView->Widgets.clear();
    _textLabels.BeginLoad();
    _separators.BeginLoad();
    _onClickTextLabels.clear();
    // These two widgets exist once and come from no pool, so they are hidden by hand. FillTags and
    // FillArtifactRights show them again when they apply.
    _tagInfoWidget->Object().SetActive(false);
    _rightsWidget->Object().SetActive(false);
    FillTitle();
    if (_artifact)
        FillSections();
    _textLabels.EndLoad();
    _separators.EndLoad();
    auto& widgets = _scrollView->Widgets;
    // Most sections end with a separator, so the last one may have nothing below it. It leaves the
    // list, and the pool's count goes down by one with it. When the rights widget comes last,
    // nothing is dropped.
    if (!widgets.empty() && widgets.back() && _separators.Count() > 0 &&
        widgets.back().Get() == _separators[_separators.Count() - 1]) {
        widgets.pop_back();
        _separators.Set(_separators.Count() - 1);
    }
    _isFillData = false;
    RefreshLayout();
}

KeyValueLabel& ArtifactInfoGroup::AddLine(const SyncString& key, const SyncString& value, Action onClick) {
    KeyValueLabel& line = *_textLabels.GetNext();
    line.Set(key, value);
    line.UpdateLayout(_textLabelBase->Widget()->Width());
    // One entry for each line, even when the action is empty, so that the actions stay in step
    // with the labels.
    _onClickTextLabels.push_back(std::move(onClick));
    _scrollView->Widgets.push_back(line.Widget());
    return line;
}

void ArtifactInfoGroup::AddText(std::string_view text) {
    AddLine(text);
}

// Lines that belong together.
void ArtifactInfoGroup::AddCloseText(std::string_view text) {
    KeyValueLabel& line = AddLine(text);
    line.SetTopBottomPaddingRatio(0.7f);
    // AddLine has already laid the line out, so the new padding needs a second pass to take
    // effect.
    line.UpdateLayout(line.Widget()->Width());
}

void ArtifactInfoGroup::AddSeparator() {
    _scrollView->Widgets.push_back(_separators.GetNext());
}

// --- The head

void ArtifactInfoGroup::FillTitle() {
    _titleLabel->SetText(_artifact ? T::Format("{0} [size=22]{1:lv:}[/size]", _artifact->GetName(),
                                               static_cast<int>(_artifact->ArtifactState.Level))
                                   : std::string());
    const SyncString subTitle = GetSubTitle();
    _subTitleLabel->Object().SetActive(subTitle.HasText());
    subTitle.ShowIn(*_subTitleLabel);
}

SyncString ArtifactInfoGroup::GetSubTitle() const {
    if (!_artifact)
        return {};
    const Messages::ArtifactState& state = _artifact->ArtifactState;
    // For a crack that is not open yet, the stones invested so far take the place of the
    // durability.
    if (state.Crack && !IsOpen(*state.Crack))
        return T::Format("{0}\n<t_stone> <em>{1}</em> / {2}", T::_("활성화에 필요한 티스톤"),
                         state.Crack->CurrentInvestment, state.Crack->RequiredInvestment);
    // When(0) is the time at which the durability reaches 0; without a positive one there is
    // nothing to count down to.
    if (!state.Durability || state.Durability->When(0) <= 0)
        return {};
    // The text changes with time, so a delegate is handed over instead of a finished string. It
    // can run after the building or its durability has gone, hence the test on each call.
    return SyncString::UpdateDelegate([artifact = _artifact](float& period) {
        return artifact && artifact->Durability() ? DurabilityText(*artifact, period) : std::string();
    });
}

// Gives the durability with a status line below it, and puts into period the seconds until the
// text is due to change.
std::string ArtifactInfoGroup::DurabilityText(const ::Artifact& artifact, float& period) {
    constexpr double Hour = 3600, Day = 86400, Minute = 60;
    const Gauge& durability = *artifact.Durability();
    const auto& state = artifact.ArtifactState;
    const double now = Now();
    // A running repair goes before everything else: the current value is replaced by a dash, and
    // period lasts until the repair ends.
    if (state.Repairement && now < state.Repairement->Item2) {
        period = static_cast<float>(state.Repairement->Item2 - now);
        return Concat(T::Format("[icon=icon_skill_time] - /{0:0.#}", durability.Max(now)), '\n', T::_("수리 중"));
    }
    // The order of the cases matters. With no time left the building counts as destroyed, whatever
    // its state; an Occupied one tells how long is left to complete it; an Invalid state adds no
    // status. For the others the time is shown above 3600 seconds, and at 3600 or less a warning
    // that the end is near.
    const double remain = durability.When(0, now) - now;
    std::string status;
    if (remain <= 0)
        status = T::_("파괴됨");
    else if (state.BuildingState == BuildingState::Occupied)
        status = T::_("{0} 내 완성 필요", TimedeltaFormatter::FormatTimedelta(remain, 2, "min"));
    else if (state.BuildingState != BuildingState::Invalid)
        status = remain > Hour
                     ? std::string(T::_("{0} 사용 가능", TimedeltaFormatter::FormatTimedelta(remain, 2, "min")))
                     : std::string(T::_("곧 파괴됨"));
    // A completed building alerts by its condition, an uncompleted one by the clock: 20 hours left
    // are 72000 seconds, less than a day, so both lines become alerts.
    const bool isAlert = artifact.BuildCompleted()
                             ? artifact.Condition == Condition::Worn || artifact.Condition == Condition::Broken
                             : remain < Day;
    // The time is told in minutes, so the text holds until the running minute is over: with 3725
    // seconds left, that is 5 seconds.
    period = remain <= 0 ? 0 : static_cast<float>(std::fmod(remain, Minute));
    const std::string first = T::Format(
        isAlert ? "<alert>[icon=icon_skill_time] {0:0.#}</alert>/{1:0.#}" : "[icon=icon_skill_time] {0:0.#}/{1:0.#}",
        durability.Get(now), durability.Max(now));
    return status.empty() ? first : T::Format(isAlert ? "{0}\n<alert>{1}</alert>" : "{0}\n{1}", first, status);
}

// --- The list

void ArtifactInfoGroup::FillSections() {
    const Messages::ArtifactState& state = _artifact->ArtifactState;
    if (state.Effector) {
        AddLine(T::_("남은 사용 횟수"), T::_("{0}회", state.Effector->RemainCount));
        AddSeparator();
    }
    // No separator follows, so this warning stands directly above the next section.
    if (state.BuildingState == BuildingState::Occupied)
        AddText(T::_("[icon=icon_make_alert] 기간 내에 건설하지 않으면 재료가 모두 사라집니다."));
    // These calls set the order of the page. Each method checks for itself whether it applies to
    // the building and adds no lines if it doesn't.
    FillPostprocess();
    FillFarming();
    if (state.Home)
        FillPeople(std::string(T::_("수용 인원")),
                   CountText("{0} / {1}", state.Home->ResidentEntityIds.size(), state.Home->Capacity),
                   state.Home->ResidentEntityIds, _residentNames);
    FillCrack();
    FillInventory();
    FillLandowner();
    FillFight();
    FillTags();
    FillStats();
    FillArtifactRights();
}

// Their names may come later.
void ArtifactInfoGroup::FillPeople(const std::string& key, const std::string& count,
                                   const std::vector<std::string>& ids, std::optional<std::string>& names) {
    // names must be a member of this group, because the callback keeps a reference to it beyond
    // this call. Once it is set, even to an empty text, no further request is made.
    if (!names && !ids.empty())
        PlayerInfoManager::AwaitPlayerInfos(ids, [self = engine::Ref<ArtifactInfoGroup>(this), artifact = _artifact,
                                                  &names](const PlayerInfoManager::Infos& infos) {
            // By now the page may be gone or show another building, whose names must not be
            // replaced by these. self is tested before names is touched, since names lives inside
            // it.
            if (!self || !artifact || self->_artifact.Get() != artifact.Get())
                return;
            std::vector<std::string> all;
            for (const auto& info : infos)
                all.push_back(info && info->Valid ? info->Name : std::string(T::_("알수없음")));
            names = Join(all, "\n");
            // Names that come while Refresh is still running are picked up by the AddLine below.
            // Later ones need a new Refresh, which finds names set and so doesn't ask again.
            if (!self->_isFillData && self->IsOpened())
                self->Refresh();
        });
    AddLine(key, names && !names->empty() ? Concat(count, '\n', *names) : count);
    AddSeparator();
}

void ArtifactInfoGroup::FillPostprocess() {
    const auto& finishing = _artifact->ArtifactState.Postprocess;
    if (finishing && finishing->MaxHelperCount >= 1)
        FillPeople(std::string(T::_("마무리 참여 인원")),
                   CountText(T::_("{0} / {1}명"), finishing->Helpers.size(), finishing->MaxHelperCount),
                   finishing->Helpers, _helperNames);
}

void ArtifactInfoGroup::FillFarming() {
    const auto& farming = _artifact->ArtifactState.Farming;
    if (!farming)
        return;
    const double remain = farming->GrowsUntil - Now();
    std::string until(T::_("수확 가능"));
    if (remain > 0)
        until = TimedeltaFormatter::FormatTimedelta(remain, 1, "min");
    // Should the formatter give nothing for the time left, the line says that the harvest is near
    // instead of staying blank.
    if (until.empty())
        until = T::_("곧 수확 가능");
    // Having 3 of 5 leaves 2 to add; 5 of 5 or more gives 0 or less and reads as enough.
    const int missing = farming->Water.Item2 - farming->Water.Item1;
    AddLine(T::_("작물"), farming->PlantName);
    AddLine(T::_("수확까지"), until);
    AddLine(T::_("필요 물의 양"), missing > 0 ? std::to_string(missing) : std::string(T::_("충분")));
    AddLine(T::_("기후 적합성"), T::GetName(farming->BiomeFitness));
    AddLine(T::_("비옥도"), T::Format("{0:P0}", farming->Fertilized));
    // The surplus is mentioned from 1 upwards.
    AddLine(T::_("퇴비"), farming->SurplusFertilizer < 1 ? std::to_string(farming->Fertilizer)
                                                         : std::string(T::_("{0} (잉여량: {1})", farming->Fertilizer,
                                                                            farming->SurplusFertilizer)));
    AddSeparator();
}

void ArtifactInfoGroup::FillCrack() {
    const auto& crack = _artifact->ArtifactState.Crack;
    // The biomes that can be reached are listed while the crack is closed; once it is open the
    // section falls away.
    if (!crack || IsOpen(*crack) || crack->PotentialBiocoms.empty())
        return;
    AddCloseText(T::_("[icon=icon_map_poi_crack] 워프 가능한 군락"));
    AddCloseText(Concat("[EAEAEA]", Join({crack->PotentialBiocoms.begin(), crack->PotentialBiocoms.end()}, "\n")));
    AddSeparator();
}

void ArtifactInfoGroup::FillInventory() {
    const auto& inventory = _artifact->ArtifactState.Inventory;
    if (!inventory)
        return;
    std::vector<std::string> tags;
    // An id without a known tag is skipped, and if none is left the line is dropped as well.
    for (const std::string& id : inventory->StorableTags)
        if (const auto tag = Yaml::TagYaml::Get(id))
            tags.emplace_back(tag->Name);
    if (!tags.empty())
        AddLine(T::_("보관 물품 종류"), Join(tags, ", "));
    if (inventory->ReduceDurabilityVelocity > 0)
        AddLine(T::_("내구도 감소 완화 정도"), T::Format("{0:p0}", inventory->ReduceDurabilityVelocity));
    // Repeats the conditions of the two lines above, so that no separator appears without a line.
    // A further line here needs its condition added.
    if (!tags.empty() || inventory->ReduceDurabilityVelocity > 0)
        AddSeparator();
}

void ArtifactInfoGroup::FillLandowner() {
    const auto estate = _artifact->GetArtifactComponent<Landowner>() ? _artifact->GetEstateInfo() : nullptr;
    if (!estate || !EstateLicenseExtension::IsProtected(estate->License()))
        return;
    // ProtectedUntil is read without a test of its own and relies on the IsProtected check above.
    // The time is copied, so the delegate doesn't need the estate later.
    const SyncString::UpdateDelegate remaining = [until = *estate->License().ProtectedUntil](float& period) {
        const double remain = until - Now();
        std::string text = TimedeltaFormatter::FormatTimedelta(remain, 2, "sec");
        // Runs to the end of the current unit: with a unit of 60 and 150 seconds left, period is
        // 30. The lower bound of 1 keeps the divisor from being 0, for which fmod gives no number.
        period = static_cast<float>(std::fmod(remain, std::max(1, TimedeltaFormatter::CurrentMinUnit())));
        return text;
    };
    AddLine(T::_("보호기간 종료까지 남은 시간"), remaining);
    AddText(T::_(
        "보호 기간이 종료되면 화물 워프홀은 동작을 정지합니다. 전쟁에서 일정 기간 방어에 성공하면 다시 보호 기간이 "
        "됩니다."));
    AddSeparator();
}

void ArtifactInfoGroup::FillFight() {
    const auto& state = _artifact->ArtifactState;
    if (state.Catapult) {
        AddLine(T::_("투척물"),
                T::Format("{0} / {1}", state.Catapult->RemainedProjectilesSize, state.Catapult->MaxProjectilesSize));
        AddSeparator();
    }
    if (state.Defensive) {
        AddLine(T::_("공격력"), std::to_string(state.Defensive->Atk));
        // The inner format fixes one decimal, the outer one adds the unit.
        AddLine(T::_("공격 주기"), T::_("{0}초", T::Format("{0:F1}", state.Defensive->LoadTime)));
        AddLine(T::_("공격 사거리"), T::Format("{0:F0}", state.Defensive->AtkRange));
        AddSeparator();
    }
}

void ArtifactInfoGroup::FillTags() {
    // The grade viewer is not in the scroll list and Refresh doesn't hide it, so it is switched
    // both ways here, before the early return.
    _gradeViewer->Object().SetActive(!_artifact->Tags.empty());
    if (_artifact->Tags.empty())
        return;
    _tagInfoWidget->Object().SetActive(true);
    _tagInfoWidget->Set(_artifact->Tags);
    _gradeViewer->Set(_artifact->Tags, 0, false, 0);
    _scrollView->Widgets.push_back(_tagInfoWidget.Get());
    AddSeparator();
}

void ArtifactInfoGroup::FillStats() {
    // AddStat reads Stats without testing it, so this check has to come first.
    if (!_artifact->ArtifactState.Stats || !_artifact->BuildCompleted())
        return;
    AddStat(true);
    AddStat(false);
}

void ArtifactInfoGroup::AddStat(bool isComfort) {
    constexpr int TooltipWidth = 400;
    // This function and the next choose the stat by isComfort. The stats page receives the same
    // two, so it shows the stat whose line was clicked.
    const auto factor = [isComfort](const Messages::ArtifactStats& stats) {
        return isComfort ? stats.Comfort.Factor : stats.Antibacterial.Factor;
    };
    const auto complexity = [isComfort](const Messages::ArtifactStats& stats) {
        return isComfort ? stats.Comfort.Complexity : stats.Antibacterial.Complexity;
    };
    const bool isHouse = _artifact->Blueprint && _artifact->Blueprint->IsEnterable;
    const int value = factor(*_artifact->ArtifactState.Stats);
    // A house keeps its line even at 0, since the line leads to the stats page; other buildings
    // drop it.
    if (!isHouse && value == 0)
        return;
    const std::string name(isComfort ? T::_("안락함") : T::_("항균력"));
    const std::string total(isComfort ? T::_("총 안락함") : T::_("총 항균력"));
    const std::string help(
        isComfort ? T::_("조립식 건축물 실내에 해당 가구를 배치하면 휴식시 피로도 추가 감소 효과를 얻을 수 있습니다.")
                  : T::_("조립식 건축물 실내에 해당 가구를 배치하면 휴식시 건강 추가 회복 효과를 얻을 수 있습니다."));
    // The click comes after this method has returned, so the texts and functions are captured by
    // value, while _artifact is read at that moment and tested. A house fills the stats page
    // before switching to it; other buildings explain the stat in a tooltip.
    AddLine(isHouse ? total : Concat(name, "[icon=img_loading_unknown_question2]"),
            isHouse ? Concat(value, " [icon=icon_information]") : std::to_string(value), [=, this] {
                if (!_artifact)
                    return;
                if (isHouse) {
                    _statsInfo->Set(*_artifact, name, total, factor, complexity);
                    return SetPhase(Phase::StatsInfo, false);
                }
                auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
                tooltip->Set(name, help, TooltipWidth);
                tooltip->Show();
            });
    AddSeparator();
}

void ArtifactInfoGroup::FillArtifactRights() {
    const auto estate = _artifact->GetEstateInfo();
    const OwnerType owner = estate ? estate->License().Type : OwnerType::Invalid;
    // Without an estate the owner is Invalid, which matches none of the three types. Past this
    // line estate is therefore not null, as the Set of the rights widget requires.
    if (!_access || (owner != OwnerType::Player && owner != OwnerType::ClanEstate && owner != OwnerType::ClanWarphole))
        return;
    _rightsWidget->Object().SetActive(true);
    // Runs on each Refresh that gets here, and so outdates the answers still on their way to an
    // earlier Set.
    _rightsWidget->Set(*_access, estate);
    _scrollView->Widgets.push_back(_rightsWidget->Object().Get<engine::ui::Widget>());
    // Refresh has reset this to false, so it holds only for an admin of an estate that passed the
    // check above. The managing page is filled in that case alone.
    _areRightsManaged = EstateSystem::IsAdmin(estate.get());
    if (_areRightsManaged)
        _manageRights->Set(*_access, estate);
}
