/*
 * Runs the skill window as a scroll of two pages and keeps its title, buttons, badge, alarms and
 * research push in step with the skill and guide systems. OnFirstFrame connects the signals; from
 * then on a chosen category leads to its skill list, a chosen group to its tree, and the buttons
 * of a node to learning or untraining. Title and buttons depend on _scrollIndex, which
 * MoveToSkillListPage sets at once and OnFrame otherwise takes from the goal of the scroll.
 * OnFrame does so only while the panel still has the size that FitPages last stored.
 */
#include "progression/skills/SkillGroup.h"

#include <charconv>

#include "core/Enums.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "hud/alarms/AlarmGroup.h"
#include "menus/MenuSystem.h"
#include "progression/LearningGuideSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/learning/LearningGuideGroup.h"
#include "progression/skills/CategoryInfoWidget.h"
#include "progression/skills/InfoWidget.h"
#include "progression/skills/ListWidget.h"
#include "progression/skills/NodeInfoWidget.h"
#include "progression/skills/TreeItem.h"
#include "progression/skills/TreeWidget.h"
#include "settings/PushNotificationSystem.h"
#include "text/T.h"
#include "ui/UITitleWidget.h"
#include "ui/UIUtility.h"
#include "ui/UriParser.h"
#include "uikit/MessageBox.h"
#include "uikit/PresetColor.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

namespace UI::Skill {

using L10N::T;
using Logic::LearningGuideSystem;
using Logic::SkillSystem;
using Logic::Skill::Node;
using Shared::Skill::Category;

REFLECT_COMPONENT(SkillGroup, UIBase,
                  FIELDS(_titleWidget, _mainScroll, _skillCategory, _skillCategoryInfo, _skillList, _skillInfo,
                         _guideButton, _guideNewTag, _guideMainInfoLabel, _guideSubInfoLabel),
                  CALLS())

namespace {
// The values are node indices in _mainScroll, so their order must match the order of the pages
// there: 0 for the categories, 1 for the skills.
enum Page { Categories, Skills };

// Lookups may find nothing, and this turns a null component into a null object instead of
// dereferencing it.
engine::SceneObject* ObjectOf(const engine::Component* component) {
    return component ? &component->Object() : nullptr;
}
}

void SkillGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    ListenToPages();
    SkillSystem& skills = SkillSystem::Instance();
    skills.CategoryResearchReady.Add(*this, &SkillGroup::OnResearchReady);
    // Start, change and end of a research all plan the push anew, so one handler serves the three
    // signals and needs nothing from the category it is given.
    for (auto* change :
         {&skills.CategoryResearchStarted, &skills.CategoryResearchUpdated, &skills.CategoryResearchFinished})
        change->Add(*this, [](const Logic::Skill::Category&) { PlanResearchPush(); });
    // The title can contain the level of the category and the badge depends on experience, so both
    // are worked out again when skills change.
    skills.SkillListUpdated.Add(*this, [this] {
        CountReadyCategories();
        ShowTitle();
    });
    skills.SkillNodeWanted.Add(*this, [this](const Node& node) { Open(&node); });
    LearningGuideSystem::Instance().AchievedInfoUpdated.Add(*this, &SkillGroup::ShowGuideState);
    LearningGuideSystem::Instance().TargetAdviceUpdated.Add(*this, &SkillGroup::ShowGuideState);
    MenuSystem::Instance().EnableMenuUpdated.Add(*this, [this] {
        _guideButton->SetSuppressed(!MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::LearningGuide));
    });
    _guideButton->Clicked.Add(*this, &SkillGroup::OpenLearningGuide);
    OnOpenSucceed.Add(*this, &SkillGroup::ResetOnOpen);
    // Signals only tell of later changes, so the present state is shown once by hand.
    ShowGuideState();
    CountReadyCategories();
}

// The device tells when it is done, should the player be away by then.
void SkillGroup::PlanResearchPush() {
    constexpr auto Kind = PushNotification::Type::SkillCategoryResearch;
    // Cancelling comes first and happens even when no research is running. An ended research thus
    // leaves no push behind, and a changed end time replaces the old push instead of adding a
    // second one.
    PushNotification::CancelLocalPush(Kind);
    if (const auto* category = SkillSystem::Instance().GetResearchingCategory())
        PushNotificationSystem::Instance().LocalPushAfter(
            Kind,
            T::_("{0} 계열 스킬 연구가 완료되었습니다.", Logic::Skill::Util::CategoryLocalizeName(category->Type)),
            "offline_only", static_cast<int>(category->ResearchEnd - Times::ServerTime()));
}

