/*
 * Collects a camera's draw calls, sorts them and sends them to the device, joining runs of small
 * things into one mesh on the way; it also keeps the list of shown drawables. The calls go through
 * Add, Sort and Draw in this order. Merging looks at neighbours alone, so it relies on the sort to
 * bring equal materials together. The merged meshes belong to the list, and the next Draw fills
 * them again.
 */
#include "engine/render/DrawList.h"

#include <glm/geometric.hpp>

#include "engine/render/Material.h"
#include "engine/render/Shader.h"

namespace engine {

namespace {
std::vector<Drawable*>& TheShown() {
    static std::vector<Drawable*>* shown = new std::vector<Drawable*>;  // drawables may end with the process
    return *shown;
}
}

void DrawList::Add(const DrawCall& call, const Vec3& center, int order, std::optional<int> queue) {
    // Calls without a mesh or a material end here, so the sort and the merging can follow both
    // pointers unchecked.
    if (call.Mesh && call.Material)
        _entries.push_back({call, center, queue.value_or(call.Material->RenderQueue()), order, 0});
}

void DrawList::Sort(const Vec3& cameraPosition, const Vec3& viewDirection) {
    for (Entry& entry : _entries)
        entry.Distance = glm::dot(entry.Center - cameraPosition, viewDirection);
    std::stable_sort(_entries.begin(), _entries.end(), [](const Entry& a, const Entry& b) {
        if (a.Queue != b.Queue)
            return a.Queue < b.Queue;
        if (a.Order != b.Order)
            return a.Order < b.Order;
        if (a.Queue >= Queue::Transparent)
            return a.Distance > b.Distance;
        // Addresses serve only to bring equal shaders and then equal materials together; which
        // group comes first has no meaning. Transparent things never get here, as their distance
        // decides before.
        const Shader* shaderA = &a.Call.Material->Shader();
        const Shader* shaderB = &b.Call.Material->Shader();
        return shaderA != shaderB ? std::less<>()(shaderA, shaderB) : std::less<>()(a.Call.Material, b.Call.Material);
    });
}

// A replacement draws with its pass of the name of the thing's type, else with its passes without a name.
void DrawList::DrawCallWith(const DrawCall& original, Device& device, const Shader* replacement) {
    if (!replacement)
        return device.Draw(original);
    DrawCall call = original;
    call.Shader = replacement;
    const auto drawPasses = [&](std::string_view name) {
        bool hasDrawn = false;
        for (std::size_t i = 0; i < replacement->Passes.size(); ++i)
            if (replacement->Passes[i].Name == name) {
                call.Pass = static_cast<int>(i);
                device.Draw(call);
                hasDrawn = true;
            }
        return hasDrawn;
    };
    if (!drawPasses(original.Material->Shader().RenderType))
        drawPasses("");
}

namespace {
// Clouds of particles have their places in the world already, and no size that their shaders ask for.
bool IsCloud(const DrawCall& call) {
    return call.World == glm::mat4(1) && call.Mesh->Box.Size() == Vec3(0);
}
}

void DrawList::Draw(Device& device, const Shader* replacement) {
    _mergedCount = 0;
    for (std::size_t i = 0; i < _entries.size();) {
        const std::size_t together = CountMergeable(i);
        DrawCall call = _entries[i].Call;
        // A single thing that may merge is rebuilt too, because its shader expects places in the
        // world and Uv3. A cloud on its own goes out as it is, without the copy.
        if (together > 1 || (together == 1 && !IsCloud(call))) {
            call.Mesh = &Merge(i, together);
            call.Part = 0;
            call.World = glm::mat4(1);
        }
        DrawCallWith(call, device, replacement);
        // The count is 0 for a call that may not merge, and the loop still has to move on.
        i += std::max<std::size_t>(1, together);
    }
}

std::size_t DrawList::CountMergeable(std::size_t first) const {
    std::size_t count = 0;
    const DrawCall& start = _entries[first].Call;
    while (first + count < _entries.size()) {
        const DrawCall& call = _entries[first + count].Call;
        if (!call.MayMerge || call.Material != start.Material || call.OwnValues != start.OwnValues)
            break;
        ++count;
    }
    return count;
}

const Mesh& DrawList::Merge(std::size_t first, std::size_t count) {
    // Each run of one Draw gets a mesh of its own. Held by pointers, the earlier ones stay where
    // they are when the vector grows.
    if (_mergedCount == _merged.size())
        _merged.push_back(std::make_unique<Mesh>());
    Mesh& merged = *_merged[_mergedCount++];
    merged.Clear();
    std::vector<std::uint32_t>& triangles = merged.Parts[0];
    const auto append = [&]<class T>(std::vector<T>& to, const std::vector<T>& from, std::size_t start,
                                     std::size_t size, T missing) {
        // Lists are kept as long as Positions, or empty while no mesh has had one. If 4 corners
        // without colours are followed by 3 with them, the list is first filled up to 4, then
        // takes the 3 and ends at 7.
        if (from.empty() && to.empty())
            return;
        to.resize(start, missing);
        to.insert(to.end(), from.begin(), from.end());
        to.resize(size, missing);
    };
    for (std::size_t i = first; i < first + count; ++i) {
        const DrawCall& call = _entries[i].Call;
        const Mesh& mesh = *call.Mesh;
        const std::size_t start = merged.Positions.size(), size = start + mesh.Positions.size();
        // Each corner knows how large the whole is and where it stands.
        const float halfWidth = mesh.Box.Extents().x * glm::length(Vec3(call.World[0]));
        const float height = mesh.Box.Max.y * glm::length(Vec3(call.World[1]));
        const Vec4 whole(halfWidth, height, call.World[3].x, call.World[3].z);
        for (const Vec3& position : mesh.Positions)
            merged.Positions.push_back(call.World * Vec4(position, 1));
        if (!IsCloud(call) || !merged.Uvs3.empty()) {
            merged.Uvs3.resize(start, Vec4(0));
            merged.Uvs3.resize(size, whole);
        }
        append(merged.Colors, mesh.Colors, start, size, Color{});
        append(merged.Uvs, mesh.Uvs, start, size, Vec2(0));
        append(merged.Uvs1, mesh.Uvs1, start, size, Vec4(0));
        // Corner numbers count within their own mesh: after 4 corners of earlier things, corner 2
        // becomes 6.
        for (const std::uint32_t corner : mesh.Parts[static_cast<std::size_t>(call.Part)])
            triangles.push_back(static_cast<std::uint32_t>(start) + corner);
    }
    return merged;
}

const std::vector<Drawable*>& Drawable::Shown() {
    return TheShown();
}

void Drawable::Show(bool isShown) {
    std::vector<Drawable*>& all = TheShown();
    if (isShown == (_place >= 0))
        return;
    if (isShown) {
        _place = static_cast<int>(all.size());
        all.push_back(this);
        return;
    }
    // The last one moves into the gap, so nothing else shifts, but the order changes: [A, B, C]
    // without A is [C, B]. If this is the last one itself, it is written onto itself, which is why
    // _place is reset only at the end.
    all.back()->_place = _place;
    all[static_cast<std::size_t>(_place)] = all.back();
    all.pop_back();
    _place = -1;
}
}
