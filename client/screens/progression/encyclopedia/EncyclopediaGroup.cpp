/*
 * Runs the encyclopedia screen as four views of which SwitchTo shows one at a time: a grid of memo
 * numbers, a single memo, a list of stories, and the parts of one story. IsServerMemo decides
 * which pair a type uses: stories for server memos, grid and single memo for the others. Taps in a
 * list arrive as signals and lead to ShowMemo or ShowSubMemo, while closing from a detail view
 * first goes back to its list. What is unlocked is read from the flags of EncyclopediaSystem
 * whenever a view is filled, and a newly collected memo can raise an alarm that opens the screen
 * at that memo.
 */
#include "progression/encyclopedia/EncyclopediaGroup.h"

#include <algorithm>
#include <cmath>

#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/Shorten.h"
#include "engine/ui/Label.h"
#include "hud/alarms/AlarmGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/IconMap.h"
#include "uikit/IconTabList.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KScrollView.h"

using EncyclopediaData::MemoType;
using L10N::T;

REFLECT_COMPONENT(EncyclopediaMemoItem, SelectableWidget, FIELDS(_indexLabel), CALLS())
REFLECT_COMPONENT(EncyclopediaMemoList, engine::Component, FIELDS(_titleLabel, _memoCountLabel, _memoList, _noData),
                  CALLS())
REFLECT_COMPONENT(EncyclopediaMemoWidget, engine::Component,
                  FIELDS(_titleLabel, _memoLabel, _pageLabel, _indexLabel, _nextButton, _prevButton), CALLS())
REFLECT_COMPONENT(EncyclopediaSubMemoNode, SelectableWidget, FIELDS(_titleLable), CALLS())
REFLECT_COMPONENT(EncyclopediaSubMemoTextNode, engine::Component, FIELDS(_textLabel), CALLS())
REFLECT_COMPONENT(EncyclopediaGroup, UIBase,
                  FIELDS(_tabs, _memoList, _memoViewer, _subMemoList, _subMemoViewer, _subMemoTitle, _subMemoTexts),
                  CALLS())

namespace {
// Turns the flags into ascending memo numbers: flags of true, false, true give 0 and 2. Positions
// in this list therefore differ from memo numbers, and callers have to search for a memo to get
// its position.
std::vector<int> FoundMemos(MemoType type) {
    const auto& flags = EncyclopediaSystem::Instance().GetActiveMemoFlags(type);
    std::vector<int> found;
    for (std::size_t i = 0; i < flags.size(); ++i)
        if (flags[i])
            found.push_back(static_cast<int>(i));
    return found;
}

// The range is tested before the flag is read, so a negative number or one beyond the flags counts
// as not found.
bool IsFound(MemoType type, int index) {
    const auto& flags = EncyclopediaSystem::Instance().GetActiveMemoFlags(type);
    return index >= 0 && static_cast<std::size_t>(index) < flags.size() && flags[static_cast<std::size_t>(index)];
}

std::string Shortened(std::string_view text) {
    constexpr int Longest = 20;
    return engine::Shorten(text, Longest);
}

// Without the place for the number of a memo.
std::string NameOf(MemoType type) {
    // A name such as "Letter {0}" becomes "Letter". Without the placeholder, find returns npos and
    // substr keeps the whole name.
    const std::string name = T::GetName(type);
    return name.substr(0, name.find(" {0}"));
}

}

void EncyclopediaMemoItem::Set(int index) {
    Index = index;
    _indexLabel->SetText(engine::Concat("#", index));
}

