#include "progression/todos/ToDoListGroup.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweener.h"
#include "interaction/InteractionSystem.h"
#include "map/navigation/NavigateGroup.h"
#include "notices/NoticeManager.h"
#include "progression/SeasonSystem.h"
#include "progression/ToDoListSystem.h"
#include "social/ChattingGroup.h"
#include "sound/SoundManager.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

using engine::Time;
using engine::ui::EventListener;

REFLECT_COMPONENT(ToDoIconNode, SelectableWidget, FIELDS(_portrait, _messageOnly, _seasonSprite), CALLS())
REFLECT_COMPONENT(ToDoCheckBoxControl, engine::ui::Widget,
                  FIELDS(_unchecked, _checked, _text, _progress, _progressText, _progressBar), CALLS())
REFLECT_COMPONENT(ToDoDetailWidget, engine::ui::Widget, FIELDS(_titleLabel, _disableLabel, _checkBoxBase, _helpButton),
                  CALLS())
REFLECT_COMPONENT(ToDoListGroup, UIBase,
                  FIELDS(_handle, _notificationSprite, _column, _scrollView, _todoAddedAudio, _todoRemovedAudio,
                         _detailWidget, _detailRoom, _closeBtn, _noticeButton),
                  CALLS())

namespace {
// Newcomers are told in the details what to choose from the menu around a thing.
bool IsForNewcomers() {
    return Session::Region.Role() == Shared::Region::Role::Tutorial;
}
}

void ToDoIconNode::Set(ToDoCollection& collection) {
    Collection = &collection;
    Object().Name = collection.Key();  // for scripted hands: it has no words
    _portrait->SetSpriteName(ToDoCollection::GetToDoIconName(collection.NPCType));
    _portrait->SetAlpha(collection.IsMessageOnly() ? 0.6f : 1);
    _messageOnly->SetActive(collection.IsMessageOnly());
    RereshSeasonInfo();
}

void ToDoIconNode::RereshSeasonInfo() {
    Logic::Season::Util::SetIcon(_seasonSprite, Collection ? std::string_view(Collection->Season) : "", true);
}

void ToDoCheckBoxControl::SetToDo(ToDoBase& todo) {
    Todo = &todo;
    _unchecked->SetActive(!todo.IsCompleted);
    _checked->SetActive(todo.IsCompleted);
    _text->SetText(todo.IsCompleted ? "[s]" + todo.LocalText : todo.LocalText);
    // A target of 1 gets no bar, as the tick says it all. This also keeps zero from being the
    // divisor below; 3 of 4 fills the bar to 0.75.
    const bool isCounted = !todo.IsCompleted && todo.TargetProgress >= 2;
    _progress->SetActive(isCounted);
    if (isCounted) {
        _progressText->SetText(engine::Concat("<em>", todo.CurrentProgress, "</em> / ", todo.TargetProgress));
        _progressBar->SetFillAmount(static_cast<float>(todo.CurrentProgress) / static_cast<float>(todo.TargetProgress));
    }
    constexpr int Room = 8, Bar = 26;
    // Measured after the text is set, since long text wraps. A text 40.2 high with a bar takes 41
    // + 8 + 26 = 75.
    SetHeight(static_cast<int>(std::ceil(_text->PrintedSize().y)) + Room + (isCounted ? Bar : 0));
    UIUtility::UpdateAnchors(&Object());
}

void ToDoCheckBoxControl::ShowUpdatedFeedBack() {
    if (auto* tween = Object().Get<engine::ui::Tweener>()) {
        // Put back to its start first, so that a second update shows again after the tween has run
        // out.
        tween->ResetToBeginning();
        tween->PlayForward();
    }
}

void ToDoCheckBoxControl::OnClick() {
    // A to-do that deals with the click itself returns true, and neither chat nor tooltip follows.
    if (!Todo || Todo->OnClicked())
        return;
    if (Todo->Tooltip.empty()) {  // what was said of it stands there
        if (auto* chats = UIManager::FindScript<UI::ChattingGroup>())
            chats->Open(ChatData::ChatFilterType::System, "1000");
        return;
    }
    auto* tooltip = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    if (!tooltip)
        return;
    constexpr int Beside = 350;
    if (UIManager::IsPortrait)  // there is no room beside it
        tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Set({}, Todo->Tooltip, UIManager::SafeWidth() - Beside);
    tooltip->Show(*this, {5, -5}, 10);
}

