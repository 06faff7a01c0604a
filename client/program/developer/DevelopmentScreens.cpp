/*
 * Fills a column of buttons that open neighbouring screens, show sample dialogs and curtains, or
 * send cheats, for trying out the UI by hand. OnFirstFrame prepares the settings and the button
 * pool, and the Add methods then append their entries through Add, which ties a text to a
 * callback. Reposition comes last, as it has to see all the buttons. From outside, a URI can open
 * a screen by name or press a button by its text.
 */
#include "developer/DevelopmentScreens.h"

#include "buildings/Artifact.h"
#include "buildings/drawing/ColorSelectorPopup.h"
#include "core/ColorExtensions.h"
#include "core/DeviceInfo.h"
#include "core/Session.h"
#include "crafting/dyeing/DyeGroup.h"
#include "crafting/repair/RepairGroup.h"
#include "developer/diagnostics/Overlays.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/Widget.h"
#include "hud/alarms/AlarmGroup.h"
#include "hud/alarms/ChapterGroup.h"
#include "items/InventoryGroup.h"
#include "items/InventorySystem.h"
#include "items/NumberInputPopup.h"
#include "login/DefaultLoadingCurtain.h"
#include "market/shop/UIModelViewer.h"
#include "messages/progression/Quest.h"
#include "messages/world/Cheat.h"
#include "net/Connections.h"
#include "progression/EncyclopediaSystem.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "prologue/PrologueLoadingCurtain.h"
#include "render/materials/ColorTable.h"
#include "settings/ConfigSystem.h"
#include "ui/TooltipBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/BlurMaskingGroup.h"
#include "uikit/MessageBox.h"
#include "uikit/MessageBoxSlideSelector.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/curtains/ReconnectLoadingCurtain.h"
#include "uikit/curtains/TeleportLoadingCurtain.h"
#include "uikit/curtains/TransitionCurtain.h"
#include "uikit/effects/DogeEffect.h"
#include "uikit/popups/ConfirmPopup.h"
#include "uikit/popups/GenericSelector.h"
#include "uikit/popups/LineTooltip.h"
#include "uikit/popups/MenuTooltip.h"
#include "uikit/popups/TextInputPopup.h"
#include "uikit/popups/WidgetTooltipControl.h"

using engine::Concat;

REFLECT_COMPONENT(DevelopmentScreens, UIBase, FIELDS(_button, _note), CALLS())

void DevelopmentScreens::OnFirstFrame() {
    DeviceInfo::Init();  // no game manager has done either here
    ConfigSystem::Initialize();
    // The pool needs its base and Init before the first Add takes a button from it.
    _buttons.SetBase(_button);
    _buttons.SetUseBase(true);
    _buttons.Init();
    // The order of these calls is the order in the column. It also decides which buttons get index
    // 0 and 1, which the waiting ring and the blur sample use.
    AddScreens();
    AddQuestions();
    AddPopups();
    AddWork();
    AddCurtains();
    AddSamples();
    _buttons.Reposition({0, -1, 0}, 8);
}

void DevelopmentScreens::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    methods.Add("", *this, &DevelopmentScreens::OpenScreen);
    methods.Add("Press", *this, &DevelopmentScreens::Press);
}

void DevelopmentScreens::Press(std::string_view text) {
    // The text must match exactly. The loop does not stop at the first match, so buttons with the
    // same text are all clicked.
    for (SelectableButton* button : _buttons)
        if (button->Text() == text)
            button->OnClick();
}

void DevelopmentScreens::OpenScreen(std::string_view name) {
    // Only objects under the same parent as this screen are searched, so a screen has to stand
    // beside it to be found.
    for (const engine::SceneObject* object : Object().Parent()->Children())
        if (auto* screen = object->Get<UIBase>(); screen && object->Name == name)
            screen->Open();
}

void DevelopmentScreens::AddScreens() {
    // Unlike OpenScreen, this leaves out screens whose type is not Openable, so those can be
    // reached by URI without having a button.
    for (const engine::SceneObject* object : Object().Parent()->Children())
        if (const auto* screen = object->Get<UIBase>(); screen && screen->Type() == UIType::Openable)
            Add(object->Name, [name = object->Name](SelectableButton&) {
                // Goes by URI to OpenScreen instead of opening the object directly, so a click
                // tries out the URI handling as well. The name is copied into the callback and the
                // object is looked up anew on each click.
                UIUtility::OpenUri("", Concat("ui://Development/", name));
            });
}

