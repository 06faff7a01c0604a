/*
 * Runs the lower left corner of the HUD with two components. BottomLeftMenuGroup passes new chat
 * to the line widget and moves that line and the buttons as the screen, a fight or the context
 * actions change. BottomMenuWidget ties clicks and holds to emoticons, chat, quick phrases and
 * drawing. Whether the player is drawing is kept in InputSystem, not here, and the communication
 * button answers differently while he is. _playedLastEmoticon is the key of the emoticon last put
 * on that button, which a hold plays.
 */
#include "social/hud/BottomLeftMenuGroup.h"

#include "combat/CombatSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "input/InputSystem.h"
#include "interaction/ContextActionGroup.h"
#include "interaction/InteractionSystem.h"
#include "map/MapPositionParser.h"
#include "player/PlayerBehavior.h"
#include "social/ChatInputGroup.h"
#include "social/ChatableBase.h"
#include "social/ChattingGroup.h"
#include "social/SocialSystem.h"
#include "social/hud/CommunicationButton.h"
#include "social/hud/EmotionSelector.h"
#include "social/hud/LineChatWidget.h"
#include "social/hud/QuickChatSelector.h"
#include "social/speech/SpeechToText.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/VisibleController.h"
#include "uikit/PopupGroup.h"
#include "uikit/labels/CountableNotificationLabel.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "world/TerrainA6.h"

using L10N::T;
using Logic::Social::Emoticon;

REFLECT_COMPONENT(BottomMenuWidget, engine::Component,
                  FIELDS(_communicationButton, _quickChatButton, _keyboardButton, _emotionSelector, _quickChatSelector,
                         _chatNewCountLabel, _emotionNewSprite, _speech),
                  CALLS())
REFLECT_COMPONENT(BottomLeftMenuGroup, UIBase, FIELDS(_bottomMenuWidget, _lineChatWidget, _buttonRow), CALLS())

void BottomLeftMenuGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    SocialSystem::Instance().ChatAdded.Add(*this, [this](const ChatData::ChatStruct& chat) {
        // Lines without a chatter are let through; otherwise the chatter decides whether his lines
        // appear here.
        if (!chat.Chatter || chat.Chatter->ChatLineAddible())
            _lineChatWidget->Add(chat, nullptr);
    });
    ChatData::Conversation::MessagesUpdated.Add(*this, [this](const ChatData::Conversation& conversation) {
        // Only the newest message is added, together with its conversation, and an update that
        // leaves no messages adds nothing.
        if (!conversation.Messages.empty())
            _lineChatWidget->Add(conversation.Messages.back(),
                                 SocialSystem::Instance().GetConversation(conversation.Id));
    });
    // Showing and hiding both end drawing.
    VisibleController()->Changed.Add(*this, [](bool) { InputSystem::Instance().SetDrawMode(false); });
    UIManager::AddOnScreenResized(*this, [this] { Place(); });
    // The slots of a workbench come to lie where the chat runs.
    InteractionSystem::Instance().InteractionTargetSelected.Add(*this, [this](const InteractionObject* target) {
        // Sideways the chat line is hidden while a target is selected and returns when the
        // selection is cleared; upright it stays.
        _lineChatWidget->Object().SetActive(!target || UIManager::IsPortrait);
    });
    CombatSystem::Instance().CombatStateChanged.Add(*this, [this](CombatSystem::State) { Place(); });
    // Without this group nothing is subscribed, and Place takes the lower height for the chat.
    if (auto* actions = UIManager::FindScript<ContextActionGroup>())
        actions->IsShow.Changed.Add(*this, [this](bool) { Place(); });
}

// Upright there is room above the menu button alone: beside it lie the hands. Chat runs where none of them comes: above
// the buttons, or upright above what a fight shows there.
void BottomLeftMenuGroup::Place() {
    const bool isUpright = UIManager::IsPortrait;
    const bool fightsUpright = isUpright && CombatSystem::Instance().CombatState() != CombatSystem::State::None;
    _buttonRow->Anchor.Left.Absolute = isUpright ? 24 : 292;
    _buttonRow->Anchor.Bottom.Absolute = isUpright ? 114 : 24;
    // The speech button takes room in the row, so the chat starts 84 further along when there is
    // one.
    const int besideButtons = SpeechToText::IsAvailable() ? 280 : 196;
    _lineChatWidget->Anchor.Left.Absolute = fightsUpright ? 24 : isUpright ? besideButtons : 292;
    _lineChatWidget->Anchor.Right.Absolute = isUpright ? -108 : -340;
    const auto* actions = UIManager::FindScript<ContextActionGroup>();  // whose buttons are higher than those to talk
    const int aboveButtons = actions && actions->IsShow ? 116 : 104;
    // Upright in a fight gives left 24 and bottom 360; upright in peace with speech, left 280 and
    // bottom 128. Sideways a fight changes nothing: left is 292 and bottom 116 or 104, depending
    // on the context actions.
    _lineChatWidget->Anchor.Bottom.Absolute = fightsUpright ? 360 : isUpright ? 128 : aboveButtons;
    _buttonRow->UpdateAnchors();
    _lineChatWidget->UpdateAnchors();
}

