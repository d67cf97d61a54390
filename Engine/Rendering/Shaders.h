/*
 * Holds the GLSL sources of the programs as pieces of text that must be joined before they
 * compile: Scene has to come before each piece that names toScreen, sun or their like, and Air,
 * which declares result and calls no main, before ModelFragment and WaterFragment. The outs of a
 * vertex piece must match the ins of the fragment piece it is linked with. ModelVertex changes
 * with PIECE, DEPTH and HIDDEN, ModelFragment with LAND, FIGURE and WINDOW, DiscFragment with
 * SHINE and LIGHT. Lit colours run from ModelVertex, which squares them, through the fragment
 * piece into Finish, which adds haze and depth and brings them back for the screen.
 */
#pragma once

// The look of the game: one light, one air, one way to paint. Colours are squared on the way in and their root is taken at the end.
// Colours and light are reckoned in 16 bits (mediump) where a phone has them; places, directions and time need 32.
namespace Engine::Shaders {

// What all programs know of the frame. The order is that of SceneBlock in Renderer.cpp.
constexpr const char* Scene = R"(
layout(std140) uniform Scene {
    mat4 toScreen, toShadow;
    vec4 light, eye, forward;
    mediump vec4 sun, sky, bounce, haze, deep, rim, foam, shallow, water, deepWater;
    vec4 hazeRange;   // start, end, most, seconds
    vec4 deepRange;   // height, range; saturation, contrast
    mediump vec4 mood; // warmth, clouds, own light of the water; lift
    vec4 shadowStep;  // a texel in x and y; strength, 0: no shadow map; 0: no land
    vec4 screen;      // 2 / width, 2 / height, vignette, varnish
};
)";

// Models, land and the pieces of effects.
constexpr const char* ModelVertex = R"(
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 partAndGlow;
layout(location = 2) in vec4 facing;
layout(location = 3) in vec4 paint; // colour, occlusion
layout(location = 4) in vec4 row0;
layout(location = 5) in vec4 row1;
layout(location = 6) in vec4 row2;
layout(location = 7) in vec4 tint;
layout(location = 8) in vec4 cover;
layout(location = 9) in float ownGlow;
layout(location = 10) in int pose;
layout(location = 11) in vec4 band;
layout(location = 12) in float nearer;
uniform highp sampler2D poses;

void Place(vec4 a, vec4 b, vec4 c, inout vec3 p, inout vec3 n) {
    vec3 x = cross(b.xyz, c.xyz);
    n = vec3(dot(x, n), dot(cross(c.xyz, a.xyz), n), dot(cross(a.xyz, b.xyz), n)) * sign(dot(a.xyz, x));
    p = vec3(dot(a, vec4(p, 1.)), dot(b, vec4(p, 1.)), dot(c, vec4(p, 1.)));
}

#ifdef PIECE
uniform bool drawsLying, drawsHidden; // hidden is what lies below a body
// Rings and crescents are a strip: x runs along it, y is the corner of its cross-section.
void Bend(inout vec3 p, inout vec3 n) {
    float angle = mix(band.z, band.w, p.x / 32767.);
    vec3 outwards = vec3(sin(angle), 0., cos(angle));
    float side = p.y;
    if (paint.b > .9) { // a flat ring
        bool isOuter = side == 1. || side == 2.;
        p = outwards * (isOuter ? band.x : band.x - band.y) + vec3(0., side > 1.5 ? .06 : 0., 0.);
        n = side > 1.5 ? vec3(0., 1., 0.) : isOuter ? outwards : -outwards;
    } else {
        float share = pow(sin(3.14159265 * clamp(p.x / 32767., .001, .999)), .7), width = band.y * share;
        float radius = side == 0. ? band.x - width : side == 2. ? band.x : band.x - width * .42;
        p = outwards * radius + vec3(0., side == 1. ? .07 * share : side == 3. ? -.07 * share : 0., 0.);
        n = side == 1. ? vec3(0., 1., 0.) : side == 3. ? vec3(0., -1., 0.) : outwards * (side == 0. ? -.5 : .5) + vec3(0., .8, 0.);
    }
}
#endif

