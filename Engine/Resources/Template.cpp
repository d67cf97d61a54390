/*
 * Turns XML into sleeping scene objects, or into one settings record. A template is read in
 * passes: Build makes the objects and components and keeps each tag as an Element, Fill writes
 * what the tags say, and Bind and Check then deal with the fields left empty. The passes share the
 * list of elements and the index of objects by name, so Build must be through before a reference
 * is looked up. Settings skip the objects and go straight to FillRecord. A mistake inside a
 * well-formed file is logged with its line, and reading goes on.
 */
#include "Engine/Resources/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <unordered_map>

namespace Engine {

namespace {

using Apply = bool (*)(SceneObject*, std::string_view);

template<class T> bool Parse(std::string_view text, T& value) { return SetFromText(FieldTypeOf<T>(), &value, text); }
template<class T, auto set> bool ApplyParsed(SceneObject* object, std::string_view text) {
    // The setter runs only after the text was read, so a bad value leaves the object as it was.
    T value{};
    if (!Parse(text, value)) return false;
    (object->*set)(value);
    return true;
}

// The table is built at the first call, so AddAttribute can be used from static initializers of
// other files, whatever their order. `std::less<>` lets a string_view be looked up without making
// a string.
std::map<std::string, Apply, std::less<>>& ObjectAttributes() {
    static std::map<std::string, Apply, std::less<>> all{
        {"active", ApplyParsed<bool, &SceneObject::SetActive>},
        {"position", ApplyParsed<Vector3, &SceneObject::SetLocalPosition>},
        {"rotation", ApplyParsed<Quaternion, &SceneObject::SetLocalRotation>},
        {"scale", ApplyParsed<Vector3, static_cast<void (SceneObject::*)(const Vector3&)>(&SceneObject::SetLocalScale)>},
    };
    return all;
}

std::string_view Trim(std::string_view text) {
    size_t start = text.find_first_not_of(" \t\r\n"), end = text.find_last_not_of(" \t\r\n");
    // Text of nothing but blanks has no start, and substr would throw on npos. For " 2 " start and
    // end are both 1, which gives the length 1.
    return start == std::string_view::npos ? std::string_view() : text.substr(start, end - start + 1);
}
std::string Quote(std::string_view text) { return "\"" + std::string(text) + "\""; }

// Reads one file: first all objects and components, then their fields, which may name any of them.
class Reader {
public:
    // Both strings are held by reference and must outlive the reader.
    Reader(const std::string& text, const std::string& file) : _text(text), _file(file) {}

    bool Open() {
        // pugixml parses a copy of its own, so `_text` stays unchanged for counting lines in Say.
        auto result = _document.load_buffer(_text.data(), _text.size());
        if (!result) Say(result.offset, result.description());
        return bool(result);
    }
    pugi::xml_node Root() const { return _document.document_element(); }

    SceneObject* ReadTemplate(std::string_view name) {
        SceneObject* root = Build(Root(), nullptr, name);
        if (!root) return nullptr;
        // All elements are filled before the first is bound: Bind takes only fields that are still
        // empty, and a dotted attribute of one element can write to another object.
        for (const Element& element : _elements) Fill(element);
        for (const Element& element : _elements)
            if (element.component) {
                void* place = nullptr;
                if (auto* table = FieldsOf(element.component, place)) {
                    Bind(element, *table, place, element.object);
                    // Comes after Bind, so that a needed reference which bound by its name isn't
                    // reported.
                    Check(element, *table, place);
                }
            }
        return root;
    }

    // Attributes and elements into a record. `from` is the object at which references begin to look; none in settings.
    void FillRecord(pugi::xml_node node, const FieldTable& table, void* place, SceneObject* from) {
        for (pugi::xml_attribute attribute : node.attributes())
            if (auto* field = table.Find(attribute.name()))
                SetField(node, field->name, *field->type, field->In(place), attribute.value(), from);
            else
                Say(node, table.typeName + " has no field " + Quote(attribute.name()));
        FillRecords(node, table, place, from, true);
    }
    void Say(pugi::xml_node node, const std::string& what) const { Say(node.offset_debug(), what); }

private:
    // A tag kept from Build for the later passes. For a further component, `object` is the one
    // that it stands on.
    struct Element {
        pugi::xml_node node;
        SceneObject* object;
        Component* component; // none for plain objects
        bool isObject;        // not a further component
    };

