/*
 * Declares the view of a single mail, which is given a mail by Set, holds on to it while it is
 * shown, and lets one button accept or delete it.
 */
#pragma once

#include <memory>

#include "engine/objects/SceneObject.h"
#include "uikit/ListObjectPool.h"

namespace MailData {
struct Mail;
}
namespace engine::ui {
class Label;
class Widget;
}
class GiftWidget;
class KWidgetScrollView;
class SelectableButton;

namespace UI {

// One mail in full, with everything that it brought.
class MailContentsView : public engine::Component {
public:
    using MailPtr = std::shared_ptr<MailData::Mail>;

    void Set(const MailPtr& mail);  // null for none
    // The mail last given to Set, or null.
    const MailPtr& Mail() const { return _mail; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(MailContentsView)

private:
    void FillGifts();
    void PlaceGifts();
    // Can be called at any time; without a mail it does nothing.
    void LayOut();
    void OnClickActionButton();

    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _acceptedPlayerLabel;
    engine::Ref<engine::ui::Label> _timeLabel;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Widget> _attachedListWidget;
    engine::Ref<GiftWidget> _attachedNodeBase;
    engine::Ref<SelectableButton> _actionButton;

    // Gift widgets, used again from one mail to the next.
    ListObjectPool<GiftWidget> _attachedNodes;
    MailPtr _mail;
    // While set, presses of the button are ignored.
    bool _isWaiting = false;  // for the server
};
}
