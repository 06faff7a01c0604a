/*
 * Shows the support requests of one faction on pages, one per level, with a row of numbers that
 * scrolls along. Set chooses the faction, fills both lists and notes a level to jump to;
 * OnLateFrame carries out that jump and from then on lets one list lead the other. Positions are
 * shared as an offset counted in nodes, since the two lists have steps of different length.
 * ShowOffset records that offset and draws the highlight and the arrows from it, and
 * GetRequestAvailableButton uses it to find the page in view.
 */
#include "factions/SupportRequestList.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "factions/Faction.h"
#include "factions/FactionSystem.h"
#include "factions/SupportRequestListWidget.h"
#include "ui/UIUtility.h"
#include "uikit/IconMap.h"
#include "uikit/PresetColor.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;

namespace UI::Faction {

REFLECT_COMPONENT(SupportRequestIndexNode, engine::ui::Widget, FIELDS(_selectorObject, _lockedObject, _indexLabel),
                  CALLS())
REFLECT_COMPONENT(SupportRequestList, engine::Component,
                  FIELDS(_factionTitleLabel, _gradeTextLabel, _pointsLabel, _gaugeUpperSprite, _indexList, _nodeList,
                         _nextArrow, _prevArrow),
                  CALLS())

void SupportRequestIndexNode::Set(int level, bool isLocked) {
    _indexLabel->SetText(Concat(level));
    _indexLabel->SetAlpha(isLocked ? 0.5f : 1.0f);
    _lockedObject->SetActive(isLocked);
}

void SupportRequestIndexNode::SetSelectRatio(float ratio) {
    // The new colour would bring its own alpha, so the dimming of a locked level is kept and put
    // back.
    const float alpha = _indexLabel->Alpha();
    // Squaring holds the highlight to the middle: halfway between two numbers, each gets 0.25
    // instead of 0.5.
    _selectorObject->SetAlpha(ratio * ratio);
    _indexLabel->SetColor(engine::ui::Mix(PresetColor::UIWhite, PresetColor::UIYellow, ratio * ratio));
    _indexLabel->SetAlpha(alpha);
}

int SupportRequestList::LevelCount() const {
    const auto* faction = FactionSystem::Instance().GetFaction(_type);
    return faction ? faction->GetMaxLevel() : 0;
}

void SupportRequestList::Set(FactionType type) {
    _type = type;
    Refresh();
    const auto* faction = FactionSystem::Instance().GetFaction(type);
    if (!faction)
        return;
    // The jump is only noted here; OnLateFrame makes it. Level 3 gives index 2, while level 0
    // gives -1, which means no jump.
    _resetIndex = faction->Level - 1;
    for (const Messages::SupportRequest& request : faction->SupportRequests)
        if (request.Until) {
            // A request that is running takes precedence over the player's own level.
            _resetIndex = request.Level - 1;
            break;
        }
}

void SupportRequestList::Refresh() {
    // FillHeader and FillLevels dereference the faction unchecked, so they may be called only
    // after this test.
    if (!FactionSystem::Instance().GetFaction(_type))
        return;
    UIUtility::UpdateAnchors(&Object());
    FillHeader();
    FillLevels();
}

void SupportRequestList::FillHeader() {
    const auto& faction = *FactionSystem::Instance().GetFaction(_type);
    int current = 0, max = 0;
    faction.GetFactionGaugeValues(current, max);
    _factionTitleLabel->SetText(Concat("[icon=", IconMap::Get(_type), "] ", faction.Name()));
    _gradeTextLabel->SetText(Concat("[icon=faction_amity] <em>", faction.GetTitle(), "</em>"));
    _pointsLabel->SetText(Concat("<em>", current, "</em>/", max));
    _gaugeUpperSprite->SetFillAmount(faction.GetFactionGaugeRatio());
}

void SupportRequestList::FillLevels() {
    const auto& faction = *FactionSystem::Instance().GetFaction(_type);
    // One running request, of whatever level, makes this false for all the pages.
    const bool isRequestable = std::ranges::none_of(
        faction.SupportRequests, [](const Messages::SupportRequest& request) { return request.Until.has_value(); });
    const engine::Vec2 page = UIUtility::PanelInnerSize(*_nodeList->Panel());

    // Both lists get the same number of nodes, so index i means level i + 1 in either.
    _indexList->Nodes().Set(LevelCount());
    _nodeList->Nodes().Set(LevelCount());
    for (int i = 0; i < LevelCount(); ++i) {
        const int level = i + 1;
        auto* number = _indexList->Nodes()[i]->Get<SupportRequestIndexNode>();
        number->Set(level, faction.Level < level);
        // Moves the numbers alone; OnLateFrame sees them moving and takes the pages along. Set
        // replaces the handler from an earlier Refresh.
        engine::ui::EventListener::Get(number->Object()).Clicked.Set([this, i](engine::SceneObject*) {
            _indexList->MoveTo(static_cast<float>(i) * Step(*_indexList), false);
        });

        std::vector<Messages::SupportRequest> requests;
        std::ranges::copy_if(faction.SupportRequests, std::back_inserter(requests),
                             [level](const Messages::SupportRequest& request) { return request.Level == level; });
        auto* widget = _nodeList->Nodes()[i]->Get<SupportRequestListWidget>();
        widget->SetDimensions(static_cast<int>(page.x), static_cast<int>(page.y));
        widget->Set(faction, level, requests, isRequestable);
    }
    // The first and the last number can stand in the middle, too.
    const float view = UIUtility::PanelInnerSize(*_indexList->Panel()).x;
    // With a view of 500, numbers 80 wide and a margin of 20, the step is 100 and the padding 200
    // + 10 = 210. The middle of the first number is then at 210 + 40 = 250, half the view.
    const int padding = std::max(0, static_cast<int>((view - Step(*_indexList)) / 2) + _indexList->Margin() / 2);
    _indexList->SetPadding(padding);
    _indexList->SetEndPadding(padding);
    _indexList->Reposition(false, true);
    _nodeList->Reposition(false, true);
    // Forgets the last offset, so the next frame counts as a change and aligns both lists again.
    _prevNodeOffset = -1;
}

float SupportRequestList::Step(KScrollView& list) {
    // Takes the first node's size for all of them. An empty list gives 1, so dividing by the step
    // is possible.
    return list.Nodes().Count() > 0 ? list.GetNodeSize(0) + static_cast<float>(list.Margin()) : 1;
}

void SupportRequestList::OnLateFrame() {
    const int count = _nodeList->Nodes().Count();
    if (count == 0)
        return;
    // The offset is in nodes, and each list multiplies it by its own step: with steps of 100 and
    // 820, an offset of 1.5 means 150 and 1230.
    const auto follow = [](KScrollView& list, float offset) { list.MoveTo(offset * Step(list), true, false); };
    if (_resetIndex >= 0) {
        // Taking the index clears it, so the jump happens once.
        const auto offset = static_cast<float>(std::exchange(_resetIndex, -1));
        follow(*_indexList, offset);
        follow(*_nodeList, offset);
        return ShowOffset(offset);
    }
    const bool isIndexDragged = _indexList->ScrollView()->IsDragged();
    const bool isNodeDragged = _nodeList->ScrollView()->IsDragged();
    const auto isMoving = [](const KScrollView& list) {
        return std::abs(list.CurrentOffset() - list.GoalOffset()) > 0.5f;
    };
    // A dragged list leads, the numbers first if both are. With no drag, the pages lead only when
    // they move and the numbers stand still. Without this choice the two would pull at each other.
    const bool leadsIndex = isIndexDragged || (!isNodeDragged && (isMoving(*_indexList) || !isMoving(*_nodeList)));
    KScrollView& leader = leadsIndex ? *_indexList : *_nodeList;
    const float offset = leader.CurrentOffset() / Step(leader);
    if (std::abs(offset - _prevNodeOffset) < 0.001f)
        return;
    // Beyond the ends, the other one hardly moves.
    constexpr float Overscroll = 0.1f;
    const auto last = static_cast<float>(count - 1);
    const float inside = std::clamp(offset, 0.0f, last);
    // With five pages, an offset of 4.5 is 4 inside and 0.5 beyond, so the other list goes to
    // 4.05.
    follow(leadsIndex ? *_nodeList : *_indexList, inside + (offset - inside) * Overscroll);
    ShowOffset(offset);
}

void SupportRequestList::ShowOffset(float offset) {
    _prevNodeOffset = offset;
    // At an offset of 1.25, the second number gets 0.75, the third 0.25 and the others 0.
    for (int i = 0; i < _indexList->Nodes().Count(); ++i)
        _indexList->Nodes()[i]->Get<SupportRequestIndexNode>()->SetSelectRatio(
            std::max(0.0f, 1 - std::abs(offset - static_cast<float>(i))));
    // The arrows allow a tenth of a page of slack: with five pages, the next arrow shows up to 3.1
    // and the previous one from 0.9, so each is there slightly before the page has settled.
    _nextArrow->SetAlpha(offset <= static_cast<float>(_nodeList->Nodes().Count()) - 1.9f ? 1.0f : 0.0f);
    _prevArrow->SetAlpha(offset >= 0.9f ? 1.0f : 0.0f);
}

engine::SceneObject* SupportRequestList::GetRequestAvailableButton() const {
    // The page nearest to the offset. The -1 that stands for no offset yet becomes the first page,
    // and an empty list ends in null below.
    const int shown = static_cast<int>(std::lround(std::max(0.0f, _prevNodeOffset)));
    if (shown >= _nodeList->Nodes().Count())
        return nullptr;
    return _nodeList->Nodes()[shown]->Get<SupportRequestListWidget>()->GetRequestAvailableButton();
}
}