    void Say(ptrdiff_t offset, const std::string& what) const {
        auto end = _text.begin() + std::min(std::max<ptrdiff_t>(offset, 0), ptrdiff_t(_text.size()));
        Log::Error(_file + ":" + std::to_string(1 + std::count(_text.begin(), end, '\n')) + ": " + what);
    }

    // Gives the type's field table and points `place` at the record that the table's fields lie
    // in. Without fields it gives none and leaves `place` alone.
    static const FieldTable* FieldsOf(Component* component, void*& place) {
        auto& type = component->GetType();
        return type.fields ? type.fields(component, place) : nullptr;
    }
    static const Field* FindField(Component* component, std::string_view name, void*& place) {
        auto* table = component ? FieldsOf(component, place) : nullptr;
        return table ? table->Find(name) : nullptr;
    }

    // ---- Objects and components

    SceneObject* Build(pugi::xml_node node, SceneObject* parent, std::string_view name) {
        // Makes the object of one tag and, by recursion, those of its named children. A template
        // path that leads nowhere is logged and an empty object takes its place, so the rest of
        // the tag is still read.
        SceneObject* object = nullptr;
        if (std::string_view part = node.attribute("template").value(); !part.empty()) {
            if (SceneObject* original = Resources::LoadTemplate(part)) {
                object = CopyAsleep(original, parent);
                object->SetName(std::string(name));
            } else
                Say(node, "there is no template " + Quote(part));
        }
        if (!object) object = SceneObject::CreateAsleep(std::string(name), parent);
        // Only objects written in this file are indexed. What lies inside a placed template is
        // reached by path, through its root.
        _named[object->Name()].push_back(object);

        // The result is ignored on purpose here: an attribute that isn't common to all objects is
        // left for Fill, when every object exists.
        for (pugi::xml_attribute attribute : node.attributes()) ApplyToObject(node, object, attribute.name(), attribute.value());
        std::string_view tag = node.name();
        Component* component = tag == "Object" || tag == "Scene" ? nullptr : FindOrAdd(node, object);
        // Added before the children, so the elements stand in the order of the file, parents
        // first.
        _elements.push_back({node, object, component, true});

        void* place;
        // A child tag is one of three things: with a name it is an object, with the name of a
        // field of this tag's component it waits for FillRecords, and otherwise it is a further
        // component. Under a placed template that component may exist already; elsewhere two equal
        // tags add two components.
        for (pugi::xml_node child : node.children()) {
            if (child.type() != pugi::node_element) continue;
            if (auto childName = child.attribute("name"))
                Build(child, object, childName.value());
            else if (!FindField(component, child.name(), place))
                if (Component* further = node.attribute("template") ? FindOrAdd(child, object) : Add(child, object))
                    _elements.push_back({child, object, further, false});
        }
        return object;
    }

    Component* FindOrAdd(pugi::xml_node node, SceneObject* object) { // a placed template may have it already
        // The match goes by isA, so a derived component counts too. A type without `make` can be
        // matched here, though Add would refuse it. An unknown tag falls through to Add, which
        // logs it.
        if (ComponentType* type = ComponentType::Find(node.name()))
            for (Component* component : object->Components())
                if (type->isA(component)) return component;
        return Add(node, object);
    }
    Component* Add(pugi::xml_node node, SceneObject* object) {
        ComponentType* type = ComponentType::Find(node.name());
        if (type && type->make) return object->AddAsleep(*type);
        Say(node, "there is no component " + Quote(node.name()));
        return nullptr;
    }

    // True when every object knows such an attribute.
    bool ApplyToObject(pugi::xml_node node, SceneObject* object, std::string_view name, std::string_view value) {
        // Build has used these two already; true keeps them from being taken for fields.
        if (name == "name" || name == "template") return true;
        auto attribute = ObjectAttributes().find(name);
        if (attribute == ObjectAttributes().end()) return false;
        // An unreadable value still counts as known, or Fill would report it a second time as a
        // missing field.
        if (!attribute->second(object, value)) Say(node, std::string(name) + " can't be " + Quote(value));
        return true;
    }

