/*
 * Carries a scene through its frames: changes scenes, starts and updates components, and ends what
 * was destroyed. Load only queues; ChangeIfDue takes one entry a call, ends the roots that aren't
 * kept and lets the source make the new ones. Destroyed objects gather in World::doomed and moved
 * ones leave null slots in their old lists; DestroyDoomed settles both, so bare pointers stay
 * readable until it runs. Updates, pause and quit go through the classes in one sorted order.
 */
#include "Engine/Core/Scene.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/World.h"
#include <algorithm>
#include <deque>

namespace Engine {

std::vector<SceneObject*> World::roots;
std::vector<Object*> World::doomed;
std::vector<Component*> World::waiting;
static std::vector<Ref<SceneObject>> toSweep; // parents whose lists have holes
static bool hasRootHoles = false;

static std::string name;
static std::deque<std::shared_ptr<SceneLoad>> loads;
static bool (*hasScene)(std::string_view) = nullptr;
static bool (*makeScene)(const std::string&) = nullptr;

void World::MarkSweep(SceneObject* parent) {
    if (!parent)
        hasRootHoles = true;
    else if (toSweep.empty() || toSweep.back() != parent)
        toSweep.emplace_back(parent);
}

const std::string& Scene::Name() { return name; }
void Scene::SetSource(bool (*has)(std::string_view), bool (*make)(const std::string&)) {
    hasScene = has;
    makeScene = make;
}
bool Scene::Has(std::string_view scene) { return hasScene && hasScene(scene); }

std::shared_ptr<SceneLoad> Scene::Load(std::string scene) {
    if (!Has(scene)) return nullptr;
    loads.push_back(std::make_shared<SceneLoad>(std::move(scene)));
    return loads.back();
}

void Scene::ChangeIfDue() {
    if (loads.empty()) return;
    auto load = loads.front();
    loads.pop_front();
    for (SceneObject* root : Roots())
        if (!root->_isKept) Destroy(root);
    // The old objects end while name is still theirs, and before the new ones are made.
    DestroyDoomed();
    name = load->name;
    if (!makeScene(name)) Log::Error("the scene " + name + " could not be made");
    load->isDone = true;
    if (load->onCompleted) try {
            load->onCompleted();
        } catch (const std::exception& error) {
            Log::Exception(error, "scene " + name);
        }
}

ChildList Scene::Roots() { return ChildList(World::roots); }
void Scene::Keep(SceneObject* object) {
    if (object->Parent()) object->SetParent(nullptr);
    // Set after SetParent, which clears it.
    object->_isKept = true;
}
SceneObject* Scene::Find(std::string_view path) {
    size_t slash = path.find('/');
    // A root that lacks the rest of the path doesn't end the search; another root of the same name
    // may have it.
    for (SceneObject* root : Roots())
        if (root->Name() == path.substr(0, slash))
            if (SceneObject* found = slash == std::string_view::npos ? root : root->Find(path.substr(slash + 1))) return found;
    return nullptr;
}

// The order of classes: their own numbers, then as they were first used.
static const std::vector<ComponentType*>& TypesInOrder() {
    static std::vector<ComponentType*> sorted;
    const auto& all = ComponentType::All();
    if (sorted.size() != all.size()) {
        sorted = all;
        // Equal numbers are settled by name: (2, A), (1, B), (1, A) becomes (1, A), (1, B), (2,
        // A).
        std::ranges::sort(sorted, [](auto* a, auto* b) { return a->order != b->order ? a->order < b->order : a->name < b->name; });
    }
    return sorted;
}

void Scene::StartAndUpdate() {
    // The size is read afresh, so components that join the list during a start are started in this
    // pass too, before the updates.
    for (size_t i = 0; i < World::waiting.size(); ++i) World::waiting[i]->StartIfOn();
    World::waiting.clear();
    const auto& types = TypesInOrder();
    for (size_t i = 0; i < types.size(); ++i)
        if (types[i]->update) types[i]->update(*types[i]);
}
void Scene::LateUpdate() {
    const auto& types = TypesInOrder();
    for (size_t i = 0; i < types.size(); ++i)
        if (types[i]->lateUpdate) types[i]->lateUpdate(*types[i]);
}

void Scene::DestroyDoomed() {
    // Finishing an object runs its destructor, which may doom more; then the whole round repeats.
    while (!World::doomed.empty()) {
        std::vector<Object*> all;
        while (!World::doomed.empty()) { // callbacks may destroy more
            std::vector<Object*> now = std::move(World::doomed);
            World::doomed.clear();
            for (Object* object : now)
                if (auto* sceneObject = dynamic_cast<SceneObject*>(object))
                    sceneObject->CallDestroyed();
                else if (auto* component = dynamic_cast<Component*>(object))
                    component->CallDestroyed();
            all.insert(all.end(), now.begin(), now.end());
        }
        // These lists hold bare pointers, so the dead must leave them before their memory is
        // freed.
        for (ComponentType* type : ComponentType::All())
            if (type->hasDestroyed) {
                std::erase_if(type->living, [](Component* component) { return !component->Exists(); });
                type->hasDestroyed = false;
            }
        std::erase_if(World::waiting, [](Component* component) { return !component->Exists(); });

        // What hangs below another destroyed thing ends with it.
        std::erase_if(all, [](Object* object) {
            // Destroying a child and then its parent queues both. The child is dropped here
            // because the parent's FinishAll reaches it; left in, it would be finished twice.
            SceneObject* above = nullptr;
            if (auto* sceneObject = dynamic_cast<SceneObject*>(object))
                above = sceneObject->Parent();
            else if (auto* component = dynamic_cast<Component*>(object))
                above = component->GetObject();
            else
                return false;
            if (above && above->Exists()) World::MarkSweep(above);
            return above && !above->Exists();
        });
        hasRootHoles = true;
        // MarkSweep skips only a repeat of its latest entry; sorting by hash brings the other
        // duplicates together for unique.
        std::ranges::sort(toSweep, {}, [](auto& parent) { return parent.Hash(); });
        toSweep.erase(std::unique(toSweep.begin(), toSweep.end()), toSweep.end());
        for (auto& parent : toSweep)
            if (parent) parent->Sweep();
        toSweep.clear();
        std::erase_if(World::roots, [](SceneObject* root) { return !root || !root->Exists(); });

        for (Object* object : all)
            if (auto* sceneObject = dynamic_cast<SceneObject*>(object))
                sceneObject->FinishAll();
            else
                Finish(object);
    }
    // With nothing doomed the loop above never ran, and the holes left by moved objects are closed
    // here.
    for (auto& parent : toSweep)
        if (parent) parent->Sweep();
    toSweep.clear();
    if (hasRootHoles) std::erase_if(World::roots, [](SceneObject* root) { return !root || !root->Exists(); });
    hasRootHoles = false;
}

template<class Callback> static void TellAll(const char* what, Callback callback) {
    const auto& types = TypesInOrder();
    for (size_t t = 0; t < types.size(); ++t) {
        ComponentType& type = *types[t];
        CallAll(type, what, [&](Component* component) {
            if (component->Exists() && component->IsActiveAndEnabled()) callback(component);
        });
    }
}
static int pauses = 0;
void Scene::Pause(bool isPaused) { // an advertisement may be open while the phone is put aside: only the first and the last count
    pauses += isPaused ? 1 : -1;
    // Two overlapping pauses count 1, 2, 1, 0: the first call matches 1 and tells, the second and
    // third return here, and the last matches 0 and tells.
    if (pauses != int(isPaused)) return;
    TellAll("OnPause", [isPaused](Component* component) { component->OnPause(isPaused); });
}
void Scene::Quit() {
    TellAll("OnQuit", [](Component* component) { component->OnQuit(); });
}

void Scene::Clear() {
    loads.clear();
    pauses = 0;
    // Kept roots end here too.
    for (SceneObject* root : Roots()) Destroy(root);
    DestroyDoomed();
    Routines::Clear();
    name.clear();
}

} // namespace Engine
