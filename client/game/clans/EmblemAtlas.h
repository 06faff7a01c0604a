#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "engine/math/Rect.h"
#include "ui/PixelBuffers.h"

namespace engine {
class Texture;
}

// Paints an emblem for a tribe that has none.
class IEmblemMaker {
public:
    virtual ~IEmblemMaker() = default;
    // All pixels of a cell, from the lower left.
    virtual void Make(const std::string& clanId, std::function<void(const UIUtility::PixelBuffer&)> onResult) = 0;
};

// The emblems of all tribes that the player has met, in one texture that grows with them. Each has a cell of its own;
// cells count from the lower left.
class EmblemAtlas {
public:
    static constexpr int Unit = 256;       // the texture begins with that size and grows in such steps
    static constexpr int EmblemSize = 32;  // of a cell
    static constexpr Point2 NoEmblem{-1, -1};

    explicit EmblemAtlas(std::unique_ptr<IEmblemMaker> defaultEmblemMaker = nullptr);
    ~EmblemAtlas();

    engine::Signal<> TextureResized;
    engine::Signal<const Point2&> ImageChanged;  // the emblem in that cell is another one now

    // Hears of the tribe's cell, at once or later; NoEmblem for tribes without one.
    void Get(const std::string& clanId, std::function<void(const Point2&)> onResult, bool refresh);

    const std::shared_ptr<engine::Texture>& Texture() const { return _texture; }
    engine::Rect GetUvRect(const Point2& cell) const;

private:
    struct Cells;

    void Download(const std::string& clanId, const Point2& known, bool isFirst,
                  std::function<void(const Point2&)> answer);
    void Draw(const UIUtility::PixelBuffer& pixels, const Point2& cell);
    Point2 Allocate();
    void Grow(int width, int height);

    const std::shared_ptr<engine::Texture> _texture;
    std::vector<int> _columns;  // how many cells of each are taken
    const std::unique_ptr<Cells> _cells;
    const std::unique_ptr<IEmblemMaker> _defaultEmblemMaker;  // null: such tribes show none
};
