/*
 * Lets a player settle the sex, job, costume and name of a new character in three steps. Sex, job
 * and name are written straight into the LastCostumeInfo of PrologueManager, so a panel that opens
 * again finds them as they were left. UpdateModel carries that record to the portrait and to the
 * preview model, which lives from SetPlayerModelViewer until OnDisable. To switches the steps and
 * loads their widgets from the record, Back and Next pick the step, and Confirm hands the result
 * to the manager. While its answer is awaited, _isWaiting makes Back and Next do nothing.
 */
#include "prologue/CreateCharacterPanel.h"

#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/Tweens.h"
#include "gamedata/Players.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "player/appearance/PortraitBuilder.h"
#include "player/appearance/PrologueCostumeTable.h"
#include "progression/SkillTree.h"
#include "prologue/PrologueManager.h"
#include "prologue/creation/NodeChoice.h"
#include "prologue/creation/SelectCostumePanel.h"
#include "sound/SoundManager.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIModelRenderBuilder.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Shared::Player::Job;

REFLECT_COMPONENT(CreateCharacterPanel, UIBase,
                  FIELDS(_titleText, _titlePreviousButton, _transitionButton, _area, _display, _textureViewer,
                         _profileSelectionPanel, _costumeSelectionPanel, _nameSelectionPanel, _genderSetToMaleButton,
                         _genderSetToFemaleButton, _jobs, _jobSkills, _jobDescription, _presenceOfSkillButton,
                         _presenceOfSkillDescPanel, _portrait, _textInput, _nameRoleHelpLabel, _nameRoleDetails),
                  CALLS())

namespace {
// The index of a job button is cast to Job and back, so the values of Job must run from 0 without
// a gap for as many entries as the table of body models has.
constexpr int JobCount{std::size(PrologueCostumeTable::NormalBodyModels)};
constexpr float FacingThePlayer = 180;  // degrees

CreateCharacterData& Data() {
    return PrologueManager::Instance()->LastCostumeInfo;
}

// A step that goes is switched off at once. One that comes is made active first, then set to alpha
// 0 and faded in over 0.2 seconds.
void ShowStep(engine::SceneObject& step, bool isShown) {
    constexpr float FadeTime = 0.2f;
    step.SetActive(isShown);
    if (!isShown)
        return;
    step.Get<engine::ui::Widget>()->SetAlpha(0);
    engine::ui::TweenAlpha::Begin(step, FadeTime, 1);
}
}

void CreateCharacterPanel::OnFirstFrame() {
    _titlePreviousButton->Clicked.Add(*this, &CreateCharacterPanel::Back);
    _transitionButton->SetClickSound(UISound::ClickType::ButtonHighlight);
    _transitionButton->Clicked.Add(*this, &CreateCharacterPanel::Next);
    _genderSetToMaleButton->Clicked.Add(*this, [this] { SetGender(true); });
    _genderSetToFemaleButton->Clicked.Add(*this, [this] { SetGender(false); });
    _presenceOfSkillButton->Clicked.Add(
        *this, [this] { _presenceOfSkillDescPanel->SetActive(!_presenceOfSkillDescPanel->IsActive()); });
    _costumeSelectionPanel->Changed.Add(*this, &CreateCharacterPanel::UpdateModel);
    _textInput->SetPlaceholder(T::_("이름"));
    _textInput->Changed.Add(*this, &CreateCharacterPanel::NameChanged);
    engine::ui::EventListener::Get(_textureViewer->Object())
        .Dragged.Add(*this, [this](engine::SceneObject*, engine::Vec2 delta) {
            // A drag of 30 to the right takes the yaw from 180 to 150. The sum is kept in _yaw, so
            // the next drag goes on from where this one ended.
            _yaw -= delta.x;
            if (_previewModel)
                _previewModel->Place().SetLocalRotation(UIModelRender::SeenFromAbove(_yaw));
        });
    _textureViewer->Changed.Add(*this, [this](engine::ui::Widget*) {
        if (_modelRender)
            _modelRender->FillTexture(*_textureViewer);
    });
    _nameRoleHelpLabel->SetText(LocalizeUtil::GetNameRoleHelpText());
    _nameRoleDetails->SetText(LocalizeUtil::GetNameRoleDescription());
}

