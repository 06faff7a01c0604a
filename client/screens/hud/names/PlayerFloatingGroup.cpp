/*
 * Keeps one name plate for each known player and lays the plates out anew on every late frame.
 * Events from the player, clan, party and social systems create plates or refresh their texts and
 * colours. The late frame drops plates whose player is gone, chooses which to show, lets these
 * follow their players and then pushes apart those that overlap. That order matters: choosing
 * needs living targets, and pushing apart needs the new places. The texts are measured only when
 * they change, and Area adds the plate's current place to that measure.
 */
#include "hud/names/PlayerFloatingGroup.h"

#include <algorithm>
#include <functional>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "clans/ClanSystem.h"
#include "combat/CombatSystem.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "render/MainCamera.h"
#include "social/PartySystem.h"
#include "social/SocialSystem.h"
#include "social/speech/SpeechToText.h"
#include "ui/ScreenAreaManager.h"
#include "uikit/PresetColor.h"
#include "world/WorldLineRenderer.h"

REFLECT_COMPONENT(PlayerFloatingUIControl, engine::Component,
                  FIELDS(_bottomOffset, _topOffset, _textParent, _nametagLabel, _titletagLabel, _clantagLabel,
                         _separator, _top, _voiceIcon, _drawIcon, _body),
                  CALLS())
REFLECT_COMPONENT(PlayerFloatingGroup, UIBase, FIELDS((_floatingUIBase, Required)), CALLS())

namespace {
bool Overlap(const engine::Rect& a, const engine::Rect& b) {
    // Strict comparisons: plates that merely touch at an edge do not overlap.
    return a.X < b.Right() && b.X < a.Right() && a.Y < b.Top() && b.Y < a.Top();
}
}

void PlayerFloatingUIControl::OnCreate() {
    // Show moves this label, so its place from the layout is kept before the first call.
    _baseClanLabelPos = _clantagLabel->Place().LocalPosition();
}

void PlayerFloatingUIControl::Show(const PlayerBehavior& player) {
    const std::string title = player.Title._Title;
    _nametagLabel->SetText(player.PlayerName);
    _titletagLabel->SetText(title);
    _clantagLabel->SetText(player.HasClan() ? engine::Concat('<', player.Clan.ClanName, '>') : "");
    // Without a title the clan moves up into the title's place, so that no hole is left between
    // the texts.
    _clantagLabel->Place().SetLocalPosition(title.empty() ? _titletagLabel->Place().LocalPosition()
                                                          : _baseClanLabelPos);
    _separator->SetActive(player.HasClan() || !title.empty());
    MeasureTexts();
}

void PlayerFloatingUIControl::MeasureTexts() {
    // The box starts as the plate's own origin and only grows, so it contains that point even if
    // no label has text; its size is then 0.
    engine::Vec2 low(0), high(0);
    for (engine::ui::Label* label : {_nametagLabel.Get(), _titletagLabel.Get(), _clantagLabel.Get()})
        if (!label->Text().empty()) {
            // Takes the label's position as its middle: one at y = -20 that is 16 high reaches
            // from -28 to -12.
            const engine::Vec2 middle(label->Place().LocalPosition()), half = label->PrintedSize() * 0.5f;
            low = glm::min(low, middle - half);
            high = glm::max(high, middle + half);
        }
    _texts = engine::Rect::Between(low, high);
}

engine::Rect PlayerFloatingUIControl::Area() const {
    const engine::Vec3 place = Place().LocalPosition();
    // The plates are siblings under one parent, so their local places can be compared directly.
    return {place.x + _texts.X, place.y + _texts.Y, _texts.Width, _texts.Height};
}

void PlayerFloatingUIControl::MoveBelow(const PlayerFloatingUIControl& other) {
    engine::Vec3 place = Place().LocalPosition();
    constexpr float Gap = 2;
    // If this top is at 110 and the other's lower edge at 100, the plate goes down by 110 - 100 +
    // 2 = 12 and its top ends at 98. Its x stays, so the name remains in line with the player.
    place.y -= Area().Top() - other.Area().Y + Gap;
    Place().SetLocalPosition(place);
}

void PlayerFloatingUIControl::FadeWhereCovered() {
    constexpr float FadeTime = 0.15f;
    const engine::Rect area = Area();
    const bool isFree = ScreenAreaManager::Instance()->IsFree(area.Center(), area.Size());
    // The share of a full fade that fits into this frame: 0.03 seconds give 0.2, so five such
    // frames fade the texts in or out completely.
    const float step = engine::Time::Delta / FadeTime;
    _textParent->SetAlpha(std::clamp(_textParent->Alpha() + (isFree ? step : -step), 0.0f, 1.0f));
}

