#pragma once

#include "interaction/InteractionMenu.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;

// One verb of the menu around a thing: its icon, its name on the outer side, how long it takes, and what waits to be
// gathered.
class InteractionMenuWidget : public SelectableWidget {
public:
    engine::Signal<> OnGatheringQueueClick;  // one of the waiting ones

    int Index = -1;                  // its place around the thing, over all pages; -1 for none yet
    bool Valid = true;               // the menu still has it
    bool NeedInitAnimation = false;  // it flies to its place next time

    void Set(const InteractionMenuData& data);
    const InteractionMenuData& Data() const { return _data; }
    float Scale() const;  // of lesser verbs

    // Goes to a place around the middle; a new one flies there after a delay.
    void PlaceAt(float radian, float radius, int screenWidth);
    void FlyIn(float delay);
    float Radian() const { return _radian; }
    bool IsLeft() const;
    float TextEnd() const;  // how far out its name reaches, from the middle of the menu
    void SetGatheringQueueItems(const std::vector<std::string>& icons);

    static std::string GetDurationText(float seconds);  // rounded up; empty below 0

    void OnFrame() override;

    REFLECTED_COMPONENT(InteractionMenuWidget)

protected:
    void OnInit() override;
    void OnRefresh(State state) override;

private:
    bool IsAvailable() const;
    bool IsDimmed() const;
    void SetAlpha(float alpha);
    std::string InfoText() const;
    std::string WarningText() const;

    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<ItemIconTex> _itemTexture;      // instead, for things
    engine::Ref<engine::ui::Sprite> _progress;  // fills up while the work lasts
    engine::Ref<engine::ui::Widget> _textWidget;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _description;
    engine::Ref<engine::ui::Label> _timeLabel;
    engine::Ref<engine::ui::Label> _infoLabel;     // signs beside the name: a rare find, a ticket for it
    engine::Ref<engine::ui::Label> _warningLabel;  // something is missing for it
    engine::Ref<engine::ui::Sprite> _gatheringQueueIcon;
    ListObjectPool<engine::ui::Sprite> _gatheringQueueIcons;

    InteractionMenuData _data;
    bool _isCounting = false;        // what is left of its timer
    engine::Vec3 _textWidgetPos{0};  // on the right side
    int _nameFontSize = 0;
    engine::Vec3 _place{0};
    float _radian = 0;
};