void ToDoDetailWidget::OnFirstFrame() {
    EventListener::Get(*_helpButton).Clicked.Add(*this, [this](engine::SceneObject*) {
        // Looked up at the click, so this one handler serves whichever collection is shown by
        // then.
        if (Collection && Collection->DetailClicked)
            Collection->DetailClicked();
    });
}

void ToDoDetailWidget::Set(ToDoCollection& collection) {
    Collection = &collection;
    _titleLabel->SetText(collection.Title);
    _helpButton->SetActive(static_cast<bool>(collection.DetailClicked));
    _disableLabel->Object().SetActive(collection.IsDisabled);
    _disableLabel->SetText(collection.IsDisabled ? collection.GetDisabledMessage() : std::string());

    _checkBoxPool.SetBase(_checkBoxBase.Get());
    _checkBoxPool.Init();
    // A disabled collection shows its message in place of the steps, so it gets no boxes.
    _checkBoxPool.Set(collection.IsDisabled ? 0 : static_cast<int>(collection.ToDoList.size()));
    for (int i = 0; i < _checkBoxPool.Count(); ++i)
        _checkBoxPool[i]->SetToDo(*collection.ToDoList[static_cast<std::size_t>(i)]);
    constexpr int Margin = 10, Title = 52, Foot = 12;
    // This pass yields the length that the height is made from: steps of 100.5 give 52 + 101 + 12
    // = 165. The boxes are placed once more at the end, when the new height has been applied.
    const float steps = _checkBoxPool.Reposition({0, -1, 0}, Margin);
    const float length = collection.IsDisabled ? _disableLabel->PrintedSize().y : steps;
    SetHeight(Title + static_cast<int>(std::ceil(length)) + Foot);
    UIUtility::UpdateAnchors(&Object());
    _checkBoxPool.Reposition({0, -1, 0}, Margin);
}

void ToDoDetailWidget::ShowUpdatedFeedBack(const ToDoBase& todo) {
    // Matched by address, so it must be the same to-do the box was set to. One without a box shows
    // nothing.
    for (ToDoCheckBoxControl* box : _checkBoxPool)
        if (box->Todo == &todo)
            return box->ShowUpdatedFeedBack();
}

void ToDoListGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    // Slide reckons with this width, and so does BesideToDos when it moves its thing.
    Width = _column->Width();
    ToDoListSystem& todos = ToDoListSystem::Instance();
    todos.Added.Add(*this, &ToDoListGroup::OnAdded);
    todos.Removed.Add(*this, &ToDoListGroup::OnRemoved);
    todos.ListUpdated.Add(*this, &ToDoListGroup::OnListUpdated);
    todos.ContextUpdated.Add(*this, &ToDoListGroup::OnContextUpdated);
    Logic::SeasonSystem::Instance().SeasonUpdated.Add(*this, [this] {
        for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
            _scrollView->Nodes().Get<ToDoIconNode>(i)->RereshSeasonInfo();
    });
    SoundManager::PrepareEvent(_todoAddedAudio);
    SoundManager::PrepareEvent(_todoRemovedAudio);
    EventListener::Get(_handle->Object()).Clicked.Add(*this, [this](engine::SceneObject*) { ShowIcons(true); });
    // Runs on changes of the notices and once below by hand, which sets button and badge right
    // even when there is no manager yet. Without a new notice or a to-do the column closes.
    const auto onNotice = [this] {
        const bool isNew = HasNewNotice();
        _noticeButton->Object().SetActive(isNew);
        FitColumn();
        UpdateBadge();
        if (!isNew && ToDoListSystem::Instance().IsAllEmpty())
            ShowIcons(false);
    };
    if (NoticeManager::HasInstance())
        NoticeManager::Instance()->StateUpdated.Add(*this, onNotice);
    onNotice();
    EventListener::Get(_noticeButton->Object()).Clicked.Add(*this, [this](engine::SceneObject* button) {
        NoticeManager::Instance()->ShowLastest();
        // Goes at once, without waiting for the manager to report a change, and FitColumn gives
        // its room back to the list.
        button->SetActive(false);
        FitColumn();
    });
    if (auto* visibility = VisibleController())
        visibility->Changed.Add(*this, [this](bool) { _widthRatioChanged(HiddenShare()); });
    EventListener::Get(_closeBtn->Object()).Clicked.Add(*this, [this](engine::SceneObject*) { ShowIcons(false); });
    _scrollView->Nodes().Init([this](engine::SceneObject& object) {
        auto* node = object.Get<ToDoIconNode>();
        node->Clicked.Add(*this, [this, node] { OnNodeClicked(*node); });
    });
    // The details make way while something is selected in the world and return when nothing is. In
    // the tutorial they stay.
    InteractionSystem::Instance().InteractionTargetSelected.Add(
        *this, [this](const InteractionObject* target) { ShowDetails(!target || IsForNewcomers(), "Menu"); });
    // Takes in what the system held before the handlers were added. With -1 nothing is picked.
    OnListUpdated(-1);
}

