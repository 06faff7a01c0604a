#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "engine/types/Reflected.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Widget;
}
class KWidgetScrollView;

namespace UI {

class PinboardLine;

// The notes that players have left on a board, in the order of the gateway. Those that one writer wrote in a row share
// a line.
class PinboardLineList : public engine::Component {
public:
    struct PinboardRadioId {
        int Freq = 0;
        std::string Name;
        REFLECTED
    };
    struct PinboardContent {
        std::string Content;
        PinboardRadioId RadioId;  // of the writer
        std::string Id;           // the writer's
        double At = 0;            // server time
        REFLECTED
    };
    struct ReadPinboard {
        std::vector<PinboardContent> Contents;
        REFLECTED
    };

    void Clear();
    void Refresh(const ReadPinboard& readPinboard);
    int Count() const { return _pinboardLines.Count(); }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PinboardLineList)

private:
    PinboardLine& AddNewLine();
    void OnKeyboardHeightUpdated(int height);

    engine::Ref<engine::ui::Widget> _scrollViewContainer;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<PinboardLine> _pinboardLine;
    std::vector<engine::Color> _lineColors;
    ListObjectPool<PinboardLine> _pinboardLines;
    std::size_t _lineColorIndex = 0;
    int _width = 0;  // that the lines have
    bool _updatePosition = false;
};
}
