#pragma once
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Land.h"
#include <map>
#include <string>

namespace Engine {

class Model;

// The land from above, around the camera: how much sky each place sees, the light of lamps, and how far the shore is. What was set by
// hand or grew there is baked in; what comes and goes is added as soon as it stands still.
class WorldMap {
public:
    void SetLand(const Land* land);
    void Load(Vector2 low, Vector2 high, Vector2 eye); // what lies between, as far as there is room, nearest to the eye first
    // Something stands there in this frame; it is known by its number. Call it for all that is near, then Refresh.
    void Stand(uint32_t number, const Model& model, const Matrix& place);
    void Refresh();

    GLuint Above() const { return _above; }
    GLuint Shore() const { return _shore; }
    const Land::Light* LightOf(const Model& model);

private:
    struct Rect { // in texels of the whole land
        int left, low, right, high;
        bool IsEmpty() const { return left >= right || low >= high; }
        Rect Cut(const Rect& o) const;
    };
    struct Stamp {
        Ref<const Model> model;
        Matrix place;
        int frames = 0; // that it has stood still
        int lastSeen = 0;
        bool isDrawn = false;
    };
    struct Slot { // one of the four maps in memory
        int column = 999, row = 999;
        std::vector<uint8_t> baked;
    };
    Rect RectOf(const Stamp& stamp);
    void Compose(const Rect& rect); // baked, with all stamps over it
    void Draw(const Stamp& stamp, const Rect& rect, std::vector<uint8_t>& texels);

    Ref<const Land> _land;
    Slot _slots[4];
    GLuint _above = 0, _shore = 0;
    std::map<uint32_t, Stamp> _stamps;
    std::map<uint32_t, const Land::Light*> _lights; // by the number of the model
    int _frame = 0, _lastDrawn = -2;
};

} // namespace Engine