void SkillGroup::ListenToPages() {
    _skillCategory->CategorySelected.Add(*this, &SkillGroup::ShowCategory);
    _skillCategoryInfo->InfoButtonClicked.Add(*this, [this] { MoveToSkillListPage(false); });
    // The group is remembered by address, not copied, for those who read SelectedSkillGroup;
    // TryClose clears it again on the way back.
    _skillList->SkillGroupSelected.Add(*this, [this](const Logic::Skill::Group& group) {
        SelectedSkillGroup = &group;
        _skillInfo->Show(group.Skills);
    });
    NodeInfoWidget& info = _skillInfo->NodeInfo();
    info.OnLearnSkill.Add(*this, [this](const Node& node) { _skillInfo->LearnAndSelectNextSkill(node); });
    info.OnUntrainSkill.Add(*this, &SkillGroup::OnUntrainSkill);
    _skillInfo->Tree().SkillSelected.Add(*this, [this](const Node* node) { SelectedSkillNode = node; });
}

void SkillGroup::Open() {
    // Must be read before the base call, which may change it. Only a window that was closed jumps
    // to the categories; one that is already open stays on its page.
    const bool wasOpened = IsOpened();
    UIBase::Open();
    if (!wasOpened)
        _mainScroll->MoveToNode(Categories, true);
}

void SkillGroup::Open(const Node* skillNode) {
    UIBase::Open();
    // Without a node the window just opens, and no page or selection is touched here.
    if (!skillNode)
        return;
    // The order goes from the outside in: MoveToSkillListPage gives up when no category is
    // selected, the list must be filled with that category before a group in it can be selected,
    // and the level is picked in the tree last.
    _skillCategory->SelectCategory(skillNode->Category());
    MoveToSkillListPage(true);
    _skillList->SelectSkillGroup(skillNode->Id());
    _skillInfo->Tree().SelectSkill(skillNode->Id(), skillNode->Sub(), skillNode->Level);
}

void SkillGroup::Open(Category category) {
    // Read before opening. The scroll is animated only if the player can already see the window;
    // if it was closed or hidden, it appears with the categories in place.
    const bool instant = !(IsOpened() && Visible());
    UIBase::Open();
    _skillCategory->SelectCategory(category);
    _mainScroll->MoveToNode(Categories, instant);
}

// Connected to OnOpenSucceed, so an opened window starts without a category.
void SkillGroup::ResetOnOpen() {
    _skillCategory->Unselect();
    ShowCategory({});
    FitPages();
    _skillCategoryInfo->ShowButtonContainer(true);
    // No page has this index, so the next OnFrame with a fitted size sees a difference, for
    // example goal 0 against -1, and refreshes title and buttons.
    _scrollIndex = -1;
}

void SkillGroup::MoveToSkillListPage(bool instant) {
    const auto category = _skillCategory->SelectedCategory();
    // The second page has nothing to list without a category, so the call is dropped and no signal
    // is sent.
    if (!category)
        return;
    _skillList->Set(*category);
    _skillCategoryInfo->ShowButtonContainer(false);
    _mainScroll->MoveToNode(Skills, instant);
    // Set at once instead of waiting for OnFrame, which then finds goal and index equal and does
    // nothing. That is why title and guide button are brought up to date right here, after this
    // line, as both read the index.
    _scrollIndex = Skills;
    ShowTitle();
    FitGuideButton();
    // Sent once the move is ordered; when it is not instant, the page may still be scrolling in.
    SkillListPageShowed(*category);
}

void SkillGroup::ShowTitle() {
    const auto category = _skillCategory->SelectedCategory();
    // Both conditions count: a category may be selected while the first page is still shown, and
    // the title stays general then.
    if (_scrollIndex == Skills && category)
        _titleWidget->SetTitle(T::_("{0} [size=26]{1:lv:}[/size]", Logic::Skill::Util::CategoryLocalizeName(*category),
                                    SkillSystem::Instance().GetCategoryLevel(*category)));
    else
        _titleWidget->SetTitle(T::_("스킬"));
}

// In an upright screen the title has no room beside it once it names a category.
void SkillGroup::FitGuideButton() {
    _guideButton->Object().SetActive(!UIManager::IsPortrait || _scrollIndex != Skills);
}