void ToDoListGroup::ShowDetails(bool isShown, std::string_view key) {
    constexpr float FadeTime = 0.2f;
    // Two callers use this, each under a key of its own: "Menu" for a selected target, "Room" for
    // a lack of space.
    _detailRoom->SetVisible(isShown, key, FadeTime);
}

int ToDoListGroup::WidthAt(float height) const {
    // The column reaches down to its close button. Heights above that button lose the full width,
    // those below lose nothing.
    return IsIconsVisible() && UIUtility::ToRootPosition(_closeBtn->Object()).y < height ? Width : 0;
}

void ToDoListGroup::AddWidthOnChanged(engine::Component& owner, std::function<void(float)> listener) {
    // Told at once, so that a new listener does not stand wrong until the next slide. This must
    // come before the listener is moved away.
    listener(HiddenShare());
    _widthRatioChanged.Add(owner, std::move(listener));
}

void ToDoListGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    constexpr int AboveMenu = 80, Foot = 18;  // upright, the menu lies below the column
    _column->Anchor.Bottom.Absolute = UIManager::IsPortrait ? AboveMenu : Foot;
    UIUtility::UpdateAnchors(&Object());
    if (_detailWidget->Collection)
        _detailWidget->Set(*_detailWidget->Collection);  // its steps stand below each other again
    FitColumn();
    _updatedWidthRatioFunc.Call(*this);  // by then the others have found their new places
}

// The buttons follow the last entry. What finds no room above them is scrolled to.
void ToDoListGroup::FitColumn() {
    constexpr int Margin = 8;
    const int notice = _noticeButton->Object().OwnActive() ? _noticeButton->Height() + Margin : 0;
    const int room = _column->Height() - notice - _closeBtn->Height() - Margin;
    // The layout is brought up to date before its length is read.
    _scrollView->UpdateLayout(true);
    const int rims = static_cast<int>(2 * _scrollView->Panel()->ClipSoftness.y);
    const int length = static_cast<int>(_scrollView->ContentsLength()) + rims;
    // Negative, as it is counted down from the top. With a room of 494, contents of 200 and rims
    // of 20 end at -220 and the buttons move up; contents of 700 stop at -494 and the rest is
    // scrolled to.
    _scrollView->Panel()->Anchor.Bottom.Absolute = -std::min(length, room);
    _closeBtn->Anchor.Top.Absolute = -Margin - notice;
    UIUtility::UpdateAnchors(&_column->Object());
}

void ToDoListGroup::ShowIcons(bool visible) {
    // Listeners hear of real changes only, so callers may ask for the same state again.
    if (_isIconVisible == visible)
        return;
    _isIconVisible = visible;
    IconVisibleChanged(visible);
}

void ToDoListGroup::OnLateFrame() {
    Slide();
    PlaceDetails();
    ReturnToPicked();
    if (_isIconVisible && Visible())
        FadeNodes();
    // Comes back at full strength at once, but fades away over a second when there is no column,
    // entry or notice left.
    const bool isNeeded = IsIconsVisible() || _scrollView->Nodes().Count() > 0 || HasNewNotice();
    Rect()->SetAlpha(isNeeded ? 1 : std::max(0.0f, Rect()->Alpha() - Time::Delta));
}

// Beside the column, or where else there is room. They come back when what fills the screen has gone.
void ToDoListGroup::PlaceDetails() {
    constexpr float AcrossScreen = 10'000;
    const bool hasRoom = _detailWidget->Object().Get<ScreenAreaMask>()->Settle(engine::Vec2(0), AcrossScreen);
    // Acts when the answer differs from the last frame's, so the fade is not asked for again every
    // frame.
    if (std::exchange(_hasRoomForDetails, hasRoom) != hasRoom)
        ShowDetails(hasRoom, "Room");
}

