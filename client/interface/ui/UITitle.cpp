/*
 * Gives the linked title bar its title on the first frame, translated from _titleName unless that
 * is empty.
 */
#include "ui/UITitle.h"

#include "engine/objects/ReflectComponent.h"
#include "text/T.h"

REFLECT_COMPONENT(UITitle, NestedTemplateLinkerBase, FIELDS(_titleName), CALLS())

void UITitle::OnFirstFrame() {
    UITitleWidget* bar = Linked();
    if (bar && !_titleName.empty())
        bar->SetTitle(L10N::T::_(_titleName));
}
