#pragma once

#include <functional>
#include <vector>

#include "market/cutscenes/CutsceneLoader.h"
#include "ui/UIBase.h"

// What lies over a cut-scene: its curtains, hints and buttons.
class CutsceneUIBase : public engine::Component {
public:
    using OnDone = std::function<void()>;

    virtual void Open(OnDone callback) = 0;
    virtual void Close(OnDone callback) = 0;

    REFLECTED_COMPONENT(CutsceneUIBase)
};

// The screen of cut-scenes. While it is open, nothing else of the interface can be seen.
class CutsceneGroup : public UIBase {
public:
    void Open(Cutscene::Type cutsceneType, std::function<void()> callback);
    void Close(std::function<void()> callback);
    CutsceneUIBase* CurrentCutsceneUI() const { return _currentCutsceneUI; }

    void Open() override;     // throws: it opens with a cut-scene
    void Close() override {}  // and closes with it
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CutsceneGroup)

protected:
    bool TryOpen() override { return true; }

private:
    std::vector<engine::Ref<CutsceneUIBase>> _cutsceneUIList;  // by type
    engine::Ref<CutsceneUIBase> _currentCutsceneUI;
};