void ToDoListGroup::Slide() {
    constexpr float Speed = 4;  // there in a quarter of a second
    const float goal = _isIconVisible ? 0.0f : 1.0f;
    // The active flag is compared too: a column at its goal but wrongly switched on or off still
    // goes through once.
    if (_iconsVisibleRatio == goal && _column->Object().OwnActive() == _isIconVisible)
        return;
    const float step = Speed * Time::Delta;
    const float ratio = _iconsVisibleRatio =
        std::clamp(_iconsVisibleRatio + (_isIconVisible ? -step : step), 0.0f, 1.0f);
    const int shift = static_cast<int>(ratio * static_cast<float>(Width));
    // Both edges move alike, so the column keeps its width. At a width of 300 and a ratio of 0.5
    // they stand at -150 and 150, half way out to the right.
    _column->Anchor.Left.Absolute = shift - Width;
    _column->Anchor.Right.Absolute = shift;
    // Switched off when it is wholly gone, while the handle grows and brightens by the same ratio.
    _column->Object().SetActive(ratio < 1);
    _column->SetAlpha(1 - ratio);
    UIUtility::UpdateAnchors(&_column->Object());
    _handle->Object().SetActive(ratio > 0);
    _handle->Place().SetLocalScale(engine::Vec3(ratio));
    _handle->SetAlpha(ratio);
    // The fading of the last frame is kept in, or a slide would bring back details whose entry is
    // on its way out.
    _detailWidget->SetAlpha((1 - ratio) * _lastNodeAlpha);
    _widthRatioChanged(HiddenShare());
}

// Entries fade in and out; the others close ranks when one has gone.
void ToDoListGroup::FadeNodes() {
    _lastNodeAlpha = 1;
    bool hasChanged = false;
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i) {
        auto* node = _scrollView->Nodes().Get<ToDoIconNode>(i);
        const float ratio = std::min(node->Collection->TweenRatio(), 1.0f);
        // Notes an entry that appears or disappears altogether. Changes in between leave the
        // places as they are.
        hasChanged |= (node->Widget()->Alpha() > 0) != (ratio > 0);
        node->Widget()->SetAlpha(ratio);
        if (ratio >= 1)
            continue;
        // With several fading, the last in the list counts. The details themselves follow their
        // own entry below.
        _lastNodeAlpha = ratio;
        if (_detailWidget->Collection == node->Collection)
            _detailWidget->SetAlpha(ratio);
    }
    if (hasChanged)
        _scrollView->Reposition(false, true);
}

void ToDoListGroup::OnListUpdated(int selectIndex) {
    const ToDoListSystem& todos = ToDoListSystem::Instance();
    auto& nodes = _scrollView->Nodes();
    nodes.Set(todos.CollectionCount());
    for (int i = 0; i < nodes.Count(); ++i) {
        // A node used before may still be faded from its last entry.
        nodes.Get<ToDoIconNode>(i)->Widget()->SetAlpha(1);
        nodes.Get<ToDoIconNode>(i)->Set(todos.GetCollection(i));
    }
    // After the loop, since selecting reads the collection of each node.
    SelectNode(selectIndex, false);
    UpdateBadge();
    FitColumn();
    _scrollView->Reposition();
    if (todos.IsAllEmpty() && Session::IsReady())  // else the server tells them again
        ShowIcons(false);
}

void ToDoListGroup::OnAdded(ToDoCollection& collection, bool immediately) {
    // Entries added immediately come in quietly: the column does not open, nothing sounds and the
    // selection stays.
    if (immediately)
        return;
    ShowIcons(true);
    if (_addedAudioPlayTime <= Time::Now) {
        // Several entries within a second share one sound.
        _addedAudioPlayTime = Time::Now + 1;
        SoundManager::PlayEvent(_todoAddedAudio, SoundPosition::Empty);
    }
    // A mere message is scrolled to but does not take the selection from what there is to do.
    if (!collection.IsMessageOnly())
        Select(collection);
    const float rim = _scrollView->Panel()->ClipSoftness.y;
    _scrollView->MoveToVisibleArea(IndexOf(collection), true, rim, rim);
    constexpr float TimeToSeeIt = 4;
    // For a message the view goes back after 4 seconds; for a real to-do, 0 calls off any return
    // still waiting.
    _returnTime = collection.IsMessageOnly() ? Time::Now + TimeToSeeIt : 0;
}

