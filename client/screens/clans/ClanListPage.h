#pragma once

#include <memory>
#include <string>
#include <vector>

#include "clans/ClanMenuPage.h"
#include "core/Point2.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace Logic::Clan {
class Clan;
}
namespace engine::ui {
class Label;
class TextInput;
class TextureWidget;
class Widget;
}
class SelectableButton;

// A tribe in a list, with one thing to do.
class ClanListNode : public SelectableWidget {
public:
    using ClanPtr = std::shared_ptr<Logic::Clan::Clan>;

    engine::Signal<const ClanPtr&> ButtonClicked;
    ClanPtr Clan;  // null until it is known

    void Set(const std::string& id, std::string_view buttonText);  // without a text there is no button

    REFLECTED_COMPONENT(ClanListNode)

protected:
    void OnInit() override;

private:
    void SetClan(const ClanPtr& clan);

    engine::Ref<engine::ui::TextureWidget> _emblemTexture;
    engine::Ref<engine::SceneObject> _noEmblem;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<SelectableButton> _button;
    std::string _clanId;
};

// Finds tribes: to join one, or to make friends with one. Those that are near come without a search.
class ClanListPage : public ClanMenuPage {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClanListPage)

private:
    using ClanPtr = std::shared_ptr<Logic::Clan::Clan>;

    void UpdateWaitingClan();
    void Search();
    void ShowRecommended();
    void SetResult(std::vector<std::string> ids);
    std::string ButtonTextFor(const std::string& clanId) const;
    void OnButtonClicked(const ClanPtr& clan);

    engine::Ref<engine::ui::TextInput> _searchInput;
    engine::Ref<SelectableButton> _searchButton;
    engine::Ref<KInfiniteScrollView> _clanList;
    engine::Ref<engine::ui::Label> _noDataLabel;
    engine::Ref<ClanListNode> _waitingClan;  // where the player has applied

    KInfiniteScrollView::View<std::string, ClanListNode>* _view = nullptr;
    bool _isForAlliance = false;
    int _searches = 0;  // only the answer to the latest one counts
};