    // ---- Fields

    void Fill(const Element& element) {
        for (pugi::xml_attribute attribute : element.node.attributes()) {
            std::string_view name = attribute.name(), value = attribute.value();
            // Build has applied these to the object. On the tag of a further component the same
            // names are ordinary fields, since only the object's own tag speaks for the object.
            if (element.isObject && (name == "name" || name == "template" || ObjectAttributes().contains(name))) continue;
            SceneObject* object = element.object;
            Component* component = element.component;
            // The last dot parts the object's path from the field: "Panel.Icon.active" becomes the
            // path "Panel/Icon" and the name "active". The exact path is tried first, then
            // FindAnywhere.
            if (size_t dot = name.rfind('.'); dot != name.npos) { // into a placed template
                std::string path(name.substr(0, dot));
                std::ranges::replace(path, '.', '/');
                object = object->Find(path);
                if (!object) object = element.object->FindAnywhere(path);
                if (!object) {
                    Say(element.node, "there is no object " + Quote(path) + " in " + element.object->Name());
                    continue;
                }
                name.remove_prefix(dot + 1);
                // The tag's component belongs to the outer object, so SetOnObject must search the
                // components of the object that was found.
                component = nullptr;
                if (ApplyToObject(element.node, object, name, value)) continue;
            }
            // This switches the component itself and isn't one of its FIELDS. After a dotted name
            // `component` is none, and "enabled" is looked up like a field.
            if (name == "enabled" && component) {
                bool isEnabled = true;
                if (!Parse(value, isEnabled)) Say(element.node, "enabled is true or false");
                component->SetEnabled(isEnabled);
            } else
                SetOnObject(element, object, component, name, value);
        }
        void* place = nullptr;
        auto* table = element.component ? FieldsOf(element.component, place) : nullptr;
        // On the object's own tag a child that is no field may be a further component, so it
        // passes silently. Below a further component each unnamed child has to be a field.
        if (table) FillRecords(element.node, *table, place, element.object, !element.isObject);
    }

    // The tag's own component first, then whatever stands on the object.
    void SetOnObject(const Element& element, SceneObject* object, Component* component, std::string_view name, std::string_view value) {
        void* place = nullptr;
        const Field* field = FindField(component, name, place);
        // The first component with such a field wins, and `place` then belongs to that component.
        // References in the value are still looked up from the element's object, not from the one
        // that a dotted name led to.
        if (element.isObject)
            for (size_t i = 0; !field && i < object->Components().size(); ++i) field = FindField(object->Components()[i], name, place);
        if (field)
            SetField(element.node, field->name, *field->type, field->In(place), value, element.object);
        else
            Say(element.node, (component ? component->GetType().name : object->Name()) + " has no field " + Quote(name));
    }

    // Elements named like fields: records, and one for each entry of a list.
    void FillRecords(pugi::xml_node node, const FieldTable& table, void* place, SceneObject* from, bool isRecord) {
        // Lists already begun in this call. The first entry clears what the list held, for
        // instance from a placed template, and later ones append: two tags of one list field leave
        // exactly two entries.
        std::set<const Field*> begun;
        for (pugi::xml_node child : node.children()) {
            // A named child is an object and was built already. Settings have no objects, so there
            // a name is an attribute like others.
            if (child.type() != pugi::node_element || (from && child.attribute("name"))) continue;
            const Field* field = table.Find(child.name());
            if (!field) {
                if (isRecord) Say(child, table.typeName + " has no field " + Quote(child.name()));
                continue;
            }
            const FieldType* type = field->type;
            void* value = field->In(place);
            if (type->kind == FieldKind::List) {
                if (begun.insert(field).second) type->clear(value);
                value = type->add(value);
                // From here on the new entry is treated like a single field of the element's type.
                type = type->element;
            }
            if (type->kind == FieldKind::Record)
                FillRecord(child, type->record(value), value, from);
            else
                SetField(child, field->name, *type, value, child.text().get(), from);
        }
    }

