/*
 * Asks the estate system who holds the land under the artifact and turns the answer into an
 * emblem, a protection timer and signals of change. The work is done once the resources are loaded
 * and again on each EstateGridUpdated: OnUpdateEstate finds the estate, shows its emblem, starts
 * or stops the timer and hands owner and state to SetState. SetState compares them with the pair
 * it kept and raises WarTurned where they differ. The subscription is keyed by the artifact and
 * must end with it, because its handler holds a bare this.
 */
#include "buildings/kinds/Landowner.h"

#include <algorithm>

#include "buildings/ApngTexture.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemAtlas.h"
#include "core/KUtility.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Texture.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstateSystem.h"
#include "net/Connections.h"
#include "render/particles/ParticleManager.h"
#include "timers/TimerProgressGauge.h"
#include "timers/TimerSystem.h"
#include "world/TerrainA6.h"

using engine::SceneObject;

engine::Signal<WarTurn> Landowner::WarTurned;

void Landowner::ResourcesLoadCompleted() {
    OnUpdateEstate();
    // Removing first keeps one subscription for the artifact even if its resources are loaded more
    // than once.
    EstateSystem::Instance().EstateGridUpdated.Remove(Artifact());
    EstateSystem::Instance().EstateGridUpdated.Add(Artifact(), [this] { OnUpdateEstate(); });
}

void Landowner::OnRemoved() {
    if (EstateSystem::HasInstance())
        EstateSystem::Instance().EstateGridUpdated.Remove(Artifact());
}

// By its corners; the last column that lies on an estate counts.
bool Landowner::FindEstate(std::shared_ptr<EstateInfo>& estate) const {
    constexpr int Near = 2;  // chunks
    const Point2 centre = TerrainA6::Instance()->CenterChunkCoords();
    bool isFound = false;
    // The steps visit corners only: a size of 3 gives 0 and 2, a size of 1 gives just 0, where max
    // keeps the step from being zero and the loop from running forever.
    for (int x = 0; x < Size().x; x += std::max(1, Size().x - 1))
        for (int y = 0; y < Size().y; y += std::max(1, Size().y - 1)) {
            const Point2 tile = WorldTile() + Point2(x, y);
            const Point2 away = TerrainA6::TilePositionToChunkCoords(tile) - centre;
            std::shared_ptr<EstateInfo> there;
            if (std::abs(away.x) > Near || std::abs(away.y) > Near || !EstateSystem::TryGetEstateInfo(tile, there))
                continue;
            // A known tile without an estate counts as found too, so the caller can tell free land
            // (true, null) from missing data (false).
            isFound = true;
            if (there) {
                estate = there;
                break;
            }
        }
    return isFound;
}

void Landowner::ShowEmblem(const EstateInfo* estate) {
    SceneObject* board = KUtility::FindObjectByName(&Artifact().Object(), "drawing_board", true);
    if (!board || !board->Get<ApngTexture>())
        return;
    if (!estate)
        return board->SetActive(false);
    // The answer may come later, so the board is held by a Ref and tested again before use.
    ClanSystem::GetEmblem(estate->License().OwnerId, [board = engine::Ref(board)](const Point2& cell) {
        const EmblemAtlas* atlas = ClanSystem::EmblemAtlas();
        if (!board || !atlas)
            return;
        // A negative cell means that there is no emblem to show, and the board is hidden.
        board->SetActive(cell.x >= 0 && cell.y >= 0);
        if (cell.x < 0 || cell.y < 0)
            return;
        const engine::Texture& all = *atlas->Texture();
        const auto emblem = std::make_shared<engine::Texture>(EmblemAtlas::EmblemSize, EmblemAtlas::EmblemSize);
        // The UV rectangle is in fractions of the atlas; times its size in pixels it gives the
        // corner from which one emblem is copied.
        const Point2 corner(atlas->GetUvRect(cell).Min() * all.Size());
        for (int y = 0; y < emblem->Height(); ++y)
            for (int x = 0; x < emblem->Width(); ++x)
                emblem->Set(x, y, all.At(corner.x + x, corner.y + y));
        emblem->Changed();
        board->Get<ApngTexture>()->Set(emblem);
    });
}

void Landowner::OnUpdateEstate() {
    std::shared_ptr<EstateInfo> estate;
    // Without data the last emblem, timer and state stay, so a gap in the estate data does not
    // look like a lost base.
    if (!FindEstate(estate))
        return;
    ShowEmblem(estate.get());
    const bool isProtected = estate && EstateLicenseExtension::IsProtected(estate->License());
    if (isProtected)
        ShowProtection(
            static_cast<float>(*estate->License().ProtectedUntil - Connections::Frontend().GetPredictedServerTime()));
    else if (_protectedTimer)
        _protectedTimer->Stop();
    // Land without an estate counts as Enemy and War.
    const bool isFriend = estate && ClanSystem::IsMyClanOrAlliance(estate->License().OwnerId);
    SetState(isFriend ? Owner::Ally : Owner::Enemy, isProtected ? State::Protected : State::War);
}

void Landowner::ShowProtection(float seconds) {
    constexpr const char* Subject = "protected";
    constexpr auto Condition = TimerData::InterruptCondition::All;
    // A running timer only gets the new time left; a second one would bring a second gauge.
    if (_protectedTimer && !_protectedTimer->IsStop())
        return _protectedTimer->SetDuration(EntityId(), Subject, seconds, 0, Condition);
    _protectedTimer = std::make_shared<TimerData::Timer>(EntityId(), Subject, seconds, 0.0f, Condition);
    if (auto* gauge = TimerSystem::Play<UnknownSinceProgressGauge>(_protectedTimer))
        gauge->SetTarget(&Artifact().Object(), Artifact().InteractionPosition() - Artifact().Place().Position());
}

void Landowner::SetState(Owner owner, State state) {
    const Owner ownerBefore = std::exchange(_owner, owner);
    const State stateBefore = std::exchange(_state, state);
    if (ownerBefore == Owner::None || stateBefore == State::None)
        return;  // that is how he finds it
    // A new owner outweighs a new state: from Enemy and War to Ally and Protected only Occupied is
    // raised, not DefenceSuccess.
    if (owner != ownerBefore) {
        WarTurned(owner == Owner::Ally ? WarTurn::Occupied : WarTurn::Unoccupied);
        const engine::SceneObject* place = KUtility::FindObjectByName(&Artifact().Object(), "effect", false);
        ParticleManager::Emit("Particle/Prefabs/Selvora_01/06_Structure/FX_Structure_Warphole_Occupation_01.prefab",
                              {.Position = place ? place->Place().Position() : Artifact().Place().Position()});
    } else if (state != stateBefore) {
        WarTurned(state == State::War    ? WarTurn::ProtectedEnded
                  : owner == Owner::Ally ? WarTurn::DefenceSuccess
                                         : WarTurn::AttackFail);
    }
}
