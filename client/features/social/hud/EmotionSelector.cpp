/*
 * Fills a tooltip with the emoticons and motions that are both favourite and available, and plays
 * the one that is clicked. Both lists come from SocialSystem's Emotional, whose Changed signal
 * marks the tooltip as changed; FillData then sets up both grids and the buttons around them. The
 * widgets show a single entry and pass on its click, while the lambdas given to them decide what
 * the click does. A played entry also loses its notification, and the tooltip hides.
 */
#include "social/hud/EmotionSelector.h"

#include "core/Preferences.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "hud/notices/NotificationControl.h"
#include "social/SocialSystem.h"
#include "social/screens/EmotionFavoritesGroup.h"
#include "start/GameManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KGridScrollView.h"

using Logic::Social::Emoticon;
using Logic::Social::Motion;

namespace UI::EmotionSelector {

REFLECT_COMPONENT(EmoticonWidget, SelectableWidget, FIELDS(_iconSprite, _starMarkSprite, _notification), CALLS())
REFLECT_COMPONENT(MotionWidget, SelectableWidget,
                  FIELDS(_textLabel, _starMarkSprite, _favoritesSelection, _notification), CALLS())
REFLECT_COMPONENT(EmotionSelector, TooltipBase,
                  FIELDS(_parentTarget, _emoticonGridList, _motionHolderList, _noMotionFavoritesAlram,
                         _favoritesModifyButton, _penButton, _emotionNewSprite, _guide),
                  CALLS())

namespace {
// Alpha of an entry that is not Available, against 1 for one that is.
constexpr float NotOwned = 0.3f;
constexpr std::string_view GuideKey = "emotion_selector_guide_watched";

// Colour and alpha say different things: colour tells whether it is a favourite, alpha whether it
// is available. A favourite that is not available gets a yellow star at 0.3.
void ShowStar(engine::ui::Sprite& star, const Logic::Social::EmotionBase& emotion) {
    star.SetColor(emotion.Favorite ? PresetColor::UIYellow : PresetColor::UIDarkBrown);
    star.SetAlpha(emotion.Available ? 1 : NotOwned);
}
}

void EmoticonWidget::Set(Emoticon& emoticon, std::function<void()> clickButton) {
    Key = emoticon.Key;
    _iconSprite->SetSpriteName(emoticon.UIIcon);
    _iconSprite->SetAlpha(emoticon.Available ? 1 : NotOwned);
    // A layout may leave out the star and the notification, so both are checked; the icon has to
    // be there.
    if (_starMarkSprite)
        ShowStar(*_starMarkSprite, emoticon);
    if (_notification)
        _notification->SetNotification(&emoticon.Notification);
    Clicked.Set(std::move(clickButton));
}

void MotionWidget::Set(Motion& motion, std::function<void()> clicked) {
    _textLabel->SetText(motion.Name);
    _textLabel->SetColor(motion.IsRare() ? PresetColor::UIYellow : PresetColor::UIWhite);
    _textLabel->SetAlpha(motion.Available ? 1 : NotOwned);
    if (_starMarkSprite)
        ShowStar(*_starMarkSprite, motion);
    if (_notification)
        _notification->SetNotification(&motion.Notification);
    Clicked.Set(std::move(clicked));
}

// Needs a layout with _favoritesSelection, which is used here without a check, unlike the star and
// the notification.
void MotionWidget::SetFavoritesClicked(std::function<void()> favoritesClicked) {
    _favoritesSelection->Clicked.Set(std::move(favoritesClicked));
}

bool EmotionSelector::CanModify() {
    return GameManager::Region.IsAfterSafeHouse();
}

void EmotionSelector::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _favoritesModifyButton->Clicked.Add(*this, [this] {
        Hide();
        UIManager::Open<EmotionFavoritesGroup>();
    });
    _penButton->Clicked.Add(*this, [this] { PenClicked(); });
    engine::ui::EventListener::Get(*_guide).Clicked.Add(*this, [this](auto*) {
        // FillData shows the guide as long as this value is not 1, so storing it here keeps the
        // guide away for good.
        Preferences::SetInt(GuideKey, 1);
        _guide->SetActive(false);
    });
    SocialSystem::Instance().Emotional.Changed.Add(*this, [this] { MarkAsChanged(); });
}

void EmotionSelector::FillData() {
    UpdateEmoticons();
    UpdateMotions();
    _emotionNewSprite->SetActive(SocialSystem::Instance().Emotional.HasNewNotifiaction());
    _favoritesModifyButton->Object().SetActive(CanModify());
    _guide->SetActive(CanModify() && Preferences::GetInt(GuideKey) != 1);
}

void EmotionSelector::UpdateEmoticons() {
    auto& nodes = _emoticonGridList->Nodes();
    nodes.BeginLoad();
    // The handler keeps a plain pointer to the entry, so the entry has to live for as long as its
    // widget can be clicked.
    for (const auto& emoticon : SocialSystem::Instance().Emotional.Emoticons())
        if (emoticon->Favorite && emoticon->Available)
            nodes.GetNext()->Get<EmoticonWidget>()->Set(*emoticon, [this, played = emoticon.get()] {
                SocialSystem::Instance().PlayEmoticon(played);
                played->ClearNotification();
                EmoticonClicked(*played);
                Hide();
            });
    nodes.EndLoad();
    _emoticonGridList->ResetPosition();
}

void EmotionSelector::UpdateMotions() {
    auto& nodes = _motionHolderList->Nodes();
    nodes.BeginLoad();
    for (const auto& motion : SocialSystem::Instance().Emotional.Motions())
        if (motion->Favorite && motion->Available)
            nodes.GetNext()->Get<MotionWidget>()->Set(*motion, [this, played = motion.get()] {
                SocialSystem::Instance().PlayMotion(played);
                played->ClearNotification();
                Hide();
            });
    nodes.EndLoad();
    _motionHolderList->ResetPosition();
    // Counted after EndLoad, when the grid holds just the motions that passed the filter. The hint
    // is left out where the favourites can't be modified yet, since the player could not follow
    // it.
    _noMotionFavoritesAlram->SetActive(nodes.Count() == 0 && CanModify());
}

void EmotionSelector::UpdateLayout() {
    // Both positions are brought to root coordinates, so their difference is the place relative to
    // this tooltip's own parent. With the target's point at (100, 50) and the parent at (30, 20),
    // the tooltip goes to (70, 42), which includes the gap of 12.
    const engine::Vec3 above =
        UIUtility::ToRootPosition(*_parentTarget->Object().Parent(), UIUtility::GetPosition(*_parentTarget, {0, 1}));
    const engine::Vec3 parent = UIUtility::ToRootPosition(*Object().Parent());
    UIUtility::SetPosition(Widget(), above - parent + engine::Vec3(0, 12, 0), {0, 0});
}

// Searches only the emoticons in the grid, by the Key that EmoticonWidget::Set stored. The result
// is null for an emoticon that is not a favourite or not available, and for a motion.
engine::SceneObject* EmotionSelector::FindNode(std::string_view key) const {
    for (engine::SceneObject* node : _emoticonGridList->Nodes())
        if (node->Get<EmoticonWidget>()->Key == key)
            return node;
    return nullptr;
}
}
