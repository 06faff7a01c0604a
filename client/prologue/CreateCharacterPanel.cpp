/*
 * Leads the player through three steps to a first character: gender and job, then colours and body
 * size, then the name. The choices live in PrologueManager's LastCostumeInfo, reached through
 * Data(), so each handler writes there first and then refreshes the widgets or the figure. To()
 * switches between the steps, Back and Next choose the neighbour, and Confirm hands over to
 * PrologueManager. While that request runs, _isWaiting blocks both directions.
 */
#include "prologue/CreateCharacterPanel.h"

#include "core/ColorExtensions.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "gamedata/Players.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "prologue/PrologueManager.h"
#include "prologue/appearance/ColorTable.h"
#include "ui/UIManager.h"
#include "ui/UIModelRenderBuilder.h"
#include "ui/text/T.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Shared::Player::Job;
using Utils::Extensions::ToColor;
using Utils::Extensions::ToHex;

REFLECT_COMPONENT(CreateCharacterPanel, UIBase,
                  FIELDS(_titleText, _titlePreviousButton, _transitionButton, _area, _display, _textureViewer,
                         _profileSelectionPanel, _costumeSelectionPanel, _nameSelectionPanel, _genderSetToMaleButton,
                         _genderSetToFemaleButton, _jobs, _jobDescription, _areas, _colors, _bodySizeSelector,
                         _randomButton, _textInput, _nameRoleHelpLabel),
                  CALLS())

namespace {
constexpr int JobCount = 8;
constexpr float Tilt = 35, FacingThePlayer = 180;  // degrees

struct PaintableArea {
    std::string_view Name;
    std::string_view Table;
};
// The names are only marked for translation here; TryOpen translates them when it labels the
// nodes. The order matters: the first three places are also the indices into BodyColor.
constexpr PaintableArea Areas[] = {{T::N_("의상색1"), ColorTableLoader::ClothFile},
                                   {T::N_("의상색2"), ColorTableLoader::ClothFile},
                                   {T::N_("의상색3"), ColorTableLoader::ClothFile},
                                   {T::N_("머리색"), ColorTableLoader::HairFile},
                                   {T::N_("피부색"), ColorTableLoader::SkinFile}};
// Places of the hair and skin rows in Areas; ColorOfArea relies on them, so they must move along
// with the rows.
enum { HairArea = 3, SkinArea = 4 };

CreateCharacterData& Data() {
    return PrologueManager::Instance()->LastCostumeInfo;
}

// Each node hears which place it has.
void Fill(ListObjectPool<engine::SceneObject>& nodes, int count, const std::function<void(int)>& clicked) {
    nodes.Set(count);
    // The index is captured by value, so each node keeps its own number after the loop has ended.
    for (int i = 0; i < count; ++i)
        nodes.Get<Selectable>(i)->Clicked.Set([clicked, i] { clicked(i); });
}
void SelectOnly(const ListObjectPool<engine::SceneObject>& nodes, int index) {
    // An index that fits no node, such as -1, clears the whole selection.
    for (int i = 0; i < nodes.Count(); ++i)
        nodes.Get<Selectable>(i)->SetSelected(i == index);
}
engine::ui::Label* TextOf(const ListObjectPool<engine::SceneObject>& nodes, int index) {
    return nodes[index]->GetInChildren<engine::ui::Label>(true);
}
}

void CreateCharacterPanel::OnFirstFrame() {
    _titlePreviousButton->Clicked.Add(*this, &CreateCharacterPanel::Back);
    _transitionButton->Clicked.Add(*this, &CreateCharacterPanel::Next);
    _genderSetToMaleButton->Clicked.Add(*this, [this] { SetGender(true); });
    _genderSetToFemaleButton->Clicked.Add(*this, [this] { SetGender(false); });
    _randomButton->Clicked.Add(*this, &CreateCharacterPanel::RandomButtonClicked);
    _textInput->Changed.Add(*this, &CreateCharacterPanel::NameChanged);
    _bodySizeSelector->Changed.Add(*this, [this] {
        using Limits = CreateCharacterData;
        // The slider's 0 to 1 is spread over the allowed sizes, so 0.5 gives the size halfway
        // between SmallestBody and LargestBody. SelectArea does the reverse.
        Data().Costume().BodySize =
            Limits::SmallestBody + _bodySizeSelector->Value() * (Limits::LargestBody - Limits::SmallestBody);
        UpdateModel();
    });
    engine::ui::EventListener::Get(_textureViewer->Object())
        .Dragged.Add(*this, [this](engine::SceneObject*, engine::Vec2 delta) {
            // Only the sideways part of the drag counts: 30 to the right turns the figure from 180
            // to 150 degrees, while the tilt stays fixed.
            _yaw -= delta.x;
            if (_previewModel)
                _previewModel->Place().SetLocalEulerAngles({Tilt, _yaw, 0});
        });
    // When the viewer widget changes, its texture is filled again, provided there is a render to
    // fill it from.
    _textureViewer->Changed.Add(*this, [this](engine::ui::Widget*) {
        if (_modelRender)
            _modelRender->FillTexture(*_textureViewer);
    });
    _nameRoleHelpLabel->SetText(T::_("한글 10자, 영문 20자, 띄어쓰기, 특수문자 <em>-</em>및 <em>.</em> 사용 가능"));
}

