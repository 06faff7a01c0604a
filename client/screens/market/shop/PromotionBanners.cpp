/*
 * Fills a row of promotion banners with the links whose time it is and keeps a page marker in step
 * with the scrolling. TrySet rebuilds the row and tells its caller whether there is anything to
 * show, while OnFrame turns the scroll offset into a page position.
 */
#include "market/shop/PromotionBanners.h"

#include <cmath>
#include <limits>

#include "core/DateTimeOffset.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "events/EventPicture.h"
#include "gamedata/Commodities.h"
#include "ui/UIUtility.h"
#include "uikit/PageIndexSprite.h"
#include "uikit/scroll/KScrollView.h"

namespace UI::Shop {

REFLECT_COMPONENT(PromotionBannerWidget, engine::ui::Widget, FIELDS(_title, _desc, _texture), CALLS())
REFLECT_COMPONENT(PromotionBannerList, engine::Component, FIELDS(_widget, _scroll, _pageIndexer), CALLS())

void PromotionBannerWidget::Set(const Yaml::PromotionLink& data, Selected selected) {
    _name = data.MainText;
    _webLink = data.WebLink;
    _commodityId = data.CommodityId;
    _selected = std::move(selected);
    _title->SetText(engine::Concat("<em>", _name, "</em>"));
    _desc->SetText(data.SubText);
    ShowEventPicture(_texture, data.Image);
}

void PromotionBannerWidget::OnClick() {
    // A web link takes precedence, so the commodity id matters only when there is none. With
    // neither, the click does nothing.
    if (!_webLink.empty())
        UIUtility::OpenUri(_name, _webLink);
    else if (!_commodityId.empty() && _selected)
        _selected(_commodityId);
}

bool PromotionBannerList::IsShowPeriod(const Yaml::PromotionLink& info) {
    // An empty date leaves that side open, while one that cannot be parsed gives no value and
    // keeps the banner hidden. Both ends are exclusive: at the very moment of EndAt it is no
    // longer shown.
    constexpr double Ever = std::numeric_limits<double>::max();
    const auto start = info.StartAt.empty() ? -Ever : ParseDateTimeOffset(info.StartAt);
    const auto end = info.EndAt.empty() ? Ever : ParseDateTimeOffset(info.EndAt);
    const double now = Times::ServerTime();
    return start && end && *start < now && now < *end;
}

bool PromotionBannerList::TrySet(const std::vector<Yaml::PromotionLink>& promotionLinks,
                                 const PromotionBannerWidget::Selected& selected) {
    auto& nodes = _scroll->Nodes();
    nodes.BeginLoad();
    for (const Yaml::PromotionLink& link : promotionLinks) {
        if (!IsShowPeriod(link))
            continue;
        auto& banner = *nodes.GetNext()->Get<PromotionBannerWidget>();
        // The size comes from the template widget and is set before the anchors that depend on it.
        banner.SetDimensions(_widget->Width(), _widget->Height());
        UIUtility::UpdateAnchors(&banner.Object());
        banner.Set(link, selected);
    }
    nodes.EndLoad();
    const bool isAny = nodes.Count() > 0;
    Object().SetActive(isAny);
    if (isAny) {
        _scroll->ResetPosition();
        _pageIndexer->Make(nodes.Count());
    }
    return isAny;
}

void PromotionBannerList::OnFrame() {
    constexpr float LeastMove = 0.01f;
    const float offset = _scroll->CurrentOffset(), length = _scroll->ViewLength();
    // No length means no division. The cache starts at -1, so an offset of 0 still counts as a
    // move on the first frame.
    if (length <= 0 || std::abs(offset - _scrollIndexCache) < LeastMove)
        return;
    _scrollIndexCache = offset;
    // The result may lie between pages: an offset of 1500 in a view 1000 long gives 1.5.
    _pageIndexer->Set(offset / length);
}
}
