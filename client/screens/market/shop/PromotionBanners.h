#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"

namespace UI::Util {
class PageIndexSprite;
}
namespace Yaml {
struct PromotionLink;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class KScrollView;

namespace UI::Shop {

// A picture with a few words that leads to a commodity, or elsewhere.
class PromotionBannerWidget : public engine::ui::Widget, public engine::ui::TouchHandler {
public:
    using Selected = std::function<void(const std::string& commodityId)>;

    void Set(const Yaml::PromotionLink& data, Selected selected);

    void OnClick() override;

    REFLECTED_COMPONENT(PromotionBannerWidget)

private:
    engine::Ref<engine::ui::Label> _title;
    engine::Ref<engine::ui::Label> _desc;
    engine::Ref<engine::ui::TextureWidget> _texture;
    std::string _name;
    std::string _webLink;
    std::string _commodityId;
    Selected _selected;
};

// The banners whose time it is, side by side, with a dot for each.
class PromotionBannerList : public engine::Component {
public:
    // False, and it is hidden, when there is none.
    bool TrySet(const std::vector<Yaml::PromotionLink>& promotionLinks,
                const PromotionBannerWidget::Selected& selected);
    static bool IsShowPeriod(const Yaml::PromotionLink& info);

    void OnFrame() override;

    REFLECTED_COMPONENT(PromotionBannerList)

private:
    engine::Ref<engine::ui::Widget> _widget;
    engine::Ref<KScrollView> _scroll;
    engine::Ref<UI::Util::PageIndexSprite> _pageIndexer;
    float _scrollIndexCache = -1;
};
}
