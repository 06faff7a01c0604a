#include "start/FirstUse.h"

#include <memory>
#include <vector>

#include "engine/app/Services.h"
#include "engine/assets/AssetLoad.h"
#include "engine/assets/Assets.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/ui/Atlas.h"
#include "player/appearance/PortraitBuilder.h"

using engine::Texture;
using engine::ui::Atlas;

REFLECT_COMPONENT(FirstUse, engine::Component, FIELDS(), CALLS())

void FirstUse::OnFirstFrame() {
    StartRoutine(ReadAhead());
}

engine::Routine FirstUse::ReadAhead() {
    // Held until their users have them.
    const auto icons = std::make_shared<std::vector<std::shared_ptr<Texture>>>();
    const auto faces = std::make_shared<std::vector<std::shared_ptr<Texture>>>();
    engine::Workers& workers = *engine::Services::Current().Workers;
    const auto iconsLoad = engine::AssetLoad::Start(workers, [icons] {
        for (const char* atlas : {"rgb", "icons", "portraits"})
            icons->push_back(engine::Assets::Load<Texture>(Atlas::PictureOf(atlas)));
        return engine::AnyAsset();
    });
    const auto facesLoad = engine::AssetLoad::Start(workers, [faces] {
        *faces = engine::Assets::LoadAll<Texture>("pictures/portraits");
        return engine::AnyAsset();
    });
    co_await iconsLoad->Ended();
    Atlas::Find("rgb");
    Atlas::Find("icons");
    // The device takes a picture over when it is drawn for the first time.
    for (const auto& picture : *icons) {
        if (picture)
            engine::CopyPicture(picture, engine::RenderTexture::Borrow(1, 1).get());
        co_await engine::NextFrame();
    }
    co_await facesLoad->Ended();
    PortraitBuilder::Instance();
}
