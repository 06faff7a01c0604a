#include "core/Session.h"

#include "engine/documents/Scenes.h"
#include "engine/objects/World.h"

ExploreData::Region Session::Region;
engine::Signal<> Session::MainSceneLoaded;
engine::Signal<> Session::MainSceneClosed;
engine::Signal<const Session::Storage&> Session::StorageLoaded;
engine::Signal<const Messages::Options&> Session::OptionsLoaded;
engine::Signal<> Session::YamlLoaded;
engine::Signal<> Session::PreReconnect;
engine::Signal<> Session::PostReconnect;
engine::Signal<> Session::Ready;
engine::Signal<> Session::GivenUp;
engine::Ref<engine::Component> Session::_keeper;

bool Session::IsSceneName(std::string_view name) {
    return engine::Scenes::Current().Name() == name;
}

engine::Component* Session::Keeper() {
    return _keeper ? &*_keeper : nullptr;
}
