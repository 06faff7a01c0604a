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
        const Shader* shaderA = &a.Call.Material->Shader();
        const Shader* shaderB = &b.Call.Material->Shader();
        return shaderA != shaderB ? std::less<>()(shaderA, shaderB) : std::less<>()(a.Call.Material, b.Call.Material);
    });
}

void DrawList::Draw(Device& device, const Shader* replacement) const {
    for (const Entry& entry : _entries) {
        if (!replacement) {
            device.Draw(entry.Call);
            continue;
        }
        DrawCall call = entry.Call;
        call.Shader = replacement;
        const std::string& type = entry.Call.Material->Shader().RenderType;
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
        if (!drawPasses(type))
            drawPasses("");
    }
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
    all.back()->_place = _place;
    all[static_cast<std::size_t>(_place)] = all.back();
    all.pop_back();
    _place = -1;
}
}
