#pragma once

#include "core/KSingleton.h"
#include "engine/events/Signal.h"

enum class ShadowOption { Simple = 0, Normal = 1 };

// Where the flat shadows of the world fall, and whether characters have them or only a dark spot below their feet.
class PlaneShadowManager : public KSingleton<PlaneShadowManager> {
public:
    static inline engine::Signal<> OptionChanged;

    static ShadowOption Option() { return _option; }
    static void ChangeOption(ShadowOption shadowOption);  // the prologue always has the beautiful ones

    void OnFirstFrame() override { UpdateShadowMatrix(); }

    REFLECTED_COMPONENT(PlaneShadowManager)

private:
    void UpdateShadowMatrix() const;

    static inline ShadowOption _option = ShadowOption::Simple;
    engine::Ref<engine::SceneObject> _plane;     // shadows lie across its up direction
    engine::Ref<engine::SceneObject> _lightDir;  // looks along the light
};
