#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"

namespace Logic::Shop {
struct CommodityPreview;
}
namespace Messages {
struct PlayerDisplay;
}
namespace Player {
struct PlayerInfo;
}
class UIModelRender;

// A widget that shows a model: an animal, a vehicle, a thing, or the player's own avatar trying on clothes. Dragging
// turns it.
//
//   viewer.SetPlainModel(path, {35, 180, 0}, -40, 0, {}, UIModelViewer::DefaultAnimalPlay(false, false));
class UIModelViewer : public engine::ui::TextureWidget, public engine::ui::TouchHandler {
public:
    // Is given the new model and answers how large it is to be shown, beside the size that fills the frame.
    using OnLoad = std::function<float(engine::SceneObject& model)>;

    void Init() { _isInit = true; }  // one that nobody has used yet hides itself

    // Loads the model and shows it: turned by `angle` (in degrees), and then about its own upright axis.
    void SetPlainModel(std::string_view path, const engine::Vec3& angle, float rotation, float margin,
                       const engine::Vec3& offset, OnLoad onLoad = {});
    void SetPlayerModel(const Logic::Shop::CommodityPreview& modelData, float scale);
    void SetPlayerModel(const Player::PlayerInfo& info);           // anybody, as he looks, as large as the frame allows
    void SetModelObject(engine::SceneObject* model, float scale);  // takes it over; null empties the viewer

    void PlayPlayerMotions(std::string_view clip);

    static OnLoad DefaultAnimalPlay(bool isDead, bool isOld);
    static void DefaultAnimalMotionPlay(engine::SceneObject& model, bool isDead, bool isOld, float& scale);

    // The path of the same clothes for the other gender.
    static std::string FixGenderPrefix(std::string_view modelPath, bool isMale);

    void OnCreate() override;
    void OnDisable() override;
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(UIModelViewer)

private:
    int BeginRequest();
    void ShowAvatar(const Messages::PlayerDisplay& display, bool isMale, float scale);

    engine::Ref<engine::SceneObject> _modelObject;
    engine::Ref<UIModelRender> _uiModelRender;
    bool _isInit = false;
    int _request = 0;  // an answer to an older one comes too late
};
