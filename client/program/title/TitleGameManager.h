#pragma once

#include "core/KSingleton.h"
#include "ui/TemplateLinker.h"

// Makes the screens of the title scene, then starts the way into the game.
class TitleGameManager : public KSingleton<TitleGameManager> {
public:
    // A screen of the title; null when the scene has none of that class.
    template <class T>
    static T* Find() {
        TemplateLinker* linker = HasInstance() ? Instance()->_linker.Get() : nullptr;
        return linker ? linker->FindScript<T>() : nullptr;
    }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TitleGameManager)

protected:
    void OnAwake() override;

private:
    engine::Ref<TemplateLinker> _linker;
};
