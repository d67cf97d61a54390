/*
 * Keeps the names of up to 32 layers and, for each one, a mask of the layers it meets. The table
 * is filled from text on the first question asked of it, or by a direct call of Read, and is
 * emptied at shutdown so that the next question reads it again. A layer's number is its place in
 * the list of names and also its bit in the masks.
 */
#include "Engine/Physics/Layers.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Statement.h"
#include <algorithm>
#include <stdexcept>

namespace Engine {

struct LayerTable {
    std::vector<std::string> names{"Default"};
    uint32_t meetings[32] = {};

    // Gives the number of a name and appends it when it is new. The limit comes from the masks,
    // which have 32 bits.
    int Add(std::string_view name) {
        auto it = std::find(names.begin(), names.end(), name);
        if (it == names.end()) it = names.emplace(it, name);
        if (names.size() > 32) throw std::length_error("there are more than 32 layers");
        return int(it - names.begin());
    }
};
static LayerTable table;
static bool isRead = false;
[[maybe_unused]] static const bool isEmptied = [] {
    AtShutdown([] { table = {}, isRead = false; });
    return true;
}();

void Layers::Read(std::string_view text) {
    table = {};
    isRead = true;
    while (!text.empty()) {
        size_t end = std::min(text.find('\n'), text.size());
        auto words = SplitWords(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
        if (words.empty()) continue;
        int layer = table.Add(words[0]);
        for (size_t i = 2; i < words.size(); ++i) { // the word between is "meets"
            int other = table.Add(words[i]);
            // Meeting goes both ways. In a fresh table "Enemy meets AllyBullet View" makes Enemy
            // 1, AllyBullet 2 and View 3, so Enemy's mask becomes 12 and the other two get 2.
            table.meetings[layer] |= 1u << other;
            table.meetings[other] |= 1u << layer;
        }
    }
}

static const LayerTable& Table() {
    if (!isRead) {
        // Set before loading, so that a missing text is reported once and not sought again at
        // every question.
        isRead = true;
        if (auto* asset = Resources::Load<TextAsset>("Physics/Layers"))
            Layers::Read(asset->text);
        else
            Log::Error("the layers' text Physics/Layers is missing");
    }
    return table;
}

int Layers::Find(std::string_view name) {
    auto& names = Table().names;
    auto it = std::find(names.begin(), names.end(), name);
    if (it != names.end()) return int(it - names.begin());
    Log::Error("there is no layer " + std::string(name));
    return 0;
}
const std::string& Layers::Name(int layer) {
    static const std::string none;
    // A negative number turns into a huge size_t and so gets the empty name too.
    return size_t(layer) < Table().names.size() ? table.names[size_t(layer)] : none;
}
uint32_t Layers::WhoMeets(int layer) { return Table().meetings[layer & 31]; }

// Templates name the layer of an object: layer="Place".
[[maybe_unused]] static const bool isAttribute = [] {
    Template::AddAttribute("layer", [](SceneObject* object, std::string_view name) {
        auto it = std::ranges::find(Table().names, name);
        if (it != Table().names.end()) object->SetLayer(int(it - Table().names.begin()));
        return it != Table().names.end();
    });
    return true;
}();

} // namespace Engine
