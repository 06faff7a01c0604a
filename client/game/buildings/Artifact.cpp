/*
 * Keeps a building in step with the messages about it. Init sets up its place, models and site;
 * SetArtifactState then brings the building state, timers and durability, and UpdateDisplay the
 * models, effect and textures. Components are told at these steps, and one that returns true from
 * an update takes the default work over. Models, tiles and timers finish later, so callbacks bring
 * the building up to date then.
 */
#include "buildings/Artifact.h"

#include "assets/AssetBundleManager.h"
#include "buildings/ArtifactComponent.h"
#include "buildings/ArtifactSiteDecoration.h"
#include "buildings/ArtifactTimers.h"
#include "buildings/ArtifactUtil.h"
#include "buildings/Blueprint.h"
#include "buildings/CraterProgressGauge.h"
#include "buildings/DamagedEffect.h"
#include "buildings/DecorationGroup.h"
#include "buildings/ModelComponent.h"
#include "buildings/SoundInstance.h"
#include "buildings/kinds/SearchLight.h"
#include "core/ColorExtensions.h"
#include "core/KUtility.h"
#include "core/Session.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/text/Concat.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Constants.h"
#include "messages/entities/Damage.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/fights/DamageEffectManager.h"
#include "render/effects/IntegratedEffect.h"
#include "render/particles/ParticleManager.h"
#include "timers/TimerProgressGauge.h"
#include "ui/PlayerText.h"
#include "ui/UIManager.h"
#include "world/NightLight.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(Artifact, ImmovableBase, FIELDS(), CALLS())

namespace {
using ArtifactUtil::TileSize;
constexpr const char* BuildingCrashEffect = "IntegratedEffects/FX_Int_Building_Crash.prefab";

// The same for a building whenever it is seen.
int SeedOf(std::string_view entityId) {
    int seed = 17;
    for (const char letter : entityId)
        seed = KUtility::GetRandomHash(seed, letter);
    return seed;
}

// No gauge counts as no nodes, so that a gauge with nodes that appears or goes away is a change
// for CheckDurabilityChanged. The span is good only as long as the gauge lives.
std::span<const GaugeNode> NodesOf(const GaugePtr& gauge) {
    return gauge ? std::span<const GaugeNode>(gauge->Determination) : std::span<const GaugeNode>();
}

// Fires burn, smoke rises and embers crackle only in what is finished.
void ShowAtWork(const Artifact& building) {
    // Applied both after loading and after a change of the building state, since either can come
    // last, and newly loaded parts have not been told of the state yet.
    const bool isAtWork = building.BuildCompleted();
    for (auto* smoke : building.Object().GetAllInChildren<engine::ParticleSystem>(true))
        smoke->SetEnabled(isAtWork);
    for (auto* sound : building.Object().GetAllInChildren<SoundInstance>(true))
        sound->SetEnabled(isAtWork);
    for (auto* light : building.Object().GetAllInChildren<NightLight>(true))
        light->SetEnabled(isAtWork);
    if (SceneObject* flame = KUtility::FindObjectByName(&building.Object(), "Flame", true))
        flame->SetActive(isAtWork);
}

engine::Color GetConditionColor(Shared::Artifact::Condition condition) {
    return condition == Shared::Artifact::Condition::Broken ? engine::Color{0.7f, 0.7f, 0.7f, 1} : engine::Color{};
}
}

Artifact* Artifact::On(const TileObject* tile) {
    // The cast is not checked: whatever a tile names as its artifact has to be one.
    return tile ? static_cast<Artifact*>(tile->Artifact()) : nullptr;
}

Artifact::Artifact() = default;
Artifact::~Artifact() = default;

void Artifact::AddArtifactComponent(std::unique_ptr<ArtifactComponent> component) {
    component->SetParent(*this);
    _components.push_back(std::move(component));
}

// EntityId, WorldTile and the components have to be set before, because the seed, the position and
// the calls below use them.
void Artifact::Init(std::shared_ptr<Building::Blueprint> blueprint, Shared::Artifact::Rotation rotation,
                    const Point2& size, int height) {
    Blueprint = std::move(blueprint);
    // Read from the member, because the argument was moved from.
    BlueprintId = Blueprint->Id;
    Rotation = rotation;
    // One side of zero or less is enough to fall back to the blueprint's size.
    Size = size.x > 0 && size.y > 0 ? size : Blueprint->Size;
    _height = height;
    for (const auto& component : _components)
        component->PreInit();
    _models = std::make_unique<ModelComponent>(Object(), SeedOf(EntityId));
    _models->LoadCompleted.Add(*this, [this](bool) { OnResourcesLoaded(); });
    Place().SetLocalPosition(TerrainA6::TilePositionToClientPosition(WorldTile, false));
    for (const auto& component : _components)
        component->OnUpdateCollider();
    if (!Blueprint->Permanent && !Blueprint->TransparentSite)
        MakeTiles(&Artifact::_site, ConsiteAssetPath, "site", false);
    for (const auto& component : _components)
        component->PostInit();
    IntegratedEffect::Precache(BuildingCrashEffect);
}

