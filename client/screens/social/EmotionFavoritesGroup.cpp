/*
 * Runs a window with a tab for motions and one for emoticons, each list split into favourites and
 * the rest, and a figure that performs the motion clicked last. Clicks go to the shared Emotional
 * data, and its Changed signal leads back to Refresh, which fills only the list of the current
 * tab. Opening builds tabs and figure before a tab is selected; closing saves the favourites and
 * gives the render back. The cells depend on the width of the list, so each frame compares it with
 * the last one.
 */
#include "social/EmotionFavoritesGroup.h"

#include <vector>

#include "core/ColorExtensions.h"
#include "core/ListExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/TextureWidget.h"
#include "market/shop/ShopGroup.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "social/EmotionContentWidget.h"
#include "social/SocialSystem.h"
#include "social/hud/EmotionSelector.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIModelRenderBuilder.h"
#include "uikit/IconTabList.h"
#include "uikit/PresetColor.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::Social::Emoticon;
using Logic::Social::Motion;
using UI::EmotionSelector::EmoticonWidget;
using UI::EmotionSelector::MotionWidget;

namespace UI {

REFLECT_COMPONENT(EmotionFavoritesGroup, UIBase,
                  FIELDS(_tabList, _pageMotions, _pageEmoticons, _motionList, _emoticonList, _playerPreview,
                         _favoriteShortcut),
                  CALLS())

namespace {
Logic::Social::Emotional& Emotions() {
    return SocialSystem::Instance().Emotional;
}
}

void EmotionFavoritesGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _tabList->Clicked.Add(*this, &EmotionFavoritesGroup::SelectTab);
    // A closed window skips this, because opening refreshes anyway.
    Emotions().Changed.Add(*this, [this] {
        if (IsOpened())
            Refresh(false);
    });
    Emotions().MotionNotification.Changed.Add(*this, &EmotionFavoritesGroup::ShowNews);
    Emotions().EmoticonNotification.Changed.Add(*this, &EmotionFavoritesGroup::ShowNews);
}

void EmotionFavoritesGroup::ShowNews() {
    // The numbers follow the order in which TryOpen adds the tabs, and SelectTab relies on it too.
    _tabList->SetNotification(0, Emotions().MotionNotification.On());
    _tabList->SetNotification(1, Emotions().EmoticonNotification.On());
}

bool EmotionFavoritesGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    _tabList->BeginLoad();
    _tabList->Add("icon_emotionbook", std::string(T::_("감정표현")));
    _tabList->Add("icon_face", std::string(T::_("이모티콘")));
    _tabList->EndLoad();
    // Has to come before SelectTab: it clears the shown motion, from which the refresh draws the
    // shortcut.
    MakePreview();
    SelectTab(0);
    return true;
}

bool EmotionFavoritesGroup::TryClose() {
    // Stands before the base is asked, so the favourites are saved even if the window then refuses
    // to close.
    Emotions().SaveFavorites();
    if (!UIBase::TryClose())
        return false;
    // The member is emptied in the same step, so the render is released once and FitPreview no
    // longer finds it.
    if (UIModelRender* render = std::exchange(_render, {}))
        UIModelRenderBuilder::Release(render);
    return true;
}

void EmotionFavoritesGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        Refresh(false);
}

// How wide a list is shows only after it has been laid out.
void EmotionFavoritesGroup::OnFrame() {
    // A closed window compares the old width with itself and stops below. After opening, a change
    // from 0 to 640 is stored and refreshes once; in the next frame 640 meets 640 and nothing
    // happens. Both lists share the stored value, so a tab whose list has another width is laid
    // out again as well.
    const float width = IsOpened() ? (_tab == 0 ? _motionList : _emoticonList)->ViewSize().x : _listWidth;
    if (std::exchange(_listWidth, width) == width || !IsOpened())
        return;
    Refresh(true);
    FitPreview();
}

// The figure stands in a square, in the middle of its stage.
void EmotionFavoritesGroup::FitPreview() {
    constexpr int Margin = 12;
    const auto* stage = _playerPreview->Anchor.Left.Target->Get<engine::ui::Widget>();
    // On a stage 500 wide, a preview 300 high gets 100 on either side. At 310 the half would be 5,
    // so the margin of 12 holds and the picture is narrower than it is high.
    const int beside = std::max(Margin, (stage->Width() - _playerPreview->Height()) / 2);
    _playerPreview->Anchor.Left.Absolute = beside;
    _playerPreview->Anchor.Right.Absolute = -beside;
    _playerPreview->UpdateAnchors();
    // The picture has to be filled again for the new size.
    if (_render)
        _render->FillTexture(*_playerPreview);
}

void EmotionFavoritesGroup::SelectTab(int index) {
    _tab = index;
    _tabList->Select(index);
    _pageMotions->SetActive(index == 0);
    _pageEmoticons->SetActive(index == 1);
    Refresh(true);
}

// Reset is true for a new tab or a new width, and false when the data or the screen changes under
// an open list.
void EmotionFavoritesGroup::Refresh(bool reset) {
    ShowNews();
    ShowShortcut();
    if (_tab == 0)
        ShowMotions();
    else
        ShowEmoticons();
    (_tab == 0 ? _motionList : _emoticonList)->Reposition(reset, !reset);
}

