/*
 * Draws each frame: first the cameras with a target, then the world into a canvas, then that
 * canvas onto the screen with the overlay above it. DrawWorld serves them all: it gathers what is
 * seen into a View, uploads instances, poses and scene values, fills the shadow map and paints one
 * kind after another. Upload and drawing must take the kinds in the same order, for the list of
 * first instances is read by position. Meshes and graphics state are shared between passes, so
 * each has to leave them as the next one expects.
 */
#include "Engine/Rendering/Renderer.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LandDrawing.h"
#include "Engine/Rendering/ModelLoad.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Rendering/Pieces.h"
#include "Engine/Rendering/Shaders.h"
#include "Engine/Rendering/Sight.h"
#include "Engine/Rendering/Sprites.h"
#include "Engine/Rendering/View.h"
#include <algorithm>
#include <cstring>

namespace Engine {

Renderer::Quality Renderer::Settings;

// The event lives within the function, so whoever adds to it while static values are still being
// set up finds it ready.
Event<ModelRenderer&>& OnComesIntoView() {
    static Event<ModelRenderer&> event;
    return event;
}

namespace {
// Count adds to these while a frame is drawn, and DrawFrame sets them to nothing before its first
// pass.
Renderer::Figures figures;

// What the shaders' block Scene holds, in its order.
struct SceneBlock {
    // The bytes are copied to the graphics memory as they lie, so a value that moves or changes
    // its type here must do so in the shaders' block too.
    Projection toScreen, toShadow;
    Vector4 light, eye, forward;
    Vector4 sun, sky, bounce, haze, deep, rim, foam, shallow, water, deepWater;
    Vector4 hazeRange, deepRange, mood, shadowStep, screen;
};

// The square brings colours as a screen shows them near to amounts of light, which can be scaled
// and added: .5 becomes .25. Strength works after the square.
Vector4 Squared(const Color& c, float strength = 1) { return {c.r * c.r * strength, c.g * c.g * strength, c.b * c.b * strength, 1}; }
Vector4 Four(const Vector3& v, float w = 0) { return {v.x, v.y, v.z, w}; }

// A row of 768 texels holds 256 matrices of three texels each, so 64 rows take 16384 poses.
constexpr int ShadowWidth = 768, ShadowHeight = 1536, PoseRows = 64;
constexpr int VeiledFrames = 6; // that a picture of the world lasts behind a veil

// Noise of 4 to 16 cells, and grain of wood: a picture that repeats.
GLuint MakeNoise() {
    constexpr int size = 512;
    uint32_t state = 77;
    // The start is fixed, so the noise is the same each time. The upper 24 bits make a number from
    // 0 to just below 1.
    auto roll = [&] { return float((state = state * 1664525u + 1013904223u) >> 8) / 16777216.f; };
    std::vector<std::vector<float>> grids;
    for (int cells = 4; cells <= 32; cells *= 2) {
        grids.emplace_back(size_t(cells * cells));
        for (float& value : grids.back()) value = roll();
    }
    auto at = [&](int grid, float u, float v) {
        int cells = 4 << grid;
        float x = u * float(cells), y = v * float(cells), fx = x - std::floor(x), fy = y - std::floor(y);
        // The remainder leads from the last cell back to the first, so the picture repeats without
        // a seam.
        auto value = [&](int i, int k) { return grids[size_t(grid)][size_t((int(y) + k) % cells * cells + (int(x) + i) % cells)]; };
        // Flattens the mix near the cells' corners, or the grid would show as creases.
        fx = fx * fx * (3 - 2 * fx), fy = fy * fy * (3 - 2 * fy);
        return LerpUnclamped(LerpUnclamped(value(0, 0), value(1, 0), fx), LerpUnclamped(value(0, 1), value(1, 1), fx), fy);
    };
    std::vector<uint8_t> pixels(size * size * 4, 255);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            float u = float(x) / size, v = float(y) / size;
            // Only the fraction counts in the end, so the whole number 14 lets the rings meet
            // where the picture repeats.
            float ring = 14 * v + 2.6f * at(0, u, v) + 1.3f * at(1, u, v) * at(0, v, u);
            for (float knot : {.3f, .8f}) { // the grain flows round knots
                float dx = u - knot, dy = (v - (knot > .5f ? .25f : .7f)) * 2.4f;
                // Pushes the rings to both sides of a knot. The last factor is 0 in its middle, so
                // the change of sign makes no jump.
                ring += 1.8f * std::exp(-(dx * dx + dy * dy) * 90) * (dy > 0 ? 1.f : -1.f) * std::min(1.f, std::fabs(dy) * 30);
            }
            ring -= std::floor(ring);
            // Rises slowly and drops fast: ring .46 and ring .96 both give .5. The cube taken
            // below narrows the peak.
            float grain = ring < .92f ? ring / .92f : (1 - ring) / .08f;
            uint8_t* p = &pixels[size_t(y * size + x) * 4];
            // The weights add up to 1 in both mixes, so the bytes can't overflow.
            p[0] = uint8_t((at(0, u, v) * .55f + at(1, u, v) * .3f + at(2, u, v) * .15f) * 255);
            p[1] = uint8_t((at(1, u, v) * .5f + at(2, u, v) * .3f + at(3, u, v) * .2f) * 255);
            p[2] = uint8_t(Clamp01(grain * grain * grain) * 255);
        }
    GLuint texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size, size, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    return texture;
}

// Everything in the graphics memory that the whole picture needs.
struct Workshop {
    // The programs share a few sources; the first text of each switches on the parts that it
    // needs.
    Program things{"", Shaders::ModelVertex, Shaders::ModelFragment};
    Program thingsWithWindows{"#define WINDOW\n", Shaders::ModelVertex, Shaders::ModelFragment};
    Program figuresWithWindows{"#define WINDOW\n#define FIGURE\n", Shaders::ModelVertex, Shaders::ModelFragment};
    Program figures{"#define FIGURE\n", Shaders::ModelVertex, Shaders::ModelFragment};
    Program land{"#define LAND\n", Shaders::ModelVertex, Shaders::ModelFragment};
    Program pieces{"#define PIECE\n", Shaders::ModelVertex, Shaders::ModelFragment};
    Program shadows{"#define DEPTH\n", Shaders::ModelVertex, Shaders::Nothing};
    Program hidden{"#define HIDDEN\n", Shaders::ModelVertex, Shaders::Flat};
    Program fill{"", Shaders::PictureVertex, Shaders::Flat};
    Program blobs{"", Shaders::DiscVertex, Shaders::DiscFragment};
    // It is -1 until FadeShadows runs for the first time, which then takes the wanted state at
    // once without fading.
    float shadowStrength = -1; // of the shadow map, clouds and varnish: 0 without them
    // When FadeShadows last ran, and when it last found the clouds switched off, both in unscaled
    // time.
    double shadowTime = 0, shadowsSince = 0;
    Program shines{"#define SHINE\n", Shaders::DiscVertex, Shaders::DiscFragment};
    Program lights{"#define LIGHT\n", Shaders::DiscVertex, Shaders::DiscFragment};
    Program picture{"", Shaders::PictureVertex, Shaders::PictureFragment};
    Program edges{"", Shaders::PictureVertex, Shaders::EdgeFragment};
    LandDrawing land3d;
    GLuint scene, instances, discs, discLayout, emptyLayout;
    GLuint noise = MakeNoise(), poses, shadowMap, shadowTarget;