void DevelopmentScreens::AddSamples() {
    using UI::Alarm::RewardEffectType;
    // Makes a click handler for one alarm. The texts are captured as bare pointers, so they must
    // be literals or live as long as the button does.
    const auto announce = [](const char* main, const char* sub, RewardEffectType type) {
        return [=](SelectableButton&) { UI::Alarm::AlarmGroup::RewardAlarm({.Main = main, .Sub = sub}, type); };
    };
    Add("알림: 발견", announce("바람받이 풀밭", "워프 에너지 불균형점을 발견했습니다", RewardEffectType::ExplorePOI));
    Add("알림: 레벨", announce("15레벨", "이 되었습니다", RewardEffectType::LevelUp));
    // One test component on this object serves the three bush buttons, which share it through this
    // pointer. Calling this again would find the same component.
    auto* bushes = &Object().GetOrAdd<MeshSpriteTest>();
    Add("덤불: 그림", [bushes](SelectableButton&) { bushes->SwitchSprite(); });
    Add("덤불: 모형", [bushes](SelectableButton&) { bushes->SwitchMesh(); });
    Add("덤불: 번갈아", [bushes](SelectableButton&) { bushes->Toggle(); });
    Add("말잔치", [](SelectableButton&) {
        if (auto* words = UIEffectController::Instance()->Play<DogeEffect>(engine::Vec3(0)))
            words->SetTextPools({"우와", "이런 불꽃", "참 공룡", "너무 섬"});
    });
    Add("쪽지", [this](SelectableButton& button) { _note->Show(&button.Object(), {8, 0}); });
    // The count lives in the callback itself, which is why it is mutable. It goes up with each
    // click, from (1) to (2) and so on, so repeated messages can be told apart.
    Add("알림", [count = 0](SelectableButton&) mutable {
        UIManager::SystemMsg(Concat("가방이 가득 차서 물건을 더 주울 수 없습니다. (", ++count, ')'), 3);
    });
    Add("흐림", [this](SelectableButton&) {
        if (auto* blur = UIManager::FindScript<BlurMaskingGroup>()) {
            // The button is handed over before Open, so the group already knows it when it opens.
            blur->AddObject(&_buttons[1]->Object());
            blur->Open();
        }
    });
    // Each pair is the text of a button and the cheat command that it sends to the game server.
    for (const auto& [name, cheat] : {std::pair{"전투", "fight 2003"}, {"죽음", "hurt 500"}, {"쓰러진 사람", "fall"}})
        Add(name, [this, cheat](SelectableButton&) {
            Connections::Frontend().Send(Messages::Cheat{cheat});
            // Takes this screen and its buttons away, so that the scene is uncovered while the
            // cheat plays out.
            Object().SetActive(false);
        });
    // An invented quest result with 120 TStone, a stone_axe of level 3 and a branch of level 1.
    // Both buttons below keep a copy, because this local is gone when they are clicked.
    const Messages::QuestRewardResults finished{
        .QuestId = "find_photo",
        .Reward = Messages::RewardInfo{.Currency = {{{Shared::Economy::Currency::TStone, 120}}},
                                       .Items = {{{.PrototypeId = "stone_axe", .Level = 3, .Count = 1},
                                                  {.PrototypeId = "branch", .Level = 1, .Count = 1}}}}};
    Add("완결", [finished](SelectableButton&) {
        if (auto* chapters = UIManager::FindScript<UI::Alarm::ChapterGroup>())
            chapters->Show(finished);
    });
    Add("보상", [finished](SelectableButton&) {
        UIManager::Popup()->Tooltip<ReceiveRewardsPopup>()->ShowQuestRewarded(finished);
    });
    Add("타이틀로", [](SelectableButton&) { engine::LoadScene("Title"); });
}

void DevelopmentScreens::AddCurtains() {
    Add("장막: 들어가기", [](SelectableButton&) {
        EncyclopediaSystem::Instance();  // has something to read
        // The curtain is shown after an invented region has been put into the session. The region
        // stays there afterwards, so whatever reads the session later gets it too.
        Session::Region = ExploreData::Region(Shared::Region::Role::Rural, "home");
        Session::Region.Name = "바람 잔 바닷가";
        UIManager::ShowLoadingCurtain<DefaultLoadingCurtain>();
    });
    Add("장막: 다시 연결", [this](SelectableButton&) {
        // Plays the end of a reconnection by calling Connected two seconds later. The callback
        // holds a bare pointer, so the curtain is also given as the owner of the delayed call.
        if (auto* curtain = UIManager::ShowLoadingCurtain<ReconnectLoadingCurtain>())
            Object().Owner().CallLater(*curtain, 2, [curtain] { curtain->Connected(); });
    });
    Add("장막: 이동", [](SelectableButton&) { UIManager::ShowLoadingCurtain<TeleportLoadingCurtain>(); });
    Add("장막: 첫날", [](SelectableButton&) { UIManager::ShowLoadingCurtain<PrologueLoadingCurtain>(); });
    Add("장막: 번쩍", [](SelectableButton&) {
        if (auto* curtain = UIManager::ShowLoadingCurtain<TransitionCurtain>())
            curtain->ShowRoutine(0.3f, {1, 1, 1});
    });
    // The ring appears on the first button of the column, not on the one that was clicked.
    Add("기다리는 고리", [this](SelectableButton&) { _buttons[0]->ShowLoadingRing(true); });
}

