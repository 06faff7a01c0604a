/*
 * Shows one outside link as a button with icon and title, or hides the node when the locale has no
 * title for it.
 */
#include "title/OutlinkNode.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIExtension.h"
#include "ui/UIUtility.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(OutlinkNode, engine::ui::Widget, FIELDS(_button, _content, _verticalBorder, _horizontalBorder),
                  CALLS())

void OutlinkNode::Set(const Clusters::Urls& link, std::string_view locale) {
    const std::string title = link.GetTitle(locale);
    Object().SetActive(!title.empty());
    // Cleared before the early return, so a node used again without a title keeps no old link.
    _button->Clicked.Clear();
    if (title.empty())
        return;
    _content->SetText(engine::Concat(UIExtension::ToEncodedIcon(link.IconKey), ' ', title));
    // Title and address are copied, so the click does not need `link` to live on.
    _button->Clicked.Set([title, url = link.UrlLink] { UIUtility::OpenUrl(title, url); });
}

void OutlinkNode::SetBorder(bool isPortrait, bool isLast) {
    _horizontalBorder->Object().SetActive(isPortrait && !isLast);
    _verticalBorder->Object().SetActive(!isPortrait && !isLast);
}
