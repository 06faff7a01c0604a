/*
 * Packs a picture as PNG and hands it to the platform on a worker thread; the shared pointer in
 * the task keeps the texture alive until then.
 */
#include "ui/PictureGallery.h"

#include "core/Times.h"
#include "engine/app/Platform.h"
#include "engine/app/Services.h"
#include "engine/render/Pictures.h"
#include "engine/render/Texture.h"
#include "engine/threads/MainThread.h"
#include "engine/threads/Workers.h"
#include "text/Culture.h"

// Packing a picture takes longer than a frame lasts.
void PictureGallery::Save(std::shared_ptr<const engine::Texture> picture, std::string name,
                          std::function<void(bool)> onSaved) {
    engine::Services::Current().Workers->Run(
        [picture = std::move(picture), name = std::move(name), onSaved = std::move(onSaved)] {
            const std::string png = engine::WritePng(*picture);
            const bool isSaved = !png.empty() && engine::Platform::Current().SavePicture("Screenshots", name, png);
            // The answer goes back through the main thread, so the callback may touch the
            // interface.
            if (onSaved)
                engine::MainThread::Post([onSaved, isSaved] { onSaved(isSaved); });
        });
}

std::string PictureGallery::NameOfNow() {
    // The invariant culture keeps the name's form independent of the player's language.
    return L10N::Culture::Invariant.Format(Times::UnixTimeToClientTime(Times::UnixTime()), "yyyy-MM-dd HH-mm-ss");
}
