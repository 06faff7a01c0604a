/*
 * Draws the skill categories as a sorted grid of nodes and reports which one is picked. Each skill
 * list update rebuilds the order, and node i then shows entry i of that order, so the list and the
 * node count have to change together. The selection is kept as a category rather than an index,
 * which lets it survive a new sorting. A click passes from the node through Selectable::Current to
 * the grid, which marks the nodes and then raises CategorySelected.
 */
#include "progression/skills/CategoryWidget.h"

#include <algorithm>
#include <tuple>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweener.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "progression/skills/LearningTag.h"
#include "text/LocalizeUtil.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"
#include "uikit/scroll/KGridScrollView.h"

namespace UI::Skill {

using Logic::SkillSystem;

REFLECT_COMPONENT(CategoryNode, SelectableWidget,
                  FIELDS(_nameLebel, _iconSprite, _levelLabel, _maxLvObject, _skillLearningTag, _maxExpObject,
                         _gaugeUpper, _selector, _researchAlarm, _newMaker, _border),
                  CALLS())
REFLECT_COMPONENT(CategoryWidget, engine::Component, FIELDS(_categories), CALLS())

void CategoryNode::Set(Shared::Skill::Category category) {
    _category = SkillSystem::Instance().GetSkillCategory(category);
    UpdateData();
}

void CategoryNode::UpdateData() {
    // Nothing is drawn until Set has found a category.
    if (!_category)
        return;
    _nameLebel->SetText(Logic::Skill::Util::CategoryLocalizeName(_category->Type));
    _iconSprite->SetSpriteName(Logic::Skill::Util::CategoryIcon(_category->Type));
    std::string level = LocalizeUtil::FormatLevel(_category->Level);
    // While research runs, the label shows both levels: at level 4 it reads level 4, an arrow,
    // then level 5 in yellow.
    if (_category->IsResearching())
        level += engine::Concat(
            "[preset=animation_arrow]",
            UIManager::ColorBBCode(PresetColor::UIYellow) + LocalizeUtil::FormatLevel(_category->Level + 1), "[-]");
    _levelLabel->SetText(level);
    _border->SetActive(_category->IsResearching());
    _researchAlarm->SetActive(_category->IsReadyToResearch());
    ShowExperience();
    if (_skillLearningTag)
        _skillLearningTag->Refresh(*_category);
    ShowLearnable();
    constexpr float Unknown = 0.5f;
    // A category still at level 0 is tinted to half brightness; the default color removes that
    // tint again when the node is reused or the level rises.
    SetTint(_category->Level == 0 ? engine::Color{Unknown, Unknown, Unknown, 1} : engine::Color());
}

void CategoryNode::ShowExperience() {
    int current = 0, needed = 0;
    SkillSystem::Instance().GetCategoryExp(_category->Type, current, needed);
    // A negative need means there is no further level. Otherwise the experience counts as full
    // when it suffices but the category has already reached the level from StatisticsSystem: 120
    // of 100 at category level 10 is full if that level is 10, but not if it is 11.
    const bool isFull = needed < 0 || (current >= needed && _category->Level >= StatisticsSystem::Instance().Level());
    _maxExpObject->SetActive(isFull);
    _gaugeUpper->Object().Parent()->SetActive(!isFull);
    // Clamped because experience can exceed the need: 50 of 200 fills 0.25, while 120 of 100 stays
    // at 1. A need of zero or less gives 0 and avoids the division.
    _gaugeUpper->SetFillAmount(
        needed > 0 ? std::clamp(static_cast<float>(current) / static_cast<float>(needed), 0.0f, 1.0f) : 0);
    _maxLvObject->SetActive(_category->Level > 0 && needed < 0);
}

void CategoryNode::ShowLearnable() {
    // Both flags gather over all bundles of the category, so one learnable bundle shows the mark
    // and one new bundle makes it pulse.
    bool isLearnable = false, isNew = false;
    for (const auto& bundle : SkillSystem::Instance().Skills())
        if (bundle->Category == _category->Type) {
            isLearnable |= bundle->GetLearnableCount() > 0;
            isNew |= bundle->HasNew();
        }
    _newMaker->Object().SetActive(isLearnable);
    UIUtility::ShowPulse(*_newMaker, isNew);
}

void CategoryNode::OnRefresh(State state) {
    SelectableWidget::OnRefresh(state);
    if (_selector)
        _selector->SetActive(Selected());
}

void CategoryWidget::Init() {
    _categories->Nodes().Init([this](engine::SceneObject& node) {
        node.Get<CategoryNode>()->Clicked.Add(*this, &CategoryWidget::OnClickNode);
    });
    UIManager::AddOnScreenResized(*this, [this] { _categories->ResetPosition(); });
}

void CategoryWidget::OnEnable() {
    SkillSystem::Instance().SkillListUpdated.Add(*this, &CategoryWidget::OnSkillListUpdate);
}

void CategoryWidget::OnDisable() {
    SkillSystem::Instance().SkillListUpdated.Remove(*this);
}

void CategoryWidget::OnSkillListUpdate() {
    const SkillSystem& skills = SkillSystem::Instance();
    _categoryList.clear();
    for (const auto& category : skills.SkillCategories())
        _categoryList.push_back(category->Type);
    // Level and spent points are negated to sort them downwards, and the category itself settles
    // ties. Level 7 with 0 points comes before level 5 with 12, which comes before level 5 with
    // 10.
    std::ranges::sort(_categoryList, {}, [&](Shared::Skill::Category category) {
        return std::tuple(-skills.GetCategoryLevel(category), -skills.GetCategoryUsedSp(category), category);
    });
    _categories->Nodes().Set(static_cast<int>(_categoryList.size()));
    UpdateData();
    _categories->Reposition();
}

void CategoryWidget::UpdateData() {
    auto& nodes = _categories->Nodes();
    for (int i = 0; i < nodes.Count(); ++i) {
        auto* node = nodes.Get<CategoryNode>(i);
        // Needs a list entry for each node, which OnSkillListUpdate ensures by setting the node
        // count from the list first.
        node->Set(_categoryList[static_cast<std::size_t>(i)]);
        node->SetSelected(_categoryList[static_cast<std::size_t>(i)] == _selectedCategory);
    }
}

void CategoryWidget::OnClickNode() {
    auto* node = dynamic_cast<CategoryNode*>(Selectable::Current);
    // The signal brings no sender, so the node is taken from Selectable::Current; the cast gives
    // null if that is something else.
    if (!node || node->Suppressed() || !node->Category())
        return;
    // Clicking the selected node passes an empty optional and so clears the selection.
    Select(node->Selected() ? Category() : node->Category()->Type);
}

void CategoryWidget::SelectCategory(Shared::Skill::Category category) {
    // A category that is not in the list clears the current selection instead of keeping it.
    Select(GetCategoryNode(category) ? Category(category) : std::nullopt);
}

void CategoryWidget::Select(Category category) {
    _selectedCategory = category;
    auto& nodes = _categories->Nodes();
    for (int i = 0; i < nodes.Count(); ++i) {
        auto* node = nodes.Get<CategoryNode>(i);
        node->SetSelected(category && node->Category() && node->Category()->Type == *category);
    }
    // Raised after the nodes are marked, so listeners see the new state. It is also raised for an
    // empty or unchanged selection.
    CategorySelected(category);
}

void CategoryWidget::Unselect() {
    // Clears without raising CategorySelected. The update that follows unmarks the nodes, since an
    // empty optional equals no category.
    _selectedCategory.reset();
    OnSkillListUpdate();
}

CategoryNode* CategoryWidget::GetCategoryNode(Shared::Skill::Category category) {
    const auto found = std::ranges::find(_categoryList, category);
    return found == _categoryList.end()
               ? nullptr
               : _categories->Nodes().Get<CategoryNode>(static_cast<int>(found - _categoryList.begin()));
}
}
