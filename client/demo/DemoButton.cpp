/*
 * Runs the two components of a demo screen. The button remembers its colour and label text at
 * creation and derives each tint and each new label from those, so that neither effect piles up.
 * The list turns one template row into _count rows at its creation and fills them from a small
 * fixed table.
 */
#include "demo/DemoButton.h"

#include "engine/documents/Clone.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiTypes.h"

using namespace engine;
using namespace engine::ui;

REFLECT_COMPONENT(DemoButton, Component, FIELDS(), CALLS())
REFLECT_COMPONENT(DemoList, Component, FIELDS(_row, _count), CALLS())

void DemoButton::OnCreate() {
    if (const auto* widget = Object().Get<Widget>())
        _color = widget->Color();
    if (const auto* label = Object().GetInChildren<Label>())
        _text = label->Text();
}

void DemoButton::Tint(float light) {
    // Scales the remembered colour and leaves alpha alone: a light of 0.8 brings a channel of 0.5
    // to 0.4 within 0.08 seconds.
    TweenColor::Begin(Object(), 0.08f, {_color.R * light, _color.G * light, _color.B * light, _color.A});
}

void DemoButton::OnPress(bool isDown) {
    Tint(isDown ? 0.8f : 1);
}

void DemoButton::OnHover(bool isOver) {
    Tint(isOver ? 0.93f : 1);
}

void DemoButton::OnClick() {
    if (auto* label = Object().GetInChildren<Label>())
        label->SetText(Concat(_text, " ", ++_clicks));
}

void DemoList::OnCreate() {
    struct Goods {
        const char* Icon;
        const char* Name;
        const char* Seller;
        int Price;
    };
    constexpr Goods Market[] = {
        {"stone", "단단한 돌", "모래무지 · 5시간 전", 240}, {"log", "곧은 통나무", "솔방울 · 2시간 전", 360},
        {"rope", "질긴 밧줄", "바닷바람 · 3시간 전", 420},  {"leather", "두꺼운 가죽", "하늘다람쥐 · 내 물건", 880},
        {"feather", "푸른 깃털", "달맞이 · 어제", 1500},    {"claw", "굽은 발톱", "돌고래 · 어제", 2300},
        {"torch", "마른 횃불", "Zoë · 그저께", 60},         {"mushroom", "붉은 버섯", "ธนา · 사흘 전", 35}};
    const float top = Object().Get<Panel>()->LocalRect().Top() - 12;
    // Without a template row nothing is made.
    for (int i = 0; i < _count && _row; ++i) {
        // Row 0 is the template itself, so a count of 5 makes only four clones.
        SceneObject& row = i == 0 ? *_row : Clone(*_row, _row->Parent());
        // The table starts over after its eight entries: row 9 shows the second one.
        const Goods& goods = Market[i % std::size(Market)];
        row.Name = Concat("Row_", i);
        // Each row lies 132 units below the one before, the first 12 below the panel's top; x is
        // the template's.
        row.Place().SetLocalPosition({_row->Place().LocalPosition().x, top - 132 * static_cast<float>(i), 0});
        row.FindBelow("Icon")->Get<Sprite>()->SetSpriteName(goods.Icon);
        row.FindBelow("Name")->Get<Label>()->SetText(Concat(goods.Name, " [size=20][B6B1A1]Lv.", 7 + i, "[-][/size]"));
        row.FindBelow("Seller")->Get<Label>()->SetText(goods.Seller);
        row.FindBelow("Price")->Get<Label>()->SetText(Concat(goods.Price));
    }
}