    struct Canvas { // where the world is drawn, with smooth edges, before it comes onto the screen
        int width = 0, height = 0, samples = 0;
        int drawnFrame = -1; // whose picture it holds; -1: none
        // With samples the world is drawn into colors, without them into the texture rough. In
        // both cases smoothTarget and its texture get the finished picture.
        GLuint target = 0, colors = 0, depths = 0, rough = 0, smoothTarget = 0, texture = 0;
        void Resize(int w, int h, int s);
    } canvas, portrait;

    // Calls the graphics library at once, so a context must be current when the workshop is made.
    Workshop() {
        GLuint buffers[3];
        glGenBuffers(3, buffers);
        scene = buffers[0], instances = buffers[1], discs = buffers[2];
        glGenVertexArrays(1, &emptyLayout);
        glGenVertexArrays(1, &discLayout);
        glBindVertexArray(discLayout);
        glBindBuffer(GL_ARRAY_BUFFER, discs);
        const GLint sizes[] = {3, 2, 4};
        // A corner takes 36 bytes: three floats for the place, two for the position within the
        // disc and four for the colour, at the offsets 0, 12 and 20. DrawDiscs has to write them
        // in this order.
        size_t offset = 0;
        for (GLuint i = 0; i < 3; ++i) {
            glEnableVertexAttribArray(i);
            glVertexAttribPointer(i, sizes[i], GL_FLOAT, false, 36, reinterpret_cast<void*>(offset));
            offset += size_t(sizes[i]) * 4;
        }
        // A texel is one row of a matrix and must not be mixed with its neighbour, hence the
        // nearest filter.
        poses = MakeTexture(GL_RGBA32F, 768, PoseRows, GL_NEAREST, GL_CLAMP_TO_EDGE);
        shadowMap = MakeTexture(GL_DEPTH_COMPONENT16, ShadowWidth, ShadowHeight, GL_LINEAR, GL_CLAMP_TO_EDGE);
        // Reading the map now gives the outcome of a comparison with the stored depth instead of
        // the depth itself.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        glGenFramebuffers(1, &shadowTarget);
        glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap, 0);
        // This target has a depth and no colours, so drawing into it must not write any.
        GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
    }
};

void Workshop::Canvas::Resize(int w, int h, int s) {
    // DrawFrame and DrawTarget call this each time they draw, so an unchanged size has to cost
    // nothing.
    if (w == width && h == height && s == samples) return;
    // New buffers hold no picture, and -1 makes DrawFrame draw the world even behind a veil.
    width = w, height = h, samples = s, drawnFrame = -1;
    if (!target) {
        glGenFramebuffers(1, &target);
        glGenFramebuffers(1, &smoothTarget);
        glGenRenderbuffers(1, &colors);
        glGenRenderbuffers(1, &depths);
    }
    // Textures are made anew for each size, while the framebuffers and renderbuffers keep their
    // names and get new contents.
    FreeTexture(texture);
    FreeTexture(rough);
    // With samples no new one is made below; the old name would then be freed a second time at the
    // next change.
    rough = 0;
    texture = MakeTexture(GL_RGBA8, w, h, GL_LINEAR, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, smoothTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    if (s) {
        glBindRenderbuffer(GL_RENDERBUFFER, colors);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, s, GL_RGBA8, w, h);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colors);
    } else {
        rough = MakeTexture(GL_RGBA8, w, h, GL_LINEAR, GL_CLAMP_TO_EDGE);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, rough, 0);
    }
    glBindRenderbuffer(GL_RENDERBUFFER, depths);
    // Needs as many samples as the colours, or the framebuffer is not complete. With 0 it is a
    // plain buffer.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, s, GL_DEPTH_COMPONENT24, w, h);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depths);
}

Workshop& GetWorkshop() {
    static InContext<Workshop> workshop;
    return workshop.Get();
}

// ---- collecting

template<class T, class Call> void ForAllSeen(const View& view, Call call) {
    // Seen means here that it is active and on one of the view's layers. Whether it lies within
    // the picture is left to the call.
    for (T* component : Living<T>())
        if (component->IsActiveAndEnabled() && (view.layers >> component->GetObject()->Layer() & 1)) call(*component);
}

void ToBytes(const Color& color, uint8_t* bytes) {
    uint32_t packed = color.ToBytes();
    std::memcpy(bytes, &packed, 4);
}
} // namespace

