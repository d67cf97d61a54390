/*
 * Makes the buffers, vertex layout, shaders and textures that drawing needs, and deletes them in
 * the context they belong to. BeginDrawing notices a new context by the loss of a marker texture,
 * raises the context number and deletes what FreeTexture and FreeBuffer have queued. To draw
 * meshes, GpuMesh::Begin notes the instance buffer and binds a layout that the meshes share; Draw
 * then points this layout at one mesh and a run of instances, so Begin has to come first.
 */
#include "Engine/Rendering/Gpu.h"
#include "Engine/Core/Log.h"
#include "Engine/Rendering/Shaders.h"
#include <cstddef>
#include <cstring>

namespace Engine {

namespace {
std::vector<GLuint> freeTextures, freeBuffers;
GLuint currentInstances = 0;
int context = 0;
} // namespace

int GpuContext() { return context; }

void BeginDrawing() {
    // After a loss the new context does not know the old name, so glIsTexture is false. The queues
    // are then emptied without deleting, as their names may soon stand for new objects.
    static GLuint mark = 0; // a texture that only this context knows
    if (!context || !glIsTexture(mark)) {
        ++context;
        freeTextures.clear();
        freeBuffers.clear();
        mark = MakeTexture(GL_RGBA8, 1, 1, GL_NEAREST, GL_REPEAT);
    }
    glDeleteTextures(GLsizei(freeTextures.size()), freeTextures.data());
    glDeleteBuffers(GLsizei(freeBuffers.size()), freeBuffers.data());
    freeTextures.clear();
    freeBuffers.clear();
}

void FreeTexture(GLuint texture, int of) {
    // A name is queued only in the context it was made in: in a later one the same number may
    // belong to another texture.
    if (texture && of == context) freeTextures.push_back(texture);
}
void FreeBuffer(GLuint buffer, int of) {
    if (buffer && of == context) freeBuffers.push_back(buffer);
}

void Instance::SetPlace(const Matrix& m) {
    for (int r = 0; r < 3; ++r) {
        auto row = [r](const Vector3& v) { return r == 0 ? v.x : r == 1 ? v.y : v.z; };
        // The axes of the matrix are its columns, the shader gets rows: a mere move by 5 0 2 gives
        // 1 0 0 5, 0 1 0 0 and 0 0 1 2.
        rows[r][0] = row(m.x), rows[r][1] = row(m.y), rows[r][2] = row(m.z), rows[r][3] = row(m.origin);
    }
}

GpuMesh::GpuMesh(const MeshFile& file) : _corners(int(file.triangles.size())), _step(file.step) {
    // The index buffer's binding is part of the bound vertex array, so without this the new mesh
    // would alter whichever layout was left bound.
    glBindVertexArray(0);
    glGenBuffers(1, &_vertices);
    glGenBuffers(1, &_triangles);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(file.vertices.size() * sizeof(MeshFile::Vertex)), file.vertices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _triangles);
    // Two bytes for each corner, matching GL_UNSIGNED_SHORT in Draw: no triangle can name a vertex
    // above 65535.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(file.triangles.size() * 2), file.triangles.data(), GL_STATIC_DRAW);
    for (const MeshFile::Vertex& v : file.vertices) {
        // Positions are whole steps: 200 at a step of .01 is 2 units. The box is kept in units,
        // but Draw sends raw steps, so the instance's matrix has to scale by Step.
        Vector3 p = Vector3(v.position[0], v.position[1], v.position[2]) * file.step;
        _low = {std::min(_low.x, p.x), std::min(_low.y, p.y), std::min(_low.z, p.z)};
        _high = {std::max(_high.x, p.x), std::max(_high.y, p.y), std::max(_high.z, p.z)};
    }
}

GpuMesh::~GpuMesh() {
    FreeBuffer(_vertices, _context);
    FreeBuffer(_triangles, _context);
}

void GpuMesh::Begin(GLuint instanceBuffer) {
    static InContext<GLuint> layout;
    currentInstances = instanceBuffer;
    glBindVertexArray(layout.Get([] {
        auto made = std::make_unique<GLuint>();
        glGenVertexArrays(1, made.get());
        return made;
    }));
    // Attributes 0 to 3 advance with each vertex, 4 to 12 with each instance.
    for (GLuint i = 0; i < 13; ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribDivisor(i, i < 4 ? 0 : 1);
    }
}

