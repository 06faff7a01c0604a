#pragma once

#include <memory>

#include "buildings/ArtifactComponent.h"

class KSprite;

// A field. It shows what grows on it, and how long that still takes.
class Farm : public ArtifactComponent {
public:
    Farm();
    ~Farm() override;

    void PostInit() override;
    std::string GetName() const override;  // that of the crop
    bool OnUpdateDisplay(const ArtifactDisplay& display) override;
    void ArtifactPlaced() override;
    bool OnUpdateState(double eventTime) override;

private:
    std::unique_ptr<KSprite> _cropSprite;
    TimerData::TimerPtr _growTimer;
};
