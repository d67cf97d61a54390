/*
 * Draws the canvases over the world with OpenGL, in two steps hooked into the Renderer.
 * PaintCanvases() has the painter gather quads into heaps and reports how much of the world they
 * cover; DrawCanvases() then sends each heap to the graphics chip through Brush. The heaps pass
 * between the two in a shared span that owns nothing, so painting has to come first. After the
 * drawing, SheetReader gets its turn to bring textures into graphics memory ahead of need.
 */
#include "Engine/Canvas/CanvasPainter.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Renderer.h"
#include <algorithm>
#include <cstddef>

namespace Engine {

namespace {

// Corners arrive in clip space and pass unchanged. Locations 0 to 3 have to match the attribute
// pointers set in Brush.
constexpr const char* CanvasVertex = R"(
layout(location = 0) in vec4 corner;
layout(location = 1) in vec2 across;
layout(location = 2) in vec4 paint;
layout(location = 3) in uvec4 kind;
out vec2 at;
out vec4 color;
flat out int slot, look;
flat out float edge;
void main() {
    at = across;
    color = paint;
    slot = int(kind.x);
    look = int(kind.y);
    edge = float(kind.z) / 255.;
    gl_Position = corner;
}
)";

// Looks as in CanvasMesh::Look. Everything comes out multiplied by its opacity.
constexpr const char* CanvasFragment = R"(
in vec2 at;
in mediump vec4 color;
flat in int slot, look;
flat in float edge;
out mediump vec4 result;
uniform sampler2D t0, t1, t2, t3, t4, t5, t6, t7;
uniform vec2 sizes[8]; // of the textures, in pixels
mediump vec4 take(float level) {
    if (slot == 0) return textureLod(t0, at, level);
    if (slot == 1) return textureLod(t1, at, level);
    if (slot == 2) return textureLod(t2, at, level);
    if (slot == 3) return textureLod(t3, at, level);
    if (slot == 4) return textureLod(t4, at, level);
    if (slot == 5) return textureLod(t5, at, level);
    if (slot == 6) return textureLod(t6, at, level);
    return textureLod(t7, at, level);
}
void main() {
    vec2 texel = at * sizes[slot];
    float step = max(min(length(dFdx(texel)), length(dFdy(texel))), .0001); // the stretched middle of a frame is as sharp as its corners
    mediump vec4 c = vec4(1.);
    if (look > 0) c = take(log2(step) - (look == 1 ? .3 : look == 2 ? 0. : 1.));
    if (look < 2)
        result = vec4(c.rgb * color.rgb, c.a) * color.a;
    else if (look == 2) {
        c *= color;
        result = vec4(c.rgb, 1.) * c.a;
    } else {
        const float reach = 20.; // pixels of a font's sheet from the smallest distance to the largest
        float distance = look == 3 ? c.r : look == 4 ? c.g : look == 5 ? c.b : c.a;
        result = vec4(color.rgb, 1.) * (color.a * clamp((distance - edge) * reach / step + .5, 0., 1.));
    }
}
)";

struct Brush {
    Program program{"", CanvasVertex, CanvasFragment};
    // Has to stay below `program`, which it is looked up in: members are set up in the order of
    // their declaration.
    GLint sizes = program.Find("sizes");
    GLuint layout, vertices, triangles;
    size_t quads = 0;

    Brush() {
        using Vertex = CanvasPainter::Vertex;
        glGenVertexArrays(1, &layout);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &triangles);
        // The vertex array remembers the index buffer and the attribute pointers set while it is
        // bound, so Draw() need not set them again.
        glBindVertexArray(layout);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles);
        std::vector<uint16_t> indices;
        // Four vertices make a quad of two triangles: 0 1 2 and 0 2 3, then 4 5 6 and 4 6 7.
        // Indices have 16 bits, so MostVertices must not exceed 65536.
        for (size_t first = 0; first < CanvasPainter::MostVertices; first += 4)
            for (size_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(first + corner));
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
        for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
        auto offset = [](size_t bytes) { return reinterpret_cast<void*>(bytes); };
        glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Vertex), offset(offsetof(Vertex, position)));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), offset(offsetof(Vertex, uv)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offset(offsetof(Vertex, color)));
        glVertexAttribIPointer(3, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), offset(offsetof(Vertex, slot)));
        program.Use();
        for (int i = 0; i < int(CanvasPainter::Slots); ++i) glUniform1i(program.Find(("t" + std::to_string(i)).c_str()), i);
    }

    void Draw(const CanvasPainter::Heap& heap) {
        Vector2 size[CanvasPainter::Slots];
        for (Texture* texture : heap.textures) texture->Use(); // a new one is bound while it is read
        for (size_t i = 0; i < CanvasPainter::Slots; ++i) {    // a driver may compile the shader anew for each kind of texture in a slot
            // A heap with three textures has its first one in the slots from 3 on as well; a heap
            // without any has white in all of them.
            Texture* texture = i < heap.textures.size() ? heap.textures[i] : heap.textures.empty() ? Texture::White() : heap.textures[0];
            glActiveTexture(GLenum(GL_TEXTURE0 + i));
            glBindTexture(GL_TEXTURE_2D, texture->Use());
            size[i] = Vector2{float(texture->Width()), float(texture->Height())};
        }
        program.Use();
        glUniform2fv(sizes, GLsizei(CanvasPainter::Slots), &size[0].x);
        glBindVertexArray(layout);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(heap.vertices.size() * sizeof(CanvasPainter::Vertex)), heap.vertices.data(),
                     GL_STREAM_DRAW);
        // 100 vertices are 25 quads, thus 150 indices and 50 triangles.
        size_t count = heap.vertices.size() / 4;
        glDrawElements(GL_TRIANGLES, GLsizei(count * 6), GL_UNSIGNED_SHORT, nullptr);
        Renderer::Count(int(count * 2));
    }
};

