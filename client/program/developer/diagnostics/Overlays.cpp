/*
 * Fills the labels of a statistics panel and switches some visual aids in the scene. The label
 * components poll their source in OnFrame; those for frames, memory and traffic per second work
 * over spans of at least a second, the others follow the current frame. Show keeps an unchanged
 * text from being set again. PathsOverlay works through IWantSeePath: it adds that component to
 * characters, whose own OnEnable and OnDisable then start and stop the drawing.
 */
#include "developer/diagnostics/Overlays.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <sstream>

#include "core/Enums.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "entities/PathDrawer.h"
#include "net/Connections.h"
#include "net/PacketWatcher.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"

using engine::Concat;
using engine::ui::Label;

REFLECT_COMPONENT(FrameChecker, engine::Component, FIELDS(_fpsLabel), CALLS())
REFLECT_COMPONENT(MemoryInfo, engine::Component, FIELDS(_memoryLabel), CALLS())
REFLECT_COMPONENT(PacketWatcherView, engine::Component, FIELDS(_totalLabel, _totalLabelPerSec), CALLS())
REFLECT_COMPONENT(LatencyDisplay, engine::Component, FIELDS(_latencyLabel), CALLS())
REFLECT_COMPONENT(ChunkIndicator, engine::Component, FIELDS(_label), CALLS())
REFLECT_COMPONENT(PlayerInfoIndicator, engine::Component, FIELDS(_label), CALLS())
REFLECT_COMPONENT(IWantSeePath, engine::Component, FIELDS(), CALLS())
REFLECT_COMPONENT(PathsOverlay, engine::Component, FIELDS(), CALLS())
REFLECT_COMPONENT(MeshSpriteTest, engine::Component, FIELDS(), CALLS(SwitchSprite, SwitchMesh, Toggle))

namespace {
constexpr engine::Color Green{0, 1, 0, 1};
constexpr engine::Color Yellow{1, 0.92f, 0.016f, 1};
constexpr engine::Color Red{1, 0, 0, 1};

// Compares before setting, so callers may run every frame and touch the label only when the text
// differs.
void Show(Label& label, std::string_view text) {
    if (label.Text() != text)
        label.SetText(text);
}

// snprintf returns the length that the number needs, which is the string's length as long as it
// fits in 63 characters.
std::string Fixed(double number, int decimals) {
    char text[64];
    return {text, static_cast<std::size_t>(std::snprintf(text, sizeof(text), "%.*f", decimals, number))};
}
}

void FrameChecker::OnFirstFrame() {
    // Counting starts here; from the initial 0 the first span would also take in the time before
    // this component ran.
    _lastCheckTime = engine::RealTime();
}

void FrameChecker::OnFrame() {
    constexpr int Hundredths = 100;
    ++_frameCount;
    const double elapsed = engine::RealTime() - _lastCheckTime;
    if (elapsed < 1)
        return;
    // The rate is kept in hundredths, so a clock that runs slightly over doesn't cost a whole
    // frame: 60 frames in 1.00005 s give 59.997, rounded to 6000 and shown as 60. The same number
    // decides the colour, so a shown 30 is green and a shown 29 red.
    const int rate = static_cast<int>(std::lround(std::exchange(_frameCount, 0) / elapsed * Hundredths));
    // Adding the measured span moves the mark to the moment read above, without asking the clock
    // again.
    _lastCheckTime += elapsed;
    _fpsLabel->SetColor(rate >= MinNormalFrame * Hundredths ? Green : Red);
    Show(*_fpsLabel, Concat("FPS: ", rate / Hundredths));
}

void MemoryInfo::ReadDevice(const std::string& table, Device& device) {
    std::istringstream lines(table);
    for (std::string line; std::getline(lines, line);) {
        // from_chars doesn't skip blanks, so it has to start at the first digit; it stops by
        // itself before the unit. From "MemFree:  2048 kB" it takes 2048. When a line is absent,
        // the device keeps its former number.
        const std::size_t digits = line.find_first_of("0123456789");
        if (digits == std::string::npos)
            continue;
        if (line.starts_with("MemTotal"))
            std::from_chars(line.data() + digits, line.data() + line.size(), device.Total);
        else if (line.starts_with("MemFree"))
            std::from_chars(line.data() + digits, line.data() + line.size(), device.Free);
    }
}

// The game has one heap; its own share of the device's memory stands in place of the engine's.
void MemoryInfo::OnFrame() {
    constexpr double PageSize = 4096, Megabyte = 1048576;
    // The next time starts at 0, so the first frame already reads; after that the two files are
    // opened about once a second.
    if (engine::RealTime() < _nextUpdateTime)
        return;
    _nextUpdateTime = engine::RealTime() + 1;
    const auto read = [](const char* path) {
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    };
    ReadDevice(read("/proc/meminfo"), _device);
    double reserved = 0, used = 0;
    // The first two numbers of statm are the total and the resident size in pages. With 25600
    // pages reserved, 25600 * 4096 / 1048576 shows "100.000 MB". If nothing can be read, both stay
    // 0.
    std::istringstream(read("/proc/self/statm")) >> reserved >> used;
    Show(*_memoryLabel, Concat("Memory\nReserved: ", Fixed(reserved * PageSize / Megabyte, 3),
                               " MB\nUnused reserved: ", Fixed((reserved - used) * PageSize / Megabyte, 3),
                               " MB\nDevice\nTotal: ", _device.Total, "\nFree: ", _device.Free));
}

