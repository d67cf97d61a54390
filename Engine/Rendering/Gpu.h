#pragma once
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/ModelFile.h"
#include <GLES3/gl3.h>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

// A model that is drawn somewhere: its place, what is painted over it, and where its posed parts stand in the pose texture.
struct Instance {
    float rows[3][4];
    uint8_t tint[4] = {255, 255, 255, 255}; // multiplies; pieces of effects: the colour below
    uint8_t cover[4] = {};                  // covers by its opacity; pieces: the colour above
    float glow = 0;
    int32_t pose = -1;  // first part in the pose texture; below 0: all parts at rest
    float band[4] = {}; // hoops and crescents: outer radius, width, the angles of both ends
    float nearer = 0;   // tested as if so many units nearer to the eye; below 0 it lies on the ground

    void SetPlace(const Matrix& matrix);
};

// The drawing context can be lost, and with it all that was in the graphics memory. Each context has a number.
int GpuContext();
void BeginDrawing(); // finds out whether the context is a new one, and frees what was let go

// May be called at any time; it is freed when something is drawn next. What belongs to a lost context is gone already.
void FreeTexture(GLuint texture, int context = GpuContext());
void FreeBuffer(GLuint buffer, int context = GpuContext());

// Made when it is first used, and anew in each context.
template<class T> class InContext {
public:
    template<class Make> T& Get(Make make) {
        if (!_made || _context != GpuContext()) _made = make();
        _context = GpuContext();
        return *_made;
    }
    T& Get() {
        return Get([] { return std::make_unique<T>(); });
    }

private:
    std::unique_ptr<T> _made;
    int _context = 0;
};

class GpuMesh {
public:
    explicit GpuMesh(const MeshFile& file);
    ~GpuMesh();
    GpuMesh(const GpuMesh&) = delete;

    static void Begin(GLuint instanceBuffer); // before any Draw
    void Draw(size_t firstInstance, size_t count) const;
    int Triangles() const { return _corners / 3; }
    float Step() const { return _step; }
    bool IsLost() const { return _context != GpuContext(); }

    const Vector3& Low() const { return _low; } // the box around it, at rest
    const Vector3& High() const { return _high; }

    std::vector<Instance> instances; // of this frame
    float clearness = 0;             // 0 to 1, of the window in it: see Renderer
    bool isWhole = false;            // none for now

private:
    GLuint _vertices = 0, _triangles = 0;
    int _corners = 0, _context = GpuContext();
    float _step = 1;
    Vector3 _low{1e9f, 1e9f, 1e9f}, _high = -_low;
};

// A pair of shaders.
class Program {
public:
    Program(const char* defines, const char* vertex, const char* fragment);
    void Use() const { glUseProgram(_id); }
    GLint Find(const char* uniform) const { return glGetUniformLocation(_id, uniform); }

private:
    GLuint _id;
};

GLuint MakeTexture(GLenum format, int width, int height, GLenum filter, GLenum wrap);

} // namespace Engine
