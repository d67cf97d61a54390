/*
 * Finds which colliders touch, tells their components when contacts begin, last and end, and
 * answers sphere and ray searches. Join gives a collider a slot in volumes, and the sweep, the
 * contacts and the layer lists refer to it by that index. Once a pass, FindContacts measures all
 * volumes, sorts their bounds along x, collects the touching pairs and compares them with those of
 * the pass before. Leave only marks the slot; it is freed at the end of the next pass, when the
 * last callbacks about it are over.
 */
#include "Engine/Physics/Physics.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include <algorithm>
#include <array>

namespace Engine {

// A collider from the moment it is switched on until it is switched off, and one pass longer: then the others have heard of it.
struct Volume {
    Ref<Collider> collider;
    uint32_t number = 0; // in the order of switching on; 0: free
    bool isOn = false;
    Collider::Form form;
};
// What the sweep along x needs to know of one.
struct Extent {
    Vector3 low, high;
    int volume;
    uint32_t meets; // layers
    // This and the mask are copied here so that the sweep can turn down most pairs without looking
    // into volumes.
    int layer;
};
struct Contact {
    // Volumes 3 and 7 always give 3 << 32 | 7, whichever of them the sweep came upon first.
    // Sorting by it therefore gives an order that doesn't depend on where things are.
    uint64_t key; // the numbers of both, the lower one first
    int a, b;
    // A contact of which nobody heard the beginning gets no ending either.
    bool isTold = false; // somebody heard of its beginning
    bool isNew = false;  // in this pass
};

static std::vector<Volume> volumes;
static std::vector<uint8_t> layers;                   // of the volumes, as of the latest pass
static std::array<std::vector<int>, 32> layerVolumes; // those of each layer, so that searches look at no others; some may have gone
// Slots go from goneVolumes to lastGone when a pass starts and from there to freeVolumes when it
// ends. Those switched off by a callback in the midst of a pass land in goneVolumes and wait for
// the next one.
static std::vector<int> freeVolumes, goneVolumes, lastGone;
static std::vector<Extent> sweep; // kept in order from frame to frame
static std::vector<Contact> contacts, lastContacts, parted;
static uint32_t lastNumber = 0;
constexpr uint8_t NoLayer = 255;

[[maybe_unused]] static const bool isPartOfFrame = [] {
    Steps().contacts.Add(&Physics::FindContacts);
    AtShutdown([] {
        volumes.clear(), layers.clear(), freeVolumes.clear(), goneVolumes.clear(), sweep.clear();
        contacts.clear(), lastContacts.clear(), parted.clear();
        for (auto& of : layerVolumes) of.clear();
        lastNumber = 0;
    });
    return true;
}();

// Takes a free slot or appends one. The number is new even when the slot is not, so the order of
// switching on survives reuse, and 0 is left to free slots.
void Physics::Join(Collider* collider) {
    int index;
    if (freeVolumes.empty()) {
        index = int(volumes.size());
        volumes.emplace_back();
        layers.push_back(NoLayer);
    } else {
        index = freeVolumes.back();
        freeVolumes.pop_back();
    }
    // Taken only after the vector has grown, since growing may move all volumes.
    Volume& volume = volumes[size_t(index)];
    volume.collider = collider;
    volume.number = ++lastNumber;
    volume.isOn = true;
    layers[size_t(index)] = uint8_t(collider->GetObject()->Layer());
    // Entered at once, so that searches find the collider before the next pass has rebuilt the
    // lists.
    layerVolumes[layers[size_t(index)]].push_back(index);
    collider->_volume = index;
    Collider::Form form;
    // A collider that gives no form stays out of the sweep and has no contacts, but searches still
    // ask it. The bounds are empty until Measure fills them.
    if (collider->GetForm(form)) sweep.push_back({{}, {}, index, 0, 0});
}

void Physics::Leave(Collider* collider) {
    volumes[size_t(collider->_volume)].isOn = false;
    // The index may still stand in layerVolumes; with NoLayer here ForEach passes over it from now
    // on.
    layers[size_t(collider->_volume)] = NoLayer;
    goneVolumes.push_back(collider->_volume);
    collider->_volume = -1;
}

// ---- Contacts

static void Measure() {
    // Erasing keeps the order of the rest, on which the quick sorting in Order depends.
    std::erase_if(sweep, [](const Extent& extent) { return !volumes[size_t(extent.volume)].isOn; });
    for (auto& of : layerVolumes) of.clear();
    for (size_t i = 0; i < volumes.size(); ++i) {
        if (!volumes[i].isOn) continue;
        // Objects may have changed their layer since the last pass, so the lists are built anew.
        // Until the next pass, searches go by the layer noted here.
        layers[i] = uint8_t(volumes[i].collider->GetObject()->Layer());
        layerVolumes[layers[i]].push_back(int(i));
    }
    for (Extent& extent : sweep) {
        Volume& volume = volumes[size_t(extent.volume)];
        Collider::Form& form = volume.form;
        volume.collider->GetForm(form);
        Vector3 reach{form.radius, form.radius, form.radius};
        if (form.isBox) {
            // The reach of a turned box along one world axis is the sum of its half sizes, each
            // times the share of its own axis in that direction. With halves 2, 1, 1 and a turn of
            // 45 degrees about y, x gets 2 * 0.71 + 0 + 1 * 0.71, about 2.12.
            auto side = [&](float Vector3::*axis) {
                return form.half.x * std::abs(form.axes[0].*axis) + form.half.y * std::abs(form.axes[1].*axis) +
                       form.half.z * std::abs(form.axes[2].*axis);
            };
            reach = {side(&Vector3::x), side(&Vector3::y), side(&Vector3::z)};
        }
        extent.low = form.center - reach;
        extent.high = form.center + reach;
        extent.layer = layers[size_t(extent.volume)];
        extent.meets = Layers::WhoMeets(extent.layer);
    }
}

// Bodies move little from frame to frame, so hardly any of them changes its place in the order.
static void Order() {
    auto isBefore = [](const Extent& a, const Extent& b) { return a.low.x < b.low.x; };
    size_t moves = 0;
    for (size_t i = 1; i < sweep.size(); ++i) {
        if (!isBefore(sweep[i], sweep[i - 1])) continue;
        Extent extent = sweep[i];
        size_t place = i;
        for (; place > 0 && isBefore(extent, sweep[place - 1]); --place) sweep[place] = sweep[place - 1];
        sweep[place] = extent;
        moves += i - place;
        if (moves > 20 * sweep.size()) return std::sort(sweep.begin(), sweep.end(), isBefore);
    }
}

// With the bounds in order of low.x, the inner loop can stop at the first one that starts beyond
// the end of a. It looks only at later entries, so a pair comes up once.
static void FindPairs() {
    for (size_t i = 0; i < sweep.size(); ++i) {
        const Extent& a = sweep[i];
        // Asking the mask of a alone is enough for the pair, because Layers::Read always sets the
        // bits of both sides.
        if (!a.meets) continue;
        for (size_t j = i + 1; j < sweep.size() && sweep[j].low.x <= a.high.x; ++j) {
            const Extent& b = sweep[j];
            if (!(a.meets >> b.layer & 1) || b.low.z > a.high.z || b.high.z < a.low.z || b.low.y > a.high.y || b.high.y < a.low.y) continue;
            const Volume &first = volumes[size_t(a.volume)], &second = volumes[size_t(b.volume)];
            // The bounds only sort out what can't touch; Meet decides by the forms themselves.
            // Colliders of one object have no contacts with each other.
            if (!Meet(first.form, second.form) || first.collider->GetObject() == second.collider->GetObject()) continue;
            if (first.number < second.number)
                contacts.push_back({uint64_t(first.number) << 32 | second.number, a.volume, b.volume});
            else
                contacts.push_back({uint64_t(second.number) << 32 | first.number, b.volume, a.volume});
        }
    }
    std::sort(contacts.begin(), contacts.end(), [](const Contact& a, const Contact& b) { return a.key < b.key; });
}

using Callback = void (Component::*)(Collider*);

// Calls the callback on the hearer's active components that want contacts. The hearer must still
// be on, but the other may be switched off: that is how somebody hears the end of a contact with a
// collider that has left.
static void Tell(int hearer, int other, Callback callback, const char* name) {
    Collider *own = volumes[size_t(hearer)].collider.Get(), *met = volumes[size_t(other)].collider.Get();
    if (!volumes[size_t(hearer)].isOn || !own || !met) return;
    const auto& components = own->GetObject()->Components();
    // Callbacks run in the midst of this walk, so it holds no iterator and asks for the size anew
    // each time.
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i];
        if (!component->GetType().hasContacts || !component->Exists() || !component->IsActiveAndEnabled()) continue;
        // One component's exception is logged, and the others still hear of the contact.
        try {
            (component->*callback)(met);
        } catch (const std::exception& error) {
            LogComponentError(error, component->GetType(), name);
        }
    }
}

