#pragma once

#include <functional>
#include <string>

#include "uikit/SelectableWidget.h"

namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
class TextureWidget;
}
class SelectableButton;
struct PlayerConnected;

namespace UI {

// A player in a list: who he is, whether he is there, and up to two things to do with him. A tap shows more of him.
class PlayerInfoWidget : public SelectableWidget {
public:
    struct Action {
        std::string Text;
        std::function<void(const std::string& entityId)> Call;
    };

    std::string EntityId;
    bool ShowsProfile = true;  // a tap opens his profile
    // What the row tells beside his name: a line about him, or two columns.
    enum class Contents { Profile, Tribe, Island };
    Contents Tells = Contents::Profile;

    void Set(const std::string& entityId);
    void SetActions(const Action& main, const Action& other);  // those without a text are not shown
    void SetHeading(std::string_view text);                    // a line between players, in place of one

    REFLECTED_COMPONENT(PlayerInfoWidget)

protected:
    void OnInit() override;

private:
    void OnPlayer(const Player::PlayerInfo& info);
    std::string DetailOf(const Player::PlayerInfo& info) const;
    void OnConnectedInfo(const PlayerConnected& status);

    engine::Ref<engine::SceneObject> _contents;
    engine::Ref<engine::ui::Label> _headingLabel;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _detailLabel;
    engine::Ref<engine::ui::Label> _connectLabel;
    engine::Ref<SelectableButton> _mainButton;
    engine::Ref<SelectableButton> _otherButton;
    std::function<void(const std::string&)> _main;
    std::function<void(const std::string&)> _other;
};
}
