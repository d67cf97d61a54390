/*
 * Keeps up to four baked maps of the land in two textures and draws over them the shade and
 * lamplight of things that stand still. Load fills the slots around the eye; then Stand is called
 * for what is near, and Refresh decides which stamps appear or vanish. Every change ends in
 * Compose, which rebuilds a rectangle from the baked texels and all drawn stamps and uploads it.
 * SetLand has to come first, since the other steps read the land.
 */
#include "Engine/Rendering/WorldMap.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/HeightMap.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Baked.h"
#include "Engine/Rendering/Model.h"
#include <algorithm>

namespace Engine {

static constexpr int Texels = LandFile::MapTexels;
static constexpr float PerUnit = HeightMap::TexelsPerUnit;
static constexpr int StillFrames = 3; // what moves leaves no trace

// Without an overlap the result has its sides crossed, so ask IsEmpty before using its width or
// height.
WorldMap::Rect WorldMap::Rect::Cut(const Rect& o) const {
    return {std::max(left, o.left), std::max(low, o.low), std::min(right, o.right), std::min(high, o.high)};
}

// The cached lights point into the old land's list and must go with it. Fresh slots have no baked
// texels, so Compose skips them until Load has filled them.
void WorldMap::SetLand(const Land* land) {
    _land = land;
    _stamps.clear();
    _lights.clear();
    for (Slot& slot : _slots) slot = {};
}

// A model without a light is remembered as null, so the land's list is searched once for each
// model. If several lights bear the model's name, the last one wins.
const Land::Light* WorldMap::LightOf(const Model& model) {
    auto [it, isNew] = _lights.try_emplace(model.GetInstanceID(), nullptr);
    if (isNew)
        for (const Land::Light& light : _land->Lights())
            if (light.model == model.Name()) it->second = &light;
    return it->second;
}

void WorldMap::Load(Vector2 low, Vector2 high, Vector2 eye) {
    if (!_above) {
        _above = MakeTexture(GL_RGBA8, Texels * 2, Texels * 2, GL_LINEAR, GL_REPEAT); // two maps each way: more than is ever seen
        _shore = MakeTexture(GL_R16F, Texels * 2, Texels * 2, GL_LINEAR, GL_REPEAT);
    }
    auto index = [](float value) { return int(std::floor(value / LandFile::MapSize)); };
    auto first = [&](float from, float to, float near) { // of two; who looks farther than that sees the nearest ones
        // Picks the lower of the two maps nearest to the eye, kept within what is seen. With maps
        // 100 wide, a view from 10 to 250 and the eye at 130, index(80) is 0, so maps 0 and 1 are
        // taken; with the eye at 170 it is 1, so 1 and 2.
        return std::max(std::min(index(near - LandFile::MapSize / 2), index(to) - 1), index(from));
    };
    int firstRow = first(low.y, high.y, eye.y), firstColumn = first(low.x, high.x, eye.x);
    for (int row = firstRow; row <= std::min(index(high.y), firstRow + 1); ++row)
        for (int column = firstColumn; column <= std::min(index(high.x), firstColumn + 1); ++column) {
            // Neighbours differ in the lowest bit and so never share a slot. A map two columns on
            // takes the same slot and the same part of the texture, which fits GL_REPEAT.
            Slot& slot = _slots[(column & 1) + (row & 1) * 2];
            if (slot.column == column && slot.row == row) continue;
            LandMapFile map;
            if (!ReadBaked(_land->Path() + "." + std::to_string(column) + "." + std::to_string(row), ".map", map)) {
                map.above.assign(Texels * Texels * 4, 0);
                for (size_t i = 3; i < map.above.size(); i += 4) map.above[i] = 255; // open sea under the sky
                map.shore.assign(Texels * Texels, 0x3C00);                           // 1: far from any shore
            }
            // Filled before Compose, which finds the baked texels through the slots and also puts
            // back stamps already drawn there. The shore has no stamps and is uploaded as it is.
            slot = {column, row, std::move(map.above)};
            glBindTexture(GL_TEXTURE_2D, _shore);
            glTexSubImage2D(GL_TEXTURE_2D, 0, (column & 1) * Texels, (row & 1) * Texels, Texels, Texels, GL_RED, GL_HALF_FLOAT,
                            map.shore.data());
            Compose({column * Texels, row * Texels, (column + 1) * Texels, (row + 1) * Texels});
        }
}

void WorldMap::Stand(uint32_t number, const Model& model, const Matrix& place) {
    Stamp& stamp = _stamps[number];
    // A new stamp has no model yet and so counts as moved. The x axis reveals turning and scaling;
    // the limit is a thousandth of a unit. Two things under one number would keep restarting each
    // other's count.
    bool hasMoved = !(stamp.model == &model) || (place.origin - stamp.place.origin).LengthSquared() > 1e-6f ||
                    (place.x - stamp.place.x).LengthSquared() > 1e-6f;
    if (hasMoved) {
        if (stamp.isDrawn) {
            // Cleared before Compose, which then leaves this stamp out, and while the stamp still
            // has its old place, from which RectOf finds what to wipe.
            stamp.isDrawn = false;
            Compose(RectOf(stamp));
        }
        stamp = {&model, place, 0, 0, false};
    }
    ++stamp.frames;
    stamp.lastSeen = _frame;
}

void WorldMap::Refresh() {
    // What is there when somebody looks for the first time, or again, has been standing there.
    int needed = Time::FrameCount() - _lastDrawn > 1 ? 1 : StillFrames;
    _lastDrawn = Time::FrameCount();
    std::vector<Rect> changed;
    for (auto it = _stamps.begin(); it != _stamps.end();) {
        Stamp& stamp = it->second;
        bool isGone = stamp.lastSeen != _frame;
        const Vector3& at = stamp.place.origin;
        // Things more than half a unit above or below the land, such as something carried, are not
        // drawn. The height is looked up only when the count of still frames fits.
        bool isNew = stamp.frames == needed && std::fabs(at.y - _land->Height({at.x, at.z})) < .5f;
        if (isGone ? stamp.isDrawn : !stamp.isDrawn && isNew) {
            changed.push_back(RectOf(stamp));
            stamp.isDrawn = !isGone;
        }
        // Rectangles are noted before the stamp is erased, and composed after the loop, when all
        // stamps have their final state.
        it = isGone ? _stamps.erase(it) : std::next(it);
    }
    for (const Rect& rect : changed) Compose(rect);
    // Stand marks stamps with this number, so it may change only after the check for those not
    // seen.
    ++_frame;
}

WorldMap::Rect WorldMap::RectOf(const Stamp& stamp) {
    const ApronFile& apron = stamp.model->Apron();
    Vector2 size{float(apron.width) / PerUnit, float(apron.height) / PerUnit}, low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (int i = 0; i < 4; ++i) {
        // All four corners are needed, since a turned apron reaches farther than two opposite ones
        // would tell.
        Vector3 p = stamp.place.Point({apron.corner.x + (i & 1 ? size.x : 0), 0, apron.corner.y + (i & 2 ? size.y : 0)});
        low = {std::min(low.x, p.x), std::min(low.y, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.z)};
    }
    if (const Land::Light* light = LightOf(*stamp.model)) {
        float reach = light->radius * stamp.place.x.Length();
        low = {std::min(low.x, stamp.place.origin.x - reach), std::min(low.y, stamp.place.origin.z - reach)};
        high = {std::max(high.x, stamp.place.origin.x + reach), std::max(high.y, stamp.place.origin.z + reach)};
    }
    auto texel = [](float value) { return int(std::floor(value * PerUnit)); };
    // Right and high are exclusive, hence the 1 added: a box from texel 3 to texel 7 gives 3 and
    // 8.
    return {texel(low.x), texel(low.y), texel(high.x) + 1, texel(high.y) + 1};
}

void WorldMap::Compose(const Rect& changed) {
    for (const Slot& slot : _slots) {
        if (slot.baked.empty()) continue;
        int left = slot.column * Texels, low = slot.row * Texels;
        Rect rect = changed.Cut({left, low, left + Texels, low + Texels});
        if (rect.IsEmpty()) continue;
        int width = rect.right - rect.left, height = rect.high - rect.low;
        // Starts again from the baked texels, because shade that was multiplied in and rounded
        // could not be taken out again.
        std::vector<uint8_t> texels(size_t(width) * size_t(height) * 4);
        for (int y = 0; y < height; ++y)
            std::copy_n(&slot.baked[size_t((rect.low + y - low) * Texels + rect.left - left) * 4], width * 4,
                        &texels[size_t(y * width) * 4]);
        for (auto& [number, stamp] : _stamps)
            if (stamp.isDrawn) Draw(stamp, rect, texels);
        glBindTexture(GL_TEXTURE_2D, _above);
        glTexSubImage2D(GL_TEXTURE_2D, 0, (slot.column & 1) * Texels + rect.left - left, (slot.row & 1) * Texels + rect.low - low, width,
                        height, GL_RGBA, GL_UNSIGNED_BYTE, texels.data());
    }
}

void WorldMap::Draw(const Stamp& stamp, const Rect& whole, std::vector<uint8_t>& texels) {
    Rect rect = whole.Cut(RectOf(stamp));
    if (rect.IsEmpty()) return;
    const ApronFile& apron = stamp.model->Apron();
    const Land::Light* light = LightOf(*stamp.model);
    Matrix toModel = stamp.place.Inverse();
    float size = stamp.place.x.Length();
    for (int y = rect.low; y < rect.high; ++y)
        for (int x = rect.left; x < rect.right; ++x) {
            Vector2 p{(float(x) + .5f) / PerUnit, (float(y) + .5f) / PerUnit};
            uint8_t* texel = &texels[size_t((y - whole.low) * (whole.right - whole.left) + x - whole.left) * 4];
            Vector3 local = toModel.Point({p.x, stamp.place.origin.y, p.y});
            float u = (local.x - apron.corner.x) * PerUnit - .5f, v = (local.z - apron.corner.y) * PerUnit - .5f;
            // Four neighbours are blended, so u and v must stay below the last column and row, or
            // i + 1 and j + 1 would leave the apron. Texels outside keep their sky but may still
            // get light.
            if (u >= 0 && v >= 0 && u < float(apron.width - 1) && v < float(apron.height - 1)) {
                int i = int(u), j = int(v);
                auto open = [&](int di, int dj) { return float(apron.open[size_t((j + dj) * apron.width + i + di)]); };
                float fu = u - float(i), fv = v - float(j);
                float share = LerpUnclamped(LerpUnclamped(open(0, 0), open(1, 0), fu), LerpUnclamped(open(0, 1), open(1, 1), fu), fv);
                // A share of 255 changes nothing; 128 turns 200 into 100.
                texel[3] = uint8_t(float(texel[3]) * share / 255);
            }
            if (!light || light->radius <= 0) continue;
            float d = (p - Vector2{stamp.place.origin.x, stamp.place.origin.z}).Length() / (light->radius * size);
            if (d >= 1) continue;
            float strength = (1 - d * d) * (1 - d * d) * light->strength;
            const float colors[] = {light->color.x, light->color.y, light->color.z};
            for (int c = 0; c < 3; ++c) { // stored as the root of a quarter
                // Light is added as squares, where it sums up. From black, a color of 1 at
                // strength 1 gives 1/4, whose root is stored as 127; the sum is full at a light of
                // 4.
                float sum = float(texel[c]) * float(texel[c]) / (255 * 255) + colors[c] * colors[c] * strength / 4;
                texel[c] = uint8_t(std::sqrt(std::min(sum, 1.f)) * 255);
            }
        }
}

} // namespace Engine
