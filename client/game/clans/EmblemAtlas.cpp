/*
 * Downloads tribe emblems, scales them to one size and packs them into a single texture, handing
 * out cell positions instead of pictures. Get goes through the cache _cells, whose loader calls
 * Download; the picture, or one from the emblem maker, is then drawn into a cell that Allocate
 * finds, growing the texture when it is full. Cell positions survive growth but texture
 * coordinates do not, so users must call GetUvRect again after TextureResized.
 */
#include "clans/EmblemAtlas.h"

#include <algorithm>
#include <stdexcept>

#include "core/AsyncCachedDictionary.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "ui/PixelBuffers.h"

using Utils::Question;

struct EmblemAtlas::Cells : Utils::AsyncCachedDictionary<std::string, Point2> {
    using AsyncCachedDictionary::AsyncCachedDictionary;
};

EmblemAtlas::EmblemAtlas(std::unique_ptr<IEmblemMaker> defaultEmblemMaker)
    : _texture(std::make_shared<engine::Texture>(Unit, Unit)),
      _cells(std::make_unique<Cells>([this](const std::string& clanId, const Point2&, const Cells::Answer& answer) {
          Point2 known;
          // Tells a first load from a refresh, which decides later whether ImageChanged is raised.
          const bool isFirst = !_cells->TryGetCachedValue(clanId, known);
          Download(clanId, known, isFirst, answer);
      })),
      _defaultEmblemMaker(std::move(defaultEmblemMaker)) {
    _texture->Filter = engine::TextureFilter::Point;
    _texture->Fill({0, 0, 0, 0});
    _cells->EmptyValue = NoEmblem;
}

// Defined here because Cells is incomplete in the header, and unique_ptr must see the whole type
// to delete it.
EmblemAtlas::~EmblemAtlas() = default;

void EmblemAtlas::Get(const std::string& clanId, std::function<void(const Point2&)> onResult, bool refresh) {
    _cells->Request(clanId, std::move(onResult), refresh);
}

// A tribe keeps its cell when it gets another emblem.
void EmblemAtlas::Download(const std::string& clanId, const Point2& known, bool isFirst,
                           std::function<void(const Point2&)> answer) {
    const auto show = [this, life = std::weak_ptr(_texture), known, isFirst,
                       answer](const UIUtility::PixelBuffer& pixels) {
        if (life.expired())
            return;
        // A cell is taken only once there is something to draw, so tribes without a picture use up
        // no space.
        const Point2 cell = known == NoEmblem ? Allocate() : known;
        Draw(pixels, cell);
        // On a refresh the cell is usually the same as before, so the answer alone would not
        // reveal the new picture; ImageChanged does.
        answer(cell);
        if (!isFirst)
            ImageChanged(cell);
    };
    const auto picture = std::make_shared<UIUtility::PixelBuffer>();  // empty for a tribe without an emblem
    const auto read = [picture](const engine::HttpResponse& response) {
        if (response.Body.empty())
            return;
        const auto drawn = engine::ReadPicture(response.Body, engine::MostDrawnPixels);
        if (!drawn)
            throw std::runtime_error("no picture");
        *picture = UIUtility::ResizeTexturePixels(*drawn, EmblemSize, EmblemSize);
    };
    Question::Ask(engine::Concat(Session::GatewayUrl, "/clans/", clanId, "/emblem.png"), read,
                  [this, life = std::weak_ptr(_texture), clanId, known, picture, show,
                   answer = std::move(answer)](const Question& question) {
                      if (life.expired())
                          return;
                      if (question.Result() == Question::Outcome::Failed) {
                          // Without a cell from before, a failure is not answered at all.
                          if (known != NoEmblem)
                              answer(known);  // it stays as it is
                      } else if (!picture->empty()) {
                          show(*picture);
                      } else if (_defaultEmblemMaker) {
                          _defaultEmblemMaker->Make(clanId, show);
                      } else {
                          answer(NoEmblem);
                      }
                  },
                  {.NeverEnds = true});
}

// For cell (1, 2), pixel (3, 4) is read at index 4 * 32 + 3 = 131 and lands at (35, 68) in the
// texture.
void EmblemAtlas::Draw(const UIUtility::PixelBuffer& pixels, const Point2& cell) {
    for (int y = 0; y < EmblemSize; ++y)
        for (int x = 0; x < EmblemSize; ++x)
            _texture->Set(cell.x * EmblemSize + x, cell.y * EmblemSize + y,
                          pixels.at(static_cast<std::size_t>(y * EmblemSize + x)));
}

// Fills column after column from row 0 and never takes a cell back. At 256 by 256 there are 8
// columns of 8 cells.
Point2 EmblemAtlas::Allocate() {
    const int rows = _texture->Height() / EmblemSize;
    const int columns = _texture->Width() / EmblemSize;
    _columns.resize(static_cast<std::size_t>(columns), 0);
    const auto free = std::ranges::find_if(_columns, [rows](int taken) { return taken < rows; });
    if (free != _columns.end())
        return {static_cast<int>(free - _columns.begin()), (*free)++};

    // Grows the shorter side, or the height if both are equal. The 65th emblem makes it 256 by 512
    // and gets cell (0, 8); the 129th makes it 512 by 512 and gets (8, 0).
    if (_texture->Width() < _texture->Height())
        Grow(_texture->Width() + Unit, _texture->Height());
    else
        Grow(_texture->Width(), _texture->Height() + Unit);
    return Allocate();
}

void EmblemAtlas::Grow(int width, int height) {
    const int oldWidth = _texture->Width();
    const int oldHeight = _texture->Height();
    // Copied before Resize, as the old pixels are needed afterwards.
    const std::vector<std::uint8_t> old(_texture->Bytes().begin(), _texture->Bytes().end());
    _texture->Resize(width, height);
    _texture->Fill({0, 0, 0, 0});
    const auto target = _texture->Bytes().begin();
    // Row by row, because the row length may change: from width 256 to 512, row 1 moves from byte
    // 1024 to 2048. Each pixel keeps its x and y, so cells handed out stay valid.
    for (int y = 0; y < oldHeight; ++y)
        std::copy_n(old.begin() + y * oldWidth * 4, oldWidth * 4, target + y * width * 4);
    _texture->Changed();
    TextureResized();
}

// Depends on the present size: in 256 by 512, cell (1, 8) begins at (0.125, 0.5) and measures
// 0.125 by 0.0625.
engine::Rect EmblemAtlas::GetUvRect(const Point2& cell) const {
    const engine::Vec2 size = engine::Vec2(EmblemSize) / _texture->Size();
    return {static_cast<float>(cell.x) * size.x, static_cast<float>(cell.y) * size.y, size.x, size.y};
}