class ModelCollector {
public:
    static void Collect(View& view, LandDrawing* land) {
        ForAllSeen<ModelRenderer>(view, [&](ModelRenderer& renderer) {
            if (renderer._loaded) Add(view, renderer, *renderer._loaded, land);
        });
    }

private:
    static void Add(View& view, ModelRenderer& renderer, const Model& model, LandDrawing* land) {
        Matrix place = PlaceOf(renderer.GetObject());
        // Comes before the test against the view, so the land is told of things outside the
        // picture too.
        if (land && !model.IsCharacter()) land->Stand(view, renderer.GetInstanceID(), model, place);
        Vector3 middle = (model.Low() + model.High()) / 2;
        // The longest axis counts, so the ball still holds a model that is stretched one way.
        float size = std::max({place.x.Length(), place.y.Length(), place.z.Length()});
        float reach = (model.High() - model.Low()).Length() / 2 * (renderer._places.empty() ? 1 : 2.5f); // parts may fly off
        if (!view.Touches(place.Point(middle), reach * size)) return;
        // Read before the new stamp, or the renderer would count as seen already and the event
        // would not come. The material is read after the event, so what a listener changes there
        // shows in this frame.
        bool wasSeen = renderer.IsSeen();
        renderer._seenFrame = Time::FrameCount();
        if (!wasSeen) OnComesIntoView()(renderer);

        // Only those that show through are asked for a load. If there is one, its mesh takes the
        // place of the model's, and its poses must follow those of the model's parts.
        ModelLoad* load = renderer._showsThrough ? ModelLoad::Of(renderer.GetObject()) : nullptr;
        GpuMesh& mesh = load ? load->MeshWith(model) : model.Mesh();
        Matrix step = Matrix::Scaling(Vector3(1, 1, 1) * mesh.Step());
        using enum View::Kind;
        // The order of these questions matters: what casts no shadow is a mark even if it shows
        // through, for the shadow map leaves marks out and stars in.
        Instance& instance = view.Add(!renderer._hasShadow     ? Mark
                                      : renderer._showsThrough ? Star
                                      : model.IsCharacter()    ? Figure
                                                               : Thing,
                                      mesh);
        if (renderer._showsThrough) view.stars.push_back({place.Point(middle), reach * size});
        const Material* material = renderer.SharedMaterial();
        ToBytes(material->Tint, instance.tint);
        ToBytes(material->Cover, instance.cover);
        instance.glow = material->Glow;
        // One such material counts for the mesh and so for all its instances in this view.
        // FindWindows takes the flag back.
        mesh.isWhole |= material->IsWhole;
        // The short way: one matrix is enough, and it holds the mesh's step. With poses the step
        // goes into each part's matrix instead, and Hides has to tell the two apart.
        if (renderer._places.empty() && renderer._cutoff <= 0 && !load) {
            instance.SetPlace(place * step);
            return;
        }
        instance.SetPlace(place);
        instance.pose = int32_t(view.poses.size());
        // Cutoff .25 leaves half the size, and .5 or more leaves nothing.
        float left = Clamp01(1 - renderer._cutoff * 2);
        for (int i = 0; i < int(model.Parts().size()); ++i) {
            Matrix part = renderer.PartPlace(i);
            const Vector3& center = model.Parts()[size_t(i)].center;
            bool isHidden = renderer._hiddenParts >> i & 1;
            // Shrinks the part round its own centre. A hidden one gets size 0 but keeps its pose,
            // so the numbers of the parts still fit.
            if (left < 1 || isHidden)
                part = part * Matrix::Translation(center) * Matrix::Scaling(Vector3(1, 1, 1) * (isHidden ? 0 : left)) *
                       Matrix::Translation(-center);
            view.poses.push_back(part * model.FromRest(i) * step);
        }
        if (load) load->AddPoses(view.poses);
    }
};