// Brings all sheets of letters and sprites into the graphics memory before a screen needs them, one after the other and piece by piece,
// while another thread reads the next: in the frame that shows it, a whole sheet would take ten times as long as all else.
class SheetReader {
public:
    // Works only when it was also called in the frame before. While `_coming` goes up piece by
    // piece, the next path is read ahead; that one is taken in only when the upload has finished
    // and the reading too.
    void Read() {
        bool isWatched = Time::FrameCount() == _frame + 1; // a single picture needs no more than it shows
        _frame = Time::FrameCount();
        // Textures of an earlier context are gone with it, so the sheets start again from the
        // first; the list of paths still holds.
        if (_context != GpuContext()) {
            _context = GpuContext();
            _next = 0;
            _coming = {};
            _sheets.clear();
        }
        if (_paths.empty()) {
            _paths = Resources::List("Fonts", ".png");
            std::ranges::copy(Resources::List("", ".texture"), std::back_inserter(_paths));
        }
        bool isRead = isWatched && _next < _paths.size() && Texture::ReadAhead(_paths[_next]);
        if (!isWatched || (_coming && !_coming->UseAhead())) return;
        _coming = {}; // else it would be back at once when the memory is short
        if (!isRead) return;
        // Moves on before the result is known, so a file that fails to load is passed over instead
        // of tried again every frame.
        _coming = Texture::Load(_paths[_next++]);
        if (!_coming) return;
        _coming->KeepsPixels = false;
        _sheets.push_back(_coming);
    }

private:
    std::vector<std::string> _paths;
    std::vector<Ref<Texture>> _sheets;
    Ref<Texture> _coming;
    size_t _next = 0;
    int _frame = 0, _context = 0;
};

SheetReader reader;

CanvasPainter painter;
std::span<const CanvasPainter::Heap> heaps;

void PaintCanvases(Renderer::Sight& sight) {
    constexpr int veil = 180; // hardly anything of the world is seen through it
    heaps = painter.Paint();
    // A cover of 255 hides the world, 180 to 254 veils it, and less leaves it clear.
    sight = painter.Cover() == 255 ? Renderer::Sight::Hidden : painter.Cover() >= veil ? Renderer::Sight::Veiled : Renderer::Sight::Clear;
}

void DrawCanvases(Batch& batch) {
    static InContext<Brush> brush;
    // What the batch still holds has to be drawn before the state changes, or it would come out on
    // top of the canvases.
    batch.Flush();
    glEnable(GL_BLEND);
    // The shader has already multiplied the color by its opacity, so the source counts in full;
    // GL_SRC_ALPHA would apply the opacity twice and darken soft edges.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // With no depth test, the order of the heaps alone decides what lies on top.
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(false);
    for (const CanvasPainter::Heap& heap : heaps) brush.Get().Draw(heap);
    reader.Read();
    // Draw() leaves the last slot active, and a later bind that names no unit would land there.
    glActiveTexture(GL_TEXTURE0);
}
// Hooks both steps in while statics are set up. The reader lets go of its textures at shutdown
// instead of waiting for its own destruction.
[[maybe_unused]] const bool isDrawn =
    (Renderer::Covering().Add(&PaintCanvases), Renderer::Overlay().Add(&DrawCanvases), AtShutdown([] { reader = {}; }), true);

} // namespace

} // namespace Engine