void PlaceCorner(out vec3 p, out vec3 n) {
    p = corner;
    n = facing.xyz;
#ifdef PIECE
    if (cover.a > .5 && paint.b > .4) Bend(p, n);
#else
    if (pose >= 0) {
        int part = pose + int(partAndGlow.x + .5);
        ivec2 at = ivec2((part & 255) * 3, part >> 8);
        Place(texelFetch(poses, at, 0), texelFetch(poses, at + ivec2(1, 0), 0), texelFetch(poses, at + ivec2(2, 0), 0), p, n);
        n = normalize(n);
    }
#endif
    Place(row0, row1, row2, p, n);
}

#ifdef DEPTH
void main() {
    vec3 p, n;
    PlaceCorner(p, n);
    gl_Position = toShadow * vec4(p, 1.);
}
#elif defined HIDDEN // hidden is who would be so a step nearer to the eye
uniform float pace;
void main() {
    vec3 p, n;
    PlaceCorner(p, n);
    gl_Position = toScreen * vec4(p, 1.);
    vec4 nearer = toScreen * vec4(p - forward.xyz * pace, 1.);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#else
out vec3 place;
out vec3 normal;
out vec3 color;
out vec4 surface; // occlusion, glow, height above the ground, grain
out vec3 inShadowMap;

void main() {
    vec3 n;
    PlaceCorner(place, n);
    normal = normalize(n);
#ifdef PIECE
    vec3 c = paint.rgb; // a model keeps its own colours
    surface = vec4(paint.a, partAndGlow.y / 255., 0., 0.);
    if (cover.a > .5) {
        c = mix(tint.rgb, cover.rgb, paint.r);
        if (paint.g > .5) c = mix(c * 1.1, vec3(1., .9, .7), .42 * paint.g);
        surface = vec4(1., ownGlow, 0., 0.);
    }
#else
    vec3 c = mix(paint.rgb * tint.rgb, cover.rgb, cover.a);
    surface = vec4(paint.a, max(partAndGlow.y / 255., ownGlow), max(place.y - row1.w, 0.), partAndGlow.x);
#endif
    color = c * c;
    inShadowMap = (toShadow * vec4(place + normal * .05, 1.)).xyz * .5 + .5;
    gl_Position = toScreen * vec4(place, 1.);
#ifdef PIECE
    vec4 shifted = toScreen * vec4(place - forward.xyz * (drawsHidden ? 0. : abs(nearer)), 1.);
    gl_Position.z = shifted.z / shifted.w * gl_Position.w;
    if (nearer < 0. != drawsLying) gl_Position = vec4(2., 2., 2., 1.); // not now
#endif
}
#endif
)";

// Writes no colour at all, so it suits passes in which depth alone counts, such as the DEPTH form
// of ModelVertex. With colour writes on, what lands in the target would be undefined.
constexpr const char* Nothing = "void main() {}";
// Takes nothing from the vertex program, so it links with forms that hand nothing on, such as
// HIDDEN. The colour goes out as it is given, without Finish, so it has to be the colour to be
// seen and not its square.
constexpr const char* Flat = R"(
uniform vec4 color;
out vec4 result;
void main() { result = color; }
)";

// What all that is lit shares.
constexpr const char* Air = R"(
uniform sampler2DShadow shadowMap;
uniform sampler2D worldMap; // seen from above: light of lamps, open sky
uniform sampler2D shoreMap;
uniform sampler2D noise;
out mediump vec4 result;

mediump vec4 FromAbove(vec3 p) { return shadowStep.w > .5 ? texture(worldMap, p.xz / 128.) : vec4(0., 0., 0., 1.); }

// A tent over 3 x 3 texels in four reads, each of which compares and blends four: borders without steps.
mediump float Shadow(vec3 at) {
    vec2 edge = abs(at.xy - .5);
    if (shadowStep.z <= 0. || max(edge.x, edge.y) > .495) return 1.;
    vec2 texel = at.xy / shadowStep.xy, middle = floor(texel + .5), f = texel + .5 - middle;
    vec2 low = 3. - 2. * f, high = 1. + 2. * f;
    vec2 a = (middle + (2. - f) / low - 1.5) * shadowStep.xy, b = (middle + f / high + .5) * shadowStep.xy;
    mediump float light =
        (low.x * low.y * texture(shadowMap, vec3(a, at.z)) + high.x * low.y * texture(shadowMap, vec3(b.x, a.y, at.z)) +
         low.x * high.y * texture(shadowMap, vec3(a.x, b.y, at.z)) + high.x * high.y * texture(shadowMap, vec3(b, at.z))) / 16.;
    return mix(1., light, shadowStep.z);
}