void EncyclopediaMemoList::ShowAvailableMemoes(MemoType type, int initIndex) {
    // Remembers the new type for the click handlers and tells whether it differs from the one
    // shown before, which Reposition is given below.
    const bool isOther = std::exchange(_type, type) != type;
    const std::vector<int> found = FoundMemos(type);
    auto& nodes = _memoList->Nodes();
    nodes.Init([this](engine::SceneObject& node) {
        auto* item = node.Get<EncyclopediaMemoItem>();
        // The item is captured rather than its number, because the same node may carry another
        // memo after the next load.
        item->Clicked.Add(*this, [this, item] {
            if (!item->Suppressed())
                MemoSelected(_type, item->Index);
        });
    });
    nodes.BeginLoad();
    for (const int index : found)
        nodes.GetNext()->Get<EncyclopediaMemoItem>()->Set(index);
    nodes.EndLoad();
    _memoList->Reposition(isOther);
    // An initIndex of -1, or a memo that is not found yet, matches nothing and leaves the list
    // unmoved.
    if (const auto begin = std::ranges::find(found, initIndex); begin != found.end())
        _memoList->MoveToNode(static_cast<int>(begin - found.begin()), true);
    _noData->SetActive(found.empty());
    _titleLabel->SetText(NameOf(type));
    _memoCountLabel->SetText(T::_("<em>{0}</em> 개", found.size()));
}

void EncyclopediaMemoWidget::OnFirstFrame() {
    _nextButton->Clicked.Add(*this, [this] { Show(_currentIndex + 1); });
    _prevButton->Clicked.Add(*this, [this] { Show(_currentIndex - 1); });
}

void EncyclopediaMemoWidget::ShowMemos(MemoType type, int memoId) {
    _type = type;
    _titleLabel->SetText(NameOf(type));
    _memoList = FoundMemos(type);
    // Translates the memo number into a position; a memo that the player lacks falls back to the
    // first one found.
    const auto found = std::ranges::find(_memoList, memoId);
    Show(found == _memoList.end() ? 0 : static_cast<int>(found - _memoList.begin()));
}

void EncyclopediaMemoWidget::Show(int position) {
    const int count = static_cast<int>(_memoList.size());
    // With no memo, the upper bound of the clamp below would be -1, less than the lower one, which
    // std::clamp does not allow.
    if (count == 0)
        return;
    // Both buttons pass their neighbour's position unchecked, and the clamp keeps it within the
    // list.
    _currentIndex = std::clamp(position, 0, count - 1);
    _indexLabel->SetText(engine::Concat("#", Current()));
    _memoLabel->SetText(EncyclopediaSystem::GetMemoText(_type, Current()));
    // Positions start at 0 but pages at 1, so position 2 of five memos reads 3 / 5.
    _pageLabel->SetText(engine::Concat("<em>", _currentIndex + 1, "</em> [555555]/[-] ", count));
    _nextButton->Object().SetActive(_currentIndex < count - 1);
    _prevButton->Object().SetActive(_currentIndex > 0);
}

void EncyclopediaSubMemoNode::Set(MemoType type, const Submemo& memo) {
    // Only a pointer is kept for the click handler, so the Submemo has to outlive its use by this
    // node.
    Memo = &memo;
    const auto found = std::ranges::count_if(memo.Indexes, [type](int index) { return IsFound(type, index); });
    _titleLable->SetText(
        engine::Concat(memo.Title, "    [ffd85b]", found, "[-] [71716B]/[-] [e8e5df]", memo.Indexes.size(), "[-]"));
}

void EncyclopediaSubMemoTextNode::Set(MemoType type, int memoId, float number, bool unlocked) {
    // Read once, before the size is first changed; on a reused node the label may already have the
    // tiny size.
    if (_defaultFontSize == 0)
        _defaultFontSize = _textLabel->FontSize();
    // Tiny letters that are enlarged keep the place of the text, and its secret.
    _scale = unlocked ? 1 : static_cast<float>(_defaultFontSize) / InvisibleMemoFontSize;
    // With a default size of 24, a locked text gets size 4 and a scale of 6. It then fills about
    // the same room as when it is unlocked.
    _textLabel->SetFontSize(unlocked ? _defaultFontSize : InvisibleMemoFontSize);
    _textLabel->Place().SetLocalScale(engine::Vec3(_scale));
    const std::string text = EncyclopediaSystem::GetMemoText(type, memoId);
    // A number of 0 or less means that the part has no heading of its own.
    _textLabel->SetText(number > 0 ? T::Format("#{0}\n{1}", number, text) : text);
    Fit();
}

