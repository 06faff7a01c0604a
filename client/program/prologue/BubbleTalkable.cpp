/*
 * Lets an object speak through the PrologueNPCFloatingGroup window. It adds itself there on its
 * first frame, and BubbleTalk later fills in the text with ConditionalText and passes it to the
 * same window. When the window isn't found, both steps do nothing.
 */
#include "prologue/BubbleTalkable.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/render/MeshRenderer.h"
#include "prologue/ConditionalText.h"
#include "prologue/PrologueNPCFloatingGroup.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(BubbleTalkable, engine::Component, FIELDS(_talkBubbleTransform, _animPaths), CALLS(BubbleTalk))

void BubbleTalkable::OnFirstFrame() {
    if (auto* names = UIManager::FindScript<PrologueNPCFloatingGroup>())
        names->Add(*this, nullptr, false);
}

void BubbleTalkable::BubbleTalk(const std::string& message) {
    if (auto* names = UIManager::FindScript<PrologueNPCFloatingGroup>())
        names->ShowChatMsg(*this, ConditionalText::Format(message), nullptr);
}

bool BubbleTalkable::IsTalkerVisible() {
    // An object without a skinned mesh has nothing to test and counts as visible, so plain things
    // can talk too.
    const auto* renderer = Object().GetInChildren<engine::SkinnedMeshRenderer>();
    return !renderer || renderer->IsSeen();
}

engine::SceneObject* BubbleTalkable::GetTalkBubbleTransform() {
    // With no transform set, the bubble hangs on the object itself.
    return _talkBubbleTransform ? _talkBubbleTransform.Get() : &Object();
}

std::string BubbleTalkable::GetDisplayName() {
    return Object().Name;
}