// The render goes back to its builder and both pointers are cleared, because the drag handler, the
// viewer's handler and UpdateModel test them before use. SetPlayerModelViewer makes a new render
// at the next opening.
void CreateCharacterPanel::OnDisable() {
    UIModelRenderBuilder::Release(_modelRender);
    _modelRender = nullptr;
    _previewModel = nullptr;
    UIBase::OnDisable();
}

// The figure stands beside the choices, or above them.
void CreateCharacterPanel::OnScreenResized() {
    UIBase::OnScreenResized();
    const bool isPortrait = UIManager::IsPortrait;
    // Upright, the choices span from the left edge and meet the figure at 0.56 of the height;
    // otherwise the two share the width at 0.5.
    _area->Anchor.Left.Relative = isPortrait ? 0 : 0.5f;
    _area->Anchor.Top.Relative = isPortrait ? 0.56f : 1;
    _area->Anchor.Top.Absolute = isPortrait ? 0 : -96;
    _display->Anchor.Right.Relative = isPortrait ? 1 : 0.5f;
    _display->Anchor.Right.Absolute = isPortrait ? -24 : -12;
    _display->Anchor.Bottom.Relative = isPortrait ? 0.56f : 0;
    engine::ui::UpdateAnchorsBelow(Object());
}

bool CreateCharacterPanel::TryOpen() {
    // The nodes must exist before To() runs, since SetJob marks one of them as selected.
    Fill(_jobs->Nodes(), JobCount, [this](int index) { SetJob(index); });
    for (int i = 0; i < JobCount; ++i)
        TextOf(_jobs->Nodes(), i)->SetText(T::GetName(static_cast<Job>(i)));
    Fill(_areas->Nodes(), static_cast<int>(std::size(Areas)), [this](int index) { SelectArea(index); });
    for (int i = 0; i < _areas->Nodes().Count(); ++i)
        TextOf(_areas->Nodes(), i)->SetText(T::_(Areas[i].Name));
    _textInput->SetValue(Data().UserName);
    // Called here because To() passes SetGender the gender that is already set, which builds no
    // figure.
    SetPlayerModelViewer();
    To(State::SelectProfile);
    WaitForLoading(false);
    return UIBase::TryOpen();
}

void CreateCharacterPanel::To(State state) {
    _state = state;
    _profileSelectionPanel->SetActive(state == State::SelectProfile);
    _costumeSelectionPanel->SetActive(state == State::SelectCostume);
    _nameSelectionPanel->SetActive(state == State::SelectName);
    _titleText->SetText(state == State::SelectProfile   ? T::_("성별과 직업")
                        : state == State::SelectCostume ? T::_("캐릭터 생성")
                                                        : T::_("이름"));
    _transitionButton->SetText(state == State::SelectName ? T::_("이 이름으로 시작") : T::_("다음"));
    // Entering a step shows again what Data() holds, so going back and forth loses no choice.
    if (state == State::SelectProfile) {
        SetGender(Data().IsMale());
        SetJob(static_cast<int>(Data().Job));
        _jobs->ResetPosition();
    } else if (state == State::SelectCostume) {
        _areas->ResetPosition();
        SelectArea(_areaIndex);
    }
}

void CreateCharacterPanel::Back() {
    if (_isWaiting)
        return;
    // From the first step the way back leads out to the title; from the others it leads one step
    // back.
    if (_state == State::SelectProfile)
        PrologueManager::Instance()->ReturnToTitle();
    else
        To(_state == State::SelectName ? State::SelectCostume : State::SelectProfile);
}

void CreateCharacterPanel::Next() {
    if (_isWaiting)
        return;
    if (_state == State::SelectName)
        Confirm();
    else
        To(_state == State::SelectProfile ? State::SelectCostume : State::SelectName);
}

void CreateCharacterPanel::SetPlayerModelViewer() {
    constexpr float Margin = 0.08f;
    const engine::Bounds person{{-60, 0, -60}, {60, 200, 60}};
    if (!_modelRender)
        _modelRender = UIModelRenderBuilder::Make();
    if (!_modelRender)
        return;
    // A figure is made for one gender, so a change of gender needs a new one; colours and size are
    // then applied by UpdateModel before the figure is handed to the render.
    _previewModel = &PlayerManager::MakePlayerObject(Data().IsMale(), engine::Vec3(0), "", true, "Barehand_Stand");
    _yaw = FacingThePlayer;
    UpdateModel();
    _modelRender->SetModel(&_previewModel->Object(), person, Margin);
    _previewModel->Place().SetLocalEulerAngles({Tilt, _yaw, 0});
    _modelRender->FillTexture(*_textureViewer);
}

