#pragma once

#include <vector>

#include "progression/EncyclopediaSystem.h"
#include "ui/UIBase.h"
#include "uikit/SelectableWidget.h"

namespace UI::Control {
class IconTabList;
}
namespace engine::ui {
class Label;
}
class KGridScrollView;
class KScrollView;

// A memo in the grid, by its number.
class EncyclopediaMemoItem : public SelectableWidget {
public:
    int Index = 0;

    void Set(int index);

    REFLECTED_COMPONENT(EncyclopediaMemoItem)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ButtonMedium; }

private:
    engine::Ref<engine::ui::Label> _indexLabel;
};

// The memos of one type that the player has found.
class EncyclopediaMemoList : public engine::Component {
public:
    using MemoType = EncyclopediaData::MemoType;

    engine::Signal<MemoType, int> MemoSelected;

    void ShowAvailableMemoes(MemoType type, int initIndex);  // beginning with that memo; -1 for the first

    REFLECTED_COMPONENT(EncyclopediaMemoList)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _memoCountLabel;
    engine::Ref<KGridScrollView> _memoList;
    engine::Ref<engine::SceneObject> _noData;
    MemoType _type = MemoType::Invalid;
};

// One memo, and the ways to the one before and the next.
class EncyclopediaMemoWidget : public engine::Component {
public:
    using MemoType = EncyclopediaData::MemoType;

    void ShowMemos(MemoType type, int memoId);
    int Current() const { return _memoList.empty() ? -1 : _memoList[static_cast<std::size_t>(_currentIndex)]; }
    MemoType Type() const { return _type; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(EncyclopediaMemoWidget)

private:
    void Show(int position);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _memoLabel;
    engine::Ref<engine::ui::Label> _pageLabel;
    engine::Ref<engine::ui::Label> _indexLabel;
    engine::Ref<Selectable> _nextButton;
    engine::Ref<Selectable> _prevButton;
    MemoType _type = MemoType::Invalid;
    std::vector<int> _memoList;
    int _currentIndex = 0;
};

// Memos that tell one story, with how many of them the player has.
class EncyclopediaSubMemoNode : public SelectableWidget {
public:
    const Submemo* Memo = nullptr;

    void Set(EncyclopediaData::MemoType type, const Submemo& memo);

    REFLECTED_COMPONENT(EncyclopediaSubMemoNode)

private:
    engine::Ref<engine::ui::Label> _titleLable;
};

// A part of such a story. What the player has not found can be seen, but not read.
class EncyclopediaSubMemoTextNode : public engine::Component {
public:
    static constexpr int InvisibleMemoFontSize = 4;

    void Set(EncyclopediaData::MemoType type, int memoId, float number, bool unlocked);
    void Fit();  // as wide as the list is now

    REFLECTED_COMPONENT(EncyclopediaSubMemoTextNode)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    int _defaultFontSize = 0;
    float _scale = 1;
};

// The encyclopedia: the memos that the player has found, by type.
class EncyclopediaGroup : public UIBase {
public:
    using MemoType = EncyclopediaData::MemoType;

    void Open() override { UIBase::Open(); }
    void Open(MemoType type, int memoId);

    std::string_view UriAttribute() const override { return "Encyclopedia"; }
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(EncyclopediaGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    enum class View { MemoList, Memo, SubMemoList, SubMemo };

    void ShowType(MemoType type) { ShowMemoList(type, -1); }

    void ShowMemoList(MemoType type, int initIndex);
    void ShowMemo(MemoType type, int memoId);
    void ShowSubMemo(MemoType type, const Submemo& memo, int memoId);
    void SwitchTo(View view, MemoType type);
    void FillSubMemoList();
    void OnMemoCollected(MemoType type, int index);

    engine::Ref<UI::Control::IconTabList> _tabs;
    engine::Ref<EncyclopediaMemoList> _memoList;
    engine::Ref<EncyclopediaMemoWidget> _memoViewer;
    engine::Ref<KScrollView> _subMemoList;  // of EncyclopediaSubMemoNodes
    engine::Ref<engine::SceneObject> _subMemoViewer;
    engine::Ref<engine::ui::Label> _subMemoTitle;
    engine::Ref<KScrollView> _subMemoTexts;  // of EncyclopediaSubMemoTextNodes
    View _view = View::MemoList;
    MemoType _type = MemoType::Fiction;
};