// Catches page changes that bypass MoveToSkillListPage, such as the scrolls back to the categories
// in TryClose and Open, which leave _scrollIndex alone. It compares the goal, not the present
// position, so title and buttons change as soon as a move begins.
void SkillGroup::OnFrame() {
    if (!IsOpened())
        return;
    const int page = _mainScroll->GetGoalNodeIndex();
    const bool isFitted = _mainScroll->Panel()->LocalRect().Size() == _fittedSize;  // else the device is being turned
    // While the size differs from the fitted one, the goal is not taken over, so _scrollIndex
    // keeps the page that OnScreenResized has to restore.
    if (page == _scrollIndex || !isFitted)
        return;
    _scrollIndex = page;
    _skillCategoryInfo->ShowButtonContainer(page == Categories);
    FitGuideButton();
    ShowTitle();
}

// From the skills one step back to the categories.
bool SkillGroup::TryClose() {
    const auto* guide = UIManager::FindScript<LearningGuideGroup>();
    // The usual closing applies when the window is not open, when the goal is already the
    // categories, or when the learning guide is open as well. Only in the remaining case is the
    // request used up for a step back, which the false below reports.
    if (!IsOpened() || _mainScroll->GetGoalNodeIndex() < Skills || (guide && guide->IsOpened()))
        return UIBase::TryClose();
    // The categories are refreshed before they scroll back into view, since learning or untraining
    // may have happened on the other page.
    _skillCategory->UpdateData();
    _mainScroll->MoveToNode(Categories, false);
    // Both belong to the page being left. _scrollIndex is not reset here; OnFrame notices the new
    // goal and adjusts title and buttons.
    SelectedSkillNode = nullptr;
    SelectedSkillGroup = nullptr;
    return false;
}

void SkillGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // Turning the device changes whether the info panel is needed without a category, so this is
    // decided again before the pages are fitted.
    ShowCategory(_skillCategory->SelectedCategory());
    FitPages();
    // Page offsets depend on the page size, so the remembered page is put in place again without
    // animation. An index of -1 counts as the categories.
    _mainScroll->MoveToNode(_scrollIndex == Skills ? Skills : Categories, true);
    FitGuideButton();
}

// In an upright screen the categories have all the room until one is chosen.
void SkillGroup::ShowCategory(CategoryWidget::Category category) {
    engine::SceneObject& info = _skillCategoryInfo->Object();
    const bool isNeeded = category || !UIManager::IsPortrait;
    // Only showing or hiding the panel changes the room of the others, so going from one category
    // to another skips the costly fitting. Upright, no category hides it and any category shows
    // it; otherwise it is always active.
    if (info.OwnActive() != isNeeded) {
        info.SetActive(isNeeded);
        FitPages();
    }
    _skillCategoryInfo->Set(category);
}

void SkillGroup::FitPages() {
    // The exact size is stored before it is cut to whole units below, because OnFrame compares it
    // with the panel's own size. A width of 1080.5 gives pages of 1080, yet still counts as
    // fitted.
    const engine::Vec2 size = _fittedSize = _mainScroll->Panel()->LocalRect().Size();
    for (const auto& page : _mainScroll->Widgets) {
        page->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
        // Layout and anchors work from the dimensions of the page, so they follow the resizing; a
        // page without a layout component skips that step.
        if (auto* layout = page->Object().Get<RectLayoutComponent>())
            layout->UpdateLayout();
        UIUtility::UpdateAnchors(&page->Object());
    }
    _skillInfo->LayOut();
    // Comes last, when every page has its new size.
    _mainScroll->Reposition();
}

// Opens the window at the skill named by the arguments, or plainly if no such node is found. An
// empty "sub" means the base skill of the bundle.
void SkillGroup::DefaultUri() {
    const std::string id = UriParser::GetArgument("id"), sub = UriParser::GetArgument("sub"),
                      level = UriParser::GetArgument("level");
    const Logic::Skill::Skill* skill =
        SkillSystem::Instance().FindSkill(id, sub.empty() ? Logic::Skill::Bundle::BaseKey : std::string_view(sub));
    int wanted = 0;
    // An empty or non-numeric level, or one too large for int, fails to parse and leads to Get()
    // without a level. Parsing stops at the first other character, so "3x" still gives 3.
    const bool isNumber = std::from_chars(level.data(), level.data() + level.size(), wanted).ec == std::errc();
    const Node* node = skill ? isNumber ? skill->Get(wanted) : skill->Get() : nullptr;
    if (node)
        Open(node);
    else
        Open();
}

