#pragma once

#include <cstdint>
#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "messages/buildings/Estate.h"

namespace engine::ui {
class Label;
class Widget;
}

// What there is to know of an estate: where it lies, how large it is, what it costs and how long that is paid for.
class EstateInfoWidget : public engine::Component {
public:
    void Set(const Messages::EstateLicense& info, int largestSize);

    // What is left of the licence, in which colour, and the seconds until that changes; 0 for a text that stays.
    static void GetTimerText(const Messages::EstateLicense& license, std::string& text, engine::Color& color,
                             float& nextUpdateDelay);

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(EstateInfoWidget)

private:
    void UpdateLabels();
    void UpdateTimer();
    void UpdateCost();
    void OnRegion(const Messages::Region& region);
    void ShowHelp(engine::ui::Label* label, std::string_view playerText, std::string_view clanText);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::SceneObject> _emblemSprite;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _posLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _periodLabel;
    engine::Ref<engine::ui::Label> _sizeLabel;
    engine::Ref<engine::ui::Label> _sizeValueLabel;
    engine::Ref<engine::ui::Label> _costLabel;
    engine::Ref<engine::ui::Label> _costValueLabel;
    engine::Ref<engine::ui::Label> _costPerDayLabel;
    engine::Ref<engine::ui::Label> _costPerDayValueLabel;
    engine::Ref<engine::ui::Label> _helperLabel;

    Messages::EstateLicense _license;
    std::int64_t _costValue = -1;  // as shown
    float _timerUpdateAt = 0;
};