mediump vec3 Finish(mediump vec3 c, vec3 p) {
    mediump float hazy = smoothstep(hazeRange.x, hazeRange.y, dot(p - eye.xyz, forward.xyz)) * hazeRange.z;
    mediump float k = clamp((deepRange.x - p.y) / deepRange.y, 0., 1.), saturation = deepRange.z, contrast = deepRange.w;
    c = mix(c, haze.rgb, hazy);
    c = mix(c, deep.rgb, k * (2. - k));
    c = max(mix(vec3(dot(c, vec3(.3, .59, .11))), c, saturation), 0.);
    c = sqrt(min(c / (1. + max(c - .55, 0.) * .55), 1.));
    c = mix(c, c * c * (3. - 2. * c), contrast);
    vec2 u = gl_FragCoord.xy * screen.xy - 1.;
    u.y = min(u.y, 0.);
    mediump float dark = screen.z * smoothstep(.34, 1., dot(u, u) * .56);
    return c * (1. - dark);
}
)";

// Sunlight s is the lesser of shadow map and slope, dimmed by clouds; taking the lesser keeps a
// side turned from the sun from being darkened twice. Warmth follows 4 * s * (1 - s), which is 1
// at s = .5 and 0 at both ends, so it tints only the borders of shadows. Squaring h five times
// gives its 32nd power, a small highlight. Lamps fade with height: 4 units up, exp(-1) or about
// .37 is left. In a WINDOW with clearness .8 the opacity is .2 out to 60% of the radius and rises
// to 1 at its rim, or where the depth reaches window.w.
constexpr const char* ModelFragment = R"(
in vec3 place;
in vec3 normal;
in mediump vec3 color;
in mediump vec4 surface;
in vec3 inShadowMap;

#ifdef WINDOW
uniform vec4 window; // its middle and radius on the screen, and how far from the eye it ends
uniform float clearness;

mediump float Opacity() {
    float before = clamp(3. * (window.w - dot(place - eye.xyz, forward.xyz)), 0., 1.);
    return 1. - clearness * before * (1. - smoothstep(.6, 1., length(gl_FragCoord.xy - window.xy) / window.z));
}
#endif

void main() {
    vec3 n = normalize(normal), v = normalize(eye.xyz - place);
    mediump vec3 a = color;
    mediump vec4 above = FromAbove(place);
    mediump float open = surface.x;
#ifdef LAND
    bool isGround = surface.w > .5;
    if (isGround) {
        mediump vec4 wood = texture(noise, place.xz * vec2(.045, .13));
        a *= (1. - .13 * wood.b) * mix(vec3(.93, .97, 1.03), vec3(1.07, 1.03, .95), smoothstep(.3, .7, wood.r)); // no board is of one colour
        open = min(open, above.a);
    }
#else
    const bool isGround = false;
#endif
    mediump float cloud = mood.y > 0. ? mix(1., smoothstep(.38, .56, texture(noise, place.xz * .0125 + vec2(.1, .35) + hazeRange.w * vec2(.0016, .0009)).r), mood.y) : 1.;
    mediump float facingSun = dot(n, light.xyz), upwards = n.y, s = min(Shadow(inShadowMap), smoothstep(-.02, .22, facingSun)) * cloud;
    mediump vec3 warm = mix(vec3(1.), vec3(1.25, .86, .62), mood.x * 4. * s * (1. - s));
    mediump vec3 around = mix(bounce.rgb, sky.rgb, upwards * .5 + .5) * (.36 + .64 * open * open);
    mediump vec3 lamp = above.rgb * above.rgb * 4. * (isGround ? 1. : 1. - .35 * upwards) * exp(-surface.z * .25);
    mediump vec3 c = a * (sun.rgb * warm * s * max(facingSun * .8 + .2, 0.) + around + lamp);
#ifdef FIGURE
    const mediump float shine = .30;
#else
    mediump float shine = isGround ? 0. : .10;
#endif
    float h = max(dot(n, normalize(v + light.xyz)), 0.);
    h *= h, h *= h, h *= h, h *= h, h *= h;
    mediump float varnish = h * screen.w, glow = surface.y;
    c += sun.rgb * varnish * s * shine;
#ifdef FIGURE
    mediump float r = 1. - max(dot(n, v), 0.);
    c += (a * .7 + .3) * rim.rgb * r * r * smoothstep(-.2, .7, upwards) * (.4 + .6 * s);
    glow = max(glow, mood.w);
#endif
    result = vec4(Finish(mix(c, a * 1.15 + .04, glow), place), 1.);
#ifdef WINDOW
    result.a = Opacity();
#endif
}
)";

