#pragma once
#include "Engine/Rendering/ModelFile.h"
#include "Engine/Text/Statement.h"
#include "Tools/Models/Shapes.h"
#include <functional>
#include <map>
#include <string>

namespace Engine {

// A solid's inside, for the rays that find out how dark a corner is.
struct Solid {
    std::function<bool(const Vector3&)> contains; // in its own space
    Matrix toLocal;
    Vector3 center; // of a ball around it
    float radius = 0;

    bool Contains(const Vector3& point) const {
        Vector3 away = point - center;
        return Dot(away, away) <= radius * radius && contains(toLocal.Point(point));
    }
    void Place(const Matrix& matrix); // moves it there
};

// One model of the library while it is being built.
struct Carving {
    struct Part {
        std::string name;
        int parent = -1;
        Vector3 at;
        Quaternion turn;
        Mesh mesh;
        std::vector<Solid> solids;
    };
    std::string name;
    bool isCharacter = false, isGrounded = true;
    bool isForDrawing = false; // each solid a part of its own, smoothly round, its corners unsanded
    std::vector<Part> parts;

    int Find(std::string_view part) const;
    Matrix Rest(int part) const;
    Mesh RestMesh() const; // all parts as they stand at rest
    void Darken();         // occlusion, by short rays from each corner
    ModelFile ToFile() const;
};

// The texts of all models. Reads them first, then carves what is asked for.
class Library {
public:
    void Read(const std::string& path);
    struct Text {
        std::string place; // file and line
        Statement head;
        std::vector<Statement> lines;
        std::vector<std::string> uses;
        std::string source;
        bool isPiece = false; // a solid of the effects, painted when it is drawn
    };
    const std::map<std::string, Text>& Texts() const { return _texts; }
    uint64_t Hash(const std::string& name) const; // changes with the text, with what it uses and with the palette
    Carving Carve(const std::string& name, const std::map<std::string, Carving>& used, bool isForDrawing = false) const;

    Vector3 ColorOf(std::string_view name) const;
    [[noreturn]] static void Fail(const std::string& place, const std::string& what);

private:
    void AddSolid(Carving& model, const Statement& line, float cell, const Text& text,
                  const std::map<std::string, Carving>& used) const;

    std::map<std::string, Vector3> _palette;
    std::string _paletteText;
    std::map<std::string, Text> _texts;
};

} // namespace Engine
