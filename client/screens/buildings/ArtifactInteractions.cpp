/*
 * Ties the verbs a player can use on a building to what they do. The table at the end registers a
 * handler for each verb, and Register narrows the target down to an Artifact before calling it.
 * Handlers check the building's state, ask the player where something is paid for or lost, and
 * send a request to the frontend connection; the answers start the work display or undo what was
 * shown early. Since dialogs and answers come later, callbacks hold either a PropKey, which is
 * enough for a message, or a BuildingRef, which is tested before use.
 */
#include "buildings/ArtifactInteractions.h"

#include <algorithm>
#include <random>

#include "buildings/Artifact.h"
#include "buildings/ArtifactWork.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildPostprocessHelpTooltip.h"
#include "buildings/BuildSystem.h"
#include "buildings/drawing/DrawPixelGroup.h"
#include "buildings/kinds/EnterableArtifact.h"
#include "core/Maths.h"
#include "engine/render/AnimatedPictures.h"
#include "engine/render/Pictures.h"
#include "engine/text/Concat.h"
#include "engine/text/Utf8.h"
#include "gamedata/Costs.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Capsule.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Postprocess.h"
#include "messages/buildings/Scribble.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/EntityRef.h"
#include "player/LostWork.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/materials/ColorTable.h"
#include "social/PlayerInfoManager.h"
#include "social/SendReportPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/TextInputPopup.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

using InteractionData::Interaction;
using L10N::T;
using Messages::PropKey;
using MotionInfo::MotionMap;
using R7Network::Packet;
using Shared::Economy::Currency;
using ActionType = DeathActionDescriptor::ActionType;
using BuildingRef = EntityRef<Artifact>;

