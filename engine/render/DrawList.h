#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/render/Device.h"
#include "engine/render/Mesh.h"

namespace engine {

class Camera;

// Draw calls of one camera, collected in any order and drawn in the right one: by render queue, then by `order`, then
// solid surfaces as their materials go together and transparent ones from far to near. What is equal in all of that
// keeps the order in which it was added.
class DrawList {
public:
    // `center` is the middle of the thing in the world. A queue given here counts instead of the material's.
    void Add(const DrawCall& call, const Vec3& center, int order = 0, std::optional<int> queue = {});

    void Sort(const Vec3& cameraPosition, const Vec3& viewDirection);
    void Draw(Device& device, const Shader* replacement = nullptr);
    void Clear() { _entries.clear(); }

    struct Entry {
        DrawCall Call;
        Vec3 Center;
        int Queue;
        int Order;
        float Distance;  // along the view axis
    };
    const std::vector<Entry>& All() const { return _entries; }

private:
    std::size_t CountMergeable(std::size_t first) const;
    const Mesh& Merge(std::size_t first, std::size_t count);
    static void DrawCallWith(const DrawCall& call, Device& device, const Shader* replacement);

    std::vector<Entry> _entries;
    std::vector<std::unique_ptr<Mesh>> _merged;  // kept for the next frame
    std::size_t _mergedCount = 0;
};

// Something that cameras see: mesh renderers, sprites, panels of the interface. It tells its draw calls whenever a
// camera draws; the objects that they point to have to stay until the frame is over.
class Drawable {
public:
    Drawable(const Drawable&) = delete;
    Drawable& operator=(const Drawable&) = delete;

    // Look at camera.LayerMask first.
    virtual void AddDraws(const Camera& camera, DrawList& list) = 0;

    // Those that are shown now.
    static const std::vector<Drawable*>& Shown();
    bool IsShown() const { return _place >= 0; }

protected:
    Drawable() = default;
    virtual ~Drawable() { Show(false); }

    // Components call it in OnEnable and OnDisable.
    void Show(bool isShown);

private:
    int _place = -1;  // in the list of those that are shown
};
}
