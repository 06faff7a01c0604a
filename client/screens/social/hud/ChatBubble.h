#pragma once

#include <memory>
#include <string>

#include "engine/ui/Widget.h"

namespace engine::ui {
class Label;
class TextureWidget;
}
namespace ChatData {
struct ChatStruct;
}
class ChatableBase;
class ScreenAreaMask;

// What somebody says, over or beside him. It follows him and keeps clear of what else is on the screen.
class ChatBubble : public engine::ui::Widget {
public:
    std::shared_ptr<ChatableBase> Chatter;

    void Set(std::shared_ptr<ChatableBase> chatter, const ChatData::ChatStruct& chat);
    void Show(float duration);  // seconds
    void Hide();
    void SetRank(int rank);  // those of a higher rank lie in front

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ChatBubble)

private:
    enum class TargetPivot { None, Up, Down, Left, Right };

    void ShortenComment();
    void CalcWidgetSize();
    void UpdateLayout();
    void UpdatePosition();
    static engine::Vec2 WayTo(TargetPivot pivot);         // from the speaker
    engine::Vec2 PivotPosition(TargetPivot pivot) const;  // on that side of him
    engine::Vec2 PlaceAt(TargetPivot pivot) const;        // of the bubble's middle, if it stands there
    TargetPivot ChoosePivot() const;
    void KeepSpeakerFree();
    void UpdateArrowPosition();

    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<engine::SceneObject> _sttIcon;
    engine::Ref<engine::ui::Widget> _arrowWidget;
    engine::Ref<ScreenAreaMask> _speaker;  // where he stands
    engine::Ref<ScreenAreaMask> _room;
    int _padding = 14;
    int _arrowSize = 16;
    engine::Vec2 _boxSize{90, 220};  // of a speaker, in the world
    int _maxWidth = 360;

    TargetPivot _mainPivot = TargetPivot::None;  // chosen anew for every line
    engine::Vec2 _target{0};                     // where the arrow points
    float _hideAt = 0;                           // game time
};
