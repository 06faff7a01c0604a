#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "buildings/ArtifactComponent.h"
#include "engine/render/AnimatedPictures.h"

class ApngTexture;

// Players leave words on it, or a picture. Who touches it reads the words.
class MessageBoard : public ArtifactComponent {
public:
    void ResourcesLoadCompleted() override { UpdateBoard(); }
    bool OnUpdateState(double eventTime) override;
    bool OnSelectArtifact(bool isSelected) override;

    const std::string& Text() const { return _text; }

private:
    void UpdateBoard();
    ApngTexture* PixelBoard(engine::SceneObject* textBoard);  // null where the model has no place for one
    void MessageTooltip();
    float WidthShare() const;  // of its height
    float GetContentsAlpha() const;

    std::vector<std::uint8_t> _data;  // as it was read last
    std::string _text;
    std::vector<engine::PictureFrame> _image;
    engine::Ref<ApngTexture> _pixelBoard;
};
