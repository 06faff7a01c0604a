/*
 * Lifts chosen widgets and panels onto the over layer while the rest of the interface is blurred,
 * and puts them back on closing. AddObject sorts its targets into _maskingList, whose widgets get
 * another draw panel, and _maskingPanels, which change layer as a whole. TryOpen lifts both and
 * ClearObject undoes it; what is added while the group is open is lifted at once. Touches arrive
 * from TouchRouter, and a release may close the group.
 */
#include "uikit/BlurMaskingGroup.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/objects/Calls.h"
#include "engine/objects/World.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiCamera.h"
#include "engine/ui/UiTypes.h"
#include "engine/ui/Widget.h"
#include "ui/UIManager.h"
#include "uikit/BlurController.h"
#include "uikit/OnBlurMasking.h"

using engine::Ref;
using engine::SceneObject;
using engine::ui::Clipping;
using engine::ui::Panel;
using engine::ui::TouchRouter;
using engine::ui::Widget;
using Utils::LayerHelper;

REFLECT_COMPONENT(BlurMaskingGroup, UIBase, FIELDS(_overPanel), CALLS())

namespace {
constexpr std::string_view BlurKey = "BlurMask";

void TellCompanion(const SceneObject& object, bool isLifted) {
    if (auto* companion = object.Get<OnBlurMasking>())
        companion->OnBlur(isLifted);
}
}

void BlurMaskingGroup::OnCreate() {
    if (Background())
        Background()->Object().SetActive(false);
    // The callback is taken out of the member before it runs, so it is called once and may itself
    // open the group again with a new one.
    OnCloseSucceed.Add(*this, [this] {
        if (const auto onFinish = std::exchange(_onFinish, {}))
            onFinish();
    });
}

void BlurMaskingGroup::OnEnable() {
    TouchRouter::Pressed.Add(*this, [this](SceneObject*, bool isPressed) { OnPressed(isPressed); });
}

void BlurMaskingGroup::OnDisable() {
    TouchRouter::Pressed.Remove(*this);
}

void BlurMaskingGroup::Open(std::function<void()> onFinish) {
    _onFinish = std::move(onFinish);
    Open();
}

void BlurMaskingGroup::Close() {
    // An opening that still waits for the curtain is called off here. With the flag down, the
    // callback left with UIManager does nothing, and _onFinish is dropped without being called.
    if (std::exchange(_isWaiting, false)) {
        ClearObject();
        ResetOptions();
        _onFinish = {};
    }
    UIBase::Close();
}

bool BlurMaskingGroup::WaitsForCurtain() {
    const auto* curtain = UIManager::FindScript<LoadingCurtainGroup>();
    if (!curtain || !curtain->IsVisible())
        return false;
    _isWaiting = true;
    // The Ref covers a group destroyed before the curtain goes. Opening twice during the wait
    // leaves two callbacks, and the exchange lets only the first of them open the group.
    UIManager::OnLoadingCurtainHidden([self = Ref<BlurMaskingGroup>(this)] {
        if (self && std::exchange(self->_isWaiting, false))
            self->Open();
    });
    return true;
}

bool BlurMaskingGroup::TryOpen() {
    // False only puts the opening off: WaitsForCurtain has arranged for Open() to be called again,
    // and the targets and options stay as they are until then.
    if (WaitsForCurtain())
        return false;
    if (Object().Layer() != LayerHelper::UIOverLayer)
        Object().SetLayerOfAll(LayerHelper::UIOverLayer);
    for (BlurMask& mask : _maskingList)
        Lift(mask);
    for (const Ref<Panel>& panel : _maskingPanels)
        if (panel)
            MovePanel(*panel, true);

    if (Widget* background = Background()) {
        background->Object().SetActive(true);
        if (auto* touchBox = background->Object().Get<engine::ui::HitBox>())
            touchBox->SetEnabled(!TouchBoxDisable);
    }
    // Counted from the real opening, so time spent waiting for the curtain does not use up the
    // lock.
    _closableAt = engine::Time::Now + CloseLockTimer;
    BlurController::BlurOn(BlurKey, BlurController::Mask::UI);
    return true;
}