// Lays out the text in the label's own units and the node in those of the list. If the node is 660
// wide, 600 remain for the text; at scale 6 the label gets a width of 100, and a printed height of
// 20 makes the node 160 high.
void EncyclopediaSubMemoTextNode::Fit() {
    auto& node = *Object().Get<engine::ui::Widget>();
    constexpr int Side = 30, Above = 20;
    const int width = node.Width() - 2 * Side;
    _textLabel->SetWidth(static_cast<int>(static_cast<float>(width) / _scale));
    node.SetHeight(static_cast<int>(std::ceil(_textLabel->PrintedSize().y * _scale)) + 2 * Above);
    // Done after SetHeight, since the upper corner of the node may depend on its height.
    // Subtracting the node's place makes the corner relative to the node before the margins are
    // added.
    UIUtility::SetPosition(
        *_textLabel,
        UIUtility::GetPosition(node, {0, 1}) - node.Place().LocalPosition() + engine::Vec3(Side, -Above, 0), {0, 1});
}

void EncyclopediaGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _memoList->MemoSelected.Add(*this, &EncyclopediaGroup::ShowMemo);
    _tabs->OnChosen(*this, &EncyclopediaGroup::ShowType);
    // The memo is read from the node at the click, not captured, because FillSubMemoList hands
    // nodes other stories. The -1 asks for no particular part, so the story begins at its top.
    _subMemoList->Nodes().Init([this](engine::SceneObject& object) {
        auto* node = object.Get<EncyclopediaSubMemoNode>();
        node->Clicked.Add(*this, [this, node] { ShowSubMemo(_type, *node->Memo, -1); });
    });
    EncyclopediaSystem::Instance().MemoCollected.Add(*this, &EncyclopediaGroup::OnMemoCollected);
}

bool EncyclopediaGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    // The tabs are the same at each opening, so they are built only while there are none.
    if (_tabs->ScrollView()->Nodes().Count() == 0) {
        _tabs->BeginLoad();
        for (const MemoType type : Utils::Enums<MemoType>::Greater(MemoType::Invalid))
            _tabs->Add(type, IconMap::Get(type), NameOf(type));
        _tabs->EndLoad();
    }
    ShowMemoList(MemoType::Fiction, -1);
    return true;
}

void EncyclopediaGroup::Open(MemoType type, int memoId) {
    Open();
    // The page is chosen after opening, because TryOpen ends at the Fiction list and would replace
    // it. A negative memoId asks for the list of the type alone.
    if (memoId < 0)
        ShowMemoList(type, -1);
    else
        ShowMemo(type, memoId);
}

void EncyclopediaGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // The parts of a story are the nodes fitted by hand here; each takes a new width and height,
    // and only then can the list place them anew.
    if (!IsOpened() || _view != View::SubMemo)
        return;
    for (int i = 0; i < _subMemoTexts->Nodes().Count(); ++i)
        _subMemoTexts->Nodes().Get<EncyclopediaSubMemoTextNode>(i)->Fit();
    _subMemoTexts->Reposition();
}

// From a memo one step back to its list.
bool EncyclopediaGroup::TryClose() {
    if (!IsOpened() || _view == View::MemoList || _view == View::SubMemoList)
        return UIBase::TryClose();
    // Coming from a single memo, the list is moved to the memo last viewed, which may not be the
    // one first opened. Returning false then refuses the close, so the screen stays open.
    ShowMemoList(_type, _view == View::Memo ? _memoViewer->Current() : -1);
    return false;
}

void EncyclopediaGroup::SwitchTo(View view, MemoType type) {
    _view = view;
    _type = type;
    _memoList->Object().SetActive(view == View::MemoList);
    _memoViewer->Object().SetActive(view == View::Memo);
    _subMemoList->Object().SetActive(view == View::SubMemoList);
    _subMemoViewer->SetActive(view == View::SubMemo);
    _tabs->Select(type);
}

