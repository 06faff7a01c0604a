/*
 * Puts a text on a label and, for one made by a function, keeps a component on the label's object
 * that asks for it again when its period is over.
 */
#include "uikit/SyncString.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"

// Renews the text of its label. The copy of one has nothing to say.
class TextRefresher : public engine::Component {
public:
    SyncString Source;

    void Show(engine::ui::Label& label) {
        float period = 0;
        label.SetText(Source.Get(period));
        // Read back from the label, so that the comparison in OnFrame holds even if the label
        // keeps the text in another form.
        _shown = label.Text();
        _nextAt = engine::Time::Now + period;
        _isSet = true;
        SetEnabled(period > 0);
    }
    void OnFrame() override {
        if (!_isSet || engine::Time::Now < _nextAt)
            return;
        auto* label = Object().Get<engine::ui::Label>();
        if (label && label->Text() == _shown)
            Show(*label);
        else  // somebody has given it another text
            SetEnabled(false);
    }

    REFLECTED_COMPONENT(TextRefresher)

private:
    bool _isSet = false;
    float _nextAt = 0;
    std::string _shown;
};
REFLECT_COMPONENT(TextRefresher, engine::Component, FIELDS(), CALLS())

void SyncString::ShowIn(engine::ui::Label& label) const {
    auto* refresher = label.Object().Get<TextRefresher>();
    // An existing refresher has to take over a plain text too: its old source would go on if the
    // new text happened to equal the one shown.
    if (!_func && !refresher)
        return label.SetText(_text);
    if (!refresher)
        refresher = &label.Object().AddComponent<TextRefresher>();
    refresher->Source = *this;
    refresher->Show(label);
}