// The mesh holds only offsets from middle, so it can follow the part that is seen, while place
// stays a position in the world: waves and shore are looked up by place and do not slide along
// when middle moves. The shadow position goes from -1..1 to 0..1 without a division by w, so
// toShadow has to be a parallel projection. Unlike in ModelVertex the point is not pushed out
// along a normal before the lookup.
constexpr const char* WaterVertex = R"(
layout(location = 0) in vec2 corner;
uniform vec3 middle; // of the water that is seen
out vec3 place;
out vec3 inShadowMap;
void main() {
    place = middle + vec3(corner.x, 0., corner.y);
    inShadowMap = (toShadow * vec4(place, 1.)).xyz * .5 + .5;
    gl_Position = toScreen * vec4(place, 1.);
}
)";

constexpr const char* WaterFragment = R"(
in vec3 place;
in vec3 inShadowMap;
void main() {
    vec2 drift = hazeRange.w * vec2(.006, .004);
    float d = texture(shoreMap, place.xz / 128.).r * 6. - 1., t = texture(noise, place.xz * .09 + drift).r - .5, u = texture(noise, place.zx * .13 + .4 - drift).r - .5;
    float e = d + t * .5 + u * .3, k = max(fwidth(e) * .9, .012);
    mediump vec3 c = mix(shallow.rgb, water.rgb, smoothstep(.78 - k, .78 + k, e));
    c = mix(c, deepWater.rgb, smoothstep(1.78 - k, 1.78 + k, e));
    float line = (1. - smoothstep(.02 - k * .3, .02 + k, abs(e - 1.25 - .1 * sin(place.x * 1.3)))) * .45;
    float g = texture(noise, vec2(place.x * .08 + place.z * .131, place.z * .5) + drift * .7).g, gk = max(fwidth(g), .004);
    float where = texture(noise, place.xz * vec2(.031, .047) - drift * .3).r; // sparkles come in drifts, or their pattern shows
    g -= .12 * (1. - smoothstep(.46, .6, where));
    float glint = smoothstep(.68 - gk, .68 + gk, g) * step(1.9, e);
    mediump float s = Shadow(inShadowMap), own = mood.z;
    mediump vec4 above = FromAbove(place);
    c = mix(c * ((sun.rgb * s * .8 + sky.rgb * (.4 + .6 * above.a)) * .62 + .18), c * 1.2, own);
    c += above.rgb * above.rgb * 1.6 * shallow.rgb;
    c = mix(c, foam.rgb * mix(.35 + .65 * s, 1., own), max(1. - smoothstep(.16 - k, .16 + k, d + u * .3), max(line, glint * .4)));
    result = vec4(Finish(c, place), 1.);
}
)";

// Soft discs: shadows right under figures, and shines.
constexpr const char* DiscVertex = R"(
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 across;
layout(location = 2) in vec4 paint;
out vec2 at;
out vec4 color;
void main() {
    at = across;
    color = paint;
    gl_Position = toScreen * vec4(corner, 1.);
}
)";
constexpr const char* DiscFragment = R"(
in vec2 at;
in vec4 color;
out vec4 result;
#ifdef LIGHT // the same curve as in Finish
vec3 Shown(vec3 c) { return sqrt(c / (1. + max(c - .55, 0.) * .55)); }
#endif
void main() {
#if defined SHINE
    float d = 1. - min(length(at), 1.);
    result = vec4(color.rgb * d * d * (.6 + .4 * d) * color.a, 0.);
#elif defined LIGHT
    float d = 1. - min(dot(at, at), 1.);
    vec3 before = .5 * (sun.rgb * (light.y * .8 + .2) + sky.rgb); // on ground of a middling colour
    result = vec4(Shown(before + .5 * color.rgb * d * d) / Shown(before) - 1., 0.);
#else
    result = vec4(mix(vec3(1.), color.rgb, (1. - smoothstep(.25, 1., length(at))) * color.a), 1.);
#endif
}
)";