void EncyclopediaGroup::ShowMemoList(MemoType type, int initIndex) {
    if (EncyclopediaSystem::IsServerMemo(type)) {
        // Compared before SwitchTo, which overwrites _type; afterwards the two would be equal.
        const bool isOther = _type != type;
        SwitchTo(View::SubMemoList, type);
        // Works on _type, so SwitchTo must have set it before.
        FillSubMemoList();
        _subMemoList->Reposition(isOther);
        // A negative index, meaning no story holds the memo, becomes 0 and shows the list from its
        // start.
        _subMemoList->MoveToNode(std::max(0, EncyclopediaSystem::Instance().SubMemoIndexOf(type, initIndex)), true);
    } else {
        SwitchTo(View::MemoList, type);
        _memoList->ShowAvailableMemoes(type, initIndex);
    }
}

void EncyclopediaGroup::FillSubMemoList() {
    auto& nodes = _subMemoList->Nodes();
    nodes.BeginLoad();
    for (const Submemo& memo : EncyclopediaSystem::Instance().GetSubMemos(_type))
        nodes.GetNext()->Get<EncyclopediaSubMemoNode>()->Set(_type, memo);
    nodes.EndLoad();
}

void EncyclopediaGroup::ShowMemo(MemoType type, int memoId) {
    if (!EncyclopediaSystem::IsServerMemo(type)) {
        SwitchTo(View::Memo, type);
        return _memoViewer->ShowMemos(type, memoId);
    }
    const int group = EncyclopediaSystem::Instance().SubMemoIndexOf(type, memoId);
    // A memo that belongs to no story cannot be shown by itself, so the list of its type appears
    // instead.
    if (group < 0)
        ShowMemoList(type, -1);
    else
        ShowSubMemo(type, EncyclopediaSystem::Instance().GetSubMemos(type)[static_cast<std::size_t>(group)], memoId);
}

void EncyclopediaGroup::ShowSubMemo(MemoType type, const Submemo& memo, int memoId) {
    SwitchTo(View::SubMemo, type);
    _subMemoTitle->SetText(memo.Title);
    auto& nodes = _subMemoTexts->Nodes();
    nodes.BeginLoad();
    // Indexes and Numbers run in parallel: entry i of both describes the same part, so Numbers
    // must be at least as long. Locked parts are loaded too, and the text node makes them
    // unreadable.
    for (std::size_t i = 0; i < memo.Indexes.size(); ++i)
        nodes.GetNext()->Get<EncyclopediaSubMemoTextNode>()->Set(type, memo.Indexes[i], memo.Numbers[i],
                                                                 IsFound(type, memo.Indexes[i]));
    nodes.EndLoad();
    _subMemoTexts->Reposition();
    // A memoId that is not part of the story, such as -1, leads to the first part.
    const auto wanted = std::ranges::find(memo.Indexes, memoId);
    _subMemoTexts->MoveToNode(wanted == memo.Indexes.end() ? 0 : static_cast<int>(wanted - memo.Indexes.begin()), true);
}

void EncyclopediaGroup::OnMemoCollected(MemoType type, int index) {
    // The counts of found parts are visible in this view, so they are refreshed at once if the
    // type is the one shown.
    if (IsOpened() && _view == View::SubMemoList && type == _type)
        FillSubMemoList();
    const std::string text = EncyclopediaSystem::GetMemoText(type, index);
    // Fiction and tooltip memos raise no alarm, nor does a memo without text.
    if (type == MemoType::Fiction || type == MemoType::Tooltip || text.empty())
        return;
    constexpr float Duration = 5;
    UI::Alarm::AlarmGroup::ShowAlarm(
        engine::Concat(EncyclopediaSystem::GetMemoTitle(type, index), ": ", Shortened(text)), "alarm_memo", Duration,
        [self = engine::Ref(this), type, index] {
            // The alarm may outlast the screen, so the Ref is tested before the memo is opened.
            if (self)
                self->Open(type, index);
        });
}
