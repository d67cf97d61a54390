/*
 * Puts a Life header before each object in one malloc block, so that references can outlast the
 * object. BeginMake leaves the header in making, and the Object constructor takes it from there.
 * Finish runs the destructor, while the bare block stays until the last holder lets go.
 */
#include "Engine/Core/Ref.h"
#include <cstdlib>
#include <new>

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#include <sanitizer/asan_interface.h>
#endif
#endif
#ifndef ASAN_POISON_MEMORY_REGION
#define ASAN_POISON_MEMORY_REGION(place, size) ((void)0)
#define ASAN_UNPOISON_MEMORY_REGION(place, size) ((void)0)
#endif

namespace Engine {

// Empty references point here, so they test as false without a null check.
Life Life::none{0, false, false, 0};
static Life* making = nullptr; // of the object whose constructor runs next
static uint32_t lastID = 0;
static size_t living = 0;

void ThrowGone(bool isNone) {
    throw GoneError(isNone ? "a call through a reference that was never set" : "a call to an object that is gone");
}

Object::Object() : _life(std::exchange(making, nullptr)), _instanceID(++lastID) {
    if (!_life) std::abort(); // made without Make
    ++living;
}
Object::~Object() { --living; }
size_t Object::LivingCount() { return living; }

void* BeginMake(size_t size) {
    auto* block = static_cast<Life*>(std::malloc(sizeof(Life) + size));
    if (!block) throw std::bad_alloc();
    making = new (block) Life{};
    making->size = uint32_t(size);
    return block + 1;
}
void CancelMake(void* place) {
    making = nullptr;
    FreeBlock(static_cast<Life*>(place) - 1);
}
void FreeBlock(Life* life) {
    ASAN_UNPOISON_MEMORY_REGION(life + 1, life->size);
    std::free(life);
}
Life* LifeOf(const Object* object) { return object ? object->GetLife() : &Life::none; }

void Finish(Object* object) {
    Life* life = object->GetLife();
    ++life->holders;
    life->exists = false;
    object->~Object(); // lets go of all it held, so rings of references end here
    // Cleared only after the destructor: a Ref to itself released in there lowers the count but
    // can't free the block.
    life->intact = false;
    ASAN_POISON_MEMORY_REGION(life + 1, life->size);
    if (--life->holders == 0) FreeBlock(life);
}

} // namespace Engine
