/*
 * Shows the advanced researches of a clan as a row of icons that follow the server's clock.
 * RefreshList asks for the clan's researches, and the reply fills a pool of icons from the game's
 * research table. Each icon keeps its own copy of the message and works out its state from the two
 * end times in it, so it passes from running to cooling down to ready without another request. A
 * click opens a tooltip with a countdown to the end of the present state.
 */
#include "clans/AdvancedResearchInfoWidget.h"

#include <algorithm>

#include "buildings/ResearchSystem.h"
#include "clans/ClanResearchPopup.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Clans.h"
#include "net/Connections.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/labels/Countdown.h"
#include "uikit/popups/WidgetTooltipControl.h"

using L10N::T;
using Messages::ClanResearch;
using State = ClanResearchIconWidget::State;

REFLECT_COMPONENT(ClanResearchIconWidget, SelectableWidget, FIELDS(_borderSprite, _fillRatioSprite, _iconSprite),
                  CALLS())
REFLECT_COMPONENT(AdvancedResearchInfoWidget, engine::ui::Widget, FIELDS(_baseIcon), CALLS())

void ClanResearchIconWidget::OnInit() {
    Clicked.Add(*this, &ClanResearchIconWidget::ShowInfo);
}

void ClanResearchIconWidget::Set(const ClanResearch& research) {
    const auto row = Yaml::ResearchYaml::Get(research.ResearchId);
    if (!row)
        return;
    _researchYaml = row;
    _research = research;
    _iconSprite->SetSpriteName(row->Icon);
    // GetState doesn't return None, so ShowState sees a change and sets the sprites anew, even on
    // an icon that showed another research before.
    _state = State::None;
    ShowState();
}

State ClanResearchIconWidget::GetState() const {
    const double now = Times::ServerTime();
    // Until is tested first. At time 100, an Until of 120 gives Active; an Until of 90 with a
    // CooltimeUntil of 150 gives Cooltime; once both have passed it is Ready.
    return now < _research.Until ? State::Active : now < _research.CooltimeUntil ? State::Cooltime : State::Ready;
}

void ClanResearchIconWidget::ShowState() {
    if (!_researchYaml)
        return;
    const State state = GetState();
    // This runs every frame, but the sprites are touched only when the state has changed.
    if (std::exchange(_state, state) != state) {
        const bool isBusy = state != State::Ready;
        _borderSprite->SetActive(isBusy);
        _fillRatioSprite->Object().SetActive(isBusy);
        _iconSprite->SetAlpha(state == State::Cooltime ? 0.5f : 1.f);
    }
    if (state == State::Ready)
        return;
    const bool isActive = state == State::Active;
    // The message holds no start time, so it is reckoned back from the end; a cooldown starts
    // where the research ended.
    const double start = isActive ? _research.Until - _researchYaml->Duration : _research.Until;
    const double end = isActive ? _research.Until : _research.CooltimeUntil;
    const double percent = std::clamp((Times::ServerTime() - start) * 100 / (end - start), 0.0, 100.0);
    // The fill runs down from 1 in steps of a hundredth. With a Duration of 100 and an Until of
    // 1000, time 925 is 25 percent of the way and gives 0.75.
    _fillRatioSprite->SetFillAmount(1 - static_cast<float>(static_cast<int>(percent)) / 100);
}

void ClanResearchIconWidget::ShowInfo() {
    if (!_researchYaml || !UIManager::Popup())
        return;
    const State state = GetState();
    // Stays empty for a ready research, which has nothing to wait for.
    SyncString left;
    if (state != State::Ready)
        left = Countdown::Until(state == State::Active ? _research.Until : _research.CooltimeUntil, [](double seconds) {
            return L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec");
        });
    const std::string text = state == State::Active     ? ClanResearchPopup::GetStatusEffectText(_researchYaml->Effect)
                             : state == State::Cooltime ? std::string(T::_("재사용 대기 중"))
                                                        : std::string(T::_("고급 연구소에서 사용할 수 있습니다."));
    constexpr float ShownFor = 60;
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    popup->Set(T::Format("<em>{0}</em>", _researchYaml->Name), left, text, 500);
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    popup->Sign = -1;
    popup->Show(*Widget(), {0, -5}, ShownFor);
}

void AdvancedResearchInfoWidget::RefreshList() {
    // The pool is set up on the first call only; later calls reuse it.
    if (!_iconList.BaseObject()) {
        _iconList.SetBase(_baseIcon);
        _iconList.SetUseBase(true);
        _iconList.Init();
    }
    Logic::ResearchSystem::GetClanResearchList(
        [self = engine::Ref(this)](const Messages::ClanResearchList& list) {
            // The reply may come after the widget is gone.
            if (self)
                self->OnClanResearchList(list);
        },
        false);
}

void AdvancedResearchInfoWidget::OnClanResearchList(const Messages::ClanResearchList& list) {
    constexpr int Gap = 16;
    _iconList.BeginLoad();
    if (const auto& researches = Yaml::ResearchYaml::Instance())
        for (const auto& [id, research] : *researches) {
            if (research.Category != Shared::Laboratory::ResearchCategory::Advanced)
                continue;
            const auto known = std::ranges::find(list.ResearchList, id, &ClanResearch::ResearchId);
            // The table decides what is listed, not the reply: a research the clan has no entry
            // for still gets an icon, from a message holding just its id.
            _iconList.GetNext()->Set(known == list.ResearchList.end() ? ClanResearch{.ResearchId = id} : *known);
        }
    _iconList.EndLoad();
    _iconList.Reposition({-1, 0, 0}, Gap);
}
