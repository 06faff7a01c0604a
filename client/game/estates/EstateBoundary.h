#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {
class Document;
class Material;
class SceneObject;
}

// What stands along the outer edges of an estate's cells: one piece, the same everywhere, for each edge. A piece runs
// forward from where it stands, as long as a cell.
class EstateBoundary : public engine::Referable {
public:
    explicit EstateBoundary(std::string prefab) : _prefab(std::move(prefab)) {}
    ~EstateBoundary() { Clear(); }
    EstateBoundary(const EstateBoundary&) = delete;

    void Show(const std::vector<Point2>& units);  // pieces that are there already stay
    void Clear();
    void SetActive(bool isActive);  // hides the pieces without taking them away
    void SetColor(const engine::Color& color);

    struct Edge {
        Point2 Unit;
        int Side = 0;  // 0 towards +x, 1 +y, 2 -x, 3 -y

        friend bool operator<(const Edge& a, const Edge& b) {
            return std::tie(a.Unit.x, a.Unit.y, a.Side) < std::tie(b.Unit.x, b.Unit.y, b.Side);
        }
    };
    static std::vector<Edge> OuterEdges(const std::vector<Point2>& units);

private:
    void Place();
    void Paint(engine::SceneObject& piece);

    const std::string _prefab;
    std::shared_ptr<engine::Document> _pattern;  // once it is loaded
    bool _isLoading = false;
    std::vector<Edge> _edges;
    std::map<Edge, engine::Ref<engine::SceneObject>> _pieces;
    engine::Ref<engine::SceneObject> _parent;
    std::shared_ptr<engine::Material> _material;  // of all pieces, once they have a colour of their own
    std::optional<engine::Color> _color;
    bool _isActive = true;
};
