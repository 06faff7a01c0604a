#pragma once

#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/ui/Widget.h"
#include "factions/FactionTabPage.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace engine::ui {
class Label;
class Sprite;
class TextureWidget;
}
namespace Logic::Faction {
class Faction;
}
namespace Yaml {
struct Talks;
}
class SelectableButton;

namespace UI::Faction {

// One talk in the list.
class TalksNode : public SelectableWidget {
public:
    void Set(const Yaml::Talks& talks);

    REFLECTED_COMPONENT(TalksNode)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::SceneObject> _notification;
};

// What a faction has said to the player, as far as he can read it.
class TalksList : public engine::Component {
public:
    engine::Signal<const Yaml::Talks&> TalksClicked;

    void Show(const Logic::Faction::Faction& faction);

    REFLECTED_COMPONENT(TalksList)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<KInfiniteScrollView> _scrollView;
    KInfiniteScrollView::View<const Yaml::Talks*, TalksNode>* _view = nullptr;
};

// What one speaker says before another one does.
struct SpeechBlock {
    Shared::Faction::Messenger Messenger{};
    std::string Message;
    bool IsLast = false;
};

class TalkNode : public engine::Component {
public:
    void Set(const SpeechBlock& block);

    REFLECTED_COMPONENT(TalkNode)

private:
    engine::Ref<engine::ui::Sprite> _portraitSprite;
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;  // the player's own face
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _commentLabel;
    engine::Ref<engine::SceneObject> _separator;
};

// One talk, with the ways to the one before it and the next.
class TalksViewer : public engine::Component {
public:
    engine::Signal<const Yaml::Talks&> MoveToClicked;

    void Show(const Logic::Faction::Faction& faction, const Yaml::Talks& talks);
    static std::string NameOf(Shared::Faction::Messenger messenger);

    REFLECTED_COMPONENT(TalksViewer)

private:
    static std::vector<SpeechBlock> BlocksOf(const Yaml::Talks& talks);
    void UpdateTalksIndex(const Logic::Faction::Faction& faction, const Yaml::Talks& talks);
    void SetNeighbour(SelectableButton& button, std::string_view text, const Yaml::Talks* talks);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<SelectableButton> _prevButton;
    engine::Ref<SelectableButton> _nextButton;
    KInfiniteScrollView::View<SpeechBlock, TalkNode>* _view = nullptr;
};

// The talks of the factions that the player has met.
class TalksPage : public FactionTabPage {
public:
    engine::Signal<> TalksRead;  // for the first time

    void Refresh();
    bool Show(FactionType type, const Yaml::Talks* talks);  // false for a faction that he has not met
    bool Back();                                            // from a talk to the list; true when it was there already

    REFLECTED_COMPONENT(TalksPage)

protected:
    void OnTabSelected(FactionType type) override { Show(type, nullptr); }

private:
    engine::Ref<TalksList> _talksList;
    engine::Ref<TalksViewer> _talksViewer;
};
}