static void TellBoth(const Contact& contact, Callback callback, const char* name) {
    Tell(contact.a, contact.b, callback, name);
    Tell(contact.b, contact.a, callback, name);
}
static bool AreOn(const Contact& contact) { return volumes[size_t(contact.a)].isOn && volumes[size_t(contact.b)].isOn; }

// Endings are told first, then beginnings, then what lasts. Callbacks may switch colliders on and
// off; newcomers wait for the next pass, and those that left are caught by AreOn and Tell.
void Physics::FindContacts() {
    // While the game stands still nothing is told, and slots of volumes that left stay taken.
    if (Time::TimeScale() == 0) return;
    // Swapping keeps the memory of both lists for reuse; the older contacts are cleared below.
    std::swap(contacts, lastContacts);
    std::swap(goneVolumes, lastGone);
    contacts.clear();
    parted.clear();
    Measure();
    Order();
    FindPairs();

    // Both lists are in order, so one walk over them finds who has parted.
    auto now = contacts.begin();
    // If the last keys were 5, 8, 9 and now there are 5, 9, then 5 and 9 take over isTold and 8
    // has parted.
    for (const Contact& last : lastContacts) {
        while (now != contacts.end() && now->key < last.key) ++now;
        if (now != contacts.end() && now->key == last.key)
            now->isTold = last.isTold;
        else if (last.isTold)
            parted.push_back(last);
    }
    for (const Contact& contact : parted) TellBoth(contact, &Component::OnContactEnd, "OnContactEnd");
    for (Contact& contact : contacts) {
        // An earlier callback may have switched one of them off. Then isTold stays false, and no
        // ending follows in the next pass.
        if (contact.isTold || !AreOn(contact)) continue;
        contact.isNew = contact.isTold = true;
        TellBoth(contact, &Component::OnContactBegin, "OnContactBegin");
    }
    // What began in this pass hears of staying from the next one on.
    for (const Contact& contact : contacts)
        if (!contact.isNew && AreOn(contact)) TellBoth(contact, &Component::OnContactStay, "OnContactStay");

    // Measure has already dropped these from the sweep and the layer lists, so Join can give the
    // slots away without any index standing there twice.
    for (int index : lastGone) {
        volumes[size_t(index)] = {};
        freeVolumes.push_back(index);
    }
    lastGone.clear();
}