void SkillGroup::AddUriMethods(UriMethods& methods) {
    // The base methods are kept, and the one for categories is added to them.
    UIBase::AddUriMethods(methods);
    methods.Add("Category", *this, &SkillGroup::CategoryUri);
}

void SkillGroup::CategoryUri(std::string_view name) {
    // A name that matches no category is ignored, and the window is not opened.
    if (const auto category = Utils::Extensions::TryEnum<Category>(name))
        Open(*category);
}

// Asks before a skill is forgotten; the tree changes only in the answer, if the player agrees.
void SkillGroup::OnUntrainSkill(const Node& node) {
    const auto& limits = Yaml::Constants::Instance()->SkillUntrain;
    const int count = SkillSystem::Instance().UntrainedCount();
    const std::string question =
        T::_("<em>{0}</em>{0:-을} 습득 취소 하고 [icon=icon_sp]{1:을} 돌려받습니다.", node.Name(), node.SkillPoints());
    // The node is captured by reference and used when the player answers, so it must live until
    // then.
    const auto answer = [this, &node](bool isOk) {
        if (isOk)
            _skillInfo->UntrainAndSelectPreviousSkill(node);
    };
    MessageBox& box = *UIManager::MessageBox();
    box.AddKeyValueInfo(T::_("오늘의 습득 취소 횟수"), T::_("<em>{0}</em>/{1} 회", count, limits.MaxCount));
    // The count holds what has been used so far. With a FreeCount of 3, counts 0, 1 and 2 ask
    // without a price, and from 3 on the box asks for gems. Both ways end in the same answer.
    if (count < limits.FreeCount)
        box.Show(question,
                 T::_("[icon=icon_make_alert] 매일 {0}회 스킬을 무료로 습득 취소 할 수 있습니다.", limits.FreeCount),
                 answer);
    else
        box.ShowPayConfirm(Yaml::CostsYaml::Instance()->SkillUntrain, Shared::Economy::Currency::Gem, question,
                           T::_("[icon=icon_make_alert] 오늘 무료로 습득 취소 가능한 횟수를 모두 사용했습니다."),
                           answer);
}

// Those that come within half a second are told together.
void SkillGroup::OnResearchReady(const Logic::Skill::Category& category) {
    _readyToResearchCategories.push_back(category.Type);
    // The category waits in the list until the delayed function collects it.
    _delayReadyToResearchCategoriesFunc.Call(*this);
}

void SkillGroup::DelayedReadyToCategoryResearch() {
    constexpr float Duration = 5;
    // Taking the list and leaving an empty one in a single step means that a category is announced
    // once and later ones start a new batch.
    const auto ready = std::exchange(_readyToResearchCategories, {});
    // Several categories share one alarm that gives their number and opens the window in general.
    // A single one is named, and its alarm opens that category. An empty list shows nothing.
    if (ready.size() > 1)
        UI::Alarm::AlarmGroup::ShowAlarm(T::_("<em>연구가능</em>한 스킬계열이 {0}개 있습니다.", ready.size()),
                                         "icon_mainhud_skill", Duration, [this] { Open(); });
    else if (!ready.empty())
        UI::Alarm::AlarmGroup::ShowAlarm(T::_("<em>{0}</em> 숙련도를 더 올리려면 <em>연구</em>가 필요합니다.",
                                              Logic::Skill::Util::CategoryLocalizeName(ready.front())),
                                         Logic::Skill::Util::CategoryIcon(ready.front()), Duration,
                                         [this, category = ready.front()] { Open(category); });
}

// Counts the categories whose research could start now, for the badge.
void SkillGroup::CountReadyCategories() {
    const SkillSystem& skills = SkillSystem::Instance();
    int count = 0;
    for (const auto& category : skills.SkillCategories()) {
        int current = 0, needed = 0;
        skills.GetCategoryExp(category->Type, current, needed);
        // Experience must be full, no research may be running, and the category must be below the
        // player's level. At 100 of 100 and level 4 it counts for a player of level 5, but not for
        // one of level 4.
        count +=
            current == needed && !category->IsResearching() && category->Level < StatisticsSystem::Instance().Level();
    }
    _notification.SetCount(count);
}

