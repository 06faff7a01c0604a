#pragma once

#include <functional>
#include <memory>

#include "crafting/Recipe.h"
#include "sound/SoundTypes.h"
#include "ui/UIBase.h"

namespace Messages {
struct ActionInfo;
struct Crafted;
}
class BuildSlotContainer;
class CraftSlotContainer;
class ExpectResultWidget;
class MaterialSelectWidget;
class RecipeStepSelectWidget;
class RectLayoutComponent;
class SelectableButton;
class SlotContainer;
class UITitleWidget;

// Where the player picks the materials for a craft or a building, sees what will come of them, and begins. It also
// tells how a craft went, whether it is open or not.
class CraftGroup : public UIBase {
public:
    // What becomes of the materials of a building.
    struct Construction {
        std::function<void()> PutMaterials;
        std::function<void()> Build;
        bool IsEstimated = true;  // the server can tell what would come of them
    };

    using UIBase::Open;
    bool Open(const Crafting::RecipePtr& recipe, Artifact* workbench, bool quickFill);  // false without a workbench
    void Open(BuildSlotContainer& site, Construction construction);

    // What the guide's hand can point at; null while it is not there.
    engine::SceneObject* GetSelectableItemTranform() const;
    engine::SceneObject* GetNextRecipeSlotTransfrom() const;
    engine::SceneObject* GetButtonTransform() const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CraftGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void Bind(CraftSlotContainer* craft, BuildSlotContainer* build);
    void Refresh();
    void RequestEstimateResult();
    void RefreshButton();
    void RefreshCraftButton();
    void RefreshBuildButton();
    void OnSelectionUpdated();
    void OnSlotChanged(int previous);

    void OnButton();
    void OnCraftButton();
    void OnBuildButton();
    void Craft();
    void ConfirmConstruction(std::string_view question, std::function<void()> action);

    // How it went.
    void OnCraftingStarted();
    void OnCraftingEnded();
    void OnEntrustedCraftStarted();
    static void OnCraftSucceed(const Messages::Crafted& crafted);
    static void OnCraftFailed(const Crafting::Recipe& recipe, const Messages::ActionInfo& info);

    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<RecipeStepSelectWidget> _stepSelect;
    engine::Ref<MaterialSelectWidget> _materialSelect;
    engine::Ref<ExpectResultWidget> _expectResult;
    engine::Ref<SelectableButton> _button;
    engine::Ref<engine::SceneObject> _craftWarning;  // the materials may be lost
    engine::Ref<RectLayoutComponent> _areas;
    std::string _entrustedCraftParticle;
    AudioClipType _entrustedCraftSound;

    SlotContainer* _slots = nullptr;  // one of the next two
    CraftSlotContainer* _craft = nullptr;
    BuildSlotContainer* _build = nullptr;
    Construction _construction;
    int _estimates = 0;   // that were asked for; only the newest one counts
    std::string _motion;  // of the craft that is under way
};
