/*
 * Brings a model into a widget: a plain one from the asset bundles, or an avatar built from a
 * player's looks. Each request takes a number from BeginRequest, and an answer that arrives late
 * compares its number with the newest and gives up if another request has followed. Both kinds end
 * in SetModelObject, which holds the renderer and decides whether the model can be shown at all.
 * Disabling the widget empties it, so it needs a new request before it shows something again.
 */
#include "market/shop/UIModelViewer.h"

#include <algorithm>
#include <utility>
#include <vector>

#include <glm/gtc/quaternion.hpp>

#include "assets/AssetBundleManager.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/UiTypes.h"
#include "market/shop/CommodityPreview.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/PlayerManager.h"
#include "social/PlayerInfoManager.h"
#include "ui/UIModelRenderBuilder.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(UIModelViewer, engine::ui::TextureWidget, FIELDS(), CALLS())

namespace {
constexpr float Margin = 0.1f;

// Multiplying on the right turns the model about its own upright axis, so a tilt set before is
// kept and the model spins like a figure on a tilted turntable. On the left, the turn would go
// about the axis of the parent.
void TurnUpright(SceneObject& model, float degrees) {
    const engine::Quat turn = glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0));
    model.Place().SetLocalRotation(model.Place().LocalRotation() * turn);
}

// Keeps empty parts and gives at least one, so callers may use front() and back() unchecked:
// "a//b" gives "a", "", "b", and an empty text gives one empty part. A find that fails is cut to
// the text's length, which takes the rest and ends the loop.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find(separator, begin), text.size());
        parts.emplace_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

std::string Join(const std::vector<std::string>& parts, char separator) {
    std::string text;
    // The first part is known by its address and not by its value, so an empty or repeated part
    // still gets its separator: "" and "a" give "/a", which undoes Split.
    for (const std::string& part : parts)
        text += (&part == &parts.front() ? "" : std::string(1, separator)) + part;
    return text;
}
}

void UIModelViewer::OnCreate() {
    if (!_isInit)
        Object().SetActive(false);
}

void UIModelViewer::OnDisable() {
    SetModelObject(nullptr, 1);
    TextureWidget::OnDisable();
}

// One unit of sideways movement is one degree: a delta.x of 30 turns the model by -30 degrees.
// Vertical movement does nothing.
void UIModelViewer::OnDrag(engine::Vec2 delta) {
    if (_modelObject)
        TurnUpright(*_modelObject, -delta.x);
}

int UIModelViewer::BeginRequest() {
    // Set before the object is activated: should that be what runs OnCreate, the flag keeps it
    // from hiding the viewer again.
    _isInit = true;
    Object().SetActive(true);
    return ++_request;
}

// A renderer is made when first needed and kept for later models. Without a model, with the
// widget's own object inactive, or when no renderer could be made, the viewer is emptied and the
// model handed in is destroyed, so the caller must not count on it afterwards.
void UIModelViewer::SetModelObject(SceneObject* model, float scale) {
    _modelObject = model;
    const bool isShown = model && Object().OwnActive();  // popups are filled before they show
    if (isShown && !_uiModelRender)
        _uiModelRender = UIModelRenderBuilder::Make();
    if (isShown && _uiModelRender) {
        _uiModelRender->FillTexture(*this, PivotOffset());
        _uiModelRender->SetModel(model, Margin, scale);
        return;
    }
    // The member is emptied before Release runs, so the viewer keeps no hold on a renderer that is
    // being given up.
    UIModelRenderBuilder::Release(std::exchange(_uiModelRender, {}));
    SetMainTexture(nullptr);
    if (model)
        engine::Destroy(*model);
    _modelObject = nullptr;
}

void UIModelViewer::SetPlainModel(std::string_view path, const Vec3& angle, float rotation, float, const Vec3& offset,
                                  OnLoad onLoad) {
    const int request = BeginRequest();
    const auto show = [=, this](const std::shared_ptr<engine::Document>& pattern) {
        if (_request != request)
            return;
        // A failed load empties the viewer; otherwise the previous model would stand there as if
        // it were the one asked for.
        if (!pattern)
            return SetModelObject(nullptr, 1);
        SceneObject& model = pattern->Build();
        model.Place().SetPosition(offset);
        // Has to run before the components are destroyed: DefaultAnimalPlay looks for the
        // AnimalBehavior on the model and poses the animal through it.
        const float scale = onLoad ? onLoad(model) : 1;
        for (const auto& component : model.Components())
            engine::Destroy(*component);
        model.Place().SetLocalEulerAngles(angle);
        SetModelObject(&model, scale);
        // Follows SetLocalEulerAngles, which replaces the whole rotation and would wipe out this
        // turn if it came later.
        TurnUpright(model, rotation);
    };
    AssetBundleManager::RequestAsset<engine::Document>(*this, path, show);
}

