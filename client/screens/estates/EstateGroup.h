#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "messages/buildings/Estate.h"
#include "shared/Region.h"
#include "ui/UIBase.h"

namespace UI::Control {
class IconTabList;
}
class ClanBasePage;
class EstatePage;
class RecommendRegionPage;

// The window of estates: the player's own land, that of his tribe and its base. It also warns him, when he comes into
// the game, of a licence that is about to end.
class EstateGroup : public UIBase {
public:
    enum class Menu { Private, Clan, Base, RecommendedRegion };
    REFLECTED_MEMBER_ENUM(Menu)

    void Open() override { UIBase::Open(); }
    void Open(Menu menu);
    bool SelectMenu(Menu menu);  // false without a tribe, for its tab
    Menu SelectedMenu() const { return _selectedMenu; }

    void OnEstateLicenses(const Messages::EstateLicenses& licenses);
    void OnEstateLicenseChange(Shared::Estate::OwnerType owner, const std::optional<Messages::EstateLicense>& license);
    // For when its page is shown again: it says so while it goes.
    void OnClanCargoWarpholeChange(const std::optional<Messages::ClanCargoWarphole>& warphole);
    static void ShowEstateExtendPopup(const Messages::EstateLicense& estate, std::function<void()> onOk);
    static void CheckWarningEstate(const Messages::EstateLicenses& licenses);

    // What the guide's hand can point at; null while it is not there.
    engine::SceneObject* DelcarePrivateEstateButton() const;
    engine::SceneObject* GetTabWidgetTransform(Menu menu) const;
    engine::SceneObject* GetRecommendedRegionNodeTransform(Shared::Region::Role role) const;

    std::string_view UriAttribute() const override { return "Estate"; }
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(EstateGroup)

protected:
    bool TryOpen() override;
    void AddUriMethods(UriMethods& methods) override;

private:
    void SelectMenuUri(std::string_view menu);
    void FillTabs();
    void OnTribeChanged();
    void AskForLicenses();
    void ShowPage();

    engine::Ref<UI::Control::IconTabList> _tabWidget;
    engine::Ref<engine::SceneObject> _mainContainer;
    engine::Ref<EstatePage> _estatePage;
    engine::Ref<RecommendRegionPage> _recommendPage;
    engine::Ref<ClanBasePage> _clanBasePage;

    bool _loading = false;  // the window has just been opened
    Messages::EstateLicenses _licenses;
    Menu _selectedMenu = Menu::Private;
    std::optional<Menu> _forceSelectMenu;  // for the next opening
    float _nextUpdateAt = 0;               // a licence changes its state then; 0 for never
};