// Both references are cleared after the release, because the drag and texture handlers and
// UpdateModel test them for null, and SetPlayerModelViewer makes a new render only when there is
// none.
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
    // Upright, the steps fill the lower 56 percent and the figure the rest: in a parent 1000 high
    // they meet at 560. Held sideways, the steps take the right half, 96 below the top, and the
    // figure ends 12 short of the middle. The two values of 0.56 must stay equal, or the parts
    // overlap or gape.
    _area->Anchor.Left.Relative = isPortrait ? 0 : 0.5f;
    _area->Anchor.Top.Relative = isPortrait ? 0.56f : 1;
    _area->Anchor.Top.Absolute = isPortrait ? 0 : -96;
    _display->Anchor.Right.Relative = isPortrait ? 1 : 0.5f;
    _display->Anchor.Right.Absolute = isPortrait ? -24 : -12;
    _display->Anchor.Bottom.Relative = isPortrait ? 0.56f : 0;
    engine::ui::UpdateAnchorsBelow(Object());
}

// The job buttons are filled before their names are set and before To can mark one of them.
// WaitForLoading comes after To, since it shows or hides the back button by the state that To has
// just set. The panel opens on the costume; the profile is reached by going back.
bool CreateCharacterPanel::TryOpen() {
    NodeChoice::Fill(_jobs->Nodes(), JobCount, [this](int index) { SetJob(index); });
    for (int i = 0; i < JobCount; ++i)
        NodeChoice::SetText(_jobs->Nodes(), i, T::GetName(static_cast<Job>(i)));
    _textInput->SetValue(Data().UserName);
    SetPlayerModelViewer();
    To(State::SelectCostume);
    WaitForLoading(false);
    return UIBase::TryOpen();
}

// All three steps are set on each call, so just one is left active whatever was shown before.
// Entering a step copies the stored choices into its widgets.
void CreateCharacterPanel::To(State state) {
    _state = state;
    ShowStep(*_profileSelectionPanel, state == State::SelectProfile);
    ShowStep(_costumeSelectionPanel->Object(), state == State::SelectCostume);
    ShowStep(*_nameSelectionPanel, state == State::SelectName);
    _titleText->SetText(state == State::SelectProfile   ? T::_("성별과 직업")
                        : state == State::SelectCostume ? T::_("캐릭터 생성")
                                                        : T::_("이름"));
    _titlePreviousButton->Object().SetActive(state != State::SelectProfile);
    _transitionButton->SetText(state == State::SelectName ? T::_("이 이름으로 시작") : T::_("다음"));
    if (state == State::SelectProfile) {
        // The sex is the stored one, so SetGender only marks the buttons here and doesn't make the
        // preview model anew.
        SetGender(Data().IsMale());
        SetJob(static_cast<int>(Data().Job));
        _jobs->ResetPosition();
    } else if (state == State::SelectCostume) {
        _costumeSelectionPanel->Show(Data());
    }
}

