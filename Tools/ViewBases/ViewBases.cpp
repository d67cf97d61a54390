// Writes the view bases: for every template whose file is named like its root tag and which has a place on a canvas, a class
// <View>_Base with a field for each named widget.
//
//   ViewBases <folder for the headers> <folders of templates ...>
//
// The prefix of a name says what the widget is. CLS_Reward is a group of its own: a nested struct Reward with the widgets inside it;
// several LIST_CLS_Row make a list. What is wrong with a template goes into its header, and so appears where its view is compiled.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

namespace {

const std::map<std::string, std::string> widgetTypes{
    {"TMP", "Engine::Text"},     {"TXT", "Engine::Text"},        {"IMG", "Engine::Image"},      {"RIMG", "Engine::RawImage"},
    {"BTN", "Engine::Button"},   {"GO", "Engine::SceneObject"},  {"TF", "Engine::SceneObject"}, {"RTF", "Engine::RectTransform"},
    {"AMT", "Engine::Animator"}, {"CVG", "Engine::CanvasGroup"}, {"HLG", "Engine::RowLayout"},  {"VLG", "Engine::ColumnLayout"},
};

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

class Writer {
public:
    Writer(fs::path file, std::string shownAs) : _file(std::move(file)), _shownAs(std::move(shownAs)), _text(ReadFile(_file)) {
        auto result = _document.load_buffer(_text.data(), _text.size());
        if (!result) Say(result.offset, result.description());
    }
    bool IsView() const { // broken ones too: their views shall say so
        pugi::xml_node root = _document.document_element();
        return !root || (root.name() == _file.stem() && root.attribute("rect"));
    }
    std::string Write() {
        std::string name = _file.stem().string() + "_Base";
        std::ostringstream groups, fields, names;
        WriteFields(_document.document_element(), "    ", groups, fields, names);
        std::ostringstream header;
        header << "// Written from " << _shownAs << "\n#pragma once\n#include \"Framework/UI/v2/UIBase.h\"\n\n";
        for (const std::string& error : _errors) header << "#error " << error << "\n";
        header << "class " << name << " : public Quorvel::UIBase {\npublic:\n" << groups.str() << fields.str();
        if (!names.str().empty()) header << "    FIELDS(" << name << ", void" << names.str() << ")\n";
        header << "};\n";
        return header.str();
    }

private:
    void Say(ptrdiff_t offset, const std::string& what) {
        auto end = _text.begin() + std::min(std::max<ptrdiff_t>(offset, 0), ptrdiff_t(_text.size()));
        _errors.push_back(_shownAs + ":" + std::to_string(1 + std::count(_text.begin(), end, '\n')) + ": " + what);
    }

    void WriteFields(pugi::xml_node node, const std::string& indent, std::ostream& groups, std::ostream& fields, std::ostream& names) {
        std::vector<pugi::xml_node> widgets;
        Collect(node, widgets);
        auto isGroup = [](pugi::xml_node widget) {
            return std::string(widget.attribute("name").value()).find("CLS_") != std::string::npos;
        };
        std::vector<pugi::xml_node> ordered; // groups first
        std::ranges::copy_if(widgets, std::back_inserter(ordered), isGroup);
        std::ranges::copy_if(widgets, std::back_inserter(ordered), std::not_fn(isGroup));
        std::set<std::string> known;
        for (pugi::xml_node widget : ordered) {
            std::string name = widget.attribute("name").value(), prefix = name.substr(0, name.find('_'));
            bool isList = name.starts_with("LIST_CLS_");
            if (!known.insert(name).second) {
                if (!isList) Say(widget.offset_debug(), "two widgets are named " + name);
                continue;
            }
            if (isGroup(widget)) {
                std::string type = name.substr(name.find("CLS_") + 4);
                WriteGroup(widget, type, indent, groups);
                fields << indent << (isList ? "std::vector<" + type + ">" : type) << " " << name << ";\n";
            } else
                fields << indent << "Engine::Ref<" << widgetTypes.at(prefix) << "> " << name << ";\n";
            names << ", " << name;
        }
    }

    void WriteGroup(pugi::xml_node node, const std::string& type, const std::string& indent, std::ostream& out) {
        std::ostringstream groups, fields, names;
        WriteFields(node, indent + "    ", groups, fields, names);
        out << indent << "struct " << type << " {\n"
            << groups.str() << indent << "    Engine::Ref<Engine::SceneObject> GO_Self;\n"
            << indent << "    Engine::Ref<Engine::RectTransform> RTF_Self;\n"
            << fields.str() << indent << "    FIELDS(" << type << ", void, GO_Self, RTF_Self" << names.str() << ")\n"
            << indent << "};\n";
    }

    // All widgets below, but not those inside groups.
    void Collect(pugi::xml_node node, std::vector<pugi::xml_node>& widgets) {
        for (pugi::xml_node child : node.children()) {
            std::string name = child.attribute("name").value(), prefix = name.substr(0, name.find('_'));
            bool isGroup = name.starts_with("CLS_") || name.starts_with("LIST_CLS_");
            if (isGroup || (name.find('_') != std::string::npos && widgetTypes.contains(prefix))) widgets.push_back(child);
            if (!isGroup) Collect(child, widgets);
        }
    }

    fs::path _file;
    std::string _shownAs, _text;
    pugi::xml_document _document;
    std::vector<std::string> _errors;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::cerr << "usage: ViewBases <headers> <templates ...>\n", 2;
    fs::path target = arguments[1];
    fs::create_directories(target);
    std::map<fs::path, std::string> headers;
    for (int i = 2; i < count; ++i) {
        fs::path folder = arguments[i];
        for (auto& entry : fs::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ".xml") continue;
            Writer writer(entry.path(), (folder.filename() / entry.path().lexically_relative(folder)).string());
            std::string& text = headers[target / (entry.path().stem().string() + "_Base.h")]; // empty for what is no view
            if (writer.IsView())
                text = text.empty() ? writer.Write() : "#error two views are named " + entry.path().filename().string() + "\n";
        }
    }
    for (auto& entry : fs::directory_iterator(target))
        if (entry.path().string().ends_with("_Base.h") && !headers.contains(entry.path())) fs::remove(entry.path());
    for (auto& [header, text] : headers)
        if (!fs::exists(header) || ReadFile(header) != text)
            std::ofstream(header) << text; // who includes an unchanged one need not be compiled again
    return 0;
}