namespace {
void CollectDiscs(View& view) {
    ForAllSeen<BlobShadow>(view, [&](const BlobShadow& blob) {
        Matrix place = PlaceOf(blob.GetObject());
        // The two axes scale apart, so a stretched object gets an oval blob.
        Vector2 radius = Vector2{place.x.Length(), place.z.Length()} * blob.Radius;
        if (view.Touches(place.origin, std::max(radius.x, radius.y))) view.AddBlob(place.origin, radius, blob.Strength);
    });
    ForAllSeen<Lamp>(view, [&](const Lamp& lamp) {
        Vector3 position = lamp.GetObject()->Position();
        if (!view.Touches(position, lamp.Radius)) return;
        (view.*(lamp.IsOnGround ? &View::AddLight : &View::AddShine))(position, lamp.Radius, lamp.Light, lamp.Strength);
    });
}

struct Trembling {
    float amount = 0, seconds = 0;
    double start = 0;
} trembling;

// ---- drawing

// The shadow map is laid along the view, just around what the camera sees from the sea up to three units above the land.
SceneBlock FillScene(const View& view, Vector2 pixels, bool hasLand, float shadowStrength) {
    SceneBlock scene;
    const Mood& mood = view.mood;
    Vector3 z = -view.sun, ahead = (view.place.z + view.place.y).Flat().Normalized(); // also for who looks straight down
    // y is what remains of ahead without its share along the light, so the long side of the map
    // runs along the view.
    Vector3 y = (ahead - z * Dot(ahead, z)).Normalized(), x = Cross(y, z);
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    float height = std::tan(view.field * Deg2Rad / 2), width = height * view.aspect;
    // The bits of i choose left or right, bottom or top, and the sea or the level above the land.
    for (int i = 0; i < 8; ++i) {
        Vector3 way = view.place.Direction({i & 1 ? width : -width, i & 2 ? height : -height, 1});
        float level = i & 4 ? view.ground + 3 : view.sea;
        // Follows the ray of a corner to that level. Rays near or above the horizon count as if
        // they sank by .1, so from 10 above the level they end at 100 times their length instead
        // of running off without end.
        Vector3 p = view.place.origin + way * ((level - view.place.origin.y) / std::min(way.y, -.1f)) - view.focus;
        low = {std::min(low.x, Dot(p, x)), std::min(low.y, Dot(p, y))};
        high = {std::max(high.x, Dot(p, x)), std::max(high.y, Dot(p, y))};
    }
    Vector2 size = high - low, texel{size.x / ShadowWidth, size.y / ShadowHeight};
    // Rounds to whole texels: with a step of .05, 1.23 becomes 1.25.
    auto settle = [](float value, float step) { return std::round(value / step) * step; }; // or borders crawl when the camera moves
    Vector3 middle = x * settle(Dot(view.focus, x) + (low.x + high.x) / 2, texel.x) +
                     y * settle(Dot(view.focus, y) + (low.y + high.y) / 2, texel.y) + z * Dot(view.focus, z);

    scene.toScreen = view.toScreen;
    scene.toShadow = Projection::Parallel(size.x, size.y, 48) * Matrix{x, y, z, middle}.Inverse();
    scene.light = Four(view.sun);
    scene.eye = Four(view.place.origin);
    scene.forward = Four(view.place.z);
    scene.sun = Squared(mood.sun, mood.sunStrength);
    scene.sky = Squared(mood.sky, mood.skyStrength);
    scene.bounce = Squared(mood.bounce, mood.bounceStrength);
    scene.haze = Squared(mood.haze);
    scene.deep = Squared(mood.deep);
    scene.rim = Squared(mood.rim, mood.rimStrength);
    scene.foam = Squared(mood.foam);
    scene.shallow = Squared(mood.shallow);
    scene.water = Squared(mood.water);
    scene.deepWater = Squared(mood.deepWater);
    // From farther off than moods are made for, the air is as clear around what one looks at.
    float farther = std::max(0.f, Dot(view.focus - view.place.origin, view.place.z) - Mood::UsualDistance);
    // The time begins anew where everything that drifts has made whole turns.
    scene.hazeRange = {mood.hazeStart + farther, mood.hazeEnd + farther, hasLand ? mood.hazeMost : 0,
                       float(std::fmod(Time::Now(), 10000.))};
    scene.deepRange = {mood.deepY, mood.deepRange, mood.saturation, mood.contrast};
    scene.mood = {mood.warmth, hasLand ? mood.clouds * shadowStrength : 0, mood.waterGlow, mood.lift};
    scene.shadowStep = {1.f / ShadowWidth, 1.f / ShadowHeight, shadowStrength, float(hasLand)};
    scene.screen = {2 / pixels.x, 2 / pixels.y, hasLand ? mood.vignette : 0, shadowStrength};
    return scene;
}

// Land is the dearest to paint, so what stands before it comes first.
constexpr View::Kind drawingOrder[] = {View::Kind::Thing, View::Kind::Land, View::Kind::Figure,
                                       View::Kind::Star,  View::Kind::Mark, View::Kind::Piece};

void DrawMesh(const GpuMesh& mesh, size_t first) {
    mesh.Draw(first, mesh.instances.size());
    Renderer::Count(mesh.Triangles() * int(mesh.instances.size()));
}
// next runs on for meshes that are passed over too, so it stays in step with firsts. Callers must
// take the kinds in drawingOrder or start with a next that fits.
void DrawMeshes(const View& view, View::Kind kind, const std::vector<size_t>& firsts, size_t& next, bool leavesWindows = false) {
    for (const GpuMesh* mesh : view.Meshes(kind)) {
        size_t first = firsts[next++];
        if (!leavesWindows || mesh->clearness <= 0) DrawMesh(*mesh, first);
    }
}

// Whether it stands between the eye and a star, and is large enough to hide it. Thin things and arches come and go too fast.
bool Hides(const GpuMesh& mesh, const Instance& instance, const Vector3& eye, const Vector3& star) {
    // The matrix of an instance without a pose holds the mesh's step, that of a posed one doesn't.
    // This brings both to the same units.
    float toUnits = instance.pose < 0 ? 1 / mesh.Step() : 1;
    auto column = [&](int i) { return Vector3(instance.rows[0][i], instance.rows[1][i], instance.rows[2][i]); };
    Vector3 x = column(0) * toUnits, y = column(1) * toUnits, z = column(2) * toUnits, at = column(3);
    Vector3 size = (mesh.High() - mesh.Low()) * x.Length();
    if (size.y < 2 || std::min(size.x, size.z) < 1.2f) return false;
    // Leads back into the mesh's own space, for axes at right angles and of equal length: with
    // length 2, a point 4 away along x gives 8 / 4 = 2.
    auto inside = [&](const Vector3& p) { return Vector3(Dot(p - at, x), Dot(p - at, y), Dot(p - at, z)) / x.LengthSquared(); };
    // The box is a tenth smaller than the mesh, so that a star just behind its rim doesn't count
    // as hidden.
    Vector3 from = inside(star), way = inside(eye) - from, low = mesh.Low() * .9f, high = mesh.High() * .9f;
    float enter = 0, leave = 1; // the share of the way within its box
    for (auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        // Where the way enters and leaves the box on this axis. If it runs level with a side, the
        // division by 0 gives infinities, which either leave the range as it is or empty it.
        float a = (low.*axis - from.*axis) / (way.*axis), b = (high.*axis - from.*axis) / (way.*axis);
        enter = std::max(enter, std::min(a, b)), leave = std::min(leave, std::max(a, b));
    }
    return enter < leave;
}

// Whom the hero fights: his window grows to both while something hides it.
struct {
    Vector3 place;
    int frame = -1; // in which it was named
    float share = 0;
    // A name from the frame before still counts, so it may be given before or after the drawing.
    // KeepInSight has to be called anew each frame.
    bool IsThere() const { return frame >= Time::FrameCount() - 1; }
} opponent;

// Things and giants that hide a star are drawn when all else is there, with a clear window around it.
constexpr View::Kind withWindows[] = {View::Kind::Thing, View::Kind::Figure};
void FindWindows(const View& view) {
    constexpr float perSecond = 6;
    // With a star, windows open and close within a sixth of a second.
    const float step = view.stars.empty() ? 1 : perSecond * Time::UnscaledDeltaTime(); // without him there is none
    bool isOpponentHidden = false;
    for (View::Kind kind : withWindows)
        for (GpuMesh* mesh : view.Meshes(kind)) {
            // The exchange must come first: it takes the flag back for the next gathering even
            // when the other tests fail. Without stars canHide is false, and so stars[0] is not
            // read below.
            bool canHide = !std::exchange(mesh->isWhole, false) && !view.stars.empty() && mesh->High().y > 1;
            auto hides = [&](const Vector3& place) {
                return canHide && std::ranges::any_of(mesh->instances, [&](const Instance& instance) {
                           return Hides(*mesh, instance, view.place.origin, place);
                       });
            };
            const bool hidesOpponent = kind == View::Kind::Thing && opponent.IsThere() && hides(opponent.place); // itself is a figure
            isOpponentHidden |= hidesOpponent;
            // Clearness belongs to the mesh, so one instance that hides somebody sends all of them
            // to DrawWindows.
            mesh->clearness = MoveTowards(mesh->clearness, hidesOpponent || (canHide && hides(view.stars[0].middle)) ? 1 : 0, step);
        }
    opponent.share = MoveTowards(opponent.share, isOpponentHidden ? 1 : 0, step);
}
void DrawWindows(Workshop& shop, const View& view, const std::vector<size_t>& firsts, Vector2 pixels) {
    constexpr float width = 2.2f;
    if (view.stars.empty()) return;
    // With share 0 the window lies round the hero alone. As the share grows, its middle moves to
    // halfway between the two and it widens by half their distance.
    const Vector3 hero = view.stars[0].middle, way = (opponent.place - hero) * opponent.share;
    const float deepest = std::max(Dot(hero - view.place.origin, view.place.z), Dot(hero + way - view.place.origin, view.place.z));
    Vector4 at = view.toScreen.Transform(hero + way / 2);
    // Pixels for one unit at that depth: a picture 1000 high, a field of 90 degrees and w 10 give
    // 50.
    float unit = pixels.y / 2 / at.w / std::tan(view.field * Deg2Rad / 2);
    glEnable(GL_CULL_FACE);
    // The last two factors leave the picture's opacity as it is.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    GpuMesh::Begin(shop.instances);
    size_t next = 0;
    for (View::Kind kind : drawingOrder) {
        const Program& program = kind == View::Kind::Figure ? shop.figuresWithWindows : shop.thingsWithWindows;
        for (GpuMesh* mesh : view.Meshes(kind)) {
            // Counts the meshes without a window as well, since firsts holds a place for each.
            size_t first = next++;
            if (mesh->clearness <= 0 || std::ranges::count(withWindows, kind) == 0) continue;
            const float most = kind == View::Kind::Figure ? 1 : 0.75f; // a giant is many coats thick
            program.Use();
            glUniform4f(program.Find("window"), (at.x / at.w + 1) / 2 * pixels.x, (at.y / at.w + 1) / 2 * pixels.y,
                        unit * (width + way.Length() / 2), deepest);
            glUniform1f(program.Find("clearness"), mesh->clearness * most);
            // First the depth alone, then the colour where that depth is met, so surfaces further
            // back in the same mesh don't shine through. The second round also leaves the colour
            // mask open again.
            for (bool isColored : {false, true}) { // its front alone
                glColorMask(isColored, isColored, isColored, isColored);
                glDepthFunc(isColored ? GL_LEQUAL : GL_LESS);
                (isColored ? glEnable : glDisable)(GL_BLEND);
                DrawMesh(*mesh, firsts[first]);
            }
        }
    }
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glDepthFunc(GL_LESS);
}

void DrawDiscs(Workshop& shop, const std::vector<View::Disc>& discs, const Program& program, const Color* dark) {
    if (discs.empty()) return;
    std::vector<float> corners;
    for (const View::Disc& disc : discs)
        for (int i : {0, 1, 2, 0, 2, 3}) {
            // The corners 0, 1, 2 and 0, 2, 3 make two triangles, with u and v at -1 or 1.
            float u = i == 1 || i == 2 ? 1.f : -1.f, v = i > 1 ? 1.f : -1.f;
            Vector3 p = disc.center + disc.across * u + disc.up * v;
            // A dark colour replaces the disc's own, but the disc's opacity stays.
            const Color& c = dark ? *dark : disc.color;
            corners.insert(corners.end(), {p.x, p.y, p.z, u, v, c.r, c.g, c.b, disc.color.a});
        }
    program.Use();
    glBindVertexArray(shop.discLayout);
    glBindBuffer(GL_ARRAY_BUFFER, shop.discs);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * 4), corners.data(), GL_STREAM_DRAW);
    // Nine floats make a corner and 27 a triangle, which the count below relies on.
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(corners.size() / 9));
    Renderer::Count(int(corners.size() / 27));
}

