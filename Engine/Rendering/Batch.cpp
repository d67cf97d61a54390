/*
 * Gathers triangles in memory and hands them to OpenGL in as few draw calls as their order allows.
 * The setters only change _state; Draw compares it with _drawn, the state of the triangles that
 * wait, and calls Flush first when they differ. After the last Draw of a picture a Flush is
 * needed, or the rest stays waiting. The corners are shared by all batches while the indices are
 * each batch's own, so one batch has to be flushed before another draws.
 */
#include "Engine/Rendering/Batch.h"
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Shaders.h"
#include <cstddef>

namespace Engine {

namespace {
struct Corner { // as the shader takes it
    Vector4 place;
    Vector2 uv;
    uint32_t color;
};
struct Tools {
    Program program{"", Shaders::BatchVertex, Shaders::BatchFragment};
    GLint outline = program.Find("outline"), edge = program.Find("edge");
    GLuint layout, corners, triangles;

    // The triangle buffer is bound while the layout is, and the layout remembers it, so Flush
    // binds only the layout before it fills and draws the triangles.
    Tools() {
        glGenVertexArrays(1, &layout);
        glGenBuffers(1, &corners);
        glGenBuffers(1, &triangles);
        glBindVertexArray(layout);
        glBindBuffer(GL_ARRAY_BUFFER, corners);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles);
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Corner), nullptr);
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Corner), reinterpret_cast<void*>(offsetof(Corner, uv)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Corner), reinterpret_cast<void*>(offsetof(Corner, color)));
        program.Use();
        glUniform1i(program.Find("picture"), 0);
    }
};
Tools& GetTools() {
    static InContext<Tools> tools;
    return tools.Get();
}
std::vector<Corner> corners;
} // namespace

void Batch::Begin(Vector2 screen) {
    _screen = screen;
    _state = {};
    SetPixelSpace();
}

// Needs no Flush by itself: Draw transforms each position at once, so triangles from different
// spaces can share a call. Only isHiddenByWorld is part of the state.
void Batch::SetSpace(const Projection& toScreen, bool isHiddenByWorld) {
    _space = toScreen;
    _state.isHiddenByWorld = isHiddenByWorld;
}

void Batch::SetPixelSpace() {
    _space = {};
    // Pixels from 0 to the width become -1 to 1: on 720 pixels, 360 gives 360 * 2 / 720 - 1 = 0,
    // the middle.
    _space.m[0] = 2 / _screen.x;
    _space.m[5] = 2 / _screen.y;
    _space.m[10] = 0;
    _space.m[12] = _space.m[13] = -1;
    _state.isHiddenByWorld = false;
}

void Batch::SetClip(const Rect* clip) {
    _state.hasClip = clip != nullptr;
    _state.clip = clip ? *clip : Rect{};
}

void Batch::SetOutline(Color color, float width, float thicker) {
    _state.outline = color;
    _state.outlineWidth = width;
    _state.thicker = thicker;
}

void Batch::Draw(Texture* texture, Kind kind, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    _state.texture = texture ? texture : Texture::White();
    _state.kind = kind;
    // Indices have 16 bits: with 65533 corners waiting, a quad would make 65537, so the waiting
    // ones are drawn first and the quad starts at 0.
    if (!(_state == _drawn) || corners.size() + vertices.size() > 65535) Flush();
    _drawn = _state;
    size_t first = corners.size();
    for (const Vertex& v : vertices) corners.push_back({_space.Transform(v.position), v.uv, v.color});
    for (uint16_t index : indices) _indices.push_back(uint16_t(first + index));
}

void Batch::DrawQuad(Texture* texture, Kind kind, const Vertex (&quad)[4]) {
    static constexpr uint16_t indices[] = {0, 1, 2, 0, 2, 3};
    Draw(texture, kind, quad, indices);
}

void Batch::Flush() {
    if (_indices.empty()) return;
    Tools& tools = GetTools();
    tools.program.Use();
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _drawn.texture->Use());
    bool isGlyph = _drawn.kind == Kind::Distance, isMultiplied = _drawn.kind == Kind::Multiplied;
    glUniform3f(tools.edge, isGlyph ? 1.f : isMultiplied ? -1.f : 0.f, _drawn.outlineWidth, _drawn.thicker);
    glUniform4f(tools.outline, _drawn.outline.r, _drawn.outline.g, _drawn.outline.b, _drawn.outline.a);
    glEnable(GL_BLEND);
    // Multiplied colours already contain their opacity, so their factor is one. Opacity itself
    // adds up as coverage: .5 over .5 gives .5 + .5 * .5 = .75.
    glBlendFuncSeparate(isMultiplied ? GL_ONE : GL_SRC_ALPHA, _drawn.kind == Kind::Adding ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(false);
    (_drawn.isHiddenByWorld ? glEnable : glDisable)(GL_DEPTH_TEST);
    (_drawn.hasClip ? glEnable : glDisable)(GL_SCISSOR_TEST);
    const Rect& clip = _drawn.clip;
    if (_drawn.hasClip) glScissor(GLint(clip.x), GLint(clip.y), GLsizei(std::max(clip.width, 0.f)), GLsizei(std::max(clip.height, 0.f)));

    glBindVertexArray(tools.layout);
    glBindBuffer(GL_ARRAY_BUFFER, tools.corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Corner)), corners.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(_indices.size() * 2), _indices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, GLsizei(_indices.size()), GL_UNSIGNED_SHORT, nullptr);
    Renderer::Count(int(_indices.size() / 3));
    // Left on, it would also cut what is drawn or cleared later.
    glDisable(GL_SCISSOR_TEST);
    corners.clear();
    _indices.clear();
}

} // namespace Engine
