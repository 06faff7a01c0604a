/*
 * Shows the character of the selected slot as a turning model with its name and islands, and lets
 * the player delete it or take the deletion back. Set shows at once what the slot itself tells,
 * then asks for the rest, which ShowIslands and ShowModel fill in when it arrives. Answers may
 * come late, so they are checked against _selectedPlayerInfo. The button leads through one or more
 * message boxes to Request, which lets only one request run at a time.
 */
#include "login/PlayerPreviewPage.h"

#include <algorithm>
#include <cmath>

#include "core/Session.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "login/PlayerSelectionSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/PlayerManager.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "ui/UIModelRenderBuilder.h"
#include "uikit/MessageBox.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;
using SlotType = UI::PlayerSlotNode::SlotType;

namespace UI {

REFLECT_COMPONENT(PlayerPreviewPage, engine::Component,
                  FIELDS(_playerNameLabel, _playerPreview, _emptyPlayerLabel, _deleteHelperLabel, _grassObject,
                         _needMoreSlotLabel, _islandLabel, _button),
                  CALLS())

namespace {
constexpr float MessageTime = 3;
constexpr float FacingThePlayer = 180;  // degrees

double RemainingSeconds(const Clusters::PlayerInfo& player) {
    // A character without a deletion time has 0 seconds left, the same as one whose time is just
    // up.
    return player.DeletesAt ? *player.DeletesAt - Times::ServerTime() : 0;
}

std::string Remaining(const Clusters::PlayerInfo& player) {
    // The time may already have passed, so it is cut off at 0 and no negative span is written.
    return L10N::TimedeltaFormatter::FormatTimedelta(std::max(0.0, RemainingSeconds(player)), 2, "min");
}
}

std::string PlayerPreviewPage::GetRemainingText(const Clusters::PlayerInfo& player) {
    return T::_("<alert>삭제까지 {0} 남음<alert>", Remaining(player));
}

void PlayerPreviewPage::OnCreate() {
    _button->Object().SetActive(false);  // until there is somebody to show
    _button->Clicked.Add(*this, &PlayerPreviewPage::OnButton);
    engine::ui::EventListener::Get(_playerPreview->Object())
        .Dragged.Add(*this, [this](engine::SceneObject*, engine::Vec2 delta) {
            // One unit of dragging turns the model by one degree: a delta.x of 30 takes the yaw
            // from 180 to 150. ShowModel sets it back for the next character.
            _yaw -= delta.x;
            if (_previewModel)
                _previewModel->Place().SetLocalRotation(UIModelRender::SeenFromAbove(_yaw));
        });
}

// Render and model are given up together, so that ShowModel makes both anew. Resetting the
// selection also makes answers that are still on their way fail the check in Set.
void PlayerPreviewPage::OnDisable() {
    UIModelRenderBuilder::Release(_uiModelRender);
    _uiModelRender = nullptr;
    _previewModel = nullptr;
    _selectedPlayerInfo.reset();
    if (_playerPreview)
        _playerPreview->SetMainTexture(nullptr);
}

void PlayerPreviewPage::Set(SlotType slotType, const Clusters::PlayerInfo* player) {
    const bool hasPlayer = slotType == SlotType::HasPlayer && player;
    // A copy is kept because the pointer belongs to the caller, while boxes and answers need the
    // data later. A slot said to have a player but given a null pointer counts as having none.
    _selectedPlayerInfo = hasPlayer ? std::optional(*player) : std::nullopt;
    _emptyPlayerLabel->Object().SetActive(slotType == SlotType::Empty);
    _needMoreSlotLabel->Object().SetActive(slotType == SlotType::Locked);
    _grassObject->Object().SetActive(slotType != SlotType::Locked);
    _islandLabel->Object().SetActive(false);
    _playerNameLabel->Object().SetActive(hasPlayer);
    _playerPreview->Object().SetActive(false);  // until it is known how he looks
    _button->Object().SetActive(hasPlayer);
    _deleteHelperLabel->Object().SetActive(hasPlayer && player->IsSoftDeleted());
    if (!hasPlayer)
        return;
    _playerNameLabel->SetText(player->PlayerName);
    // The text is worked out anew while the page is open, from its own copy of the player. Once
    // the time is up it is empty.
    if (player->IsSoftDeleted())
        SyncString([player = *player](float& period) -> std::string {
            const double seconds = RemainingSeconds(player);
            if (seconds <= 0)
                return {};
            // With 90.25 seconds left the period becomes 0.25, which leads to the next whole
            // second. On a whole second the fraction is 0, so the lower limit of 0.01 keeps the
            // period above zero.
            period = std::max(0.01f, static_cast<float>(seconds - std::floor(seconds)));
            return T::_("삭제까지 {0} 남음", Remaining(player));
        }).ShowIn(*_deleteHelperLabel);
    _button->SetText(player->IsSoftDeleted() ? T::_("삭제 취소") : T::_("캐릭터 삭제"));
    // The player may pick another slot or leave the page before an answer comes. This checks that
    // the page still exists and shows the same character, and has to come before any use of the
    // captured this.
    const auto isStill = [self = engine::Ref(this), id = player->PlayerEntityId] {
        return self && self->_selectedPlayerInfo && self->_selectedPlayerInfo->PlayerEntityId == id;
    };
    // If there is no valid information about the character being played, his body in the world
    // supplies gender and looks. The islands stay hidden then.
    PlayerInfoManager::RequestPlayerInfo(player->PlayerEntityId,
                                         [this, isStill, id = player->PlayerEntityId](const Player::PlayerInfo& info) {
                                             const PlayerBehavior* own = PlayerBehavior::LocalPlayer;
                                             if (isStill() && !info.Valid && own && id == Session::PlayerId)
                                                 ShowModel(own->IsMale, own->Display);
                                         });
    // This handler waits for valid information, whoever the character is, and replaces a model
    // that was taken from the world.
    PlayerInfoManager::AwaitPlayerInfo(player->PlayerEntityId, [this, isStill](const Player::PlayerInfo& info) {
        if (!isStill() || !info.Valid)
            return;
        ShowIslands(info);
        ShowModel(info.IsMale(), info.Display);
    });
}

// Where he is, and where he has settled.
void PlayerPreviewPage::ShowIslands(const Player::PlayerInfo& info) {
    const auto region = [](const std::string& name, const char* icon) {
        // An empty name is replaced by the text for unknown, and the icon follows in either case,
        // so the two lines can still be told apart.
        return Concat(name.empty() ? T::_("알 수 없음") : std::string_view(name), ' ',
                      UIExtension::ToEncodedIcon(icon));
    };
    _islandLabel->SetText(Concat(region(info.RegionName(), "icon_popup_player_island"), '\n',
                                 region(info.ReturningRegionName(), "icon_popup_player_house")));
    _islandLabel->Object().SetActive(true);
}

// Characters of one gender share a model and change its clothes.
void PlayerPreviewPage::ShowModel(bool isMale, const Messages::PlayerDisplay& display) {
    constexpr float Margin = 0.1f, Larger = 1.6f;  // a body is broader than its largest part
    // The render is made on first use and kept until OnDisable. If none can be made, the preview
    // stays hidden as Set left it.
    if (!_uiModelRender)
        _uiModelRender = UIModelRenderBuilder::Make();
    if (!_uiModelRender)
        return;
    // A new model is needed only for the first character or another gender, and the render must
    // then be told of it. Otherwise the present model just changes its looks.
    if (!_previewModel || _isMale != isMale) {
        _previewModel = &PlayerManager::MakePreview(isMale, display);
        _isMale = isMale;
        _uiModelRender->SetModel(&_previewModel->Object(), Margin, Larger);
    } else {
        PlayerManager::SetDisplay(*_previewModel, display);
    }
    _yaw = FacingThePlayer;
    _previewModel->Place().SetLocalRotation(UIModelRender::SeenFromAbove(_yaw));
    _previewModel->UpdateBodyScale();
    _playerPreview->Object().SetActive(true);
    _uiModelRender->FitTexture(*_playerPreview);
}

void PlayerPreviewPage::OnButton() {
    // Without a character, or while an earlier request is running, the button does nothing.
    if (!_selectedPlayerInfo || _isWaitingRequests)
        return;
    MessageBox& box = *UIManager::MessageBox();
    // Taking a deletion back needs one question, which also tells how much time is left.
    if (_selectedPlayerInfo->IsSoftDeleted())
        return box.Show(T::_("캐릭터 삭제를 취소하시겠습니까?"), GetRemainingText(*_selectedPlayerInfo),
                        [this](bool isOk) {
                            if (isOk)
                                Request(false);
                        });
    // Agreeing to the first question does not delete yet; AskDeletion asks a second time and names
    // what will be lost.
    const auto next = [this](bool isOk) {
        if (isOk)
            AskDeletion();
    };
    const PlayerSelectionSystem& system = PlayerSelectionSystem::Instance();
    if (!system.PlayerSlotExceeded)
        return box.Show(T::_("캐릭터를 삭제하시겠습니까?"), next);
    // The number is the one after the deletion, so 5 characters are shown as 4. Next to the number
    // of slots it shows why deleting makes no room for a new character at once.
    box.AddKeyValueInfo(std::string(T::_("삭제시 보유한 캐릭터 수")),
                        UIExtension::ToEncodedColor(Concat(system.PlayersCount() - 1), PresetColor::UIRed));
    box.AddKeyValueInfo(std::string(T::_("캐릭터 슬롯의 수")), Concat(system.PlayerSlotCount));
    box.Show(
        T::_("캐릭터를 삭제하시겠습니까?"),
        UIExtension::ToEncodedColor(
            T::_("[icon=icon_make_alert] 슬롯의 수가 캐릭터 수보다 많아야만 새 캐릭터를 생성할 수 "
                 "있습니다.\n[icon=icon_make_alert] 지금 이 캐릭터를 삭제해도 슬롯의 수가 캐릭터의 수보다 많아지지 "
                 "않으므로, [B82E2EFF]즉시 새 캐릭터를 생성할 수는 없습니다.[-]"),
            "D4CEBE"),
        next);
}

void PlayerPreviewPage::AskDeletion() {
    UIManager::MessageBox()->Show(T::_("보유한 [B82E2E]셀보라 코인[-] 및 상점 보관함의 [B82E2E]모든 아이템들[-]을 잃게 "
                                       "됩니다.\n그래도 삭제하시겠습니까?"),
                                  [this](bool isOk) {
                                      if (isOk)
                                          Request(true);
                                  });
}

void PlayerPreviewPage::Request(bool isDeletion) {
    // Checked again because time passes while the boxes are open: the selection may be gone or a
    // request may have started.
    if (!_selectedPlayerInfo || _isWaitingRequests)
        return;
    // Set before the request goes out and cleared in done for success and failure alike; otherwise
    // the button would stay blocked.
    _isWaitingRequests = true;
    _button->ShowLoadingRing(true);
    const Clusters::PlayerInfo player = *_selectedPlayerInfo;
    // The id is captured because the selection may have changed by the time of the answer, and the
    // page itself may be gone. A failure is reported with a message. Deleting the character being
    // played leads back to the title after 0.1 seconds; for another one, only the waiting ends
    // here.
    const auto done = [self = engine::Ref(this), isDeletion, id = player.PlayerEntityId](bool isSuccess) {
        if (!self)
            return;
        self->_isWaitingRequests = false;
        self->_button->ShowLoadingRing(false);
        if (!isSuccess)
            UIManager::SystemMsg(isDeletion ? T::_("캐릭터 삭제 요청이 실패했습니다. 잠시 후 다시 시도해주세요.")
                                            : T::_("캐릭터 삭제 취소 요청이 실패했습니다. 잠시 후 다시 시도해주세요."),
                                 MessageTime);
        else if (isDeletion && id == Session::PlayerId)  // he can't be played any more
            self->Object().Owner().CallLater(*Session::Keeper(), 0.1f, Session::MoveToTitle);
    };
    // Both requests take the same callback, which tells them apart by the captured isDeletion.
    if (isDeletion)
        PlayerSelectionSystem::Instance().RequestDeletePlayer(player, done);
    else
        PlayerSelectionSystem::Instance().RequestCancelDeletion(player, done);
}
}
