/*
 * Loads assets and templates by path, keeps them in one cache and frees them when nobody else
 * holds them. A load looks in the cache first, then finds a file under the roots and hands it to
 * the loader of its type or to the template parser. Failures are not cached, so the next request
 * tries again. Scenes come in through the same templates.
 */
#include "Engine/Resources/Resources.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Package.h"
#include "Engine/Resources/References.h"
#include "Engine/Resources/Template.h"
#include <algorithm>
#include <map>
#include <unordered_map>

namespace Engine {

namespace {

// The cache's entry holds its object through the Ref, and OutsideHolders takes off exactly this
// one hold.
struct Loaded {
    Ref<Object> object;
    std::string type; // empty for templates
    std::string path;
};

std::vector<std::string> roots;
std::unordered_map<std::string, Loaded> cache; // by "type:path"

auto& Loaders() {
    // Made at the first call, so types can be added while other static objects are still being set
    // up, in whatever order. std::less<> allows a search by string_view.
    static std::map<std::string, Asset* (*)(const std::string&), std::less<>> loaders;
    return loaders;
}

std::string Key(std::string_view type, std::string_view path) {
    std::string key(type);
    key += ':';
    key += path;
    return key;
}

Object* FindLoaded(std::string_view type, std::string_view path) {
    auto it = cache.find(Key(type, path));
    return it == cache.end() ? nullptr : it->second.object.Get();
}

void Keep(std::string_view type, std::string_view path, Object* object) {
    // The first call registers the clean-up at shutdown, later ones skip it.
    static bool isEmptied = (AtShutdown([] {
                                 for (auto& [key, loaded] : cache) Destroy(loaded.object);
                                 cache.clear();
                             }),
                             true);
    (void)isEmptied;
    cache[Key(type, path)] = {object, std::string(type), std::string(path)};
}

// How often a thing is held from outside itself, the cache's own hold not counted.
size_t OutsideHolders(Object* object) {
    // For a template the holders of all parts are added up, then references between its own parts
    // are taken off. A root held by the cache and the game counts 2 - 1 = 1; a component held by
    // one field inside adds 1, and that field takes it off again, which leaves 1.
    size_t holders = object->GetLife()->holders - 1;
    auto* root = dynamic_cast<SceneObject*>(object);
    if (!root) return holders;
    std::vector<Object*> all;
    CollectObjects(root, all);
    std::ranges::sort(all);
    for (Object* part : all)
        if (part != root) holders += part->GetLife()->holders;
    VisitReferences(root, [&](const FieldType& type, void* ref) {
        // Needs the sorted list. A part that refers to another, or to the root, must not keep its
        // own template alive.
        if (std::ranges::binary_search(all, type.get(ref))) --holders;
    });
    return holders;
}

} // namespace

void Resources::AddType(std::string_view type, Asset* (*load)(const std::string&)) { Loaders()[std::string(type)] = load; }

bool Resources::HasType(std::string_view type) { return Loaders().contains(type); }

Asset* Resources::LoadAsset(std::string_view type, std::string_view path) {
    // The type is part of the key, so what is found was added under the same type.
    if (Object* found = FindLoaded(type, path)) return static_cast<Asset*>(found);
    auto loader = Loaders().find(type);
    if (loader == Loaders().end()) {
        Log::Error("there are no assets of the class " + std::string(type));
        return nullptr;
    }
    std::string whole(path);
    Asset* asset = loader->second(whole);
    if (asset) Add(type, path, asset);
    return asset;
}

void Resources::Add(std::string_view type, std::string_view path, Asset* asset) {
    asset->_path = path;
    Keep(type, path, asset);
}

SceneObject* Resources::LoadTemplate(std::string_view path) {
    if (Object* found = FindLoaded("", path)) return static_cast<SceneObject*>(found);
    std::string file = FindFile(path, {".xml"}), text;
    if (file.empty() || !ReadFile(file, text)) return nullptr;

    static std::vector<std::string_view> loading; // a template that contains itself would never end
    // Parsing may load further templates, and a template enters the cache only when its parse is
    // over. The paths still being parsed are therefore kept here, and meeting one again ends the
    // circle with null.
    if (std::ranges::find(loading, path) != loading.end()) {
        Log::Error(file + ": the template contains itself");
        return nullptr;
    }
    loading.push_back(path);
    // The name is what follows the last slash: "Scenes/Main" gives "Main". Without a slash, rfind
    // gives npos, and adding 1 makes it 0, so the whole path is the name.
    SceneObject* root = Template::Parse(text, file, path.substr(path.rfind('/') + 1));
    loading.pop_back();
    if (root) Keep("", path, root);
    return root;
}

void Resources::Unload(Object* asset) {
    // Removes each entry for the asset, under whatever key, before the asset is destroyed, so no
    // later load can find it.
    std::erase_if(cache, [&](auto& entry) { return entry.second.object == asset; });
    Destroy(asset);
}

static bool isUnloadAsked = false;

static void FreeUnused() {
    if (!std::exchange(isUnloadAsked, false)) return;
    // If a template holds a texture, the first pass may free only the template; the texture goes
    // in the next. The loop ends with a pass that frees nothing.
    for (bool isChanged = true; isChanged;) { // what a template held may be free after it
        isChanged = false;
        for (auto it = cache.begin(); it != cache.end();) {
            Object* object = it->second.object.Get();
            if (object && OutsideHolders(object)) {
                ++it;
                continue;
            }
            it = cache.erase(it);
            Destroy(object);
            isChanged = true;
        }
        // Carries out the destruction now, so that the holds of what was freed are gone before the
        // next pass counts.
        if (isChanged) Scene::DestroyDoomed();
    }
}

void Resources::UnloadUnused() {
    [[maybe_unused]] static const bool isAdded = (Steps().writing.Add(&FreeUnused), true); // when the frame's own callbacks are over
    // Only a request: several in one frame lead to one sweep, which clears the flag.
    isUnloadAsked = true;
}

size_t Resources::Count() { return cache.size(); }

// ---- Files

void Resources::AddRoot(std::string folder) {
    // The slash at the end lets FindFile and List simply join root and path.
    if (!folder.empty() && !folder.ends_with('/')) folder += '/';
    if (std::ranges::find(roots, folder) == roots.end()) roots.push_back(std::move(folder));
}

// Roots count before endings: with roots "a/" and "b/" and endings .json and .txt, "a/x.txt" is
// found before "b/x.json". An empty result means that there is no such file.
std::string Resources::FindFile(std::string_view path, std::initializer_list<std::string_view> endings) {
    for (const std::string& root : roots)
        for (std::string_view ending : endings) {
            std::string file = root;
            file.append(path).append(ending);
            if (Package::Has(file)) return file;
        }
    return {};
}

bool Resources::ReadFile(const std::string& file, std::string& content) { return Package::Read(file, content); }

std::vector<std::string> Resources::List(std::string_view folder, std::string_view ending) {
    std::vector<std::string> paths;
    for (const std::string& root : roots)
        for (const std::string& file : Package::List(root + std::string(folder)))
            if (file.ends_with(ending)) paths.push_back(file.substr(root.size(), file.size() - root.size() - ending.size()));
    std::ranges::sort(paths);
    // The same path may lie under several roots; unique drops only neighbours, hence the sorting
    // first.
    paths.erase(std::unique(paths.begin(), paths.end()), paths.end());
    return paths;
}

static TextAsset* LoadText(const std::string& path) {
    std::string file = Resources::FindFile(path, {".json", ".txt", ".csv"}), text;
    if (file.empty() || !Resources::ReadFile(file, text)) return nullptr;
    auto* asset = Make<TextAsset>();
    asset->text = std::move(text);
    return asset;
}
ASSET(TextAsset, LoadText)

// ---- Scenes are templates whose children become the roots

static const bool areScenesKnown =
    (Scene::SetSource([](std::string_view name) { return !Resources::FindFile("Scenes/" + std::string(name), {".xml"}).empty(); },
                      [](const std::string& name) {
                          SceneObject* scene = Resources::LoadTemplate("Scenes/" + name);
                          if (!scene) return false;
                          // Copied as one tree, so references between the later roots point to the
                          // copies, and the cached template stays as it was.
                          SceneObject* copy = CopyAsleep(scene);
                          std::vector<SceneObject*> objects;
                          // Noted in a list of their own, because waking a child as a root takes
                          // it away from the children being walked.
                          for (SceneObject* child : copy->Children()) objects.push_back(child);
                          for (SceneObject* object : objects) object->Wake();
                          // The copy of the scene's root only held the others together and is not
                          // needed once they are awake.
                          Destroy(copy);
                          return true;
                      }),
     true);

} // namespace Engine