// Carries the current costume over to the figure. Without a figure it does nothing, so handlers
// may call it at any time.
void CreateCharacterPanel::UpdateModel() {
    if (!_previewModel)
        return;
    using Part = PlayerBehavior::CostumeType;
    const Messages::PlayerDisplay& costume = Data().Costume();
    _previewModel->ChangeCostumeColor(Part::Body, ItemColor(*costume.BodyColor));
    _previewModel->ChangeCostumeColor(Part::Hair, ItemColor(*costume.HairColor));
    _previewModel->ChangeCostumeColor(Part::Skin, ItemColor(*costume.SkinColor));
    _previewModel->ChangeBodySize(costume.BodySize);
    _previewModel->UpdateBodyScale();
}

void CreateCharacterPanel::SetGender(bool isMale) {
    // Must be compared before Data() is changed, or the figure would never be rebuilt.
    const bool isChanged = isMale != Data().IsMale();
    Data().SetGender(isMale);
    _genderSetToMaleButton->SetSelected(isMale);
    _genderSetToFemaleButton->SetSelected(!isMale);
    if (isChanged)
        SetPlayerModelViewer();
}

void CreateCharacterPanel::SetJob(int index) {
    Data().Job = static_cast<Job>(index);
    SelectOnly(_jobs->Nodes(), index);
    const auto job = Yaml::JobsYaml::Get(Data().Job);
    // A job without an entry in the table clears the text rather than leaving that of the job
    // before.
    _jobDescription->SetText(job ? std::string_view(job->description) : std::string_view());
}

// Gives the stored hex colour that the chosen area edits, for reading and for writing. The colours
// are dereferenced without a test, so the costume has to be filled already, as CreateRandomCostume
// does.
std::string& CreateCharacterPanel::ColorOfArea() {
    Messages::PlayerDisplay& costume = Data().Costume();
    if (_areaIndex == HairArea)
        return *costume.HairColor;
    if (_areaIndex == SkinArea)
        return *costume.SkinColor;
    return (*costume.BodyColor)[static_cast<std::size_t>(_areaIndex)];
}

void CreateCharacterPanel::SelectArea(int index) {
    _areaIndex = index;
    SelectOnly(_areas->Nodes(), index);
    FillColors();
    using Limits = CreateCharacterData;
    // Turns the size back into the slider's 0 to 1: SmallestBody gives 0 and LargestBody gives 1.
    _bodySizeSelector->SetValue(
        (Data().Costume().BodySize - Limits::SmallestBody) / (Limits::LargestBody - Limits::SmallestBody), false);
}

void CreateCharacterPanel::FillColors() {
    const auto& colors = ColorTableLoader::GetAll(Areas[_areaIndex].Table);
    int current = -1;
    // Capturing the palette by reference is sound because ColorTableLoader keeps it for the life
    // of the program.
    Fill(_colors->Nodes(), static_cast<int>(colors.size()), [this, &colors](int index) {
        ColorOfArea() = ToHex(colors[static_cast<std::size_t>(index)]);
        SelectOnly(_colors->Nodes(), index);
        UpdateModel();
    });
    for (int i = 0; i < _colors->Nodes().Count(); ++i) {
        const engine::Color& color = colors[static_cast<std::size_t>(i)];
        _colors->Nodes().Get<engine::ui::Sprite>(i)->SetColor(color);
        // The costume stores hex text, so the palette's colour is converted before comparing. If
        // several are equal, the last one is marked; if none is, current stays -1 and nothing is
        // selected.
        if (ToHex(color) == ColorOfArea())
            current = i;
    }
    SelectOnly(_colors->Nodes(), current);
    _colors->ResetPosition();
}

void CreateCharacterPanel::RandomButtonClicked() {
    Data().CreateRandomCostume(Data().IsMale());
    // Selecting the same area again brings the colour marks and the slider in line with the new
    // costume.
    SelectArea(_areaIndex);
    UpdateModel();
}

void CreateCharacterPanel::NameChanged() {
    const std::string name = CreateCharacterData::CleanName(_textInput->Value());
    // The field is rewritten only when cleaning changed something. It keeps a space at the end, so
    // that the player can go on to a second word, while the stored name is trimmed: "Ann " is kept
    // as "Ann".
    if (name != _textInput->Value())
        _textInput->SetValue(name);
    Data().UserName = Utils::Extensions::Trim(name);
}

void CreateCharacterPanel::Confirm() {
    const auto finish = [this](bool isOk) {
        if (!isOk)
            return;
        // Waiting begins before the request is sent and ends here only if it fails; the player
        // then reads the reason and can try again with the same data.
        WaitForLoading(true);
        PrologueManager::Instance()->FinishCreateCharacter([this](const std::string& reason) {
            WaitForLoading(false);
            UIManager::MessageBox()->Show(reason, MessageBox::OnOk());
        });
    };
    UIManager::MessageBox()->Show(T::_("[b][fad257]{0}[-][/b]{0:-으로} 캐릭터를 만드시겠습니까?", Data().UserName),
                                  finish);
}

void CreateCharacterPanel::WaitForLoading(bool isLoading) {
    _isWaiting = isLoading;
    _transitionButton->SetSuppressed(isLoading);
    _transitionButton->ShowLoadingRing(isLoading);
    // The way back is hidden as well, while the other button stays visible with its loading ring.
    _titlePreviousButton->Object().SetActive(!isLoading);
}
