/*
 * Fills a tooltip with pages of the player's favourite emoticons and motions and plays the one
 * that is tapped. FillData gathers the favourites from SocialSystem and hands them to FillPages,
 * which cuts them into pages and binds a click to each cell. A tap plays the emotion, clears its
 * notification and hides the tooltip. OnUpdate keeps the page dots in step with the scrolling.
 */
#include "social/hud/EmotionSelector.h"

#include <algorithm>
#include <vector>

#include "core/Preferences.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "notices/NotificationControl.h"
#include "social/EmotionFavoritesGroup.h"
#include "social/SocialSystem.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PageIndexSprite.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/VerticalLayoutWidget.h"
#include "uikit/scroll/KScrollView.h"

using Logic::Social::Emoticon;
using Logic::Social::Motion;

namespace UI::EmotionSelector {

REFLECT_COMPONENT(EmoticonWidget, SelectableWidget, FIELDS(_iconSprite, _starMarkSprite, _notification), CALLS())
REFLECT_COMPONENT(MotionWidget, SelectableWidget,
                  FIELDS(_textLabel, _starMarkSprite, _favoritesSelection, _notification), CALLS())
REFLECT_COMPONENT(EmotionSelector, TooltipBase,
                  FIELDS(_parentTarget, _emoticonGridList, _emoticonPageIndexSprite, _motionHolderList,
                         _motionPageIndexSprite, _noMotionFavoritesAlram, _favoritesModifyButton, _penButton,
                         _emotionNewSprite, _guide),
                  CALLS())

namespace {
constexpr float NotOwned = 0.3f;
constexpr std::size_t CellsPerPage = 12;
constexpr std::string_view GuideKey = "emotion_selector_guide_watched";

void ShowStar(engine::ui::Sprite& star, const Logic::Social::EmotionBase& emotion) {
    star.SetColor(emotion.Favorite ? PresetColor::UIYellow : PresetColor::UIDarkBrown);
    star.SetAlpha(emotion.Available ? 1 : NotOwned);
}

// The result holds bare pointers in the order of the list, which remains the owner. Favourites the
// player doesn't have at present are left out.
template <class Emotions>
auto FavoritesOf(const Emotions& emotions) {
    std::vector<typename Emotions::value_type::pointer> favorites;
    for (const auto& emotion : emotions)
        if (emotion->Favorite && emotion->Available)
            favorites.push_back(emotion.get());
    return favorites;
}

template <class Cell, class Entry, class Fill>
void FillPages(KScrollView& list, UI::Util::PageIndexSprite& dots, const std::vector<Entry>& entries, Fill fill) {
    auto& pages = list.Nodes();
    pages.BeginLoad();
    // 30 entries make pages of 12, 12 and 6. No entries make no page at all.
    for (std::size_t first = 0; first < entries.size(); first += CellsPerPage) {
        const auto begin = entries.begin() + static_cast<std::ptrdiff_t>(first);
        const auto count = static_cast<std::ptrdiff_t>(std::min(CellsPerPage, entries.size() - first));
        auto& page = *pages.GetNext()->Get<VerticalLayoutWidget>();
        page.SetGrids<Cell>(std::vector(begin, begin + count), fill);
        page.UpdateLayout();
    }
    pages.EndLoad();
    list.ResetPosition();
    // A single page needs no dots, so it gets zero of them.
    dots.Make(pages.Count() > 1 ? pages.Count() : 0);
}

void ShowPage(UI::Util::PageIndexSprite& dots, const KScrollView& list) {
    // The offset counted in views is the page: 900 in a view of 600 is 1.5, halfway between two
    // pages. The check keeps a view that has no length yet from dividing by zero.
    if (list.ViewLength() > 0)
        dots.Set(list.CurrentOffset() / list.ViewLength());
}
}

void EmoticonWidget::Set(Emoticon& emoticon, std::function<void()> clickButton) {
    // FindNode looks the cell up by this key.
    Key = emoticon.Key;
    _iconSprite->SetSpriteName(emoticon.UIIcon);
    _iconSprite->SetAlpha(emoticon.Available ? 1 : NotOwned);
    // The star and the notification are optional, so one class serves cells with and without them.
    if (_starMarkSprite)
        ShowStar(*_starMarkSprite, emoticon);
    if (_notification)
        _notification->SetNotification(&emoticon.Notification);
    Clicked.Set(std::move(clickButton));
}

// Undoes what Set may have left in the cell: with the key, the notification and the click gone, it
// no longer answers for an emoticon. The faint circle has an alpha of 0.15, half that of an
// emoticon the player doesn't own.
void EmoticonWidget::SetEmpty() {
    Key.clear();
    _iconSprite->SetSpriteName("circle_32");
    _iconSprite->SetAlpha(NotOwned / 2);
    if (_notification)
        _notification->SetNotification(nullptr);
    Clicked.Clear();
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

// Just for cells that have a _favoritesSelection: unlike the star, it is used unchecked. Set
// doesn't touch it, so both calls are needed where favourites are chosen.
void MotionWidget::SetFavoritesClicked(std::function<void()> favoritesClicked) {
    _favoritesSelection->Clicked.Set(std::move(favoritesClicked));
}

bool EmotionSelector::CanModify() {
    return Session::Region.IsAfterSafeHouse();
}

void EmotionSelector::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _favoritesModifyButton->Clicked.Add(*this, [this] {
        Hide();
        UIManager::Open<EmotionFavoritesGroup>();
    });
    _penButton->Clicked.Add(*this, [this] { PenClicked(); });
    // The guide is noted as seen when it is tapped, not when it is shown, so it comes back until
    // then.
    engine::ui::EventListener::Get(*_guide).Clicked.Add(*this, [this](auto*) {
        Preferences::SetInt(GuideKey, 1);
        _guide->SetActive(false);
    });
    auto& emotional = SocialSystem::Instance().Emotional;
    emotional.Changed.Add(*this, [this] { MarkAsChanged(); });
    // A change in the notifications touches the sign alone; the pages are left as they are.
    emotional.EmoticonNotification.Changed.Add(*this, &EmotionSelector::UpdateNewSign);
    emotional.MotionNotification.Changed.Add(*this, &EmotionSelector::UpdateNewSign);
}

void EmotionSelector::UpdateNewSign() {
    _emotionNewSprite->SetActive(SocialSystem::Instance().Emotional.HasNewNotifiaction());
}

void EmotionSelector::FillData() {
    UpdateEmoticons();
    UpdateMotions();
    UpdateNewSign();
    _favoritesModifyButton->Object().SetActive(CanModify());
    // Held back while favourites can't be changed, since the button it tells about is hidden too.
    _guide->SetActive(CanModify() && Preferences::GetInt(GuideKey) != 1);
}

void EmotionSelector::UpdateEmoticons() {
    auto favorites = FavoritesOf(SocialSystem::Instance().Emotional.Emoticons());
    // Fills up the last page with empty cells: 14 favourites become 24 entries, 12 stay 12. None
    // stay none, so there is then no page of empty cells.
    while (favorites.size() % CellsPerPage != 0)
        favorites.push_back(nullptr);
    FillPages<EmoticonWidget>(*_emoticonGridList, *_emoticonPageIndexSprite, favorites,
                              [this](Emoticon* emoticon, EmoticonWidget& cell, int) {
                                  if (!emoticon)
                                      return cell.SetEmpty();
                                  // The click keeps the bare pointer, so the emoticon has to live
                                  // as long as the cell can be tapped.
                                  cell.Set(*emoticon, [this, emoticon] {
                                      SocialSystem::Instance().PlayEmoticon(emoticon);
                                      emoticon->ClearNotification();
                                      EmoticonClicked(*emoticon);
                                      Hide();  // it would cover him
                                  });
                              });
}

void EmotionSelector::UpdateMotions() {
    const auto favorites = FavoritesOf(SocialSystem::Instance().Emotional.Motions());
    // Motions are not filled up to whole pages, so `motion` is never null here and goes unchecked.
    FillPages<MotionWidget>(*_motionHolderList, *_motionPageIndexSprite, favorites,
                            [this](Motion* motion, MotionWidget& cell, int) {
                                cell.Set(*motion, [this, motion] {
                                    SocialSystem::Instance().PlayMotion(motion);
                                    motion->ClearNotification();
                                    Hide();
                                });
                            });
    // Players who can't choose favourites yet aren't told that they have none.
    _noMotionFavoritesAlram->SetActive(favorites.empty() && CanModify());
}

void EmotionSelector::OnUpdate() {
    ShowPage(*_emoticonPageIndexSprite, *_emoticonGridList);
    ShowPage(*_motionPageIndexSprite, *_motionHolderList);
}

void EmotionSelector::UpdateLayout() {
    // Target and tooltip may have different parents, so both are brought to root coordinates and
    // the difference is taken. The tooltip's point {0, 0} then lies 12 over the target's point {0,
    // 1}.
    const engine::Vec3 above =
        UIUtility::ToRootPosition(*_parentTarget->Object().Parent(), UIUtility::GetPosition(*_parentTarget, {0, 1}));
    const engine::Vec3 parent = UIUtility::ToRootPosition(*Object().Parent());
    UIUtility::SetPosition(Widget(), above - parent + engine::Vec3(0, 12, 0), {0, 0});
}

engine::SceneObject* EmotionSelector::FindNode(std::string_view key) const {
    // Searches the emoticons of all pages, also those scrolled out of view, but no motions. It
    // relies on FillData having filled the pages.
    for (const engine::SceneObject* page : _emoticonGridList->Nodes())
        for (engine::SceneObject* cell : page->Get<VerticalLayoutWidget>()->Subjects())
            if (cell->Get<EmoticonWidget>()->Key == key)
                return cell;
    return nullptr;
}
}