void CreateCharacterPanel::Back() {
    if (_isWaiting)
        return;
    // From the name it goes to the costume, from the costume to the profile. On the profile itself
    // the button is hidden.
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

// The sex of a body is given when it is made, so a change of sex comes through here again and
// makes another. The render is kept and used for the new one. Without a render there is no preview
// model, and UpdateModel then serves the portrait alone.
void CreateCharacterPanel::SetPlayerModelViewer() {
    constexpr float Margin = 0.08f;
    // The box is the same for all costumes: 120 wide and deep, and 200 high from the feet up.
    const engine::Bounds person{{-60, 0, -60}, {60, 200, 60}};
    if (!_modelRender)
        _modelRender = UIModelRenderBuilder::Make();
    if (!_modelRender)
        return;
    _previewModel = &PlayerManager::MakePlayerObject(Data().IsMale(), engine::Vec3(0), "", true, "Barehand_Stand");
    _yaw = FacingThePlayer;
    // The model is dressed before the render gets it, and turned to the starting yaw after that.
    UpdateModel();
    _modelRender->SetModel(&_previewModel->Object(), person, Margin);
    _previewModel->Place().SetLocalRotation(UIModelRender::SeenFromAbove(_yaw));
    _modelRender->FillTexture(*_textureViewer);
}

// Brings the portrait and the model into line with the record. Another body, hair or beard needs
// the whole display to be set; if these three are the same, colours and size are changed on the
// model as it stands, which spares a new outfit for each move of a colour or size.
void CreateCharacterPanel::UpdateModel() {
    PortraitBuilder::Set(Data().CreatePortraitArgument(), *_portrait);
    if (!_previewModel)
        return;
    using Part = PlayerBehavior::CostumeType;
    const Messages::PlayerDisplay costume = Data().DressedCostume();
    // This is a reference into the model and not a copy, so the comparisons with it have to come
    // before SetDisplay.
    const Messages::PlayerDisplay& worn = _previewModel->Display;
    _previewModel->Costume().ApplySkinEffect(Data().BodyModelType == CreateCharacterData::ClothState::Torn ? "dirty"
                                                                                                           : "");
    if (costume.Body != worn.Body)
        _previewModel->PlayMotionsForcely(1, {"Avatar_Dress", "Barehand_Stand"});
    if (costume.Body != worn.Body || costume.Hair != worn.Hair || costume.Beard != worn.Beard)
        return PlayerManager::SetDisplay(*_previewModel, costume);
    // DressedCostume must have set the colours of body, hair and skin, for they are dereferenced
    // without a test.
    _previewModel->ChangeCostumeColor(Part::Body, ItemColor(*costume.BodyColor));
    _previewModel->ChangeCostumeColor(Part::Hair, ItemColor(*costume.HairColor));
    _previewModel->ChangeCostumeColor(Part::Skin, ItemColor(*costume.SkinColor));
    _previewModel->ChangeBodySize(costume.BodySize);
    _previewModel->UpdateBodyScale();
}

void CreateCharacterPanel::SetGender(bool isMale) {
    // Compared before the record is overwritten; afterwards the two would be equal and the model
    // would keep its old sex.
    const bool isChanged = isMale != Data().IsMale();
    Data().SetGender(isMale);
    _genderSetToMaleButton->SetSelected(isMale);
    _genderSetToFemaleButton->SetSelected(!isMale);
    if (isChanged)
        SetPlayerModelViewer();
}

void CreateCharacterPanel::SetJob(int index) {
    Data().Job = static_cast<Job>(index);
    NodeChoice::SelectOnly(_jobs->Nodes(), index);
    // A job without a record leaves both texts empty. The words for "no skills" are kept for a job
    // that has a record with no categories in it.
    const auto job = Yaml::JobsYaml::Get(Data().Job);
    std::string skills;
    if (job)
        for (const auto& [category, level] : job->category_levels)
            skills += engine::Concat(skills.empty() ? "" : ", ",
                                     T::_("{1:lv:} {0}", Logic::Skill::Util::CategoryLocalizeName(category), level));
    _jobSkills->SetText(job && skills.empty() ? T::_("스킬 없음") : std::string_view(skills));
    _jobDescription->SetText(job ? std::string_view(job->description) : std::string_view());
    UpdateModel();
}

// The cleaned name goes back into the field only when cleaning has changed it, so a name that is
// already clean isn't set again. Trimming touches the stored name alone: a space at the end that
// CleanName lets through stays in the field while he types on.
void CreateCharacterPanel::NameChanged() {
    const std::string name = CreateCharacterData::CleanName(_textInput->Value());
    if (name != _textInput->Value())
        _textInput->SetValue(name);
    Data().UserName = Utils::Extensions::Trim(name);
}

void CreateCharacterPanel::Confirm() {
    const auto finish = [this](bool isOk) {
        if (!isOk)
            return;
        SoundManager::PlayEvent("ui_new_character_created");
        AdvertisingKit::TrackEvent("Prologue", "CharacterNamingFinished");
        // Set before the request goes out, so that a second press of the button can't send it
        // again. The callback lifts it and shows the reason, and he is still at the name step to
        // try another.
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
    // The back button returns after the wait only where there is a step to go back to.
    _titlePreviousButton->Object().SetActive(!isLoading && _state != State::SelectProfile);
}
