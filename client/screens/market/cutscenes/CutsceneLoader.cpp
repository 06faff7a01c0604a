/*
 * Takes a cut-scene from its prefab to its removal. LoadCutscene requests and builds the prefab,
 * opens the screen over it, and in that screen's callback turns off the world's camera and starts
 * the scene. The scene receives UnloadCutscene as its own callback, so a natural end and a skip
 * take the same way out. The running scene and the caller's callback are shared by the whole file.
 */
#include "market/cutscenes/CutsceneLoader.h"

#include "assets/AssetBundleManager.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "market/cutscenes/CutsceneGroup.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"

namespace Cutscene {

REFLECT_COMPONENT(SceneBase, engine::Component, FIELDS(), CALLS())

namespace {
constexpr std::string_view CutscenePathList[] = {"Models/Prop/shop/ShopCutscene.prefab"};
// Indexed by RandomBoxType: X1 takes the first path, X10 the second.
constexpr std::string_view RandomBoxPath[] = {"Models/Prop/shop/shop_box/cartonbox/cartonbox_01_b.prefab",
                                              "Models/Prop/shop/shop_box/cartonbox/cartonbox_01_a.prefab"};

engine::Ref<SceneBase> currentScene;
Loader::OnEnd cutsceneEnded;

void End() {
    // Emptied before the call, so a callback is not called twice, even if it leads back here.
    if (const auto ended = std::exchange(cutsceneEnded, {}))
        ended();
}

void ShowWorld(bool isShown) {
    if (MainCamera::HasInstance() && MainCamera::Instance()->Eye())
        MainCamera::Instance()->Eye()->SetEnabled(isShown);
}
}

SceneBase* Loader::CurrentScene() {
    return currentScene;
}

void Loader::LoadRandomBoxCutscene(OnEnd ended, RandomBoxType randomBoxType) {
    LoadCutscene(Type::RandomBox, std::move(ended),
                 {std::string(RandomBoxPath[static_cast<std::size_t>(randomBoxType)])});
}

void Loader::LoadCutscene(Type cutsceneType, OnEnd ended, std::vector<std::string> args) {
    auto* screen = UIManager::FindScript<CutsceneGroup>();
    if (!screen)
        return ended();
    const auto begin = [=](const std::shared_ptr<engine::Document>& pattern) {
        // Checked when the asset arrives, because another scene may have begun since the request.
        if (currentScene)
            return;
        cutsceneEnded = ended;
        if (pattern)
            currentScene = pattern->Build().Get<SceneBase>();
        // The asset did not load, or its root has no SceneBase. The caller still hears of the end.
        if (!currentScene)
            return End();
        screen->Open(cutsceneType, [args] {
            if (!currentScene)
                return;
            ShowWorld(false);
            currentScene->Play(&Loader::UnloadCutscene, args);
        });
    };
    AssetBundleManager::RequestAsset<engine::Document>(*screen,
                                                       CutscenePathList[static_cast<std::size_t>(cutsceneType)], begin);
}

void Loader::UnloadCutscene() {
    auto* screen = UIManager::FindScript<CutsceneGroup>();
    if (!currentScene || !screen)
        return;
    screen->Close([] {
        End();
        if (currentScene)
            engine::Destroy(currentScene->Object());
        currentScene = nullptr;
        ShowWorld(true);
    });
}
}