void Artifact::OnResourcesLoaded() {
    for (const auto& component : _components)
        component->ResourcesLoadCompleted();
    // Gathered anew after each load, as the parts that carried the old effects may be gone.
    _damagedEffects.clear();
    for (DamagedEffect* effect : Object().GetAllInChildren<DamagedEffect>())
        _damagedEffects.emplace_back(effect);
    ShowAtWork(*this);
    ResourceLoadCompleted();
}

// --- What it is

int Artifact::Height() const {
    // In tiles: the greatest of the given height and those of the components.
    int height = _height;
    for (const auto& component : _components)
        height = std::max(height, component->Height());
    return height;
}

bool Artifact::Covers(const Point2& tile) const {
    // At tile (10, 20) with size 3 by 2, x from 10 to 12 and y from 20 to 21 are covered; x = 13
    // gives 3, which is outside.
    const Point2 inside = tile - WorldTile;
    return inside.x >= 0 && inside.y >= 0 && inside.x < Size.x && inside.y < Size.y;
}

Vec2 Artifact::CenterTile() const {
    return WorldTile.ToVector2() + Size.ToVector2() * 0.5f;
}

std::string Artifact::LocalizedName() const {
    // A changed name goes before the blueprint's. Before Init there is no blueprint, and the name
    // is empty.
    if (!ArtifactState.ChangedName.empty())
        return PlayerText(ArtifactState.ChangedName);
    return Blueprint ? Blueprint->Name : std::string();
}

std::string Artifact::GetName() const {
    // The first component with a name decides, so their order counts.
    for (const auto& component : _components)
        if (std::string name = component->GetName(); !name.empty())
            return name;
    return LocalizedName();
}

// Null when the tag is missing. The pointer leads into Tags, so it must not be used after the next
// SetTagList.
const Logic::Item::TagData* Artifact::GetTag(std::string_view id) const {
    const auto found = std::ranges::find(Tags, id, &Logic::Item::TagData::Id);
    return found == Tags.end() ? nullptr : &*found;
}

void Artifact::SetTagList(const std::vector<Messages::Tag>& tags) {
    Tags.clear();
    for (const Messages::Tag& tag : tags)
        if (auto known = Logic::Item::TagData::Create(tag.Id, tag.Level))
            Tags.push_back(std::move(*known));
}

// --- Where it is

Vec3 Artifact::Center() const {
    return TerrainA6::TilePositionToClientPosition(CenterTile(), false);
}

// Measured from the building's own corner: 3 by 2 tiles give 1.5 and 1 tile sizes. Models, gauges
// and the site mark are placed by it.
Vec3 Artifact::LocalCenter(float height) const {
    return {static_cast<float>(Size.x) * TileSize / 2, height, static_cast<float>(Size.y) * TileSize / 2};
}

Vec3 Artifact::InteractionPosition() {
    Vec3 position = ImmovableBase::InteractionPosition();
    for (const auto& component : _components)
        position += component->InteractionPositionOffset();
    return position;
}

float Artifact::InteractionDistance() const {
    // Half of the longer side and a quarter tile more: 3 by 2 gives 1.75 tiles.
    return (static_cast<float>(std::max(Size.x, Size.y)) + 0.5f) * TileSize / 2;
}

// Null as soon as one tile has no estate or lies in another one, so a building across a border
// belongs to neither.
std::shared_ptr<EstateInfo> Artifact::GetEstateInfo() const {
    std::shared_ptr<EstateInfo> estate;
    for (int x = 0; x < Size.x; ++x)
        for (int y = 0; y < Size.y; ++y) {
            const auto here = EstateSystem::GetEstateInfo(WorldTile + Point2(x, y));
            if (!here || (estate && estate != here))
                return nullptr;
            estate = here;
        }
    return estate;
}

void Artifact::ArtifactPlaced() {
    for (const auto& component : _components)
        component->ArtifactPlaced();
    // A player who stands there already will not step onto it any more, so he counts as entering
    // now.
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (player && Covers(player->CurrentTile))
        OnPlayerEnter();
}