// Chooses between three looks: no open goal, a goal in progress, and a goal reached whose reward
// is still waiting. The tag for rewards is independent of these and asks the guide directly.
void SkillGroup::ShowGuideState() {
    const LearningGuideSystem& guide = LearningGuideSystem::Instance();
    const auto* advice = guide.TargetAdvice();
    const auto* state = advice ? guide.GetAchievementState(advice->RewardTitleId()) : nullptr;
    // A missing advice, a missing state and a completed goal are treated alike: the player is
    // invited to choose a new path. Since isAchieved builds on this flag, the advice and the state
    // can be used without further checks wherever either is true.
    const bool isOnTheWay = state && !state->Complete();
    const bool isAchieved = isOnTheWay && state->Achieved();
    _guideNewTag->SetActive(guide.HasReward());
    _guideSubInfoLabel->Object().SetActive(isOnTheWay);
    constexpr int UpperLine = -6, Middle = -17;
    // With the second line hidden, the main line moves from -6 to -17 to stand in the middle; the
    // new offset is then applied by updating the anchors.
    _guideMainInfoLabel->Anchor.Top.Absolute = isOnTheWay ? UpperLine : Middle;
    _guideMainInfoLabel->UpdateAnchors();
    if (isOnTheWay) {
        _guideMainInfoLabel->SetText(engine::Concat(advice->Name(), " ", isAchieved ? T::_("완료") : T::_("진행 중")));
        _guideSubInfoLabel->SetText(isAchieved ? std::string(T::_("보상 수령 가능!"))
                                               : T::Format("{0:P0} {1}", state->Ratio, T::_("달성")));
        // The colour is set in both cases, as yellow would otherwise remain when a new goal
        // follows a reached one.
        _guideSubInfoLabel->SetColor(isAchieved ? PresetColor::UIYellow : _guideMainInfoLabel->Color());
    } else {
        _guideMainInfoLabel->SetText(T::_("새로운 진로 선택 가능!"));
    }
    const auto blink = [](const engine::ui::Label& label, bool blinks) {
        if (auto* tween = label.Object().Get<engine::ui::TweenAlpha>())
            UIUtility::ShowPulse(*tween, blinks);
    };
    // Both labels are told each time, also to stop: the main one pulses when a choice is open, the
    // other when a reward waits. A label without a TweenAlpha is left alone.
    blink(*_guideMainInfoLabel, !isOnTheWay);
    blink(*_guideSubInfoLabel, isAchieved);
}

void SkillGroup::OpenLearningGuide() {
    // MenuSystem decides through the suppressed state whether the guide is available, and a click
    // in that state does nothing.
    auto* guide = _guideButton->Suppressed() ? nullptr : UIManager::FindScript<LearningGuideGroup>();
    if (!guide)
        return;
    const bool wasSoft = SoftOpen();
    SetSoftOpen(false);  // this window waits below the other one
    guide->Open();
    // The former value is put back, so the switch covers just the opening of the guide.
    SetSoftOpen(wasSoft);
}

void SkillGroup::ScrollToSkill(std::string_view id, std::string_view subId, int level) {
    _skillInfo->Tree().ScrollTo(id, subId, level);
}
CategoryWidget::Category SkillGroup::SelectedCategory() const {
    return _skillCategory->SelectedCategory();
}
engine::SceneObject* SkillGroup::GetCategoryTransform(Category category) const {
    return ObjectOf(_skillCategory->GetCategoryNode(category));
}
engine::SceneObject* SkillGroup::GetCategoryInfoButtonTransform() const {
    return ObjectOf(_skillCategoryInfo->DetailButton());
}
engine::SceneObject* SkillGroup::GetSkillListNodeTransform(std::string_view subCategory) const {
    return ObjectOf(_skillList->GetSkillListNode(subCategory));
}
engine::SceneObject* SkillGroup::GetSkillNodeTransform(std::string_view id, std::string_view subId, int level) const {
    return ObjectOf(_skillInfo->Tree().FindSkill(id, subId, level));
}
engine::SceneObject* SkillGroup::GetLearnButtonTransform() const {
    return ObjectOf(_skillInfo->NodeInfo().LearnButton());
}
engine::SceneObject* SkillGroup::LearningGuideButton() const {
    return ObjectOf(_guideButton);
}
}
