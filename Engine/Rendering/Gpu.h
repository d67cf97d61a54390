#pragma once
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/ModelFile.h"
#include <GLES3/gl3.h>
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
    float nearer = 0;   // tested as if so many units nearer to the eye

    void SetPlace(const Matrix& matrix);
};

// What is in the graphics memory may be let go at any time; it is freed when something is drawn next.
void FreeTexture(GLuint texture);
void FreeBuffer(GLuint buffer);
void FreeMade(); // while drawing only

class GpuMesh {
public:
    explicit GpuMesh(const MeshFile& file);
    ~GpuMesh();
    GpuMesh(const GpuMesh&) = delete;

    static void Begin(GLuint instanceBuffer); // before any Draw
    void Draw(size_t firstInstance, size_t count) const;
    int Triangles() const { return _corners / 3; }
    float Step() const { return _step; }

    std::vector<Instance> instances; // of this frame

private:
    GLuint _vertices = 0, _triangles = 0;
    int _corners = 0;
    float _step = 1;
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