// ---- Searches

template<class Visit> static void ForEach(uint32_t layerMask, Visit visit) {
    for (size_t layer = 0; layer < layerVolumes.size(); ++layer) {
        if (!(layerMask >> layer & 1)) continue;
        for (int i : layerVolumes[layer])
            if (layers[size_t(i)] == layer && volumes[size_t(i)].collider) visit(volumes[size_t(i)]);
    }
}

// The list is shared and overwritten by the next call, so callers copy from it at once. Numbers
// differ between volumes, so sorting never gets as far as comparing pointers.
static std::vector<std::pair<uint32_t, Collider*>>& Overlapping(const Vector3& center, float radius, uint32_t layerMask) {
    static std::vector<std::pair<uint32_t, Collider*>> found;
    found.clear();
    ForEach(layerMask, [&](const Volume& volume) {
        if (volume.collider->Touches(center, radius)) found.push_back({volume.number, volume.collider.Get()});
    });
    std::sort(found.begin(), found.end());
    return found;
}

int Physics::OverlapSphere(const Vector3& center, float radius, uint32_t layerMask, std::span<Collider*> found) {
    auto& all = Overlapping(center, radius, layerMask);
    size_t count = std::min(found.size(), all.size());
    for (size_t i = 0; i < count; ++i) found[i] = all[i].second;
    return int(count);
}
std::vector<Collider*> Physics::OverlapSphere(const Vector3& center, float radius, uint32_t layerMask) {
    std::vector<Collider*> found;
    for (auto& [number, collider] : Overlapping(center, radius, layerMask)) found.push_back(collider);
    return found;
}

bool Physics::Raycast(const Vector3& origin, const Vector3& direction, float length, uint32_t layerMask, RayHit* hit) {
    Vector3 way = direction.Normalized();
    RayHit nearest;
    // Without a direction there is no ray; hit is left as it was.
    if (way == Vector3::Zero) return false;
    ForEach(layerMask, [&](const Volume& volume) {
        float distance;
        Vector3 normal;
        // Once something is hit, its distance becomes the length for all further volumes, so
        // farther ones drop out.
        if (!volume.collider->IsHit(origin, way, nearest.collider ? nearest.distance : length, distance, normal)) return;
        nearest = {volume.collider.Get(), origin + way * distance, normal, distance};
    });
    // A miss writes too: the caller then finds a null collider there.
    if (hit) *hit = nearest;
    return nearest.collider;
}

} // namespace Engine
