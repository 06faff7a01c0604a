/*
 * Shows the current island's name, level, biome, emblem and remaining time in a panel that can be
 * folded. OnEnable reads the region anew each time the panel appears, while OnFrame renews only
 * the time. Extend does the folding and is called both by the opener and once from OnCreate.
 */
#include "map/WorldMapEnvWidget.h"

#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIUtility.h"

using L10N::T;

REFLECT_COMPONENT(WorldMapEnvWidget, engine::Component,
                  FIELDS(_emblemParent, _levelLabel, _nameLabel, _biomeLabel, _islandLifeTimeLabel, _extendWidget,
                         _openerWidget, _openerSprite),
                  CALLS())

void WorldMapEnvWidget::OnCreate() {
    // The height must be read before the first Extend, which sizes the panel from it.
    _fullHeight = Object().Get<engine::ui::Widget>()->Height();
    engine::ui::EventListener::Get(*_openerWidget).Clicked.Add(*this, [this](engine::SceneObject*) {
        Extend(!_isExtendView);
    });
    Extend(true);
}

void WorldMapEnvWidget::Extend(bool isExtended) {
    _isExtendView = isExtended;
    _extendWidget->SetActive(isExtended);
    _openerSprite->SetSpriteName(isExtended ? "sign_up" : "sign_down");
    auto* panel = Object().Get<engine::ui::Widget>();
    // Both sizes start from the saved full height, so folding again and again causes no drift: 300
    // with an extra part of 120 folds to 180 and opens to 300.
    panel->SetHeight(isExtended ? _fullHeight : _fullHeight - _extendWidget->Get<engine::ui::Widget>()->Height());
    UIUtility::UpdateAnchors(&Object());
}

void WorldMapEnvWidget::OnEnable() {
    const auto& region = Session::Region;
    _nameLabel->SetText(region.Name);
    _levelLabel->SetText(T::_("{0:lv:} {1}", region.Level(), T::GetName(region.Role())));
    _biomeLabel->SetText(T::GetName(region.MajorBiome()));
    ExploreData::Region::InstantiateIcon(*_emblemParent, region.GetEmblem());
    RefreshTime();
}

void WorldMapEnvWidget::OnFrame() {
    if (engine::Time::Now > _timeLabelUpdateAt)
        RefreshTime();
}

void WorldMapEnvWidget::RefreshTime() {
    constexpr double Minute = 60;
    // Setting the next time here keeps OnFrame from building the text on every frame, and a
    // refresh from OnEnable puts it off as well.
    _timeLabelUpdateAt = engine::Time::Now + 1;
    const double left = Session::Region.RemaingTime();
    // The order matters: nothing left gives a dash, 59 gives the warning that the end is near, and
    // from 60 on the time is written out.
    if (left <= 0)
        _islandLifeTimeLabel->SetText("-");
    else if (left < Minute)
        _islandLifeTimeLabel->SetText(T::_("곧 파괴됨"));
    else
        _islandLifeTimeLabel->SetText(L10N::TimedeltaFormatter::FormatTimedelta(left, 2, "min"));
}