void Artifact::OnPlayerEnter() {
    for (const auto& component : _components)
        component->OnPlayerEnter();
}
void Artifact::OnPlayerExit() {
    for (const auto& component : _components)
        component->OnPlayerExit();
}
void Artifact::OnRemoved() {
    for (const auto& component : _components)
        component->OnRemoved();
}
void Artifact::OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const {
    for (const auto& component : _components)
        component->OverrideDepth(floor, d00, d10, d01, d11);
}

// A zero size or center asks for the default: the whole footprint up to Height, and a box whose
// corner lies at the building's origin. Called again, it changes the same box.
void Artifact::CreateCollider(const Vec3& size, const Vec3& center) {
    auto& box = Object().GetOrAdd<engine::BoxCollider>();
    box.IsTrigger = true;
    box.Size = size != Vec3(0) ? size : Vec3(Size.x, Height(), Size.y) * TileSize;
    box.Center = center != Vec3(0) ? center : box.Size * 0.5f;
    if (box.IsActive())
        box.ShapeChanged();
}

// --- How it is built and how it fares

void Artifact::SetArtifactState(const Messages::ArtifactState& state, double eventTime) {
    // Noted before the state is replaced, since the comparisons below need the old values.
    const GaugePtr durability = Durability();
    const BuildingState before = BuildState();
    ArtifactState = state;
    // Comes before the look is refreshed, which depends on PostProcessTimer.
    PostprocessTimeUpdate();
    // Repair and crack share ArtifactTimer, so both are asked, and it is stopped only when neither
    // runs.
    const bool isUnderRepair = RepairTimerUpdate();
    const bool isCracked = CrackTimerUpdate();
    if (!isUnderRepair && !isCracked)
        ArtifactTimers::Stop(ArtifactTimer);
    if (BuildState() != before)
        OnUpdateBuildState();

    // With |= each component is asked, even after one has taken over the look.
    bool isHandled = false;
    for (const auto& component : _components)
        isHandled |= component->OnUpdateState(eventTime);
    if (!isHandled)
        RefreshArtifactLook();
    ArtifactStateChanged(*this);
    CheckDurabilityChanged(durability, eventTime);
}

void Artifact::OnUpdateBuildState() {
    // These kinds got no site tiles in Init, so theirs come with Occupied and go with Built or
    // Completed. For the others the tiles stay.
    const bool isSiteTemporary = Blueprint->Permanent || Blueprint->TransparentSite;
    switch (BuildState()) {
        case BuildingState::Occupied:
            MakeTiles(&Artifact::_site, ConsiteAssetPath, "site", false);
            if (FounderId == Session::PlayerId)
                MakeSiteDecoration();
            break;
        case BuildingState::Built:
            if (isSiteTemporary)
                RemoveTiles(_site);
            RemoveSiteDecoration();
            MakeTiles(&Artifact::_scaffolding, ScaffoldingAssetPath, "scaffolding", true);
            break;
        // Built may have been skipped, so site and mark are cleared here too; clearing what is not
        // there does nothing.
        case BuildingState::Completed:
            if (isSiteTemporary)
                RemoveTiles(_site);
            RemoveSiteDecoration();
            RemoveTiles(_scaffolding);
            for (const auto& component : _components)
                component->OnCompleted();
            break;
        case BuildingState::Invalid:
            break;
    }
    _models->SetHalfBuilt(BuildState() == BuildingState::Built);
    for (const auto& component : _components)
        component->OnUpdateBuildState();
    ShowAtWork(*this);
}

void Artifact::PostprocessTimeUpdate() {
    const auto& finishing = ArtifactState.Postprocess;
    const auto span = BuildState() == BuildingState::Built && finishing
                          ? ArtifactTimers::SpanOf(finishing->StartedAt, finishing->EndsAt)
                          : std::nullopt;
    // Ends the gauge also when the building left the Built state before the time was up.
    if (!span)
        return ArtifactTimers::Stop(PostProcessTimer);
    ArtifactTimers::Run<TimerProgressGauge>(*this, PostProcessTimer, "postprocess", *span,
                                            LocalCenter(static_cast<float>(Height()) * TileSize), [this] {
                                                // Cleared first, because RefreshArtifactLook keeps a
                                                // built but unfinished building faint while this
                                                // timer is set.
                                                PostProcessTimer = nullptr;
                                                RefreshArtifactLook();
                                            });
}