void BottomMenuWidget::OnFirstFrame() {
    auto& system = SocialSystem::Instance();
    _speech->SetActive(SpeechToText::IsAvailable());
    // The first action is for a click, the second for a hold; the keyboard button below has none
    // for a hold.
    _communicationButton->Initailize([this] { ClickEmotion(); }, [this] { HoldEmotion(); });
    _quickChatButton->Initailize([] { UIManager::Open<UI::ChattingGroup>(); },
                                 [this] { _quickChatSelector->Show(*_quickChatButton); });
    _keyboardButton->Initailize([] { UIManager::Open<UI::ChatInput::ChatInputGroup>(); }, {});
    _quickChatSelector->QuickChatClicked.Add(*this, &BottomMenuWidget::OnClickQuickChat);
    _emotionSelector->PenClicked.Add(*this, [this] {
        EnableDrawMode(!InputSystem::Instance().DrawMode());
        _emotionSelector->Hide();
    });
    _emotionSelector->EmoticonClicked.Add(*this, [this](const Emoticon& emoticon) { SetEmoticonButton(&emoticon); });
    system.ConversationsNewCount.Changed.Add(*this, &BottomMenuWidget::ShowNewCount);
    // The subscription tells only of later changes, so the present count is shown by hand, as are
    // the new emotions and the first emoticon below.
    ShowNewCount();
    system.Emotional.EmoticonNotification.Changed.Add(*this, &BottomMenuWidget::ShowNewEmotions);
    system.Emotional.MotionNotification.Changed.Add(*this, &BottomMenuWidget::ShowNewEmotions);
    system.Emotional.Changed.Add(*this, [this] {
        // The key is empty until an emoticon has been put on the button. After that, changes to
        // the collection leave the button as it is.
        if (_playedLastEmoticon.empty())
            SetEmoticonButton(nullptr);
    });
    ShowNewEmotions();
    SetEmoticonButton(nullptr);
}

bool BottomMenuWidget::IsEmotionSelectorVisible() const {
    return _emotionSelector->IsVisible();
}

engine::SceneObject* BottomMenuWidget::FindEmoticonWidget(std::string_view key) const {
    return _emotionSelector->FindNode(key);
}

void BottomMenuWidget::ShowNewCount() {
    _chatNewCountLabel->Set(SocialSystem::Instance().ConversationsNewCount.Count());
}

void BottomMenuWidget::ShowNewEmotions() {
    // One mark serves for both new emoticons and new motions.
    _emotionNewSprite->SetActive(SocialSystem::Instance().Emotional.HasNewNotifiaction());
}

void BottomMenuWidget::ClickEmotion() {
    // While drawing, a click or a hold only stops it; the selector and the last emoticon are out
    // of reach until then.
    if (InputSystem::Instance().DrawMode())
        EnableDrawMode(false);
    else
        _emotionSelector->Show(*_communicationButton);
}

void BottomMenuWidget::HoldEmotion() {
    if (InputSystem::Instance().DrawMode())
        return EnableDrawMode(false);
    auto& system = SocialSystem::Instance();
    // The key is looked up at each hold, and nothing is played when no emoticon is found for it.
    if (const Emoticon* last = system.Emotional.GetEmoticon(_playedLastEmoticon))
        system.PlayEmoticon(last);
}

// Without one, the first that the player has.
void BottomMenuWidget::SetEmoticonButton(const Emoticon* emoticon) {
    // An emoticon passed in is kept, as the test then fails for each known one. With null and a
    // list of A unavailable, B and C available, B is taken and C no longer replaces it.
    for (const auto& known : SocialSystem::Instance().Emotional.Emoticons())
        if (!emoticon && known->Available)
            emoticon = known.get();
    // With none available, the button keeps its icon and the remembered key stays.
    if (!emoticon)
        return;
    _communicationButton->Set(emoticon->UIIcon);
    _playedLastEmoticon = emoticon->Key;
}

void BottomMenuWidget::EnableDrawMode(bool isOn) {
    InputSystem::Instance().SetDrawMode(isOn);
    // Leaving takes the pen off the button by putting the first available emoticon there, which
    // also becomes the one a hold plays.
    if (!isOn)
        return SetEmoticonButton(nullptr);
    _communicationButton->Set("button_hud_pen");
    // The button gets the 10 seconds, a test whether drawing still goes on, and the action that
    // ends it. The test asks InputSystem because drawing can also end elsewhere, as when the HUD
    // is shown or hidden.
    _communicationButton->StartFillAmount(
        DrawTime, [] { return InputSystem::Instance().DrawMode(); }, [this] { EnableDrawMode(false); });
    SetButtonComment(T::_("그림채팅 모드"), T::_("그림을 그리면 주위 사람들이 볼 수 있습니다."), DrawTime);
}

void BottomMenuWidget::OnClickQuickChat(std::string_view phrase) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    if (!player)
        return;
    // From the inside out: the player's tile becomes a world position, then a tile in the map's
    // readable coordinates, which is rounded and written as text. That text is handed to the
    // localized phrase as its argument.
    const std::string place = MapPositionParser::ToString(MapPositionParser::Round(
        MapPositionParser::PositionToHumaneTile(TerrainA6::TilePositionToWorldPosition(player->CurrentTile, false))));
    SocialSystem::Instance().QuickSay(T::_(LocalizeSystem::Get(phrase), place), false);
}

void BottomMenuWidget::SetButtonComment(std::string_view title, std::string_view comment, float visibleTime) {
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    popup->Set(title, std::string(comment), 480);
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    // Shown last, when text and direction are set, and for as long as the caller asks, which is
    // the drawing time for draw mode.
    popup->Show(*_communicationButton, {0, 20}, visibleTime);
}