void DevelopmentScreens::AddQuestions() {
    // Reports which answer came back. The callbacks take a copy, because they run after this
    // method has returned.
    const auto tell = [](bool isOk) { UIManager::SystemMsg(isOk ? "확인" : "취소", 2); };
    Add("질문: 하나", [](SelectableButton&) {
        UIManager::MessageBox()->Show("섬의 날씨가 바뀌었습니다.", "바람이 잦아들 때까지 배를 띄울 수 없습니다.",
                                      [] {});
    });
    Add("질문: 둘", [tell](SelectableButton&) {
        MessageBox& box = *UIManager::MessageBox();
        // The rows have to be in the box before Show. The second key is a long German word, which
        // shows how the layout copes with a wide label.
        box.AddKeyValueInfo("내구도", "48/60");
        box.AddKeyValueInfo("Widerstandsfähigkeit", "12 %");
        box.Show("<em>단단한 돌도끼</em>를 버리시겠습니까?", "버린 물건은 다시 찾을 수 없습니다.", tell);
    });
    Add("질문: 값", [tell](SelectableButton&) {
        UIManager::MessageBox()->ShowPayConfirm(12480, Shared::Economy::Currency::TStone, "땅을 넓히시겠습니까?", tell);
    });
    Add("질문: 개수", [](SelectableButton&) {
        MessageBox& box = *UIManager::MessageBox();
        MessageBoxSlideSelector& count = *box.SlideSelector();
        // The function words the slider's value for display by adding the Korean counter to it.
        count.Set(0, 60, 20, 5, [](float value) { return Concat(value, "개"); });
        box.SetCustomWidget(*count.Widget(), MessageBox::Position::Center);
        // Capturing this reference refers to the selector in the box, not to the local name, so it
        // holds after this function returns. The value is read when the answer comes, not when the
        // question is shown.
        box.Show("몇 개를 꺼내시겠습니까?", [&count](bool isOk) {
            if (isOk)
                UIManager::SystemMsg(Concat("통나무 ", count.Value, "개를 꺼냈습니다."), 3);
        });
    });
    Add("질문: 모형", [tell](SelectableButton&) {
        MessageBox& box = *UIManager::MessageBox();
        // The box hands out a widget, and the viewer proper is found among its children. It is
        // used unchecked, so the widget must contain one.
        box.ModelViewer()->Object().GetInChildren<UIModelViewer>(true)->SetPlainModel(
            "Models/Animals/Raptor.prefab", {35, 180, 0}, -40, 0, {}, UIModelViewer::DefaultAnimalPlay(false, false));
        box.SetCustomWidget(*box.ModelViewer(), MessageBox::Position::Top);
        box.Show("이 공룡을 길들이시겠습니까?", tell);
    });
    Add("질문: 여럿", [](SelectableButton&) {
        const std::vector<MessageBox::ButtonText> answers{{"가까운 섬으로", true}, "Zurück zur Heimatinsel", "취소"};
        // The callback gets the index of the answer, counted from 0, so 1 is added for the
        // message: the first answer is reported as "1번째".
        UIManager::MessageBox()->Show(
            "어디로 떠나시겠습니까?", [](int answer) { UIManager::SystemMsg(Concat(answer + 1, "번째"), 2); }, answers);
    });
}

