#include "Engine/Audio/Audio.h"
#include "Engine/Canvas/Font.h"
#include "Engine/Core/Scene.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/Model.h"
#include "Game/Common/ViewManager.h"
#include "Game/Start/GameStarter.h"
#include <set>

namespace Vantrel {

// Reads what the game scene is made of while the first screens are shown, a little in each frame. That scene starts within a single frame,
// which would take twice as long.
class ReadAhead : public Component {
public:
    void Start() override {
        Scene::Keep(GetObject());
        StartRoutine(Co_Read());
    }

private:
    Routine Co_Read() {
        constexpr size_t aFrame = 5;
        Ref<Land> land = Land::Load("DivadaVadad");
        std::vector<Ref<Object>> read{Font::Find("text"), Font::Find("display")}; // held, or the next change of scenes lets them go
        for (std::string_view folder : {ViewManager::RESOURCE_PATH, std::string_view("DivadaVadad"), std::string_view("Building")})
            for (const std::string& path : Resources::List(folder, ".xml")) {
                bool isView = folder == ViewManager::RESOURCE_PATH;
                if (isView && !ComponentType::Find(path.substr(path.rfind('/') + 1))) continue; // of the developers' scenes
                read.emplace_back(Resources::LoadTemplate(path));
                if (read.size() % aFrame == 0) co_await NextFrame();
            }
        std::set<std::string> models;
        for (const Land::Thing& thing : land->Things())
            models.insert({thing.text.word == "spawner" ? std::string(thing.text.Arg(1)) : thing.Model(), thing.Plot()});
        for (const std::string& model : models) {
            if (!model.empty() && Model::Has(model)) read.emplace_back(Model::Load(model));
            if (read.size() % aFrame == 0) co_await NextFrame();
        }
        for (const std::string& path : Resources::List("Sound/SFX", ".ogg")) {
            if (path.find('.') != std::string::npos) continue; // another take of the one before
            auto* sound = Resources::Load<AudioClip>(path);
            sound->LoadAudioData();
            read.emplace_back(sound);
            if (read.size() % aFrame == 0) co_await NextFrame();
        }
        co_await Until(&GameStarter::LoadFinished);
        Destroy(GetObject());
    }
};
COMPONENT(ReadAhead)

} // namespace Vantrel
