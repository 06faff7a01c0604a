/*
 * Starts the fades of a chart by setting time and delay before the new alpha; showing also
 * switches the object on.
 */
#include "map/routes/ChartPage.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ChartPage, AnimationWidget, FIELDS(), CALLS())

void ChartPage::Show(float duration, float delay) {
    Object().SetActive(true);
    Duration = duration;
    Delay = delay;
    SetAlpha(1);
}

void ChartPage::Hide(float duration) {
    Duration = duration;
    Delay = 0;
    SetAlpha(0);
}