void PlayerFloatingUIControl::GiveWay() {
    Object().SetActive(false);
    _textParent->SetAlpha(0);
}

void PlayerFloatingUIControl::SetNameColor(const engine::Color& color) {
    _nametagLabel->SetColor(color);
}

void PlayerFloatingUIControl::SetVoiceIconVisible(bool isVisible) {
    _voiceIcon->SetActive(isVisible);
}

bool PlayerFloatingUIControl::IsWanted(bool hideLocalPlayer) const {
    // Target is used unchecked here; OnLateFrame has removed the plates without one before it
    // asks.
    const auto& touched = InteractionSystem::Instance().Target;  // his name stands in the middle of his menu
    return Target->WillBeRendered() && Target->GetVisible() && !(hideLocalPlayer && Target->IsLocalPlayer()) &&
           !(touched && touched->Target() == &Target->Object());
}

void PlayerFloatingUIControl::Follow() {
    Object().SetActive(true);
    const auto* lines = Target->Object().Get<WorldLineRenderer>();
    const engine::Vec3 place = Target->FloatingUIPosition();
    const engine::Vec3 bottom = MainCamera::WorldToUIPos(place - engine::Vec3(0, _bottomOffset, 0));
    Place().SetLocalPosition(bottom);
    _drawIcon->SetActive(lines && lines->IsDrawing());
    // Both points are projected on their own, and the difference is the offset from the plate. It
    // shrinks as the player gets farther away, which a fixed offset on the screen would not do.
    const engine::Vec3 overHead = MainCamera::WorldToUIPos(place + engine::Vec3(0, _topOffset, 0)) - bottom;
    _top->Place().SetLocalPosition(overHead);
    _body->Object().SetActive(Target->IsLocalPlayer());
    KeepBodyFree(overHead.y);
}

void PlayerFloatingUIControl::KeepBodyFree(float height) {
    constexpr float Broad = 70;
    const float width = std::max(Broad, _texts.Width);
    // Covers from the lower edge of the texts up to the point over his head, centred on the plate.
    // With texts 50 wide from y = -20 and a height of 150, that is 70 wide from x = -35 and 170
    // high.
    _body->Cover({-width / 2, _texts.Y, width, height - _texts.Y});
}

engine::Color PlayerFloatingGroup::GetPlayerColor(const PlayerBehavior& player, const engine::Color& defaultColor) {
    // The first match decides, so the order is a ranking: a party member who also counts as
    // hostile still gets the party colour, and friendship shows only if nothing above applies.
    if (Logic::PartySystem::Instance().IsInParty(player.EntityId, true))
        return PresetColor::PlayerParty;
    if (CombatSystem::IsHostilePlayer(player))
        return PresetColor::PlayerHostile;
    if (ClanSystem::Instance().IsMyClan(player.Clan.ClanId))
        return PresetColor::PlayerClan;
    if (ClanSystem::IsMyClanOrAlliance(player))
        return PresetColor::PlayerAlliance;
    return SocialSystem::Instance().IsFriend(player.EntityId) ? PresetColor::UIFriendlyPink : defaultColor;
}

void PlayerFloatingGroup::OnFirstFrame() {
    // It is merely the pattern that Refresh clones, so it must not show itself; each clone is
    // switched on there.
    _floatingUIBase->Object().SetActive(false);
    PlayerManager& players = *PlayerManager::Instance();
    players.PlayerAppeared.Add(*this, &PlayerFloatingGroup::Refresh);
    players.PlayerClanChanged.Add(*this, &PlayerFloatingGroup::Refresh);
    players.PlayerTitleChanged.Add(*this, &PlayerFloatingGroup::Refresh);
    const auto recolor = [this](auto&&...) { RefreshColors(); };
    ClanSystem::Instance().ClanChanged.Add(*this, recolor);
    ClanSystem::Instance().AlliesUpdated.Add(*this, recolor);
    Logic::PartySystem::Instance().MembersUpdated.Add(*this, recolor);
    SocialSystem::Instance().SocialUpdated.Add(*this, recolor);
    SpeechToText::OnBeginningOfSpeech.Add(*this, [this] { ShowVoice(true); });
    SpeechToText::OnEndOfSpeech.Add(*this, [this] { ShowVoice(false); });
    SpeechToText::OnError.Add(*this, [this](int) { ShowVoice(false); });
    // He may turn up again in the loop below. Refresh looks for an existing plate first, so nobody
    // gets two.
    if (PlayerBehavior::LocalPlayer)
        Refresh(*PlayerBehavior::LocalPlayer);
    for (PlayerBehavior* player : players.GetPlayers())
        Refresh(*player);
}

