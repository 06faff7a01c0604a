/*
 * Asks for the storage permission as soon as the component is created; the callback then either
 * loads the title scene or quits the application.
 */
#include "start/PermissionChecker.h"

#include "accountkit/QPEnums.h"
#include "accountkit/ZimAPI.h"
#include "engine/app/Platform.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(PermissionChecker, engine::Component, FIELDS(), CALLS())

void PermissionChecker::OnCreate() {
    ZimAPI::RequestAndroidPermission(Permission::READ_EXTERNAL_STORAGE, {}, [](bool isGranted) {
        if (isGranted)
            engine::LoadScene("Title");
        else
            engine::Platform::Current().Quit();
    });
}
