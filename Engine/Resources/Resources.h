#pragma once
#include "Engine/Core/SceneObject.h"
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// What is loaded by path and shared: sprites, sounds, models, settings ... Held by Ref, like everything else.
class Asset : public Object {
public:
    const std::string& Path() const { return _path; }
    std::string_view Name() const { return std::string_view(_path).substr(_path.rfind('/') + 1); } // the path's last piece

private:
    friend class Resources;
    std::string _path;
};

// A file's plain text, such as a table's.
class TextAsset : public Asset {
public:
    std::string text;
};

// Everything under Assets/, by its path without the ending. One path always gives the same object, and it stays until it is freed.
//   Load<SceneObject>("UI/Parts/Card")    a template: its root, which never runs; Copy makes instances of it
//   Load<Player>("Character/Player")      a template by a component, or an interface, of its root
//   Load<Sprite>("UI/Window")             an asset of a class that ASSET or SETTINGS made known
// Gives none, without a message, when there is no such thing: the caller knows what that means.
class Resources {
public:
    template<class T> static T* Load(std::string_view path) {
        if constexpr (std::is_same_v<T, SceneObject>)
            return LoadTemplate(path);
        else if constexpr (std::is_base_of_v<Asset, T>)
            return dynamic_cast<T*>(LoadAsset(TypeName<T>(), path));
        else {
            SceneObject* root = LoadTemplate(path);
            return root ? root->GetComponent<T>() : nullptr;
        }
    }
    static SceneObject* LoadTemplate(std::string_view path);
    static Asset* LoadAsset(std::string_view type, std::string_view path);
    static void Add(std::string_view type, std::string_view path,
                    Asset* asset); // one that was made, not read: found by this path from now on

    static void Unload(Object* asset); // an asset or a template's root; whoever still holds it has none from now on
    static void UnloadUnused();        // at the end of this frame: all that nobody holds but the cache
    static size_t Count();             // of what is loaded

    // Where the files are. The first root that has a file gives it.
    static void AddRoot(std::string folder);
    static std::string FindFile(std::string_view path, std::initializer_list<std::string_view> endings); // empty when there is none
    static bool ReadFile(const std::string& file, std::string& content);
    static std::vector<std::string> List(std::string_view folder, std::string_view ending); // paths of all below it, in order

    // A class of assets: `load` makes one from its path, or none. Called through ASSET.
    template<class T> static bool AddType(T* (*load)(const std::string& path)) {
        static auto typedLoad = load;
        AddType(TypeName<T>(), [](const std::string& path) -> Asset* { return typedLoad(path); });
        return true;
    }

    static bool HasType(std::string_view type);

private:
    static void AddType(std::string_view type, Asset* (*load)(const std::string& path));
};

// Fills a record's fields from the root element of an XML file, which carries the record's name. False when there is no such file.
bool ReadSettings(std::string_view path, std::string_view type, const FieldTable& fields, void* record);
template<class T> T* LoadSettings(const std::string& path) {
    T* settings = Make<T>();
    if (ReadSettings(path, TypeName<T>(), settings->Fields(), settings)) return settings;
    Finish(settings);
    return nullptr;
}

} // namespace Engine

// One line in Sprite.cpp makes the class loadable by path, and fills Ref<Sprite> fields of templates:
//   static Sprite* LoadSprite(const std::string& path);   ASSET(Sprite, LoadSprite)
#define ASSET(Type, load) [[maybe_unused]] static const bool isKnown##Type = ::Engine::Resources::AddType<Type>(load);
// An asset that is a record with FIELDS, written as <ConfigData Weapon_AttackMoveDuration="0.5" .../> in its file.
#define SETTINGS(Type) ASSET(Type, ::Engine::LoadSettings<Type>)