void UIModelViewer::SetPlayerModel(const Logic::Shop::CommodityPreview& modelData, float scale) {
    const int request = BeginRequest();
    // The capture copies `modelData` although it came by reference, since the answer may arrive
    // after the caller's object has gone. The viewer may have gone too, so its Ref is tested
    // first.
    const auto show = [=, self = Ref<UIModelViewer>(this)](const Player::PlayerInfo& info) {
        if (!self || self->_request != request || !info.Valid)
            return;
        Messages::PlayerDisplay display = info.Display;
        // Works on a copy of the player's looks. The clothes to try on replace the body, and the
        // colour of those he wears is dropped with them; without a path he is shown as he is.
        if (!modelData.ModelPath.empty()) {
            display.Body = FixGenderPrefix(modelData.ModelPath, info.IsMale());
            display.BodyColor.reset();
        }
        self->ShowAvatar(display, info.IsMale(), scale);
    };
    PlayerInfoManager::AwaitPlayerInfo(Session::PlayerId, show);
}

void UIModelViewer::SetPlayerModel(const Player::PlayerInfo& info) {
    constexpr float Tallest = 1.7f, WidthOfFigure = 0.25f;
    // The number isn't needed, as nothing is awaited here, but raising it makes an answer still
    // under way give up instead of replacing this avatar.
    BeginRequest();
    // At least 1 each way, so a frame without a size yet causes no division by zero.
    const engine::Vec2 frame = glm::max(LocalSize(), engine::Vec2(1));
    // A narrow frame limits the figure by its width: 100 by 400 gives 0.25 / 0.25 = 1, while 200
    // by 400 would give 2 and is held at 1.7.
    ShowAvatar(info.Display, info.IsMale(), std::min(Tallest, frame.x / frame.y / WidthOfFigure));
}

void UIModelViewer::ShowAvatar(const Messages::PlayerDisplay& display, bool isMale, float scale) {
    PlayerBehavior& avatar = PlayerManager::MakePreview(isMale, display);
    SetModelObject(&avatar.Object(), scale);
    avatar.ChangeEquipment("");
    avatar.Place().SetLocalEulerAngles({35, 180, 0});
    avatar.UpdateBodyScale();
}

void UIModelViewer::PlayPlayerMotions(std::string_view clip) {
    // A viewer that is empty or shows something other than an avatar ignores the call.
    if (auto* player = _modelObject ? _modelObject->Get<PlayerBehavior>() : nullptr)
        player->PlayMotionForcely(clip, 1);
}

UIModelViewer::OnLoad UIModelViewer::DefaultAnimalPlay(bool isDead, bool isOld) {
    return [=](SceneObject& model) {
        float scale = 1;
        DefaultAnimalMotionPlay(model, isDead, isOld, scale);
        return scale;
    };
}

// `scale` is left as the caller set it if the model has no animal or no animation. It is set
// before the clip is tried, so an animal that lacks the clip still gets its size.
void UIModelViewer::DefaultAnimalMotionPlay(SceneObject& model, bool isDead, bool isOld, float& scale) {
    auto* animal = model.Get<AnimalBehavior>();
    engine::ClipPlayer* anim = animal ? animal->Anim() : nullptr;
    if (!anim)
        return;
    animal->SetOld(isOld);
    scale = animal->UIViewScale;
    const std::string_view clip = isDead ? "dead" : "stand";
    if (!anim->Play(clip))
        return;
    // Find is dereferenced unchecked because Play has just succeeded with the same clip.
    engine::ClipState& state = *anim->Find(clip);
    state.Wrap = isDead ? engine::WrapMode::ClampForever : engine::WrapMode::Loop;
    // 1 is the end of the clip: a dead animal lies there from the start instead of falling, and
    // ClampForever holds it so.
    if (isDead)
        state.SetNormalizedTime(1);
    // Puts the pose on the model now and not with the next frame, since SetPlainModel destroys the
    // model's components right after this returns.
    anim->Sample();
}

// Changes the prefix of the last segment, and with it the third folder if that names the other
// gender: for a woman "a/b/Male/m_coat" becomes "a/b/Female/f_coat". A name without a prefix gets
// one, so "a/coat" becomes "a/f_coat"; one that already fits stays as it is.
std::string UIModelViewer::FixGenderPrefix(std::string_view modelPath, bool isMale) {
    const std::string_view own = isMale ? "m" : "f", other = isMale ? "f" : "m";
    std::vector<std::string> segments = Split(modelPath, '/');
    std::vector<std::string> tokens = Split(segments.back(), '_');
    if (tokens.front() == other) {
        tokens.front() = own;
        segments.back() = Join(tokens, '_');
        if (segments.size() > 2 && segments[2] == (isMale ? "Female" : "Male"))
            segments[2] = isMale ? "Male" : "Female";
    } else if (tokens.front() != own) {
        segments.back() = engine::Concat(own, '_', segments.back());
    }
    return Join(segments, '/');
}