// The favourites under a heading of their own, then all others that the player has or could have.
template <class Emotions, class Fill>
EmotionContentWidget& EmotionFavoritesGroup::ShowGroups(KScrollView& list, const Emotions& emotions,
                                                        std::string_view title, Fill fill) {
    // These pointers are borrowed, and the click handlers keep references to the same objects, so
    // the emotions must outlive the cells. A favourite that is not available goes into neither
    // group.
    std::vector<typename Emotions::value_type::pointer> favorites, others;
    for (const auto& emotion : emotions)
        if (emotion->Favorite && emotion->Available)
            favorites.push_back(emotion.get());
        else if (!emotion->Favorite && emotion->Visible())
            others.push_back(emotion.get());
    auto& first = *list.Nodes().GetOrAdd(0)->template Get<EmotionContentWidget>();
    auto& second = *list.Nodes().GetOrAdd(1)->template Get<EmotionContentWidget>();
    list.Nodes().Set(2);
    first.SetGrids(engine::Concat(T::_("즐겨찾기"), " [", Utils::Extensions::ToHex(PresetColor::UISunglowYellow), ']',
                                  favorites.size(), "[-]"),
                   favorites, fill);
    first.UpdateLayoutItems();
    second.SetGrids(title, others, fill);
    // The second group is laid out before the hint is placed, since an empty first group borrows
    // its row height. SetBlank must also follow SetGrids, which hides the hint.
    const float rowHeight = second.UpdateLayoutItems().y;
    if (favorites.empty())
        first.SetBlank(T::_("즐겨찾기를 등록해 보세요."), rowHeight);
    return second;
}

void EmotionFavoritesGroup::ShowMotions() {
    const auto fill = [this](const engine::SceneObject& cell, Motion& motion) {
        FillMotion(*cell.Get<MotionWidget>(), motion);
    };
    ShowGroups(*_motionList, Emotions().Motions(), T::_("감정표현"), fill).ActivateButton(T::_("상점"), [] {
        if (auto* shop = UIManager::FindScript<Shop::ShopGroup>())
            shop->Open(Shop::TabType::Random);
    });
}

void EmotionFavoritesGroup::FillMotion(MotionWidget& cell, Motion& motion) {
    cell.Set(motion, [this, &motion] { ClickMotion(motion); });
    cell.SetFavoritesClicked([this, &motion] { ClickFavorite(motion); });
}

void EmotionFavoritesGroup::ShowShortcut() {
    // Null while no motion with that key is known; the shortcut is then hidden.
    Motion* motion = Emotions().GetMotion(_shownMotion);
    _favoriteShortcut->Object().SetActive(motion);
    if (motion)
        FillMotion(*_favoriteShortcut, *motion);
}

void EmotionFavoritesGroup::ShowEmoticons() {
    ShowGroups(*_emoticonList, Emotions().Emoticons(), T::_("이모티콘"),
               [](const engine::SceneObject& cell, Emoticon& emoticon) {
                   // Emoticons have no preview, so a click on the cell itself changes the
                   // favourite.
                   cell.Get<EmoticonWidget>()->Set(emoticon, [&emoticon] { ClickFavorite(emoticon); });
               });
}

void EmotionFavoritesGroup::ClickMotion(Motion& motion) {
    // Only a hint: a motion he does not own is still played, so that he can see it before buying.
    // ClickFavorite stops at this point instead.
    if (!motion.Available)
        UIManager::SystemMsg(T::_("상점에서 구입할 수 있는 감정표현입니다."), 3);
    PlayMotion(motion);
    motion.ClearNotification();
}

void EmotionFavoritesGroup::ClickFavorite(Motion& motion) {
    if (!motion.Available)
        return UIManager::SystemMsg(T::_("상점에서 구입할 수 있는 감정표현입니다."), 3);
    if (!motion.Favorite)
        UIManager::SystemMsg(T::_("[{0}]{1}[-]{1:-을} 즐겨찾기에 추가했습니다.",
                                  Utils::Extensions::ToHex(PresetColor::UISunglowYellow), motion.Name),
                             3);
    PlayMotion(motion);
    motion.ClearNotification();
    // Comes last, because the message above is chosen by the state before the change.
    Emotions().SetMotionFavorite(motion.Key, !motion.Favorite);
}

void EmotionFavoritesGroup::ClickFavorite(Emoticon& emoticon) {
    if (emoticon.Available && !emoticon.Favorite)
        UIManager::SystemMsg(T::_("이모티콘을 즐겨찾기에 추가했습니다."), 3);
    emoticon.ClearNotification();
    Emotions().SetEmoticonFavorite(emoticon.Key, !emoticon.Favorite);
}

// The player's own figure, as he looks now.
void EmotionFavoritesGroup::MakePreview() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    _shownMotion.clear();
    // Without a local player there is nothing to copy, and the window works without a figure.
    _render = player ? UIModelRenderBuilder::Make() : nullptr;
    if (!_render)
        return;
    PlayerBehavior& model = PlayerManager::MakePreview(player->IsMale, player->Display);
    model.Object().Place().SetLocalEulerAngles({35, 180, 0});
    _model = &model;
    _render->SetModel(&model.Object(), 0.1f, 1.6f);
    _render->FillTexture(*_playerPreview);
}

void EmotionFavoritesGroup::PlayMotion(const Motion& motion) {
    _shownMotion = motion.Key;
    // The shortcut follows the click even if there is no figure or the motion has no names to pick
    // from.
    ShowShortcut();
    if (_model && !motion.MotionNames.empty())
        _model->PlayMotionForcely(Utils::Extensions::Random(motion.MotionNames), 1);
}
}
