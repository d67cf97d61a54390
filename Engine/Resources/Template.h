#pragma once
#include "Engine/Core/SceneObject.h"
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

// Copies a template or a living object with all below it: names, places, components with their FIELDS. References inside the tree point
// into the copy. It wakes inside the call, as the last child of the parent or as a root.
SceneObject* Copy(const SceneObject* original, SceneObject* parent = nullptr);
SceneObject* CopyAsleep(const SceneObject* original, SceneObject* parent = nullptr); // until Wake is called

// Copies the whole object of a component and gives the copy's own such component.
Component* CopyComponent(const Component* original, SceneObject* parent);
template<class T>
    requires std::is_base_of_v<Component, T>
T* Copy(const T* original, SceneObject* parent = nullptr) {
    return static_cast<T*>(CopyComponent(original, parent));
}

// A template is an XML file under Assets/:
//
//   <YesNoPopupView rect="stretch" own="TMP_Title">          the root: named after its file; the tag is its main component
//     <Image name="GO_Window" sprite="UI/Window">            with a name: a child. Attributes fill FIELDS, without their underscore
//       <Outline Width="2"/>                                 without one: a further component, or a record of the tag's component
//       <Text name="TMP_Title"/>
//       <Button name="BTN_No" template="UI/Parts/GreenButton" Label.Text="No" Icon.active="false"/>
//     </Image>                                               above: another template placed here, with single values overridden.
//   </YesNoPopupView>                                        A component that it has already is filled in, not added again
//
// <Object> has no main component. Every object knows name, active, layer, position, rotation (degrees), scale, and what AddAttribute added.
// A reference names an object of the same file, the nearest first, goes into a placed template by path ("BTN_No/Label"), or is the path of
// an asset or template. References and groups that are not written bind by themselves to the objects that are named like them: a field
// BTN_No to the button BTN_No, a record CLS_Reward to the object CLS_Reward (its own fields then search below that object, GO_Self and
// RTF_Self are the object itself), a list LIST_CLS_Row to all of that name.
// Lists of plain values: "1, 2, 3"; else one element for each entry. Curves: "0:0 0.5:1.2 1:1", keys as time:value or time:value:tangent.
class Template {
public:
    // Something that every object can be given in a template, beside its name: rect="stretch". False for a value that it can't read.
    static void AddAttribute(std::string name, bool (*apply)(SceneObject* object, std::string_view value));

    // A template from text instead of a file; mistakes are logged with this file name and their line. None when it can't be read at all.
    static SceneObject* Parse(const std::string& text, const std::string& file, std::string_view name);
};

// Sets a field from its text, as in an attribute. References are left out: they need a file around them.
bool SetFromText(const FieldType& type, void* field, std::string_view text);

} // namespace Engine
