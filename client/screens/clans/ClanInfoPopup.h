/*
 * Declares a tooltip that shows one tribe, handed over by a static call together with a flag about
 * leaving out the join choice. The tribe is held as a shared pointer, so it stays alive as long as
 * the popup keeps it. Buttons come from a pool, and a separate list of button types is kept next
 * to it.
 */
#pragma once

#include <memory>
#include <vector>

#include "core/Point2.h"
#include "ui/TooltipBase.h"
#include "uikit/ListObjectPool.h"

namespace Logic::Clan {
// A shared pointer may refer to an incomplete type, so the header does without the full class.
class Clan;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class SelectableButton;

namespace UI {

// What anyone may know of a tribe, and what the player can do about it.
class ClanInfoPopup : public TooltipBase {
public:
    using ClanPtr = std::shared_ptr<Logic::Clan::Clan>;

    static void Open(const ClanPtr& clan, bool hideJoin);

    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClanInfoPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    enum class ButtonType { Join, SuggestAlly, Report };

    bool IsWaiting() const;
    std::string TextOf(ButtonType type) const;
    void DoButtonClick(ButtonType type);

    engine::Ref<engine::ui::TextureWidget> _emblemTexture;
    engine::Ref<engine::SceneObject> _noEmblem;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<engine::ui::Label> _introLabel;
    engine::Ref<SelectableButton> _buttonBase;
    int _headHeight = 230;

    ClanPtr _clan;
    bool _hideJoin = false;
    ListObjectPool<SelectableButton> _buttons;
    std::vector<ButtonType> _buttonTypes;
};
}
