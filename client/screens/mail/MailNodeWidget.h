#pragma once

#include <memory>

#include "engine/events/Signal.h"
#include "engine/ui/TouchHandler.h"

namespace MailData {
struct Mail;
}
namespace engine::ui {
class Label;
class Widget;
}
class GiftWidget;
class SelectableButton;

namespace UI {

// A mail in the list, with the first thing that it brought.
class MailNodeWidget : public engine::Component, public engine::ui::TouchHandler {
public:
    using MailPtr = std::shared_ptr<MailData::Mail>;

    engine::Signal<const MailPtr&> Opened;

    void Set(const MailPtr& mail);

    void OnCreate() override;
    void OnDisable() override { _isWaiting = false; }
    void OnClick() override { Opened(_mail); }

    REFLECTED_COMPONENT(MailNodeWidget)

private:
    void OnClick_AcceptButton();
    bool IsToBeRead() const;

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _timeLabel;
    engine::Ref<GiftWidget> _attachedItemWidget;
    engine::Ref<engine::SceneObject> _emptyAttachedWidget;  // in its place, for a letter alone
    engine::Ref<engine::ui::Label> _attachedCountLabel;     // of all gifts
    engine::Ref<SelectableButton> _actionButton;
    engine::Ref<engine::SceneObject> _newLabel;
    engine::Ref<engine::ui::Label> _acceptedLabel;
    MailPtr _mail;
    bool _isWaiting = false;  // for the server
};
}