bool Artifact::RepairTimerUpdate() {
    const auto& repair = ArtifactState.Repairement;
    const auto span = repair ? ArtifactTimers::SpanOf(repair->Item1, repair->Item2) : std::nullopt;
    if (span)
        ArtifactTimers::Run<TimerProgressGauge>(*this, ArtifactTimer, "repairment", *span, LocalCenter(100), [this] {
            ArtifactTimer = nullptr;
            RefreshArtifactLook();
        });
    return span.has_value();
}

bool Artifact::CrackTimerUpdate() {
    const auto& crack = ArtifactState.Crack;
    if (!crack || !crack->ActivatedSince || !crack->ActivatedUntil)
        return false;
    const auto span = ArtifactTimers::SpanOf(*crack->ActivatedSince, *crack->ActivatedUntil);
    if (span)
        ArtifactTimers::Run<CraterProgressGauge>(*this, ArtifactTimer, "crack_activated", *span, LocalCenter(100),
                                                 [this] {
                                                     ArtifactTimer = nullptr;
                                                     RefreshArtifactLook();
                                                 });
    return span.has_value();
}

void Artifact::CheckDurabilityChanged(const GaugePtr& before, double eventTime) {
    if (std::ranges::equal(NodesOf(before), NodesOf(Durability())))
        return;
    // Going from 120 to 0 destroys it; from 0 to 0, or with no gauge before, nothing falls. A
    // gauge that vanishes while above 0 counts as destroyed too.
    if (before && before->Get() > 0 && (!Durability() || Durability()->Get() <= 0))
        OnDestroyed();
    // Held back until the server's time of the event, whereas the crash is shown at once.
    Connections::Frontend().AtServerTime(*this, eventTime, [this] { DurabilityGaugeUpdated(*this); });
}

void Artifact::OnDestroyed() {
    IntegratedEffect::Emit(BuildingCrashEffect, {.Position = Center()});
    for (const auto& effect : _damagedEffects)
        if (effect)
            effect->Destoryed();
}

void Artifact::OnTakeDamage(const Messages::Damage& damage, SceneObject* attacker) {
    // Copied, because the message itself is constant. Whatever the attack was, it is shown as
    // Demolition. Durability is left alone here; its changes are noticed in SetArtifactState.
    Messages::Damage blow = damage;
    blow.AttackType = Shared::Battle::AttackType::Demolition;
    DamageEffectManager::PlayDamagerEffectSet(attacker, blow, Center());
    for (const auto& effect : _damagedEffects)
        if (effect)
            effect->Damaged();
}

void Artifact::SetEnemy(SceneObject* enemy) {
    if (auto* light = Object().GetInChildren<SearchLight>())
        light->SetEnemy(enemy);
}

// --- How it looks

void Artifact::SetColor(const engine::Color& color) {
    _models->SetColor(color);
}

void Artifact::RefreshArtifactLook() {
    _color = {};
    if (BuildCompleted()) {
        _color = GetConditionColor(Condition);
        if (Durability()) {
            constexpr int Worn = 2;  // from that condition on, damage shows
            const auto constants = Yaml::Constants::Instance();
            const float scale = constants ? constants->Build.ConditionoScales.Get(Worn) : 0;
            // With a scale of 0.5, a ratio of 0.25 gives 0.5 damage and a ratio of 0.6 gives none.
            // Without constants, or with a scale of 0, nothing is divided and no damage shows.
            _models->SetDamaged(scale > 0 ? std::clamp(1 - Durability()->Ratio() / scale, 0.0f, 1.0f) : 0);
        }
    } else if (BuildState() == BuildingState::Built && PostProcessTimer) {
        _color.A = 0.4f;
    }
    SetColor(_color);
}

void Artifact::UpdateDisplay(const Messages::ArtifactDisplay& display) {
    bool isHandled = false;
    // The components are asked before Condition changes, so they find the old one there and the
    // new one in `display`.
    for (const auto& component : _components)
        isHandled |= component->OnUpdateDisplay(display);
    if (!isHandled) {
        _models->BeginLoad();
        for (const auto& [key, modelKey] : display.Parts)
            if (!modelKey.empty())
                UpdatePart({}, key, modelKey);
        for (const auto& [key, decoration] : display.Decorations)
            if (!decoration.Item1.empty()) {
                const auto model = UpdatePart("Decoration", key, decoration.Item1);
                if (!decoration.Item2.empty())
                    model->SetColor(Utils::Extensions::ToColor(decoration.Item2));
            }
        UpdateEffect(display.Effect.value_or(""));
        // Follows the parts, because GetModel finds by key what was loaded above; a key without a
        // model is passed over.
        for (const auto& [key, texture] : display.Textures)
            if (const ModelPtr model = _models->GetModel(key); !model->IsNull())
                model->SetPatternTex(texture);
        _models->EndLoad();
    }
    // Set before the look is refreshed, which takes the gray of Broken from it.
    Condition = display.Condition;
    RefreshArtifactLook();
    ArtifactDisplayChanged(*this);
}