// Brings the drawn world onto the screen.
constexpr const char* PictureVertex = R"(
out vec2 at;
void main() {
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(at * 2. - 1., 0., 1.);
}
)";
// Copies without any curve, since Finish has already been applied to the world in the picture.
// PictureVertex needs no buffer: vertices 0, 1 and 2 get at = (0, 0), (2, 0) and (0, 2), which lie
// at (-1, -1), (3, -1) and (-1, 3). That one triangle covers the whole screen, and within the
// screen at runs from 0 to 1. Draw exactly three vertices with it.
constexpr const char* PictureFragment = R"(
in vec2 at;
out vec4 result;
uniform sampler2D picture;
void main() { result = texture(picture, at); }
)";
// Blurs a picture along its edges only, for phones on which the samples of each pixel cost too much.
constexpr const char* EdgeFragment = R"(
in vec2 at;
out vec4 result;
uniform sampler2D picture;
float Light(vec2 side, vec2 texel) { return dot(texture(picture, at + side * texel).rgb, vec3(.3, .6, .1)); }
void main() {
    vec2 texel = 1. / vec2(textureSize(picture, 0));
    result = texture(picture, at);
    float a = Light(vec2(-1., 1.), texel), b = Light(vec2(1., 1.), texel);
    float c = Light(vec2(-1., -1.), texel), d = Light(vec2(1., -1.), texel), middle = dot(result.rgb, vec3(.3, .6, .1));
    float least = min(min(min(a, b), min(c, d)), middle), most = max(max(max(a, b), max(c, d)), middle);
    if (most - least < .05) return;
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + (a + b + c + d) * .03 + .01), -6., 6.) * texel;
    vec4 near = .5 * (texture(picture, at - along / 6.) + texture(picture, at + along / 6.));
    vec4 far = .5 * near + .25 * (texture(picture, at - along / 2.) + texture(picture, at + along / 2.));
    float light = dot(far.rgb, vec3(.3, .6, .1));
    result = light < least || light > most ? near : far;
}
)";

// Canvases, texts, numbers.
constexpr const char* BatchVertex = R"(
layout(location = 0) in vec4 corner;
layout(location = 1) in vec2 across;
layout(location = 2) in vec4 paint;
out vec2 at;
out vec4 color;
void main() {
    at = across;
    color = paint;
    gl_Position = corner;
}
)";
// In a distance field .5 is the edge, and soft follows the change from pixel to pixel, so letters
// stay equally sharp at each size. A value of .45 with edge.z = 0 lies .05 outside; with an
// outline of .1 it counts as .05 inside the outline and takes its colour, if soft is below that.
// Pictures multiplied by their opacity need a tint that is multiplied too: white at .5 turns (.4,
// .4, .4, .4) into .2 each, while an unmultiplied tint would leave the colour too bright for its
// opacity. Other pictures are simply multiplied by the paint.
constexpr const char* BatchFragment = R"(
in vec2 at;
in vec4 color;
out vec4 result;
uniform sampler2D picture;
uniform vec4 outline;
uniform vec3 edge; // 1: a distance field, -1: multiplied by its opacity; width of the outline, how far the edge is moved out
void main() {
    vec4 c = texture(picture, at);
    if (edge.x > .5) {
        float d = c.r - .5 + edge.z, soft = max(fwidth(c.r) * .7, .001);
        float inside = smoothstep(-soft, soft, d);
        if (edge.y > 0.) {
            float all = smoothstep(-soft, soft, d + edge.y) * mix(outline.a, 1., inside);
            result = vec4(mix(outline.rgb, color.rgb, inside), all * color.a);
        } else
            result = vec4(color.rgb, color.a * inside);
    } else
        result = c * (edge.x < 0. ? vec4(color.rgb * color.a, color.a) : color);
}
)";

} // namespace Engine::Shaders