namespace ArtifactInteractions {

// Targets that are no Artifact, or that have no immovable object, are passed over silently;
// dynamic_cast gives null for both.
void Register(Interaction verb, std::function<void(Artifact&)> handler) {
    InteractionSystem::Instance().AddInteractionHandler(verb, [handler](const InteractionObject& target) {
        if (auto* artifact = dynamic_cast<Artifact*>(target.ImmovableTarget()))
            handler(*artifact);
    });
}

// Runs onConfirm only if the player agrees; a refusal has no further effect.
void AskToPay(std::int64_t gems, std::string_view question, std::function<void()> onConfirm) {
    UIManager::MessageBox()->ShowPayConfirm(gems, Currency::Gem, question, [onConfirm](bool isOk) {
        if (isOk)
            onConfirm();
    });
}

namespace {
// Requests of this kind name the building alone.
template <class Request>
auto Send(const Artifact& artifact) {
    // Returns the pending request, so that the caller can attach handlers for its answers.
    return Connections::Frontend().Send(Request{artifact.EntityId, artifact.WorldTile});
}
// For verbs that need neither a question nor an answer: the request goes out and no handler is
// attached to it.
template <class Request>
void Tell(Artifact& artifact) {
    Send<Request>(artifact);
}

// --- Taking down, finishing, packing

void Destruct(const Artifact& artifact) {
    const auto begin = [name = artifact.LocalizedName()](const Messages::Destructing& answer) {
        constexpr const char* Motions[] = {"Barehand_Destroy", "Onehand_Destroy", "Twohand_Destroy"};
        // ToolType picks the motion by its place in the list; a value past the end, such as 3,
        // falls back to the bare hands.
        const char* motion = answer.ToolType < std::size(Motions) ? Motions[answer.ToolType] : Motions[0];
        const InteractionMenuData verb(Interaction::DestructArtifact);
        ArtifactWork::Show("destruct", answer.Duration, verb.Icon, {motion, {}}, ItemColor(verb.Color));
        DeathActionDescriptor::SetLastAction(ActionType::Destruct, name);
    };
    // The work is shown only once the answer brings its duration; other answers go to LostWork.
    Send<Messages::DestructArtifact>(artifact).On<Messages::Destructing>(begin).Rest(LostWork::Tell);
}

void AskToDestruct(Artifact& artifact) {
    const auto* rooms = artifact.GetArtifactComponent<EnterableArtifact>();
    // Only a building with an interior needs the question, because the things inside are destroyed
    // along with it; others are taken down at once.
    if (!rooms || !rooms->HasInterior())
        return Destruct(artifact);
    // The building may vanish while the box is open, so the reference is tested again after the
    // answer.
    UIManager::MessageBox()->Show(
        T::_("{0:을} 제거하면 <em>안에 있는 물건들도 파괴됩니다.</em> 정말 제거하시겠습니까?",
             artifact.LocalizedName()),
        [building = BuildingRef(&artifact)](bool isOk) {
            if (isOk && building)
                Destruct(*building);
        },
        T::_("네"), T::_("아니오"));
}

// -1 when there is nothing to skip.
int GetSkipPostprocessCost(const Artifact& artifact) {
    const auto cash = Yaml::CashYaml::Instance();
    // Missing prices, no timer and a stopped timer all mean that there is nothing to skip.
    if (!cash || !artifact.PostProcessTimer || artifact.PostProcessTimer->IsStop())
        return -1;
    return cash->PriceOfSkipping(artifact.PostProcessTimer->Remain());
}

void SkipPostprocess(Artifact& artifact) {
    const int cost = GetSkipPostprocessCost(artifact);
    if (cost < 0)
        return;
    // The cost is worked out once and sent as it was shown, even though the timer runs on while
    // the player decides.
    AskToPay(cost, T::_("즉시 완료하시겠습니까?"), [building = artifact.GetPropKey(), cost] {
        Connections::Frontend().Send(Messages::SkipPostprocess{building.EntityId, building.Tile, cost});
    });
}

void HelpPostprocess(Artifact& artifact) {
    auto* popup = UIManager::Popup()->Tooltip<BuildPostprocessHelpTooltip>();
    // Without a postprocess in the building's state there is nothing to help with, so the tooltip
    // is left unfilled.
    if (!popup || !artifact.ArtifactState.Postprocess)
        return;
    popup->Set(artifact);
    popup->Show();
}

// Second half of packing, after the player has agreed to the price. The icon is taken now, so the
// answer does not have to look at the building again; without a blueprint it is empty.
void DoCapsulate(const Artifact& artifact) {
    Send<Messages::CapsulateArtifact>(artifact)
        .On<Messages::Timer>(
            [icon = artifact.Blueprint ? artifact.Blueprint->Icon : std::string()](const Messages::Timer& answer) {
                ArtifactWork::Show("Capsulate", answer.Duration, icon,
                                   MotionMap::Instance().GetBuildMotion("Capsulate", {}));
            })
        .Rest(LostWork::Tell);
}

// Packing takes two requests: this one asks for the price, and DoCapsulate starts the work after
// the player agrees. The building can disappear during either wait, so the reference is tested
// after each of them.
void Capsulate(Artifact& artifact) {
    Send<Messages::GetCapsulatingCost>(artifact).On<Messages::Cost>(
        [building = BuildingRef(&artifact)](const Messages::Cost& cost) {
            if (!building)
                return;
            UIManager::MessageBox()->ShowPayConfirm(
                cost.Amount, cost.Currency, T::_("<em>{0}</em>{0:-을} 포장하시겠습니까?", building->LocalizedName()),
                [building](bool isOk) {
                    if (isOk && building)
                        DoCapsulate(*building);
                });
        });
}

void RepairImmediately(Artifact& artifact) {
    const GaugePtr& price = artifact.ArtifactState.RepairImmediateCost;
    if (!artifact.BuildCompleted() || !price)
        return;
    // The gauge is read once, so the amount shown is also the amount sent. The cast cuts off a
    // fraction: 12.9 becomes 12.
    const auto cost = static_cast<std::int64_t>(price->Get());
    AskToPay(cost, T::_("수리를 즉시 완료하시겠습니까?"), [building = artifact.GetPropKey(), cost] {
        Connections::Frontend().Send(
            Messages::RepairImmediate{building.EntityId, building.Tile, {Currency::Gem, cost}});
    });
}

// --- Furniture: where the player sits, lies or washes

bool Contains(std::string text, std::string_view word) {
    // Works on its own copy of the text. Only the text is put in lower case, so the word has to be
    // given in lower case already. Taking unsigned char keeps std::tolower within its valid range
    // for bytes above 127.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return text.find(word) != std::string::npos;
}

// Tells whether a place is taken, judging by the clips that nearby players are showing: somebody
// exactly 10 away whose clip name contains "Sit" matches "sit", somebody at 10.5 does not count.
bool HasPlayerDoingAction(const engine::Vec3& position, std::initializer_list<std::string_view> actions) {
    constexpr float Near = 10;
    return std::ranges::any_of(PlayerManager::Instance()->GetPlayers(), [&](const PlayerBehavior* player) {
        return player && glm::distance(player->CurrentPosition(), position) <= Near &&
               std::ranges::any_of(
                   actions, [&](std::string_view word) { return Contains(player->CurrentAnimClipName(), word); });
    });
}

// Gathers the object and its active descendants, parents first. An inactive child is left out
// together with everything below it; the object at the top is taken without that test.
void Collect(engine::SceneObject& object, std::vector<engine::SceneObject*>& all) {
    all.push_back(&object);
    for (engine::SceneObject* child : object.Children())
        if (child->IsActive())
            Collect(*child, all);
}

// A free place for that verb, in any order; else the one that serves everything. Null for none.
engine::SceneObject* FindAvailableAttachment(Interaction verb, engine::SceneObject& object) {
    // Seeded once and kept between calls, so that each search goes on with the same random
    // sequence.
    static std::mt19937 chance{std::random_device()()};
    std::vector<engine::SceneObject*> points;
    Collect(object, points);
    // The loop returns the first free place it meets, so shuffling beforehand is what spreads
    // players over the places.
    std::ranges::shuffle(points, chance);
    const bool isWash = verb == Interaction::Wash;
    const std::string_view prefix = isWash ? "Attachment_Player_Wash" : "Attachment_Player_Rest";
    engine::SceneObject* any = nullptr;
    for (engine::SceneObject* point : points) {
        const engine::Vec3 place = point->Place().Position();
        if (point->Name.starts_with(prefix)) {
            // With Rest_1 taken and Rest_2 free, the second is returned. If both are taken, the
            // search goes on and ends with the general place or with null.
            if (isWash ? !HasPlayerDoingAction(place, {"wash"})
                       : !HasPlayerDoingAction(place, {"sit", "sleep", "furniture"}))
                return point;
        } else if (point->Name == "Attachment_Player") {
            // Only the exact name counts as the general place, and it is kept without asking
            // whether somebody is there.
            any = point;
        }
    }
    return any;
}

// Moves the player onto the place in three steps: to its spot at ground level, into its direction,
// and then up to its height, which goes through SetHeight and not through the teleport.
void SnapToAttachment(const engine::SceneObject& attachment) {
    const engine::Vec3 place = attachment.Place().Position();
    PlayerController& player = *PlayerController::Instance();
    player.Teleport({place.x, 0, place.z}, PlayerController::TeleportType::Unknown, true);  // forgets older orders
    player.TurnToYaw(Utils::Maths::CalcYaw(attachment.Place()), true);
    player.SetHeight(place.y);
}

// The number at the end of its name, if any.
std::string GetAttachmentType(const engine::SceneObject* attachment) {
    if (!attachment)
        return {};
    const std::string& name = attachment->Name;
    // "Attachment_Player_Rest_2" gives "2", while "Attachment_Player" gives "Player", which is no
    // number and so becomes empty. Without an underscore, npos + 1 wraps round to 0 and the whole
    // name is examined.
    const std::string type = name.substr(name.find_last_of('_') + 1);
    const bool isNumber = !type.empty() && std::ranges::all_of(type, [](char c) { return c >= '0' && c <= '9'; });
    return isNumber ? type : std::string();
}

// Picks the motion by blueprint and by the number of the place. Null is allowed for the place and
// counts as one without a number.
void PlayRestMotion(const Artifact& artifact, const engine::SceneObject* attachment) {
    const std::string motion = MotionMap::Instance().GetRestMotion(artifact.BlueprintId, GetAttachmentType(attachment));
    if (auto* motions = PlayerController::MotionUpdater())
        motions->Motion(motion, {.OverrideIdleMotion = true});
}

// Somebody else was there a moment earlier.
void GetUp(const Packet& answer, const engine::Vec3& before) {
    // Rest and Wash move the player before the answer arrives, so a refusal has to undo that: back
    // to the old position, down to height 0 and out of the resting motion. Successful answers that
    // had no handler of their own change nothing.
    if (Packet::IsSuccess(answer) || !PlayerController::HasInstance())
        return;
    PlayerController::Instance()->Teleport(before, PlayerController::TeleportType::Unknown, true);
    PlayerController::Instance()->SetHeight(0);
    PlayerController::MotionUpdater()->RefreshMotion({}, false, true);
}

// Without an attachment the player rests where he stands, unlike in Wash, which refuses.
void Rest(Artifact& artifact) {
    const engine::SceneObject* attachment = FindAvailableAttachment(Interaction::Rest, artifact.Object());
    // Must be read before the snap, because GetUp takes the player back to this position.
    const engine::Vec3 before = PlayerBehavior::LocalPlayer->CurrentPosition();
    if (attachment)
        SnapToAttachment(*attachment);
    PlayRestMotion(artifact, attachment);
    Send<Messages::RestOn>(artifact)
        .On<Messages::OK>([](const Messages::OK&) { DeathActionDescriptor::SetLastAction(ActionType::Rest); })
        .Rest([before](const Packet& packet) { GetUp(packet, before); });
}

void Wash(Artifact& artifact) {
    const engine::SceneObject* attachment = FindAvailableAttachment(Interaction::Wash, artifact.Object());
    // Washing needs a place of its own, so when none is found the player is told that it is full
    // and no request is sent.
    if (!attachment)
        return UIManager::SystemMsg(T::_("인원이 초과되어 사용할 수 없습니다."), 3);
    const engine::Vec3 before = PlayerBehavior::LocalPlayer->CurrentPosition();
    SnapToAttachment(*attachment);
    PlayRestMotion(artifact, attachment);
    // A Timer answer starts the washing display for its duration; anything else goes to GetUp.
    Send<Messages::Wash>(artifact)
        .On<Messages::Timer>([](const Messages::Timer& answer) {
            ArtifactWork::Show("WashBody", answer.Duration, IconMap::Get(Interaction::WashBody), {});
            DeathActionDescriptor::SetLastAction(ActionType::Wash);
        })
        .Rest([before](const Packet& packet) { GetUp(packet, before); });
}

// --- Names and messages

void AskForText(std::string_view question, std::function<void(const std::string&)> onText) {
    // If the popup is not to be had, nothing happens and onText is never called.
    if (auto* popup = UIManager::Popup()->Tooltip<TextInputPopup>())
        popup->Show(std::move(onText), std::string(question), {}, true);
}

// Shared by both ways of naming: Name sends no earlier name and isFirst true, Rename sends the
// name before and false.
void SendName(const PropKey& building, const std::string& name, std::optional<std::string> before, bool isFirst) {
    Connections::Frontend().Send(Messages::Rename{building.EntityId, building.Tile, name, std::move(before), isFirst});
}

void ScribbleText(Artifact& artifact) {
    if (!artifact.BuildCompleted())
        return;
    AskForText(T::_("표지판에 남길 글을 적어주세요."), [board = artifact.GetPropKey()](const std::string& text) {
        // Text and drawings use the same message; the drawing kind tells how its bytes are to be
        // read.
        Connections::Frontend().Send(Messages::Scribble{
            board.EntityId, board.Tile, Shared::MessageBoard::Drawing::Text, {text.begin(), text.end()}});
    });
}

// With better boards come more colours. What hangs there stays as it is.
void ScribbleDrawing(Artifact& artifact) {
    auto* editor = UIManager::FindScript<DrawPixelGroup>();
    // The choice between blueprint and nullopt yields a temporary optional, which this const
    // reference keeps alive until the function ends.
    const auto& kind = artifact.Blueprint ? artifact.Blueprint->Scribblable : std::nullopt;
    if (!editor || !artifact.BuildCompleted() || !kind || !kind->Canvas())
        return;
    // The player has to agree before anything is sent. The frames are copied into the inner
    // callback, because the answer comes after this one has returned.
    const auto save = [board = artifact.GetPropKey()](const DrawPixelGroup::Frames& frames) {
        UIManager::MessageBox()->Show(T::_("저장하시겠습니까?"), [board, frames](bool isOk) {
            if (!isOk)
                return;
            constexpr float FrameTime = 1;
            // A single frame becomes a plain PNG, several become an animated one with a FrameTime
            // of 1. front() needs at least one frame.
            const std::string png =
                frames.size() > 1 ? engine::WriteAnimatedPng(frames, FrameTime) : engine::WritePng(*frames.front());
            Connections::Frontend().Send(Messages::Scribble{
                board.EntityId, board.Tile, Shared::MessageBoard::Drawing::Canvas, {png.begin(), png.end()}});
            // The editor is looked up again rather than captured, since it may be gone by the time
            // the player answers.
            if (auto* screen = UIManager::FindScript<DrawPixelGroup>())
                screen->ForceClose();  // it is kept now
            UIBase::CloseAllUI();
        });
    };
    // The tag's level chooses the palette: level 3 gives "color_board_L03.raw", and a building
    // without the tag uses level 1.
    const auto* colors = artifact.GetTag("color_scribble");
    editor->Open(
        {.Size = kind->CanvasSize,
         .MaxFrame = kind->LimitFrame,
         .Colors = ColorTableLoader::GetAll(T::Format("color_board_L{0:00}.raw", colors ? colors->Level : 1)),
         .ExitWarning = std::string(T::_("정말 그리기를 종료하시겠습니까?\n저장되지 않은 그림은 사라집니다."))},
        save);
    editor->SetWarningText(
        engine::Concat("<alert>[icon=icon_make_alert]", T::_("그림은 1회만 그릴 수 있습니다."), "</alert>"));
}

void Name(Artifact& artifact) {
    // A first name costs nothing here and asks for no confirmation, unlike Rename.
    if (artifact.BuildCompleted())
        AskForText(T::_("이름을 입력해주세요."),
                   [building = artifact.GetPropKey()](const std::string& name) { SendName(building, name, {}, true); });
}

void Rename(Artifact& artifact) {
    const auto costs = Yaml::CostsYaml::Instance();
    if (!artifact.BuildCompleted() || !costs)
        return;
    const std::int64_t price = costs->ArtifactRename.GetAmount();
    const Currency currency = costs->ArtifactRename.Currency;
    // Positive when the player has too little: a price of 100 with a balance of 30 leaves 70
    // missing, while a balance of 150 gives -50 and lets him go on.
    const std::int64_t missing = price - WalletExtension::GetBalance(InventorySystem::Instance().Wallet(), currency);
    // The price, the shortfall and the earlier name are all taken before the question is shown,
    // and the callbacks work with these copies.
    const auto ask = [=, building = artifact.GetPropKey(),
                      before = std::string(artifact.ArtifactState.ChangedName)](bool isOk) {
        if (!isOk)
            return;
        // Checked after the player agrees but before he types, so that he does not think up a name
        // he cannot pay for.
        if (missing > 0)
            return UIManager::SystemMsg(
                T::_("{0}이 부족합니다.", Logic::Item::Inventory::CurrencyFormat(missing, currency)), 3);
        AskForText(T::_("바꿀 이름을 입력해주세요."),
                   [=](const std::string& name) { SendName(building, name, before, false); });
    };
    UIManager::MessageBox()->ShowPayConfirm(price, currency,
                                            T::_("<em>{0}</em>의 이름을 바꿉니다.", artifact.LocalizedName()), ask);
}

// What somebody drew or wrote on it, or the name that he gave it.
void Report(Artifact& artifact) {
    const auto& state = artifact.ArtifactState;
    const bool isScribble = state.Scribble.has_value();
    const bool isWarehouse = artifact.Object().Name == "clan_warehouse";  // of a tribe: it can be reported as it is
    // Nothing to report: no scribble, no name given by a player, and not the warehouse.
    if (!isScribble && !isWarehouse && state.ChangedName.empty())
        return;
    // A scribble goes before a name: if a building has both, its scribbler is looked up and the
    // scribble is reported. Otherwise the founder answers for the name. Id and name are captured
    // because the player's data arrives later.
    PlayerInfoManager::RequestPlayerInfo(
        isScribble ? state.Scribble->Scribbler : artifact.FounderId,
        [=, id = artifact.EntityId, name = std::string(artifact.LocalizedName())](const Player::PlayerInfo& info) {
            if (!info.Valid)
                return UIManager::SystemMsg(T::_("건물에서 플레이어의 정보를 가져오는데 실패하였습니다."), 3);
            if (isScribble)
                SendReportPopup::OpenForScribbles(info.Name, id, name);
            else
                SendReportPopup::OpenForArtifactName(info.Name, id, name, isWarehouse);
        });
}

// Works with the target's own id and tile, so it does not need an Artifact behind it. The player
// is told only after the OK.
void SetAsHome(const InteractionObject& target) {
    Connections::Frontend()
        .Send(Messages::SetAsHome{target.EntityId, target.Tile})
        .On<Messages::OK>([](const Messages::OK&) {
            UIManager::SystemMsg(T::_("이제 지도 보기에서 '귀환 지점으로'를 누르면 이곳으로 돌아옵니다."), 3);
        });
}

// The building under the player's feet tells what it offers.
void TouchBuildingUnderPlayer(const InteractionObject&) {
    // The target that was passed in is ignored. The tile under the local player decides, and its
    // building becomes the new target; without a player, a tile or a building the old target
    // stays.
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const TileObject* tile = player ? player->CurrentTileObject() : nullptr;
    if (tile && tile->Artifact())
        InteractionSystem::Instance().SetInteractionTarget(
            std::make_shared<InteractionObject>(tile->Artifact()->Object()));
}

// The table of verbs; a new one needs its line here to have any effect.
const InteractionSystem::Verbs buildingVerbs([](InteractionSystem& interactions) {
    Register(Interaction::BuildArtifact,
             [](Artifact& artifact) { BuildSystem::Instance().RequestArtifactMaterials(artifact); });
    Register(Interaction::CompleteArtifact, Tell<Messages::CompleteArtifact>);
    Register(Interaction::DestructArtifact, AskToDestruct);
    Register(Interaction::ScribbleText, ScribbleText);
    Register(Interaction::ScribbleDrawing, ScribbleDrawing);
    Register(Interaction::NameArtifact, Name);
    Register(Interaction::RenameArtifact, Rename);
    Register(Interaction::Fire, Tell<Messages::FireBurnable>);
    Register(Interaction::Extinguish, Tell<Messages::ExtinguishBurnable>);
    Register(Interaction::SkipPostprocess, SkipPostprocess);
    Register(Interaction::HelpPostprocess, HelpPostprocess);
    Register(Interaction::Capsulate, Capsulate);
    Register(Interaction::RepairArtifactImmediately, RepairImmediately);
    Register(Interaction::Rest, Rest);
    Register(Interaction::Wash, Wash);
    Register(Interaction::CloseGate, Tell<Messages::CloseGate>);
    Register(Interaction::OpenGate, Tell<Messages::OpenGate>);
    Register(Interaction::SendReport, Report);
    // These two take the InteractionObject itself, so they are added directly: Register would drop
    // targets that are no Artifact.
    interactions.AddInteractionHandler(Interaction::SetAsHome, SetAsHome);
    interactions.AddInteractionHandler(Interaction::InteractionArtifact, TouchBuildingUnderPlayer);
});
}
}