// Where something hides a star, its shape is seen through it: first as a mark in the picture's opacity, which then mixes in the colour.
void DrawHidden(Workshop& shop, const View& view, const std::vector<size_t>& firsts, size_t next, Vector2 pixels, float pace) {
    constexpr float strength = .5f;
    glDepthMask(false);
    // Passes only where something nearer has been drawn already, so it matters what was drawn
    // before the call.
    glDepthFunc(GL_GREATER);
    glColorMask(false, false, false, true);
    shop.hidden.Use();
    glUniform4f(shop.hidden.Find("color"), 0, 0, 0, 1 - strength);
    glUniform1f(shop.hidden.Find("pace"), pace);
    DrawMeshes(view, View::Kind::Star, firsts, next);
    glColorMask(true, true, true, true);

    glDepthFunc(GL_ALWAYS);
    glDisable(GL_CULL_FACE);
    // Each star is mixed in only within a square round it, which spares the rest of the picture
    // the work.
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // The colour comes in by what the opacity lacks: at .5 half of it, at 1 nothing. The opacity
    // becomes 1 again, so where the squares of two stars overlap the mark works once.
    glBlendFuncSeparate(GL_ONE_MINUS_DST_ALPHA, GL_DST_ALPHA, GL_ONE, GL_ZERO);
    shop.fill.Use();
    glUniform4f(shop.fill.Find("color"), .27f, .2f, .42f, 1);
    glBindVertexArray(shop.emptyLayout);
    for (const View::Ball& star : view.stars) {
        Vector4 at = view.toScreen.Transform(star.middle);
        float reach = star.radius / at.w / std::tan(view.field * Deg2Rad / 2) * pixels.y / 2;
        glScissor(int((at.x / at.w + 1) / 2 * pixels.x - reach), int((at.y / at.w + 1) / 2 * pixels.y - reach), int(reach * 2),
                  int(reach * 2));
        glDrawArrays(GL_TRIANGLES, 0, 3);
        Renderer::Count(1);
    }
    glDisable(GL_BLEND);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_CULL_FACE);
    glDepthFunc(GL_LESS);
    glDepthMask(true);
    // The filling has bound another layout, and DrawFigures goes on with meshes after this.
    GpuMesh::Begin(shop.instances);
}

void UploadPoses(Workshop& shop, const std::vector<Matrix>& poses) {
    if (poses.empty()) return;
    // Rounds up, so 300 poses take 2 rows. Poses beyond the last row are left out.
    size_t rows = std::min<size_t>((poses.size() + 255) / 256, PoseRows);
    std::vector<float> texels(rows * 768 * 4);
    for (size_t i = 0; i < std::min(poses.size(), rows * 256); ++i) {
        Instance rowsOf;
        // SetPlace brings the matrix into the same rows that an instance has; the three of them
        // fill three texels.
        rowsOf.SetPlace(poses[i]);
        std::memcpy(&texels[i * 12], rowsOf.rows, sizeof rowsOf.rows);
    }
    glBindTexture(GL_TEXTURE_2D, shop.poses);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 768, GLsizei(rows), GL_RGBA, GL_FLOAT, texels.data());
}

