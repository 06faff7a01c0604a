/*
 * Gives the build cheat page empty handlers, so choosing, filtering and acting do nothing.
 */
#include "developer/cheats/CheatPages.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(BuildCheatWidget, CheatPage, FIELDS(), CALLS())

void BuildCheatWidget::OnInit() {}
void BuildCheatWidget::OnSelect(int) {}
void BuildCheatWidget::OnFilter(const std::string&) {}
void BuildCheatWidget::OnAction() {}
