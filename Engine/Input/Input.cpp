/*
 * Queues what it is told about fingers, keys and text, and hands it out as frames begin.
 * BeginFrame(), registered as a devices step, drops ended touches, turns the rest to Held and
 * applies the queued changes in order; what can't be shown yet stays queued. For keys, held
 * changes at once, while presses and text wait for the next frame.
 */
#include "Engine/Input/Input.h"
#include "Engine/Core/Frame.h"
#include "Engine/Input/Thumb.h"
#include <algorithm>
#include <bitset>
#include <vector>

namespace Engine {

static constexpr size_t KeyCount = 512;
struct Change { // of a finger, as it was told
    enum Kind { Down, Move, Up, Cancel } kind;
    int id;
    Vector2 position;
};

static std::vector<Touch> touches;
static std::vector<Change> changes; // of the coming frame
static std::bitset<KeyCount> held, pressed, comingPressed;
static std::string typed, comingTyped;

static Touch* FindTouch(int id) {
    auto it = std::ranges::find(touches, id, &Touch::id);
    return it == touches.end() ? nullptr : &*it;
}

// False when it has to wait for the next frame: nobody would see a touch that begins and ends in one.
static bool Apply(const Change& change) {
    Touch* touch = FindTouch(change.id);
    switch (change.kind) {
    case Change::Down:
        if (touch) { // nobody told that this finger was lifted: the glass may lose that
            // Cancelled now and erased by the next BeginFrame(), after which the waiting Down
            // finds the id free.
            if (touch->phase == Touch::Phase::Held) touch->phase = Touch::Phase::Cancelled;
            return false;
        }
        touches.push_back({change.id, Touch::Phase::Began, change.position, change.position});
        return true;
    case Change::Move:
        if (touch && touch->IsDown()) touch->position = change.position;
        return true;
    default:
        // Began means that it came down in this very frame: BeginFrame() has set the older ones to
        // Held.
        if (touch && touch->phase == Touch::Phase::Began) return false;
        if (touch && touch->IsDown()) touch->phase = change.kind == Change::Up ? Touch::Phase::Ended : Touch::Phase::Cancelled;
        return true;
    }
}

static void BeginFrame() {
    // First, so that the thumb's changes are queued in time for this same frame.
    Thumb::Play();
    std::erase_if(touches, [](const Touch& touch) { return !touch.IsDown(); });
    for (Touch& touch : touches) touch.phase = Touch::Phase::Held;
    std::vector<int> waiting;
    std::erase_if(changes, [&waiting](const Change& change) {
        // Once a change of a finger waits, its later ones must too, or they would overtake it.
        // Down, Up, Down told at once become Began, Ended and Began in three frames.
        if (std::ranges::find(waiting, change.id) != waiting.end()) return false;
        if (Apply(change)) return true;
        waiting.push_back(change.id);
        return false;
    });
    pressed = std::exchange(comingPressed, {});
    typed = std::exchange(comingTyped, {});
}
[[maybe_unused]] static const bool isListening = [] {
    Steps().devices.Add(&BeginFrame);
    AtShutdown([] {
        touches.clear();
        changes.clear();
        held = pressed = comingPressed = {};
    });
    return true;
}();

std::span<const Touch> Input::Touches() { return touches; }
const Touch* Input::Find(int id) { return FindTouch(id); }
// A key that went down and up between two frames still reads as held for one.
bool Input::IsHeld(int key) { return key >= 0 && size_t(key) < KeyCount && (held[size_t(key)] || pressed[size_t(key)]); }
bool Input::IsPressed(int key) { return key >= 0 && size_t(key) < KeyCount && pressed[size_t(key)]; }
const std::string& Input::TypedText() { return typed; }

void Input::Down(int id, Vector2 position) { changes.push_back({Change::Down, id, position}); }
void Input::Move(int id, Vector2 position) { changes.push_back({Change::Move, id, position}); }
void Input::Up(int id) { changes.push_back({Change::Up, id, {}}); }
void Input::CancelAll() {
    for (const Touch& touch : touches) changes.push_back({Change::Cancel, touch.id, {}});
    // Fingers whose Down is still queued aren't in touches yet. The count is taken first, as the
    // loop itself adds to the list.
    for (size_t i = 0, count = changes.size(); i < count; ++i)
        if (changes[i].kind == Change::Down) changes.push_back({Change::Cancel, changes[i].id, {}});
    held.reset();
}
void Input::SetKey(int key, bool isHeld) {
    if (key < 0 || size_t(key) >= KeyCount) return;
    // Repeated calls for a key already held are no new press.
    if (isHeld && !held[size_t(key)]) comingPressed.set(size_t(key));
    held[size_t(key)] = isHeld;
}
void Input::Type(std::string_view text) { comingTyped += text; }

} // namespace Engine