void Tremble(View& view, const Camera& camera) {
    float past = float(Time::Now() - trembling.start);
    // Leaves also when no seconds were given, so the division below doesn't meet a zero.
    if (past >= trembling.seconds) return;
    float strength = trembling.amount * (1 - past / trembling.seconds);
    // Different paces sideways and upwards keep the eye from swinging along a single line.
    view.place.origin += view.place.x * (std::sin(past * 71) * strength) + view.place.y * (std::sin(past * 93 + 1) * strength);
    // The eye has moved, so the projection must be made anew, and before Collect asks what the
    // view touches.
    view.toScreen = Projection::Perspective(view.field, view.aspect, camera.Near, camera.Far) * view.place.Inverse();
}

void Collect(View& view, LandDrawing* land) {
    if (land) land->Collect(view);
    ModelCollector::Collect(view, land);
    // Has to wait until ModelCollector has told the land of each model that stands on it.
    if (land) land->FinishStanding();
    CollectDiscs(view);
    CollectPieces(view);
    if (land) land->CollectAir(view);
    // Lamps are gathered before pieces, so they are dropped before them.
    if (view.shines.size() > 12) view.shines.erase(view.shines.begin(), view.shines.end() - 12); // the newest show
}

// All instances go into one buffer, mesh after mesh; gives where each mesh begins.
std::vector<size_t> UploadInstances(Workshop& shop, const View& view) {
    std::vector<Instance> instances;
    std::vector<size_t> firsts;
    for (View::Kind kind : drawingOrder)
        for (GpuMesh* mesh : view.Meshes(kind)) {
            firsts.push_back(instances.size());
            instances.insert(instances.end(), mesh->instances.begin(), mesh->instances.end());
        }
    glBindBuffer(GL_ARRAY_BUFFER, shop.instances);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size() * sizeof(Instance)), instances.data(), GL_STREAM_DRAW);
    return firsts;
}

void UploadScene(Workshop& shop, const View& view, Vector2 pixels, LandDrawing* land) {
    SceneBlock scene = FillScene(view, pixels, land != nullptr, shop.shadowStrength);
    glBindBuffer(GL_UNIFORM_BUFFER, shop.scene);
    glBufferData(GL_UNIFORM_BUFFER, sizeof scene, &scene, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, shop.scene);
    UploadPoses(shop, view.poses);
    const WorldMap& map = shop.land3d.Map(); // bound without a land as well: a driver may compile shaders anew for what lacks a texture
    GLuint textures[] = {shop.shadowMap, map.Above(), map.Shore(), shop.noise, shop.poses};
    for (GLuint i = 0; i < 5; ++i) {
        glActiveTexture(GL_TEXTURE0 + i);
        // Unit 0 stays empty for now, because the shadow map is drawn into next and must not be
        // bound for reading meanwhile. DrawWorld binds it afterwards.
        glBindTexture(GL_TEXTURE_2D, i == 0 ? 0 : textures[i]);
    }
}

void DrawShadowMap(Workshop& shop, const View& view, const std::vector<size_t>& firsts) {
    // Count adds all passes together, so the difference to this copy gives the shadows' own
    // triangles.
    Renderer::Figures before = figures;
    glBindFramebuffer(GL_FRAMEBUFFER, shop.shadowTarget);
    glViewport(0, 0, ShadowWidth, ShadowHeight);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the depths a little away from the light, or surfaces would cast shadows on
    // themselves.
    glPolygonOffset(3, 6);
    glDisable(GL_CULL_FACE);
    shop.shadows.Use();
    GpuMesh::Begin(shop.instances);
    size_t next = 0;
    // These are the first four of drawingOrder, so next can start at 0. Marks and pieces cast no
    // shadow here.
    for (View::Kind kind : {View::Kind::Thing, View::Kind::Land, View::Kind::Figure, View::Kind::Star})
        DrawMeshes(view, kind, firsts, next);
    glDisable(GL_POLYGON_OFFSET_FILL);
    figures.shadowTriangles = figures.triangles - before.triangles;
}

void DrawLying(Workshop& shop, const View& view, const std::vector<size_t>& firsts) {
    size_t first = firsts.size() - view.Meshes(View::Kind::Piece).size(); // the last ones of all
    GpuMesh::Begin(shop.instances);
    shop.pieces.Use();
    // All pieces are sent, here and again in DrawFigures. The uniform tells the shader which pass
    // it is, and must be put back for the later one.
    glUniform1i(shop.pieces.Find("drawsLying"), 1);
    DrawMeshes(view, View::Kind::Piece, firsts, first);
    glUniform1i(shop.pieces.Find("drawsLying"), 0);
}
// A giant's body doesn't hide where its blow will fall.
void DrawLyingThroughBodies(Workshop& shop, const View& view, const std::vector<size_t>& firsts) {
    constexpr float strength = .5f;
    glDisable(GL_CULL_FACE);
    glDepthMask(false);
    // Draws only behind what is there already. The constant in the blending makes it half
    // see-through, and the picture's opacity is kept.
    glDepthFunc(GL_GREATER);
    glEnable(GL_BLEND);
    glBlendColor(0, 0, 0, strength);
    glBlendFuncSeparate(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA, GL_ZERO, GL_ONE);
    shop.pieces.Use();
    glUniform1i(shop.pieces.Find("drawsHidden"), 1);
    DrawLying(shop, view, firsts);
    glUniform1i(shop.pieces.Find("drawsHidden"), 0);
    glDisable(GL_BLEND);
    glDepthFunc(GL_LESS);
    glDepthMask(true);
    glEnable(GL_CULL_FACE);
}