    void SetField(pugi::xml_node node, const std::string& name, const FieldType& type, void* field, std::string_view text,
                  SceneObject* from) {
        if (type.kind == FieldKind::Ref) {
            // An empty text is no mistake: it clears the reference, which Bind may then fill by
            // name.
            if (text.empty())
                type.set(field, nullptr);
            else if (!Refer(type, field, text, from))
                Say(node, name + ": there is no " + std::string(type.target) + " " + Quote(text));
        } else if (type.kind == FieldKind::List) {
            type.clear(field);
            // For "1, 2, 3" the entries are "1", "2" and "3", and the rest shrinks from " 2, 3" to
            // " 3" to nothing. A comma at the very end adds no entry. An entry that can't be read
            // is logged, but its place in the list has been added by then.
            for (std::string_view rest = text; !rest.empty();) {
                size_t comma = rest.find(',');
                std::string_view entry = Trim(rest.substr(0, comma));
                rest.remove_prefix(comma == rest.npos ? rest.size() : comma + 1);
                // One name can stand for several objects: if three of that name are nearest, the
                // list gets three entries. With one or none, SetField goes the usual way, which
                // also knows paths, assets and templates.
                auto all = type.element->kind == FieldKind::Ref && from ? FindNearest(entry, from) : std::vector<SceneObject*>();
                if (all.size() > 1)
                    for (SceneObject* object : all) SetTo(*type.element, type.add(field), object);
                else
                    SetField(node, name, *type.element, type.add(field), entry, from);
            }
        } else if (!SetFromText(type, field, text))
            Say(node, name + " can't be " + Quote(text));
    }

    // ---- References

    bool Refer(const FieldType& type, void* field, std::string_view text, SceneObject* from) {
        // A target that is an asset class is looked up by path only, never among the objects.
        if (Resources::HasType(type.target)) {
            Asset* asset = Resources::LoadAsset(type.target, text);
            return asset && type.set(field, asset);
        }
        // Objects of this file go before templates. "BTN_No/Label" finds the nearest BTN_No and
        // then Label below it. If no object is found, the whole text is tried as a template's
        // path; if one is found but doesn't fit, the reference fails.
        if (from) {
            size_t slash = text.find('/');
            auto found = text == "." ? std::vector{from} : FindNearest(text.substr(0, slash), from);
            SceneObject* object = found.empty() ? nullptr : found[0];
            if (object && slash != text.npos) object = object->Find(text.substr(slash + 1));
            if (object) return SetTo(type, field, object);
        }
        SceneObject* part = Resources::LoadTemplate(text);
        return part && SetTo(type, field, part);
    }

    static bool SetTo(const FieldType& type, void* field, SceneObject* object) { // the object, or what it has of the asked class
        // `set` refuses what isn't of the asked class, so the object is offered first and then its
        // components in order, until one fits.
        if (type.set(field, object)) return true;
        for (Component* component : object->Components())
            if (type.set(field, component)) return true;
        return false;
    }

    // All objects of that name, written in this file, below the nearest object that has any.
    std::vector<SceneObject*> FindNearest(std::string_view name, SceneObject* from) {
        std::vector<SceneObject*> found;
        auto named = _named.find(std::string(name));
        if (named == _named.end()) return found;
        // Widens the search from `from` one parent at a time and stops at the first level with a
        // match. With a BTN_Ok in each of two windows, a reference inside one window gets its own
        // and not the other's. Objects at the same level come in the order of the file.
        for (SceneObject* scope = from; scope && found.empty(); scope = scope->Parent())
            for (SceneObject* object : named->second)
                if (object->IsBelow(scope)) found.push_back(object);
        return found;
    }

    static bool IsGroup(const SceneObject* object) { return object->Name().starts_with("CLS_") || object->Name().starts_with("LIST_CLS_"); }

