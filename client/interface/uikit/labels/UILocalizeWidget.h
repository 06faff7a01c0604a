#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Material;
class Texture;
}

// Gives its widget another look in other languages than Korean: a picture with a text in it, or more room.
class UILocalizeWidget : public engine::Component {
public:
    struct LocalizeData {
        std::string Locale;  // one or several: "ja_JP zh_TW"
        std::string Sprite;
        std::shared_ptr<engine::Texture> Texture;
        std::shared_ptr<engine::Material> Material;
        int Width = 0;  // 0 keeps it
        int Height = 0;
        bool Disabled = false;
        REFLECTED
    };
    static constexpr std::string_view DefaultLocale = "ko_KR";

    std::vector<LocalizeData> DataList;  // the first holds for languages that no other names

    void OnLocalize();
    void OnEnable() override { OnLocalize(); }

    REFLECTED_COMPONENT(UILocalizeWidget)

private:
    void Apply(const LocalizeData& data);
};