// The land and what stands on it, with the shades and lights that lie there.
void DrawGround(Workshop& shop, View& view, LandDrawing* land, const std::vector<size_t>& firsts, size_t& next) {
    glEnable(GL_CULL_FACE);
    GpuMesh::Begin(shop.instances);
    shop.things.Use();
    // With a land, meshes that have a window are left out here and come in DrawWindows.
    DrawMeshes(view, View::Kind::Thing, firsts, next, land);
    shop.land.Use();
    DrawMeshes(view, View::Kind::Land, firsts, next);
    if (land) land->DrawWater(view);

    Color sky = view.mood.sky * .45f, dark = Lerp(sky, {.12f, .12f, .2f, 1}, .35f);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glDepthMask(false);
    // Multiplies the ground by the shade. The lights after it add to the ground a share of its own
    // colour, so dark ground stays darker than bright ground.
    glBlendFunc(GL_DST_COLOR, GL_ZERO);
    // Without the shadow map the blobs are 1.58 times as strong, and this falls to 1 as the map
    // fades in. It changes the view itself, so it must happen once for a view.
    for (View::Disc& blob : view.blobs) blob.color.a *= Lerp(1.58f, 1, shop.shadowStrength);
    DrawDiscs(shop, view.blobs, shop.blobs, &dark);
    glBlendFunc(GL_DST_COLOR, GL_ONE);
    DrawDiscs(shop, view.lights, shop.lights, nullptr);
    glDisable(GL_BLEND);
    // Comes before the figures, so that they are painted over what lies on the ground.
    if (view.hasLyingPieces) DrawLying(shop, view, firsts);
    glDepthMask(true);
}

void DrawFigures(Workshop& shop, const View& view, const LandDrawing* land, const std::vector<size_t>& firsts, size_t& next,
                 Vector2 pixels) {
    glEnable(GL_CULL_FACE);
    GpuMesh::Begin(shop.instances);
    // A portrait hides nobody, and its ground stays clear. A low bank lies close before him, and his own arms as well: those come later.
    bool canBeHidden = land && !view.stars.empty(), isBehindBank = canBeHidden && land->HidesFeet(view.stars[0].middle, view.place.origin);
    // next stands at the first figure, while DrawHidden needs the first star, so the number of
    // figure meshes is added. It gets a copy of next, and the stars themselves are still drawn
    // further down.
    if (isBehindBank) DrawHidden(shop, view, firsts, next + view.Meshes(View::Kind::Figure).size(), pixels, .15f);
    shop.figures.Use();
    DrawMeshes(view, View::Kind::Figure, firsts, next, land);
    if (canBeHidden && !isBehindBank) DrawHidden(shop, view, firsts, next, pixels, 1.3f);
    if (view.hasLyingPieces) DrawLyingThroughBodies(shop, view, firsts);
    // The passes before may have switched to another program.
    shop.figures.Use();
    DrawMeshes(view, View::Kind::Star, firsts, next);
    shop.things.Use();
    DrawMeshes(view, View::Kind::Mark, firsts, next);
    glDisable(GL_CULL_FACE); // mirrored effects turn inside out
    shop.pieces.Use();
    DrawMeshes(view, View::Kind::Piece, firsts, next);
    // Comes after the solid kinds, since a window mixes with what has been painted behind it.
    if (land) DrawWindows(shop, view, firsts, pixels);

    glEnable(GL_BLEND);
    glDepthMask(false);
    // Adding light gives the same sum in whatever order the discs come. Blending stays on and
    // depth writing off after this; DrawWorld sets both anew at its start.
    glBlendFunc(GL_ONE, GL_ONE);
    DrawDiscs(shop, view.shines, shop.shines, nullptr);
}

void DrawPicture(Workshop& shop, Program& program, GLuint texture) { // fills what is drawn into
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    program.Use();
    glUniform1i(program.Find("picture"), 0);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindVertexArray(shop.emptyLayout);
    // The three corners have no data, so the shader has only their number to go by. A layout must
    // be bound all the same, hence the empty one.
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// While a better picture is tried they are drawn, for that tells whether the machine can, but not seen; if they stay, they come softly.
void FadeShadows(Workshop& shop) {
    constexpr float coming = 0.7f, going = 1.5f, unseen = 0.001f;
    constexpr double trial = 2;
    double now = Time::UnscaledNow();
    // This runs for each world drawn, perhaps several times in a frame, so it measures the time
    // since its last call.
    float passed = float(now - std::exchange(shop.shadowTime, now));
    if (!Renderer::Settings.hasClouds) shop.shadowsSince = now;
    // For 2 seconds after the clouds are switched on the strength stays at .001, which is above 0,
    // so DrawWorld fills the map at full cost. Then it grows to 1 in about 1.4 seconds. Clouds
    // that come back before they have faded skip the trial.
    bool isTried = Renderer::Settings.hasClouds && now - shop.shadowsSince < trial && shop.shadowStrength <= unseen;
    float wanted = !Renderer::Settings.hasClouds ? 0 : isTried ? unseen : 1;
    shop.shadowStrength = shop.shadowStrength < 0
                              ? float(Renderer::Settings.hasClouds)
                              : MoveTowards(shop.shadowStrength, wanted, std::max(0.f, passed) * (wanted > 0 ? coming : going));
}

void DrawWorld(const Camera& camera, Workshop::Canvas& canvas, bool isOnScreen) {
    Workshop& shop = GetWorkshop();
    FadeShadows(shop);
    Vector2 pixels{float(canvas.width), float(canvas.height)};
    // Without a land the passes below also leave out water, windows and the shapes of hidden
    // stars.
    LandDrawing* land = isOnScreen && shop.land3d.Find() ? &shop.land3d : nullptr;
    const Mood* studio = isOnScreen ? nullptr : Mood::Find("studio"); // figures on views look the same wherever the hero is
    View view(camera, studio ? *studio : Mood::Current(), pixels, land ? land->GroundBelow(camera) : 0);
    if (isOnScreen) Tremble(view, camera);
    Collect(view, land);
    if (land) FindWindows(view);
    std::vector<size_t> firsts = UploadInstances(shop, view);
    UploadScene(shop, view, pixels, land);

    // The last world drawn left blending on and depth writing off. Clearing obeys the depth mask
    // and the scissor, so these must be set before the shadow map is cleared.
    glDisable(GL_BLEND);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(true);
    glFrontFace(GL_CW); // x right, y up, z away
    if (shop.shadowStrength > 0) DrawShadowMap(shop, view, firsts);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, shop.shadowMap);

    glBindFramebuffer(GL_FRAMEBUFFER, canvas.target);
    glViewport(0, 0, canvas.width, canvas.height);
    const Color& deep = view.mood.deep;
    // With a land the picture starts out opaque, which DrawHidden counts on when it lowers the
    // opacity; without one it starts out clear.
    glClearColor(land ? deep.r : 0, land ? deep.g : 0, land ? deep.b : 0, land ? 1 : 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    size_t next = 0;
    DrawGround(shop, view, land, firsts, next);
    DrawFigures(shop, view, land, firsts, next, pixels);
    // Meshes are shared by all views, so without this the next camera would draw these instances
    // as well.
    for (View::Kind kind : drawingOrder)
        for (GpuMesh* mesh : view.Meshes(kind)) mesh->instances.clear();

    static Batch batch;
    batch.Begin(pixels);
    batch.SetSpace(view.toScreen, true);
    ForAllSeen<SpriteRenderer>(view, [&](const SpriteRenderer& sprite) { sprite.Draw(batch, PlaceOf(sprite.GetObject())); });
    batch.Flush();

    // Phones keep what they draw in a small memory of its own: what nobody reads again need not leave it.
    constexpr GLenum depths = GL_DEPTH_ATTACHMENT, colors = GL_COLOR_ATTACHMENT0;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, canvas.target);
    // The depths can go as soon as the sprites are done. The colours have to wait until they are
    // in the smooth picture.
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &depths);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, canvas.smoothTarget);
    // Copying from several samples to one smooths the edges, and needs both pictures to be of the
    // same size. Without samples a shader does the smoothing from the rough texture.
    if (canvas.samples)
        glBlitFramebuffer(0, 0, canvas.width, canvas.height, 0, 0, canvas.width, canvas.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    else
        DrawPicture(shop, shop.edges, canvas.rough);
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &colors);
}