    // Those that stand below an object, but not inside a group of their own.
    std::vector<SceneObject*> FindOwn(std::string_view name, SceneObject* scope) {
        std::vector<SceneObject*> found;
        auto named = _named.find(std::string(name));
        if (named == _named.end()) return found;
        // Climbs from each candidate's parent until it meets the scope, a group or the top, and
        // keeps the candidate only if it met the scope. So a TMP_Count inside CLS_Reward is left
        // to that record, while CLS_Reward itself is found, because the climb begins above it. A
        // scope that is a group itself doesn't stop its own search.
        for (SceneObject* object : named->second) {
            if (object == scope) continue;
            SceneObject* above = object->Parent();
            while (above && above != scope && !IsGroup(above)) above = above->Parent();
            if (above == scope) found.push_back(object);
        }
        return found;
    }

    // Fields that nobody wrote, to the objects named like them.
    void Bind(const Element& element, const FieldTable& table, void* place, SceneObject* scope) {
        for (const Field& field : table.fields) {
            const FieldType& type = *field.type;
            void* value = field.In(place);
            // Skips references that are set, lists that have entries, and plain values. Records
            // always go on, since their inner fields are judged one by one.
            if (type.kind == FieldKind::Ref    ? type.get(value) != nullptr
                : type.kind == FieldKind::List ? type.size(value) != 0
                                               : type.kind != FieldKind::Record)
                continue;
            auto found = FindOwn(field.Attribute(), scope);
            // An object really named like the field goes first; only without one does "_Self" mean
            // the scope.
            if (found.empty() && field.name.ends_with("_Self")) found = {scope};
            if (found.empty()) continue;
            // Lists get one entry for each object found. A single reference or record takes the
            // first in the file, and lists of plain values can't be bound to objects.
            if (type.kind == FieldKind::List && (type.element->kind == FieldKind::Ref || type.element->kind == FieldKind::Record)) {
                for (SceneObject* object : found) BindTo(element, field, *type.element, type.add(value), object);
            } else if (type.kind != FieldKind::List)
                BindTo(element, field, type, value, found[0]);
        }
    }
    // Looks at the component's own fields only and doesn't go into records.
    void Check(const Element& element, const FieldTable& table, void* place) {
        for (const Field& field : table.fields)
            if (field.type->isNeeded && !field.type->get(field.In(place)))
                Say(element.node, element.component->GetType().name + " needs " + Quote(field.Attribute()));
    }
    void BindTo(const Element& element, const Field& field, const FieldType& type, void* value, SceneObject* object) {
        // The object becomes the new scope: for a record CLS_Reward, a field GO_Icon is looked for
        // below the object CLS_Reward.
        if (type.kind == FieldKind::Record)
            Bind(element, type.record(value), value, object);
        else if (!SetTo(type, value, object) && !field.name.ends_with("_Self"))
            Say(element.node, object->Name() + " is no " + std::string(type.target));
    }

    const std::string& _text;
    const std::string& _file;
    // The nodes in `_elements` are handles into this document, so it has to live as long as they
    // are used.
    pugi::xml_document _document;
    std::vector<Element> _elements;
    std::unordered_map<std::string, std::vector<SceneObject*>> _named;
};

} // namespace

// Adding a name again replaces its function. Templates read before aren't touched.
void Template::AddAttribute(std::string name, Apply apply) { ObjectAttributes()[std::move(name)] = apply; }

// Gives the root still asleep, or none when the XML is malformed; in that case no object has been
// made.
SceneObject* Template::Parse(const std::string& text, const std::string& file, std::string_view name) {
    Reader reader(text, file);
    return reader.Open() ? reader.ReadTemplate(name) : nullptr;
}

// False only when the file is missing or can't be read or parsed. A wrong root name or a bad value
// is logged, and the rest is still filled in.
bool ReadSettings(std::string_view path, std::string_view type, const FieldTable& fields, void* record) {
    std::string file = Resources::FindFile(path, {".xml"}), text;
    if (file.empty() || !Resources::ReadFile(file, text)) return false;
    Reader reader(text, file);
    if (!reader.Open()) return false;
    if (reader.Root().name() != type) reader.Say(reader.Root(), "settings of the class " + std::string(type) + " are expected here");
    // Without an object to start from, references can only be paths of assets or templates.
    reader.FillRecord(reader.Root(), fields, record, nullptr);
    return true;
}

} // namespace Engine