std::string PacketWatcherView::ToReadable(double size) {
    constexpr const char* PostFix[] = {"B", "KB", "MB", "GB"};
    std::size_t unit = 0;
    // Divides only above 1024, so 1024 stays "1024.0 B" and 1536 becomes "1.5 KB". The second
    // condition keeps the unit inside the table, so larger sizes stay in GB.
    for (; size > 1024 && unit + 1 < std::size(PostFix); ++unit)
        size /= 1024;
    return Concat(Fixed(size, 1), ' ', PostFix[unit]);
}

void PacketWatcherView::OnFrame() {
    const std::int64_t total = PacketWatcher::TotalSendSize + PacketWatcher::TotalReceiveSize;
    const double now = engine::RealTime(), elapsed = now - _prevCheckTime;
    if (elapsed >= 1) {
        // Two earlier totals are kept because they move at different times: this one once per
        // measured span, _prevPacketSize on each frame. 3072 bytes in 1.5 s give 2048 a second,
        // shown as "2.0 KB/sec".
        const auto travelled = static_cast<double>(total - std::exchange(_prevCheckSize, total));
        _prevCheckTime = now;
        Show(*_totalLabelPerSec, Concat(ToReadable(travelled / elapsed), "/sec"));
    }
    if (std::exchange(_prevPacketSize, total) != total)
        Show(*_totalLabel, ToReadable(static_cast<double>(total)));
}

void LatencyDisplay::OnFrame() {
    constexpr int Good = 200, Bad = 500;
    const int latency = static_cast<int>(std::lround(Connections::Frontend().Ping() * 1000));
    // The previous value starts at -1, so a first ping of 0 is written too.
    if (std::exchange(_prevLatency, latency) != latency)
        _latencyLabel->SetText(Concat("Ping: ", latency));
    // The limits belong to the better colour: 200 is still green, 201 yellow, 500 yellow and 501
    // red.
    _latencyLabel->SetColor(latency <= Good ? Green : latency <= Bad ? Yellow : Red);
}

void ChunkIndicator::OnFrame() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a local player the label keeps its last text.
    if (!player)
        return;
    const Point2 chunk = TerrainA6::ClientPositionToChunkCoords(player->CurrentPosition());
    Show(*_label, Concat("Chunk(X, Y): ", chunk.x, ", ", chunk.y));
}

void PlayerInfoIndicator::OnFrame() {
    constexpr float Tile = TerrainA6::SingleTileSize, Chunk = Tile * TerrainA6::NumTilesInChunkX;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const TerrainA6* terrain = TerrainA6::HasInstance() ? TerrainA6::Instance() : nullptr;
    if (!player || !terrain)
        return;
    const engine::Vec3 place = player->CurrentPosition(), world = TerrainA6::ClientPositionToWorldPosition(place);
    const TerrainChunk* chunk = terrain->GetChunkFromWorldPosition(world);
    if (!chunk)
        return;
    // Rounding down instead of towards zero keeps the place within the chunk positive on the
    // negative side too. If a chunk were 32 wide and a tile 2, world.x = -3 would give -3 + 32 =
    // 29 and so tile 14.
    const int x = static_cast<int>((world.x - std::floor(world.x / Chunk) * Chunk) / Tile);
    const int z = static_cast<int>((world.z - std::floor(world.z / Chunk) * Chunk) / Tile);
    const auto biome = Utils::Enums<Shared::Region::Biome>::NameOf(chunk->GetTileBiome(x, z));
    Show(*_label, Concat("Player ID: ", player->EntityId, "\nPlayer Height: ", place.y, "\nTile Biome: ", biome, " (",
                         x, ", ", z, ")\n"));
}

void IWantSeePath::OnEnable() {
    // Does nothing on an object that isn't a character, or while there is no PathDrawer.
    if (auto* character = Object().Get<CharacterBehavior>(); character && PathDrawer::HasInstance())
        PathDrawer::Instance()->DrawPath(*character);
}

void IWantSeePath::OnDisable() {
    if (auto* character = Object().Get<CharacterBehavior>(); character && PathDrawer::HasInstance())
        PathDrawer::Instance()->StopDraw(*character);
}

void PathsOverlay::OnEnable() {
    // Characters already present get their drawer here, players who appear later through the
    // event. GetOrAdd leaves an object that has one with just that one.
    for (const CharacterBehavior* character : Object().Owner().FindAll<CharacterBehavior>())
        character->Object().GetOrAdd<IWantSeePath>();
    if (PlayerManager::HasInstance())
        PlayerManager::Instance()->PlayerAppeared.Add(
            *this, [](PlayerBehavior& player) { player.Object().GetOrAdd<IWantSeePath>(); });
}

void PathsOverlay::OnDisable() {
    // The subscription goes first, so no newcomer gets a drawer while the present ones are being
    // removed.
    if (PlayerManager::HasInstance())
        PlayerManager::Instance()->PlayerAppeared.Remove(*this);
    for (IWantSeePath* drawn : Object().Owner().FindAll<IWantSeePath>())
        engine::Destroy(*drawn);
}

void MeshSpriteTest::OnCreate() {
    _sprite = Object().Owner().Find("Sprite");
    _mesh = Object().Owner().Find("Mesh");
}

void MeshSpriteTest::Switch(engine::SceneObject* object) {
    // The object may be absent from the scene; the button then does nothing.
    if (object)
        object->SetActive(!object->OwnActive());
}

void MeshSpriteTest::Toggle() {
    // Sets both states outright instead of flipping them, so the two are in turn whatever
    // SwitchSprite and SwitchMesh did before. The first call shows the sprite and hides the mesh.
    _toggle = !_toggle;
    if (_sprite)
        _sprite->SetActive(_toggle);
    if (_mesh)
        _mesh->SetActive(!_toggle);
}