bool BlurMaskingGroup::TryClose() {
    if (engine::Time::Now < _closableAt)
        return false;
    // ClearObject gives back draw panels and layers only while IsOpened() is true, so this relies
    // on the group still counting as open during TryClose.
    ClearObject();
    ResetOptions();
    if (Background())
        Background()->Object().SetActive(false);
    BlurController::BlurOff(BlurKey);
    return true;
}

void BlurMaskingGroup::ResetOptions() {
    CloseLockTimer = 0;
    CloseMethod = CloseTouchObject::All;
    TouchBoxDisable = false;
    OnPressBlur = {};
}

void BlurMaskingGroup::AddObject(SceneObject* obj) {
    if (!obj)
        return;
    // An object whose panel is already lifted as a whole needs no entry of its own.
    const Ref<Panel> panel = obj->GetInParent<Panel>();
    if (panel && std::ranges::find(_maskingPanels, panel.Get(), &Ref<Panel>::Get) != _maskingPanels.end())
        return;
    for (const BlurMask& mask : _maskingList)
        if (mask.Object && obj->IsBelow(*mask.Object))
            return;
    // The new object takes over the entries below it. In an open group they are released first, so
    // that the walk below records their original draw panels and not the sharp one, which Release
    // would otherwise restore.
    std::erase_if(_maskingList, [&](const BlurMask& mask) {
        const bool isPartOfIt = mask.Object && mask.Object->IsBelow(*obj);
        if (isPartOfIt && IsOpened())
            Release(mask);
        return isPartOfIt;
    });

    BlurMask mask{obj, {}, panel};
    std::vector<SceneObject*> stack{obj};
    while (!stack.empty()) {
        SceneObject& object = *stack.back();
        stack.pop_back();
        // A branch with a panel of its own goes to AddPanels and is not walked further: its
        // widgets keep their draw panels, and only the layer of the panel changes.
        if (object.Get<Panel>()) {
            AddPanels(object);
            continue;
        }
        if (auto* widget = object.Get<Widget>())
            mask.Widgets.push_back({widget, widget->DrawPanel()});
        stack.insert(stack.end(), object.Children().begin(), object.Children().end());
    }
    if (mask.Widgets.empty())
        return;
    // Lifted before it is moved into the list, so that the SharpPanel chosen by Lift is stored
    // with it for OnLateFrame.
    if (IsOpened())
        Lift(mask);
    _maskingList.push_back(std::move(mask));
}

void BlurMaskingGroup::AddPanels(SceneObject& root) {
    for (Panel* panel : root.GetAllInChildren<Panel>(true)) {
        if (std::ranges::find(_maskingPanels, panel, &Ref<Panel>::Get) != _maskingPanels.end())
            continue;
        _maskingPanels.emplace_back(panel);
        if (IsOpened())
            MovePanel(*panel, true);
    }
}

void BlurMaskingGroup::MovePanel(Panel& panel, bool isLifted) {
    TellCompanion(panel.Object(), isLifted);
    panel.Object().SetLayer(isLifted ? LayerHelper::UIOverLayer : LayerHelper::UILayer);
    engine::Broadcast(panel.Object(), "CheckLayer");
}

void BlurMaskingGroup::Lift(BlurMask& mask) {
    if (mask.Object)
        TellCompanion(*mask.Object, true);
    // Widgets from a clipping panel get a copy that cuts them off in the same place; all others
    // share _overPanel.
    mask.SharpPanel = mask.Panel && mask.Panel->IsClipping() ? MakeClippingPanel(*mask.Panel) : _overPanel.Get();
    for (const WidgetObject& lifted : mask.Widgets)
        if (lifted.Widget)
            lifted.Widget->SetDrawPanel(mask.SharpPanel);
}