// Announcements may wait for long. What there is to do stays in view meanwhile, unless the player looks for something.
void ToDoListGroup::ReturnToPicked() {
    if (_scrollView->ScrollView()->IsDragged())
        _returnTime = 0;
    if (_returnTime == 0 || Time::Now < _returnTime)
        return;
    _returnTime = 0;
    const float rim = _scrollView->Panel()->ClipSoftness.y;
    // With nothing picked, or the picked one no longer listed, the view goes to the first entry.
    const int picked = _detailWidget->Collection ? IndexOf(*_detailWidget->Collection) : 0;
    _scrollView->MoveToVisibleArea(std::max(picked, 0), false, rim, rim);
}

void ToDoListGroup::OnRemoved(ToDoCollection& collection, bool immediately) {
    if (_removedAudioPlayTime <= Time::Now) {
        _removedAudioPlayTime = Time::Now + 1;
        SoundManager::PlayEvent(_todoRemovedAudio, SoundPosition::Empty);
    }
    // The sound above is for all removals; the rest is for to-dos that leave visibly. These are
    // picked if they are still in the list.
    if (collection.IsMessageOnly() || immediately)
        return;
    ShowIcons(true);
    Select(collection);
    UpdateBadge();
}

void ToDoListGroup::OnContextUpdated(ToDoCollection& collection, ToDoBase* todo, bool textOnly) {
    // New wording alone redraws the details if they are open. It neither opens the column nor
    // changes the selection.
    if (textOnly) {
        if (_detailWidget->Collection == &collection)
            _detailWidget->Set(collection);
        return;
    }
    ShowIcons(true);
    Select(collection);
    // After Select, which has filled the boxes; before that the to-do might have none to show it
    // on.
    if (todo)
        _detailWidget->ShowUpdatedFeedBack(*todo);
}

bool ToDoListGroup::HasNewNotice() {
    return NoticeManager::HasInstance() && NoticeManager::Instance()->State() == NoticeManager::NoticeState::New;
}

void ToDoListGroup::UpdateBadge() {
    // Lit by a new notice or by one entry that is there to stay. Entries about to be removed do
    // not count.
    bool isOn = HasNewNotice();
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        isOn |= !_scrollView->Nodes().Get<ToDoIconNode>(i)->Collection->WillBeRemoved();
    _notificationSprite->SetActive(isOn);
}

int ToDoListGroup::IndexOf(const ToDoCollection& collection) const {
    for (int i = 0; i < _scrollView->Nodes().Count(); ++i)
        if (_scrollView->Nodes().Get<ToDoIconNode>(i)->Collection == &collection)
            return i;
    return -1;
}

void ToDoListGroup::Select(const ToDoCollection& collection) {
    // An entry that is not listed leaves the selection as it is, where -1 would clear it.
    if (const int index = IndexOf(collection); index >= 0)
        SelectNode(index, false);
}

ToDoCollection* ToDoListGroup::SelectNode(int index, bool toggle) {
    auto& nodes = _scrollView->Nodes();
    const auto* signs = UIManager::FindScript<UI::NavigateGroup>();
    for (int i = 0; i < nodes.Count(); ++i) {
        auto* node = nodes.Get<ToDoIconNode>(i);
        // Read before the state is reset below. A second click sets the index to -1 in the middle
        // of the loop, so this entry's sign on the map is released in the same round and no later
        // entry matches.
        if (node->Selected() && toggle && i == index)
            index = -1;
        node->SetState(node->Collection->IsDisabled ? Selectable::State::Suppress : Selectable::State::Normal);
        if (signs)
            signs->Point().Select(node->Collection->Key(), i == index);
    }
    // Both -1 and an index past the end mean that nothing is picked: the details close and forget
    // their collection.
    const bool isPicked = index >= 0 && index < nodes.Count();
    _detailWidget->Object().SetActive(isPicked);
    if (!isPicked) {
        _detailWidget->Collection = nullptr;
        return nullptr;
    }
    auto* node = nodes.Get<ToDoIconNode>(index);
    // After the loop, so a picked entry looks selected even if it is disabled.
    node->SetState(Selectable::State::Select);
    // Picked during a slide, the details start as faint as the column is at that moment.
    _detailWidget->SetAlpha(1 - _iconsVisibleRatio);
    _detailWidget->Set(*node->Collection);
    return node->Collection;
}

void ToDoListGroup::OnNodeClicked(ToDoIconNode& node) {
    // Null when the click took the selection away, so the entry's own action runs on picking but
    // not on letting go.
    const ToDoCollection* picked = SelectNode(_scrollView->Nodes().IndexOf(&node.Object()), true);
    if (picked && picked->Clicked)
        picked->Clicked();
}
