/*
 * Shows how far a skill category has come, in one of three panels: experience, ready for research,
 * or research under way. Set looks the category up, keeps the pointer in _category and picks the
 * panel. While research runs, UpdateResearchingTimer writes the time left and the skip price and
 * plans its own next run, which OnFrame then triggers. The buttons ask for confirmation first and
 * then pass the request to SkillSystem.
 */
#include "progression/skills/CategoryProgressGauge.h"

#include <algorithm>
#include <cmath>

#include "core/Gauge.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Constants.h"
#include "items/Inventory.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"

namespace UI::Skill {

using L10N::T;
using L10N::TimedeltaFormatter;
using Logic::SkillSystem;
using Shared::Economy::Currency;

REFLECT_COMPONENT(CategoryProgressGauge, engine::ui::Widget,
                  FIELDS(_normalTitleLabel, _readyToResearchTitleLabel, _researchingTitleLabel, _normalWidget,
                         _readyToResearchWidget, _researchingWidget, _researchBtn, _expUpperSprite, _expLabel,
                         _researchTimerLabel, _researchingHelpTooltip, _researchReduceTimerWidget,
                         _researchReduceTimerLabel, _researchSkipButton, _researchCancelButton),
                  CALLS())

namespace {
std::string NameOf(const Logic::Skill::Category& category) {
    return Logic::Skill::Util::CategoryLocalizeName(category.Type);
}
int SkipCost(const Logic::Skill::Category& category) {
    // Without a cost the result is 0, which the skip button shows as free. Fractions are cut off:
    // 12.9 becomes 12.
    return category.ResearchSkipCost ? static_cast<int>(category.ResearchSkipCost->Get()) : 0;
}
}

void CategoryProgressGauge::OnCreate() {
    _researchBtn->Clicked.Add(*this, &CategoryProgressGauge::StartResearch);
    _researchSkipButton->Clicked.Add(*this, &CategoryProgressGauge::SkipResearch);
    _researchCancelButton->Clicked.Add(*this, &CategoryProgressGauge::CancelResearch);
    const std::string experience = engine::Concat("[FFD85B][icon=icon_skill_exp][-] ", T::_("숙련도"));
    _normalTitleLabel->SetText(experience);
    _readyToResearchTitleLabel->SetText(experience);
    _researchingTitleLabel->SetText(engine::Concat("[FFD85B][icon=icon_skill_start][-] ", T::_("남은 시간")));
    // The name must match the [link=reduce] tag that UpdateResearchingTimer puts into the text, or
    // the widget has no place in the line.
    _researchTimerLabel->AddLinkWidgets("reduce", *_researchReduceTimerWidget);
    _researchingHelpTooltip->SetText(engine::Concat(T::_("연구 시간 줄이기"), " [icon=icon_question_big]"));
    engine::ui::EventListener::Get(_researchingHelpTooltip->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        ShowReduceTooltip();
    });
}

void CategoryProgressGauge::SetMainWidget(engine::ui::Widget& panel) {
    // The argument must be one of these three widgets; any other would leave them all switched
    // off.
    for (const auto& each : {_normalWidget, _readyToResearchWidget, _researchingWidget})
        each->Object().SetActive(each == &panel);
    // The height comes first, because the centre used on the next line depends on it.
    SetHeight(panel.Height());
    UIUtility::SetPosition(panel, engine::Vec3(LocalRect().Center(), 0), {0.5f, 0.5f});
    UIUtility::UpdateAnchors(&Object());
}

