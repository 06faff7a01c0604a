/*
 * Shows the shopkeeper as a model and types out short sayings beside her. Enabling the widget sets
 * up the model and the first text; after that a new one comes when the period runs out in OnFrame
 * or when she is tapped. All of them go through ShowNextFlavorText, which picks an index and sets
 * the next time. A tap waits until the typing is over, the timer does not.
 */
#include "market/shop/ShopPortraitWidget.h"

#include <random>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "market/shop/UIModelViewer.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "text/T.h"
#include "uikit/TypeWriterEffect.h"

using L10N::T;

namespace UI::Shop {

REFLECT_COMPONENT(ShopPortraitWidget, engine::ui::Widget,
                  FIELDS(_portriatTexture, _flavorTextLabel, _flavorTextPeriod, _flavorTextSpeed), CALLS())

namespace {
// T::N_ only marks the texts for translation; the lookup with T::_ happens when one is shown.
constexpr std::string_view FlavorTexts[] = {T::N_("이 새는 파는거 아니야"),
                                            T::N_("언젠간 다시 달에 갈 거야"),
                                            T::N_("찰리, 찰리, 찰리, 그리고 찰리"),
                                            T::N_("지금 작은 소비가 나중에 산업이 돼"),
                                            T::N_("찰리는 편리한 세상을 바라지"),
                                            T::N_("이기는 것보단 즐거운 게 좋아"),
                                            T::N_("말하는 고양이를 본 것도 같아"),
                                            T::N_("열기구 타는 거 좋아해?"),
                                            T::N_("K는 날짜를 어긴 적이 없어서 좋아"),
                                            T::N_("낙관이 세상의 답은 아니지만 힌트는 될 거야"),
                                            T::N_("요새 뭐 먹고 지내는 거야?"),
                                            T::N_("여유 있는 미소는 장점이야, 스마일"),
                                            T::N_("돈을 벌어서 무엇을 할까?"),
                                            T::N_("누군가는 이런 일을 해야 한다구"),
                                            T::N_("우리가 있는 지금이 우주야"),
                                            T::N_("가끔 무전 방송하는데 와서 들을래?"),
                                            T::N_("세상에서 가장 중요한 일은 일이지")};
// Taken from the array, so a new text needs no other change. At least two must remain, because the
// choice of the next one draws from 1 to TextCount - 1.
constexpr int TextCount = static_cast<int>(std::size(FlavorTexts));

// Both ends can come up. The generator is seeded once, at the first call, and shared by all later
// ones.
int Chance(int first, int last) {
    static std::minstd_rand random{std::random_device{}()};
    return std::uniform_int_distribution(first, last)(random);
}
}

void ShopPortraitWidget::OnEnable() {
    Widget::OnEnable();
    ShowShopkeeper();
    // Forgets the last text, so the first one after enabling may be any of them, even the one seen
    // before.
    _flavorTextIndex = -1;
    ShowNextFlavorText();
}

void ShopPortraitWidget::ShowShopkeeper() {
    // Without a viewer or a PlayerManager only the model is left out; the texts still run.
    if (!_portriatTexture || !PlayerManager::HasInstance())
        return;
    Messages::PlayerDisplay display;
    display.Body = "models/people/costumes/f_body_traveller_01.prefab";
    display.Hair = "models/people/costumes/f_hair_island";
    display.HairColor = "C9553A";
    display.SkinColor = "E3B48E";
    PlayerBehavior& keeper = PlayerManager::MakePreview(false, display);
    _portriatTexture->Init();
    _portriatTexture->Object().SetActive(true);
    _portriatTexture->SetModelObject(&keeper.Object(), 1);
    keeper.Place().SetLocalEulerAngles({20, 165, 0});
}

// Never the same text twice in a row.
void ShopPortraitWidget::ShowNextFlavorText() {
    // A step of 1 to 16 around the 17 texts cannot end where it began. From 15 a step of 4 gives
    // 19 % 17 = 2, and the longest step, 16, gives 14.
    ShowFlavorText(_flavorTextIndex < 0 ? Chance(0, TextCount - 1)
                                        : (_flavorTextIndex + Chance(1, TextCount - 1)) % TextCount);
    // A tap passes here too and so starts the period anew. With no period the time is 0, which
    // OnFrame takes as switched off.
    _nextTimeToFlavorTextChange = _flavorTextPeriod > 0 ? engine::Time::Now + _flavorTextPeriod : 0;
}

void ShopPortraitWidget::ShowFlavorText(int index) {
    _flavorTextIndex = index;
    _flavorTextLabel->SetText(T::_(FlavorTexts[index]));
    // Set before the effect begins: if that ended at once, the other order would leave the flag on
    // and taps would be ignored.
    _isFlavorTextTyping = true;
    // The callback may come after the widget is gone, so it holds a Ref and checks it.
    TypeWriterEffect::Begin(*_flavorTextLabel, _flavorTextSpeed, [self = engine::Ref(this)] {
        if (self)
            self->_isFlavorTextTyping = false;
    });
}

void ShopPortraitWidget::OnFrame() {
    if (_nextTimeToFlavorTextChange > 0 && engine::Time::Now > _nextTimeToFlavorTextChange)
        ShowNextFlavorText();
}

void ShopPortraitWidget::OnClick() {
    if (!_isFlavorTextTyping)
        ShowNextFlavorText();
}
}