void GpuMesh::Draw(size_t first, size_t count) const {
    // glVertexAttribPointer remembers the array buffer bound at that moment, so the instances are
    // set up before the vertices are bound. The first instance is chosen by a byte offset: an
    // Instance takes 84 bytes, so number 10 starts at 840.
    glBindBuffer(GL_ARRAY_BUFFER, currentInstances);
    auto instance = [&](GLuint index, GLint size, GLenum type, bool isShare, size_t offset) {
        glVertexAttribPointer(index, size, type, isShare, sizeof(Instance), reinterpret_cast<void*>(first * sizeof(Instance) + offset));
    };
    for (GLuint row = 0; row < 3; ++row) instance(4 + row, 4, GL_FLOAT, false, offsetof(Instance, rows) + row * 16);
    instance(7, 4, GL_UNSIGNED_BYTE, true, offsetof(Instance, tint));
    instance(8, 4, GL_UNSIGNED_BYTE, true, offsetof(Instance, cover));
    instance(9, 1, GL_FLOAT, false, offsetof(Instance, glow));
    glVertexAttribIPointer(10, 1, GL_INT, sizeof(Instance), reinterpret_cast<void*>(first * sizeof(Instance) + offsetof(Instance, pose)));
    instance(11, 4, GL_FLOAT, false, offsetof(Instance, band));
    instance(12, 1, GL_FLOAT, false, offsetof(Instance, nearer));

    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    auto corner = [](GLuint index, GLint size, GLenum type, bool isShare, size_t offset) {
        glVertexAttribPointer(index, size, type, isShare, sizeof(MeshFile::Vertex), reinterpret_cast<void*>(offset));
    };
    corner(0, 3, GL_SHORT, false, offsetof(MeshFile::Vertex, position));
    corner(1, 2, GL_UNSIGNED_BYTE, false, offsetof(MeshFile::Vertex, part));
    corner(2, 4, GL_INT_2_10_10_10_REV, true, offsetof(MeshFile::Vertex, normal));
    corner(3, 4, GL_UNSIGNED_BYTE, true, offsetof(MeshFile::Vertex, color));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _triangles);
    glDrawElementsInstanced(GL_TRIANGLES, _corners, GL_UNSIGNED_SHORT, nullptr, GLsizei(count));
}

// What a shader shares with the others is put before it.
static std::string WithAir(GLenum kind, const char* source) {
    // The needs are read from the source text itself: a call of Finish( brings in Scene, and in
    // fragment shaders Air as well; toScreen or sky. brings in Scene alone.
    bool isLit = std::strstr(source, "Finish("), usesScene = isLit || std::strstr(source, "toScreen") || std::strstr(source, "sky.");
    return std::string(usesScene ? Shaders::Scene : "") + (isLit && kind == GL_FRAGMENT_SHADER ? Shaders::Air : "") + source;
}

static GLuint Compile(GLenum kind, const char* defines, const char* source) {
    GLuint shader = glCreateShader(kind);
    std::string whole = WithAir(kind, source);
    // The version has to be the very first text, and the defines must precede the code that tests
    // them.
    const char* texts[] = {"#version 300 es\nprecision highp float;precision highp int;precision highp sampler2DShadow;\n", defines,
                           whole.c_str()};
    glShaderSource(shader, 3, texts, nullptr);
    glCompileShader(shader);
    GLint isGood;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (!isGood) {
        char text[2000];
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        Log::Error(std::string("A shader does not compile: ") + text);
    }
    return shader;
}

Program::Program(const char* defines, const char* vertex, const char* fragment) : _id(glCreateProgram()) {
    GLuint shaders[] = {Compile(GL_VERTEX_SHADER, defines, vertex), Compile(GL_FRAGMENT_SHADER, defines, fragment)};
    for (GLuint shader : shaders) glAttachShader(_id, shader);
    glLinkProgram(_id);
    // Attached shaders are merely marked here; they go when the program does.
    for (GLuint shader : shaders) glDeleteShader(shader);
    if (GLuint block = glGetUniformBlockIndex(_id, "Scene"); block != GL_INVALID_INDEX) glUniformBlockBinding(_id, block, 0);
    // glUniform1i acts on the program in use, so this comes before the samplers are set.
    Use();
    const char* samplers[] = {"shadowMap", "worldMap", "shoreMap", "noise", "poses"};
    // The place in the list is the texture unit: shadowMap reads unit 0, poses unit 4. A sampler
    // the program lacks gives -1, which GL ignores.
    for (int i = 0; i < 5; ++i) glUniform1i(Find(samplers[i]), i);
}

GLuint MakeTexture(GLenum format, int width, int height, GLenum filter, GLenum wrap) {
    GLuint texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // Storage is fixed in size and has a single level, so another size needs another texture, and
    // filter must not be a mipmap one. The texture stays bound on return.
    glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GLint(filter));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GLint(filter));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GLint(wrap));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GLint(wrap));
    return texture;
}

} // namespace Engine
