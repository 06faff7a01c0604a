/*
 * Builds interface layouts from documents, either for use or only to find their faults. For the
 * latter it listens to the log while it builds the layout under a temporary root in the current
 * world, looks for missing sprites, and destroys everything again before it returns.
 */
#include "engine/ui/Layouts.h"

#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Sprite.h"

namespace engine::ui {

SceneObject* BuildScreen(std::string_view name, SceneObject* parent) {
    const auto document = Document::Load(Concat("layouts/", name));  // which logs what is wrong
    return document ? &document->Build(parent) : nullptr;
}

std::vector<std::string> FaultsOfLayout(std::string_view path) {
    std::vector<std::string> faults;
    const auto subscription = Log::Subscribe([&](const Log::Entry& entry) {
        if (entry.Level != LogLevel::Log)
            faults.push_back(entry.Text);
    });
    if (const auto document = Document::Load(path)) {
        SceneObject& root = World::Current().Create("UI Root");
        document->Build(&root);
        for (const Sprite* sprite : root.GetAllInChildren<Sprite>(true))
            if (!sprite->SpriteName().empty() && sprite->Atlas() && !sprite->SpriteData())
                faults.push_back(Concat(document->Name(), ": ", sprite->Object().Name, " shows \"",
                                        sprite->SpriteName(), "\", which the atlas ", sprite->Atlas()->Name, " lacks"));
        Destroy(root);
        World::Current().FinishDestroyed();
    }
    // Comes last, so that messages from the destruction count, too. The listener refers to the
    // local list and must not outlive this call.
    Log::Unsubscribe(subscription);
    return faults;
}
}