void DevelopmentScreens::AddPopups() {
    // Shows what a popup has returned. It is copied into the callbacks, which run after this
    // method has ended.
    const auto tell = [](const std::string& text) { UIManager::SystemMsg(text, 2); };
    Add("팝업: 초대", [tell](SelectableButton&) {
        auto* popup = UIManager::Popup()->Tooltip<ConfirmPopup>();
        popup->AddButton({"수락", true}, [tell] { tell("수락"); }).AddButton("거절", [tell] { tell("거절"); });
        // Covers a popup that goes away without either button being pressed, so each of the three
        // outcomes has its own message.
        popup->OnCancel([tell] { tell("대답 없음"); });
        popup->Show("<em>하늘다람쥐</em> 님이 파티에 초대했습니다.", 10);
    });
    Add("팝업: 고르기", [tell](SelectableButton&) {
        auto* popup = UIManager::Popup()->Tooltip<GenericSelector>();
        // The same selector may have been filled before, so its old contents are cleared. This
        // must come before the setters below, or it would wipe what they set.
        popup->ResetArguments();
        popup->SetTitle("언어");
        popup->SetInfo("다시 시작하면 바뀝니다.");
        for (const char* language : {"한국어", "English", "Deutsch", "Bahasa Indonesia", "Español", "Français"})
            popup->AddItem(language);
        // Indices follow the order of the items added, so 0 preselects "한국어". The callback below
        // adds 1, and reports that item as "1번째".
        popup->DefaultSelectedIndex(0);
        popup->BlurOn();
        popup->SetSelected([tell](int index) { tell(Concat(index + 1, "번째")); });
        popup->Show();
    });
    Add("팝업: 이름", [tell](SelectableButton&) {
        // The callback receives the entered text, so tell can be passed as it is.
        UIManager::Popup()->Tooltip<TextInputPopup>()->Show(tell, "집의 새 이름을 정해 주세요.", "바닷가 오두막");
    });
    Add("팝업: 값", [tell](SelectableButton&) {
        UIManager::Popup()->Tooltip<NumberInputPopup>()->Show(
            1200, Shared::Economy::Currency::TStone, "얼마에 파시겠습니까?",
            [tell](std::int64_t value) { tell(Concat(value)); }, 99'999'999);
    });
    Add("팝업: 도움말", [](SelectableButton& button) {
        auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
        popup->Set("돌창", "Lv. 3", "돌을 깨서 만든 창. 가까운 짐승을 찌르거나 멀리 던질 수 있다.", 420);
        // The clicked button is the anchor, and the popup stands 8 to the side of it.
        popup->Show(&button.Object(), {8, 0});
    });
    Add("팝업: 메뉴", [tell](SelectableButton& button) {
        auto* popup = UIManager::Popup()->Tooltip<MenuTooltip>();
        // The last entry is long on purpose of width: the menu has to fit it beside two short
        // ones.
        popup->Set("뗏목", {"타기", "고치기", "Zur Heimatinsel umbenennen"},
                   [tell](int index) { tell(Concat(index + 1, "번째")); });
        popup->Show(&button.Object(), {8, 0});
    });
    Add("팝업: 색", [tell](SelectableButton&) {
        // Reads one of the numbered colour tables: palette(5) loads color_board_L05.raw.
        const auto palette = [](int number) {
            return ColorTableLoader::GetAll(Concat("color_board_L0", number, ".raw"));
        };
        auto* popup = UIManager::Popup()->Tooltip<ColorSelectorPopup>();
        // The three lists go together by index, one entry for each tab: its palette, its starting
        // colour and its name. The first tab starts with the first colour of table 1, the second
        // with the last one of table 5, so neither table may be empty.
        popup->Set({palette(1), palette(5)}, {palette(1).front(), palette(5).back()}, {"나무", "깃발"}, 0,
                   [tell](int tab, const engine::Color& color) {
                       // The tab is counted from 0 and shown from 1, followed by the colour in
                       // hexadecimal.
                       tell(Concat(tab + 1, ": ", Utils::Extensions::ToHex(color)));
                   });
        popup->Show();
    });
    Add("팝업: 줄", [](SelectableButton& button) {
        auto* popup = UIManager::Popup()->Tooltip<LineTooltip>();
        // A line has a name, a value and lines below it. The second one leaves its own value empty
        // and is broken down into two parts instead.
        popup->Set("장터 수수료", {{"등록", "10", {}}, {"부족 할인", "", {{"깃발", "-1%", {}}, {"탑", "-2%", {}}}}});
        popup->Show(&button.Object(), {8, 0});
    });
}

void DevelopmentScreens::AddWork() {
    Add("수리", [](SelectableButton&) {
        // The first repairable item is opened, and the return ends the search there. If the player
        // has none, the click does nothing.
        for (const auto& item : InventorySystem::Instance().PlayerItemList())
            if (item->IsRepairable())
                return UIManager::FindScript<RepairGroup>()->Open(item);
    });
    Add("염색", [](SelectableButton&) {
        // The first artifact found in the world is used, whatever kind it is, and without one the
        // click does nothing.
        if (const auto workbenches = engine::World::Current().FindAll<Artifact>(); !workbenches.empty())
            UIManager::FindScript<DyeGroup>()->Open(*workbenches.front(), DyeGroup::Mode::Dyeing);
    });
    Add("먹기", [](SelectableButton&) { UIManager::FindScript<InventoryGroup>()->OpenEatFoodPopup(); });
}

void DevelopmentScreens::Add(const std::string& text, std::function<void(SelectableButton&)> call) {
    SelectableButton* button = _buttons.Add();
    // When the pool gives no button, the entry is left out and the others are not affected.
    if (!button)
        return;
    button->SetText(text);
    // Set replaces the callback of a button that the pool may hand out again, where Add would put
    // a second one beside it. The button is passed on to the callback, so that a popup can be
    // anchored to it.
    button->Clicked.Set([button, call = std::move(call)]() mutable { call(*button); });
}