// A camera that draws into a picture: a figure on a view, an icon, or a photograph of the world.
void DrawTarget(Workshop& shop, const Camera& camera, bool isPhotograph = false) {
    Texture& target = *camera.Target;
    // One canvas serves all targets in turn and is fitted to each.
    shop.portrait.Resize(target.Width(), target.Height(), Renderer::Settings.samples);
    // A photograph counts as on screen, so it gets the land, the current mood and the trembling.
    DrawWorld(camera, shop.portrait, isPhotograph);
    // Leaves this framebuffer bound; both callers bind their own again.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, shop.portrait.smoothTarget);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, target.Use());
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, target.Width(), target.Height());
    if (!target.Pixels().empty()) glGenerateMipmap(GL_TEXTURE_2D);
}

void DrawFrame() {
    if (!Screen::IsDrawn()) return;
    // The screen need not be framebuffer 0, so what is bound at the start is asked for and bound
    // again before the picture goes out.
    GLint screenTarget;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &screenTarget);
    BeginDrawing();
    figures = {};
    Workshop& shop = GetWorkshop();
    bool hasPortrait = false;
    // Targets come before the overlay, so it can show them in this same frame.
    for (Camera* camera : Living<Camera>()) {
        if (!camera->IsActiveAndEnabled() || !camera->Target) continue;
        DrawTarget(shop, *camera);
        hasPortrait = true;
    }
    if (!hasPortrait && shop.portrait.target) shop.portrait.Resize(1, 1, 0); // its buffers are as large as the screen's

    int width = Screen::Width(), height = Screen::Height();
    Renderer::Sight sight = Renderer::Sight::Clear;
    // Listeners may change sight. If it becomes Hidden, the world is not drawn and the screen
    // turns black under the overlay.
    Renderer::Covering()(sight);
    const Camera* camera = sight == Renderer::Sight::Hidden ? nullptr : Camera::Main();
    if (camera) {
        // Shrinks both sides until their product fits the allowed number, and doesn't enlarge:
        // with 2073600 pixels allowed, 3840 by 2160 gets .5 and so 1920 by 1080.
        float scale = std::min(1.f, std::sqrt(float(Renderer::Settings.pixels) / float(std::max(width * height, 1))));
        shop.canvas.Resize(std::max(int(float(width) * scale), 1), std::max(int(float(height) * scale), 1), Renderer::Settings.samples);
        int& drawnFrame = shop.canvas.drawnFrame;
        // Behind a veil the old canvas is shown until its picture is 6 frames old. A canvas
        // without a picture is drawn at once.
        if (sight == Renderer::Sight::Clear || drawnFrame < 0 || Time::FrameCount() - drawnFrame >= VeiledFrames) {
            DrawWorld(*camera, shop.canvas, true);
            drawnFrame = Time::FrameCount();
        }
    }
    // Taken before the overlay is drawn. Draws for shadows are still in worldDraws, while their
    // triangles are taken off in the next line.
    figures.worldDraws = figures.draws;
    figures.worldTriangles = figures.triangles - figures.shadowTriangles;
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(screenTarget));
    glViewport(0, 0, width, height);
    if (camera)
        DrawPicture(shop, shop.picture, shop.canvas.texture);
    else {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    static Batch overlay;
    overlay.Begin(Screen::Size());
    Renderer::Overlay()(overlay);
    overlay.Flush();
    if (GLenum error = glGetError()) Log::Error("The graphics library reports the error " + std::to_string(error) + ".");
}

// Setting this value puts DrawFrame among the steps of drawing, so no other call is needed here.
[[maybe_unused]] const bool isDrawing = (Steps().drawing.Add(&DrawFrame), true);
} // namespace

void Camera::Render() {
    if (!Target || !Screen::IsDrawn()) return;
    GLint drawnInto;
    // This can come while something else is being drawn, so the framebuffer in use is kept and
    // bound again.
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &drawnInto);
    BeginDrawing();
    DrawTarget(GetWorkshop(), *this, true);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(drawnInto));
}

Event<Batch&>& Renderer::Overlay() {
    static Event<Batch&> overlay;
    return overlay;
}
Event<Renderer::Sight&>& Renderer::Covering() {
    static Event<Sight&> covering;
    return covering;
}
// While a frame is being drawn, these numbers are still growing.
const Renderer::Figures& Renderer::Last() { return figures; }
void Renderer::Count(int triangles) {
    ++figures.draws;
    figures.triangles += triangles;
}
void Renderer::KeepInSight(const Vector3& place) { opponent.place = place, opponent.frame = Time::FrameCount(); }
// A new shake replaces one that is still going, even a stronger one.
void Renderer::Shake(float amount, float seconds) { trembling = {amount, seconds, Time::Now()}; }

} // namespace Engine