// Others see what the player says, not that he speaks.
void PlayerFloatingGroup::ShowVoice(bool isSpeaking) const {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (PlayerFloatingUIControl* plate = player ? GetWidget(*player) : nullptr)
        plate->SetVoiceIconVisible(isSpeaking);
}

PlayerFloatingUIControl* PlayerFloatingGroup::GetWidget(const PlayerBehavior& player) const {
    const auto found =
        std::ranges::find_if(_floatingUIList, [&](const auto& plate) { return plate->Target.Get() == &player; });
    return found == _floatingUIList.end() ? nullptr : found->Get();
}

void PlayerFloatingGroup::Refresh(PlayerBehavior& player) {
    PlayerFloatingUIControl* plate = GetWidget(player);
    if (!plate) {
        const engine::SceneObject& pattern = _floatingUIBase->Object();
        engine::SceneObject& made = engine::Clone(pattern, pattern.Parent());
        made.SetActive(true);
        plate = made.Get<PlayerFloatingUIControl>();
        // Set before anything else uses the plate: GetWidget finds it by this target, and SetColor
        // reads it.
        plate->Target = &player;
        _floatingUIList.emplace_back(plate);
    }
    plate->Show(player);
    SetColor(*plate);
}

void PlayerFloatingGroup::SetColor(PlayerFloatingUIControl& plate) {
    // The own name gets the default colour, the same as that of a player with no tie to him.
    plate.SetNameColor(plate.Target->IsLocalPlayer() ? engine::Color() : GetPlayerColor(*plate.Target, {}));
}

void PlayerFloatingGroup::RefreshColors() {
    // An event can come between a player's removal and the late frame that drops his plate, hence
    // the check.
    for (const auto& plate : _floatingUIList)
        if (plate && plate->Target)
            SetColor(*plate);
}

// After all have moved.
void PlayerFloatingGroup::OnLateFrame() {
    // The plate's object is destroyed along with its entry; dropping the reference alone would
    // leave a name standing on the screen.
    std::erase_if(_floatingUIList, [](const auto& plate) {
        if (!plate->Target)
            engine::Destroy(plate->Object());
        return !plate->Target;
    });
    std::vector<PlayerFloatingUIControl*> shown = ChooseShown();
    for (PlayerFloatingUIControl* plate : shown)
        plate->Follow();
    KeepApart(shown);
}

// In a crowd only the nearest have names: nobody could read more. The plates of the others are hidden.
std::vector<PlayerFloatingUIControl*> PlayerFloatingGroup::ChooseShown() const {
    constexpr std::ptrdiff_t MostNames = 40;
    std::vector<PlayerFloatingUIControl*> shown;
    // Unwanted plates are merely switched off and keep their alpha, while those beyond the limit
    // also lose it through GiveWay and fade in later.
    for (const auto& plate : _floatingUIList)
        if (plate->IsWanted(_hideLocalPlayer))
            shown.push_back(plate);
        else
            plate->Object().SetActive(false);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player || std::ssize(shown) <= MostNames)
        return shown;
    const engine::Vec3 middle = player->CurrentPosition();
    // Only splits the list: the 40 nearest come first, in no particular order, which is cheaper
    // than sorting a crowd. KeepApart sorts by its own rule anyway.
    std::ranges::nth_element(shown, shown.begin() + MostNames, {}, [&](const auto* plate) {
        return glm::distance(plate->Target->CurrentPosition(), middle);
    });
    // Must come before the resize, which forgets these plates.
    std::for_each(shown.begin() + MostNames, shown.end(), [](auto* plate) { plate->GiveWay(); });
    shown.resize(MostNames);
    return shown;
}

// Where players stand close together, their names stand one below the other. The own one stays where it is.
void PlayerFloatingGroup::KeepApart(std::vector<PlayerFloatingUIControl*>& shown) {
    // Descending by pair: the own plate first, then the others from the top of the screen down. As
    // a plate only gives way to those before it, the own one never moves.
    std::ranges::sort(shown, std::greater(), [](const auto* plate) {
        return std::pair(plate->Target->IsLocalPlayer(), plate->Place().LocalPosition().y);
    });
    for (auto plate = shown.begin(); plate != shown.end(); ++plate) {
        const auto findOverlapped = [&] {
            return std::find_if(shown.begin(), plate,
                                [&](const auto* placed) { return Overlap((*plate)->Area(), placed->Area()); });
        };
        // One move can push the plate onto another, so the search starts over each time. It ends
        // because the plates before it stand still and this one only goes down: whatever it has
        // passed cannot overlap it again.
        for (auto placed = findOverlapped(); placed != plate; placed = findOverlapped())
            (*plate)->MoveBelow(**placed);
        (*plate)->FadeWhereCovered();
    }
}