// Texts make their icons only when they are drawn.
void BlurMaskingGroup::OnLateFrame() {
    if (!IsOpened())
        return;
    for (BlurMask& mask : _maskingList) {
        if (!mask.Object || !mask.Panel || mask.Panel == mask.SharpPanel)
            continue;
        for (Widget* widget : mask.Object->GetAllInChildren<Widget>())
            if (!widget->DrawPanel() && widget->Object().GetInParent<Panel>() == mask.Panel) {
                // Recorded with an empty draw panel, which is what the widget had, so Release
                // leaves it with none again.
                mask.Widgets.push_back({widget, {}});
                widget->SetDrawPanel(mask.SharpPanel);
            }
    }
}

// What scrolls in a list stays within the list's edges.
Panel* BlurMaskingGroup::MakeClippingPanel(const Panel& original) {
    SceneObject& object = Object().Owner().Create(original.Object().Name, &Object());
    object.SetLayer(LayerHelper::UIOverLayer);
    object.Place().SetPosition(original.Place().Position());
    auto& panel = object.AddComponent<Panel>();
    panel.Clip = original.Clip;
    panel.ClipTexture = original.ClipTexture;
    panel.ClipSoftness = original.ClipSoftness;
    panel.SetClipOffset(original.ClipOffset());
    panel.SetBaseClipRegion(original.BaseClipRegion());
    // Adding the original depth keeps the copies in order among themselves: originals at 3 and 5
    // above an _overPanel at 100 become 103 and 105.
    panel.Depth = original.Depth + (_overPanel ? _overPanel->Depth : 0);
    _childPanels.emplace_back(&panel);
    return &panel;
}

void BlurMaskingGroup::Release(const BlurMask& mask) {
    if (mask.Object)
        TellCompanion(*mask.Object, false);
    for (const WidgetObject& lifted : mask.Widgets)
        if (lifted.Widget)
            lifted.Widget->SetDrawPanel(lifted.DrawPanel);
}

void BlurMaskingGroup::ClearObject() {
    // The lists are emptied even if the group is closed, which discards targets gathered for an
    // opening to come. Nothing has been lifted in that case, so nothing is put back.
    const auto masks = std::exchange(_maskingList, {});
    const auto copies = std::exchange(_childPanels, {});
    const auto panels = std::exchange(_maskingPanels, {});
    if (!IsOpened())
        return;
    // Widgets return to their own draw panels before the copies that draw them are destroyed.
    std::ranges::for_each(masks, Release);
    for (const Ref<Panel>& copy : copies)
        if (copy)
            engine::Destroy(copy->Object());
    for (const Ref<Panel>& panel : panels)
        if (panel)
            MovePanel(*panel, false);
}

void BlurMaskingGroup::OnPressed(bool isPressed) {
    if (!IsOpened())
        return;
    const auto onPress = OnPressBlur;  // it may close the group, which forgets it
    // The callback hears both press and release, but only a release goes on to close the group.
    if ((onPress && onPress(isPressed)) || isPressed || !IsOpened())
        return;
    if (CloseMethod == CloseTouchObject::All || (CloseMethod == CloseTouchObject::Masking && IsTouchOverlay()))
        Close();
}

bool BlurMaskingGroup::IsTouchOverlay() const {
    // Both layers are searched because a lifted widget's object stays on its own layer; only the
    // panel that draws it is on the over layer. The test at the end therefore accepts either the
    // object or its current panel.
    constexpr std::uint32_t Layers = 1u << LayerHelper::UILayer | 1u << LayerHelper::UIOverLayer;
    const engine::ui::UiCamera* camera = TouchRouter::CurrentCamera;
    if (!camera)
        return false;
    const auto isLifted = [](const SceneObject& object) { return object.Layer() == LayerHelper::UIOverLayer; };
    const auto hits = TouchRouter::RayCastAll(TouchRouter::CurrentRay, camera->Reach(), Layers);
    return std::ranges::any_of(hits, [&](const engine::ui::HitBox* hit) {
        const SceneObject& object = hit->Object();
        // What belongs to the group itself is on the over layer too, but is not one of the sharp
        // objects.
        if (object.IsBelow(Object()))
            return false;
        const auto* widget = object.Get<Widget>();
        const Panel* panel = widget ? widget->CurrentPanel() : nullptr;
        return isLifted(object) || (panel && isLifted(panel->Object()));
    });
}
