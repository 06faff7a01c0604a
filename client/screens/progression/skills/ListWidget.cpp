/*
 * Groups the skills of one category, sorts the groups and shows each as a selectable node. Set
 * rebuilds everything and picks the first group, whereas a skill list update only refreshes the
 * existing nodes and keeps their order. The nodes hold pointers into the vector of groups, so it
 * must not grow or be sorted again without filling the nodes anew. Selections reach the rest of
 * the screen through SkillGroupSelected.
 */
#include "progression/skills/ListWidget.h"

#include <algorithm>
#include <tuple>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweener.h"
#include "progression/SkillSystem.h"
#include "progression/skills/LearningTag.h"
#include "text/LocalizeUtil.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/labels/KeyValueLabel.h"
#include "uikit/scroll/KScrollView.h"
#include "uikit/scroll/ListDirection.h"

namespace UI::Skill {

using Logic::SkillSystem;
using Logic::Skill::Bundle;
using Logic::Skill::Group;

REFLECT_COMPONENT(ListNode, SelectableWidget, FIELDS(_nameLabel, _makerObject, _skillLearningTag), CALLS())
REFLECT_COMPONENT(ListWidget, engine::Component, FIELDS(_titleLabel, _skillList), CALLS())

void ListNode::Set(const Logic::Skill::Group& group) {
    Group = &group;
    UpdateData();
}

void ListNode::UpdateData() {
    if (!Group)
        return;
    // A group without a label holds a single bundle and takes the name of its base skill.
    // ListWidget::Set leaves out bundles without a base and creates no empty group, which this
    // line relies on.
    _nameLabel->SetText(Group->Name.empty() ? Group->Skills.front()->Base->Get()->Name() : Group->Name);
    if (_skillLearningTag)
        _skillLearningTag->Refresh(*Group);
    _makerObject->Object().SetActive(Group->GetLearnableCount() > 0);
    // The pulse stops once the node is selected, even if the group still has something new.
    UIUtility::ShowPulse(*_makerObject, Group->HasNew() && !Selected());
}

void ListNode::OnRefresh(State state) {
    SelectableWidget::OnRefresh(state);
    // Only a change to selected marks the bundles as read; other refreshes, such as those for
    // hovering, pass by.
    if (!IsChangeSelected || !Selected() || !Group)
        return;
    for (Bundle* bundle : Group->Skills)
        bundle->SetRead();
    UpdateData();
}

void ListWidget::OnEnable() {
    SkillSystem::Instance().SkillListUpdated.Add(*this, &ListWidget::OnSkillListUpdate);
    UIManager::AddOnScreenResized(*this, [this] { FitToScreen(); });
}

void ListWidget::OnDisable() {
    SkillSystem::Instance().SkillListUpdated.Remove(*this);
    UIManager::ScreenResized.Remove(*this);
}

// Above the tree when the screen stands upright, beside it otherwise.
void ListWidget::FitToScreen() {
    using enum engine::ui::ScrollMovement;
    const bool isPortrait = UIManager::IsPortrait;
    _titleLabel->Object().SetActive(!isPortrait);
    _skillList->ScrollView()->ContentsPivot = isPortrait ? engine::ui::Pivot::Left : engine::ui::Pivot::Top;
    Turn(*_skillList, isPortrait ? Horizontal : Vertical);
    engine::ui::Panel* panel = _skillList->Panel();
    // Upright, the title is hidden and the list starts 3 below the top; otherwise it starts below
    // the title, so a title 40 high gives -40.
    panel->Anchor.Top.Absolute = isPortrait ? -3 : -_titleLabel->Widget()->Height();
    panel->UpdateAnchors();
    _skillList->ResetPosition();
    // Resetting the position may have moved the selected node out of view, so it is brought back.
    for (int i = 0; i < _skillList->Nodes().Count(); ++i)
        if (_skillList->Nodes().Get<ListNode>(i)->Selected())
            _skillList->MoveToVisibleArea(i, true);
}

void ListWidget::OnSkillListUpdate() {
    ShowLevel();
    for (int i = 0; i < _skillList->Nodes().Count(); ++i)
        _skillList->Nodes().Get<ListNode>(i)->UpdateData();
}

void ListWidget::ShowLevel() {
    if (!_category)
        return;
    _titleLabel->Set(engine::Concat("[icon=", Logic::Skill::Util::CategoryIcon(*_category), ":1.5]"),
                     LocalizeUtil::FormatLevel(SkillSystem::Instance().GetCategoryLevel(*_category)));
    _titleLabel->UpdateLayout(_titleLabel->Widget()->Width());
}

void ListWidget::Set(Shared::Skill::Category category) {
    const SkillSystem& skills = SkillSystem::Instance();
    _category = category;
    ShowLevel();

    _skillGroups.clear();
    for (const auto& bundle : skills.Skills()) {
        if (bundle->Category != category || !bundle->Base)
            continue;
        const std::string& label = bundle->Group();
        // Bundles with the same label share a group, while each one without a label gets its own.
        // The labels a, none, a, none thus give three groups, the first with two skills.
        const auto known = label.empty() ? _skillGroups.end() : std::ranges::find(_skillGroups, label, &Group::Name);
        (known == _skillGroups.end() ? _skillGroups.emplace_back(Group{label, {}}) : *known)
            .Skills.push_back(bundle.get());
    }
    for (Group& group : _skillGroups)
        group.Sort();
    // Compared in this order: more learnable skills, higher level reached, nearer next category
    // level, then render priority. A group with 2 learnable skills precedes one with none whatever
    // their levels, and full ties keep the order of the bundles.
    std::ranges::stable_sort(_skillGroups, {}, [](const Group& group) {
        return std::tuple(-group.GetLearnableCount(), -group.HighestLevel(), group.NearestNextAvailableCategoryLevel(),
                          group.RenderPrioirty());
    });

    auto& nodes = _skillList->Nodes();
    nodes.Init([this](engine::SceneObject& object) {
        auto* node = object.Get<ListNode>();
        // The group is read from the node at the time of the click, so the handler stays right
        // when the node is given another group. A click on the selected node does nothing.
        node->Clicked.Add(*this, [this, node] {
            if (!node->Selected())
                OnSelectSkillGroup(node->Group);
        });
    });
    nodes.BeginLoad();
    // Taken by reference because each node stores the address of its group; a copy would leave it
    // dangling.
    for (const Group& group : _skillGroups)
        nodes.GetNext()->Get<ListNode>()->Set(group);
    nodes.EndLoad();
    _skillList->ResetPosition();
    // An empty category passes null, which unmarks the nodes and raises no signal.
    OnSelectSkillGroup(_skillGroups.empty() ? nullptr : &_skillGroups.front());
}

void ListWidget::OnSelectSkillGroup(const Group* group) {
    for (int i = 0; i < _skillList->Nodes().Count(); ++i) {
        auto* node = _skillList->Nodes().Get<ListNode>(i);
        // Groups are compared by address, so the argument has to point into _skillGroups.
        node->SetSelected(group && node->Group == group);
    }
    if (group)
        SkillGroupSelected(*group);
}

void ListWidget::SelectSkillGroup(std::string_view bundleId) {
    const auto found = std::ranges::find_if(_skillGroups, [&](const Group& group) { return group.Contains(bundleId); });
    // An unknown bundle clears the marks, and listeners are not told.
    OnSelectSkillGroup(found == _skillGroups.end() ? nullptr : &*found);
}

int ListWidget::IndexOf(std::string_view subCategory) const {
    const auto found = std::ranges::find_if(_skillGroups, [&](const Group& group) {
        return group.Name == subCategory || group.Contains(subCategory);  // its name, or one of its bundles
    });
    // The index is also that of the node, because Set fills the nodes in the order of the groups;
    // -1 stands for not found.
    return found == _skillGroups.end() ? -1 : static_cast<int>(found - _skillGroups.begin());
}

ListNode* ListWidget::GetSkillListNode(std::string_view subCategory) {
    const int index = IndexOf(subCategory);
    return index < 0 ? nullptr : _skillList->Nodes().Get<ListNode>(index);
}
}
