/*
 * Builds three shared easing curves from a few keys, each on the first call, and hands out
 * references that stay valid.
 */
#include "Engine/Canvas/Motion.h"
#include <cstddef>

namespace Engine::Motion {

// Keys with tangents that lead smoothly from neighbour to neighbour
static Curve Through(std::vector<Curve::Key> keys) {
    for (size_t i = 0; i < keys.size(); ++i) {
        const Curve::Key &before = keys[i ? i - 1 : 0], &after = keys[i + 1 < keys.size() ? i + 1 : i];
        // The slope between both neighbours, one-sided at the ends: 0.78 / 0.35 for the first key
        // of Out. It takes two keys or more, with rising times.
        keys[i].in = keys[i].out = (after.value - before.value) / (after.time - before.time);
    }
    return {std::move(keys)};
}

const Curve& Out() {
    static const Curve curve = Through({{0, 0}, {0.35f, 0.78f}, {1, 1}});
    return curve;
}
const Curve& Back() {
    static const Curve curve = Through({{0, 0}, {0.45f, 1.08f}, {0.72f, 0.98f}, {1, 1}});
    return curve;
}
const Curve& In() {
    static const Curve curve = Through({{0, 0}, {0.65f, 0.22f}, {1, 1}});
    return curve;
}

} // namespace Engine::Motion