ModelPtr Artifact::UpdatePart(std::string_view category, const std::string& key, std::string_view modelKey) {
    const ModelPtr model = _models->Load(key, modelKey, {}, category);
    // Placed at the middle of the footprint, so that turning does not swing it around the
    // building's corner.
    model->SetPosition(LocalCenter())
        .SetAngle(ArtifactUtil::DirectionToAngle(ArtifactUtil::RotationToDirection(Rotation)));
    return model;
}

void Artifact::UpdateEffect(std::string_view key) {
    // The old effect goes even if the key names no new one.
    ClearEffect();
    if (const auto effect = Yaml::ArtifactEffectDict::Get(key))
        _particleEffectId = ParticleManager::Emit(engine::Concat(effect->path, '/', effect->file_name, ".prefab"),
                                                  {.Position = Center()});
}

void Artifact::ClearEffect() {
    if (_particleEffectId != ParticleManager::Invalid)
        ParticleManager::Stop(std::exchange(_particleEffectId, ParticleManager::Invalid), true);
}

// Builds one object per tile under a common parent once the asset is there. IsWanted keeps a
// second call from asking for it again.
void Artifact::MakeTiles(Tiles Artifact::*tiles, const std::string& path, const char* name, bool isTurned) {
    if (std::exchange((this->*tiles).IsWanted, true))
        return;
    AssetBundleManager::RequestAsset<engine::Document>(*this, path, [=, this](const auto& pattern) {
        // Meanwhile the tiles may have been removed, or removed and wanted again; in that case two
        // answers can arrive, and the first one builds.
        if (!pattern || !(this->*tiles).IsWanted || (this->*tiles).Object)
            return;
        SceneObject& parent = engine::World::Current().Create(name, &Object());
        parent.SetLayer(Object().Layer());
        parent.Place().SetLocalPosition(TerrainA6::TileCenterOffset);
        for (int y = 0; y < Size.y; ++y)
            for (int x = 0; x < Size.x; ++x) {
                SceneObject& tile = pattern->Build(&parent);
                tile.Place().SetLocalPosition({static_cast<float>(x) * TileSize, 0, static_cast<float>(y) * TileSize});
                if (isTurned) {
                    // In a building 3 wide, tile (1, 2) adds 1 + 2 * 3 = 7 to the seed, so each
                    // tile has a seed of its own and is turned the same way whenever it is built.
                    const int turns = KUtility::GetRandomHashRange(0, 4, SeedOf(EntityId) + x + y * Size.x);
                    tile.Place().SetLocalEulerAngles({0, static_cast<float>(turns) * 90, 0});
                }
            }
        (this->*tiles).Object = &parent;
    });
}

void Artifact::RemoveTiles(Tiles& tiles) {
    // Also calls off tiles whose asset is still on its way.
    tiles.IsWanted = false;
    if (tiles.Object)
        engine::Destroy(*tiles.Object);
    tiles.Object = nullptr;
}

ArtifactSiteDecoration* Artifact::GetSiteDecoration() const {
    return _siteDeco;
}

void Artifact::MakeSiteDecoration() {
    auto* decorations = UIManager::FindScript<DecorationGroup>();
    if (!decorations || _siteDeco)
        return;
    // Register may give no mark; the building then goes without one.
    SceneObject* mark = decorations->Register(Object(), decorations->SiteIcon(), {.WorldOffset = LocalCenter()});
    _siteDeco = mark ? mark->Get<ArtifactSiteDecoration>() : nullptr;
    if (_siteDeco)
        _siteDeco->Set(*this);
}

void Artifact::RemoveSiteDecoration() {
    auto* decorations = UIManager::FindScript<DecorationGroup>();
    if (_siteDeco && decorations)
        decorations->Stop(&_siteDeco->Object());
    // Forgotten even when the interface that held the mark is gone.
    _siteDeco = nullptr;
}

void Artifact::Selected(bool selected) {
    if (_siteDeco)
        _siteDeco->Visible(!selected);
    bool isHandled = false;
    // Each component hears of the selection; the base's way is the fallback when none of them
    // takes it.
    for (const auto& component : _components)
        isHandled |= component->OnSelectArtifact(selected);
    if (!isHandled)
        ImmovableBase::Selected(selected);
}
