#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/Gettext.h"
#include "ui/TooltipBase.h"

namespace engine {
class Texture;
}
namespace UI::Util {
class PageIndexSprite;
}
class KScrollView;

// Explains something with a few pictures, a document in the bundles.
struct CardNewsAsset {
    struct Card {
        std::shared_ptr<engine::Texture> Texture;
        Gettext Subject;
        Gettext Explain;
        REFLECTED
    };
    std::vector<Card> Cards;
    REFLECTED
};

// Shows them as cards to leaf through.
class CardNewsPopup : public TooltipBase {
public:
    bool Load(std::string_view newsName);  // false when there is no such explanation

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(CardNewsPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;
    void OnUpdate() override;

private:
    void Move(int by);

    engine::Ref<engine::SceneObject> _close;
    engine::Ref<engine::SceneObject> _prev;
    engine::Ref<engine::SceneObject> _next;
    engine::Ref<UI::Util::PageIndexSprite> _pageIndex;
    engine::Ref<KScrollView> _scroll;
    std::shared_ptr<const CardNewsAsset> _source;
    float _scrollOffset = -1;
};