void CategoryProgressGauge::Set(Shared::Skill::Category category) {
    const SkillSystem& skills = SkillSystem::Instance();
    _category = skills.GetSkillCategory(category);
    // Drops the update planned for the category shown before.
    _nextResearchingTimerUpdate = 0;
    int current = 0, needed = 0;
    skills.GetCategoryExp(category, current, needed);
    const bool isResearching = _category && _category->IsResearching();
    // Hidden without a category, or when there is no experience to gain and no research running.
    // Past this point outside research, needed is above 0, so the division for the fill amount is
    // valid.
    Object().SetActive(isResearching || (_category && needed > 0));
    if (!Object().OwnActive())
        return;
    if (isResearching) {
        SetMainWidget(*_researchingWidget);
        return UpdateResearchingTimer();
    }
    _expUpperSprite->SetFillAmount(std::clamp(static_cast<float>(current) / static_cast<float>(needed), 0.0f, 1.0f));
    // Full experience isn't enough: the category must also be below the level from
    // StatisticsSystem. With 300 of 300 points, a category at level 5 is ready if that level is 8,
    // but at level 5 it stays on the normal panel, which then shows the text for the maximum.
    if (current >= needed && _category->Level < StatisticsSystem::Instance().Level()) {
        SetMainWidget(*_readyToResearchWidget);
        const int seconds = _category->ResearchTime();
        std::string text(T::_("연구 시작"));
        if (seconds > 0)
            text += engine::Concat(" [icon=icon_timer] ", TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec"));
        _researchBtn->SetText(text);
        return;
    }
    SetMainWidget(*_normalWidget);
    _expLabel->SetText(current < needed ? engine::Concat(current, " / ", needed) : std::string(T::_("최대치")));
}

void CategoryProgressGauge::OnFrame() {
    // A planned time of 0 means that nothing is left to update, so the texts aren't rebuilt each
    // frame.
    if (_category && _category->IsResearching() && _nextResearchingTimerUpdate > 0 &&
        _nextResearchingTimerUpdate <= engine::Time::Now)
        UpdateResearchingTimer();
}

bool CategoryProgressGauge::HasButtons() const {
    // The normal panel is the one without buttons, so a visible gauge showing either of the others
    // has some. The answer is up to date only after Set.
    return Object().OwnActive() && !_normalWidget->Object().OwnActive();
}

// Time and price are written anew only when one of them changes.
void CategoryProgressGauge::UpdateResearchingTimer() {
    const double now = Gauge::CurrentTime();
    const double left = _category->ResearchEnd - now;
    const double saved = _category->ResearchReducedTime;
    double wait = 0;
    std::string time;
    _researchReduceTimerWidget->Object().SetActive(left > 0 && saved > 0);
    if (left > 0) {
        time = TimedeltaFormatter::FormatTimedelta(left, 2, "sec");
        // Waits until the next whole unit has passed: with 150 left and a unit of 60, the
        // remainder is 30.
        wait = std::fmod(left, TimedeltaFormatter::CurrentMinUnit());
        if (saved > 0) {
            // The lower bound of 1 prevents a division by zero. The share itself is raised to at
            // least 0.01: 10 saved of 3600 would round to 0%, but is shown as 1%.
            const int whole = std::max(1, _category->ResearchTime());
            _researchReduceTimerLabel->SetText(
                T::Format("{0:P0} [icon=skill_arrow_down]", std::max(saved / whole, 0.01)));
            // The width is measured from the printed text, so the text has to be set before.
            _researchReduceTimerWidget->SetWidth(static_cast<int>(_researchReduceTimerLabel->PrintedSize().x) + 10);
            time += "  [link=reduce]";
        }
    }
    _researchTimerLabel->SetText(time);

    const int price = SkipCost(*_category);
    if (price < 1) {
        _researchSkipButton->SetText(T::_("즉시 완료!"));
    } else {
        _researchSkipButton->SetText(
            T::_("즉시 완료! {0}", Logic::Item::Inventory::CurrencyFormat(price, Currency::Gem)));
        // Asks when the price will be one gem lower. The earlier of the two changes counts: if the
        // time changes in 45 and the price in 20, the wait is 20.
        const double cheaper = _category->ResearchSkipCost->When(static_cast<float>(price - 1), now);
        if (cheaper > now)
            wait = wait > 0 ? std::min(wait, cheaper - now) : cheaper - now;
    }
    // The wait is a difference between two moments of Gauge time, so it can be added to engine
    // time even though the clocks may start at different points.
    _nextResearchingTimerUpdate = wait > 0 ? engine::Time::Now + static_cast<float>(wait) : 0;
}

void CategoryProgressGauge::StartResearch() {
    // The type is copied for the callback, because the answer comes later and _category may point
    // to another category by then.
    const auto type = _category->Type;
    const Logic::Skill::Category* other = SkillSystem::Instance().GetResearchingCategory();
    if (!other) {
        UIManager::MessageBox()->Show(T::_("{0:을} 연구 시작하시겠습니까?", NameOf(*_category)), [type](bool isOk) {
            if (isOk)
                SkillSystem::Instance().ResearchSkillCategory(type, {});
        });
        return;
    }
    // Another research is under way, so the player is asked to pay for finishing it first. Its
    // type goes along with the new one, and one request covers both steps.
    UIManager::MessageBox()->ShowPayConfirm(
        SkipCost(*other), Currency::Gem,
        T::_("이미 <em>{0}</em> 연구가 진행중 입니다.\n즉시 완료하고 <em>{1}</em>{1:-을} 연구 시작하시겠습니까?",
             NameOf(*other), NameOf(*_category)),
        [type, skipped = other->Type](bool isOk) {
            if (isOk)
                SkillSystem::Instance().ResearchSkillCategory(type, skipped);
        });
}

void CategoryProgressGauge::SkipResearch() {
    // The price is worked out anew at the click and doesn't rely on the text last written to the
    // button.
    UIManager::MessageBox()->ShowPayConfirm(SkipCost(*_category), Currency::Gem,
                                            T::_("<em>{0}</em>{0:-을} 즉시 완료 하시겠습니까?", NameOf(*_category)),
                                            [type = _category->Type](bool isOk) {
                                                if (isOk)
                                                    SkillSystem::Instance().SkipResearchSkillCategory(type);
                                            });
}

void CategoryProgressGauge::CancelResearch() {
    UIManager::MessageBox()->Show(
        T::_("<em>{0}</em> 연구를 취소하시겠습니까? 지금까지의 연구 진행이 모두 취소됩니다.", NameOf(*_category)),
        [type = _category->Type](bool isOk) {
            if (isOk)
                SkillSystem::Instance().CancelResearchSkillCategory(type);
        });
}

void CategoryProgressGauge::ShowReduceTooltip() {
    const float limit = Yaml::Constants::Instance()->Skill.ResearchReduceTimeLimit;
    const auto inWords = [](double seconds) { return TimedeltaFormatter::FormatTimedelta(seconds, 2, "sec"); };
    // Example: with a limit of 0.3 and a research time of 3600 seconds, the text gives 30% as the
    // most that can be saved, which is 1080 seconds, next to what has been saved so far.
    std::string text = engine::Concat(
        T::_("연구 시간 중 숙련을 얻으면 연구 시간을 <em>최대 {0:P0}</em> 단축할 수 있습니다.", limit),
        "\n[size=20] [/size]\n", T::_("현재 단축 시간 <em>{0}</em>", inWords(_category->ResearchReducedTime)), "\n",
        T::_("최대 단축 시간 <em>{0}</em>", inWords(limit * static_cast<float>(_category->ResearchTime()))));
    // The paragraph on the reduction rate appears only if there is such a rate; otherwise it would
    // speak of 0%.
    if (_category->ResearchReduceRate > 0)
        text += T::_("\n\n자기계발 효과로 인해 전체 연구 시간의 <em>{0:P0}</em>가 단축됩니다.",
                     _category->ResearchReduceRate);
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    // There may be no tooltip to use, and the click then does nothing.
    if (!tooltip)
        return;
    tooltip->Set({}, text, 400);
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*_researchingHelpTooltip);
}
}
