#include "engine/ui/Interface.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/ui/ActiveList.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

namespace {
constexpr int MostRounds = 4;  // for sizes that depend on each other

// If so, all labels write themselves anew.
bool HaveFontsChanged() {
    static int known = 0;
    if (std::exchange(known, Font::Changes()) == Font::Changes())
        return false;
    for (Label* label : ActiveList<Label>::All())
        label->MarkChanged();
    return true;
}
}

Interface::Work Interface::Done;

void Interface::Update() {
    TouchRouter::NoticeScreenSize();

    // Listeners may show and hide panels, so each pass goes over a list of its own.
    const auto forAll = [](auto step) {
        const auto& shown = ActiveList<Panel>::All();
        for (const Ref<Panel>& panel : std::vector<Ref<Panel>>(shown.begin(), shown.end()))
            if (panel && panel->IsActive())
                step(*panel);
    };
    const auto inspect = [&] {
        bool needsAnotherLook = false;
        const int stamp = RectBase::NextStamp();
        forAll([&](Panel& panel) { needsAnotherLook |= panel.Inspect(stamp); });
        return needsAnotherLook;
    };
    HaveFontsChanged();
    for (const Ref<Widget>& widget : std::exchange(Widget::Homeless(), {}))
        if (widget && widget->IsActive() && !widget->CurrentPanel())
            widget->ParentHasChanged();
    for (int round = 0; inspect() && round < MostRounds; ++round) {
    }

    bool hasPlacedOthers = false;
    forAll([&](Panel& panel) { hasPlacedOthers |= panel.FillThoseThatPlaceOthers(); });
    if (hasPlacedOthers)
        inspect();
    forAll([](Panel& panel) { panel.FillWidgets(); });
    // New glyphs may have needed a larger picture of the font, in which the others lie elsewhere.
    for (int round = 0; HaveFontsChanged() && round < MostRounds; ++round)
        forAll([](Panel& panel) { panel.FillWidgets(); });

    std::vector<Panel*> fromBelow = ActiveList<Panel>::All();
    std::sort(fromBelow.begin(), fromBelow.end(), [](const Panel* a, const Panel* b) { return a->LiesBelow(*b); });
    for (std::size_t i = 0; i < fromBelow.size(); ++i)
        fromBelow[i]->_drawOrder = static_cast<int>(i);
    forAll([](Panel& panel) { panel.BuildDrawCalls(); });
}
}
