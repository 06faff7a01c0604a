#include "start/PermissionChecker.h"

#include "engine/app/Platform.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/ReflectComponent.h"
#include "login/ZimAPI.h"
#include "login/accountkit/QPEnums.h"

REFLECT_COMPONENT(PermissionChecker, engine::Component, FIELDS(), CALLS())

void PermissionChecker::OnCreate() {
    ZimAPI::RequestAndroidPermission(Permission::READ_EXTERNAL_STORAGE, {}, [](bool isGranted) {
        if (isGranted)
            engine::LoadScene("Title");
        else
            engine::Platform::Current().Quit();
    });
}
