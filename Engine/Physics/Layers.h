#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// What kinds of bodies there are, and who meets whom: the text Physics/Layers of the assets, one layer a line, "Enemy meets AllyBullet
// View".
class Layers {
public:
    static int Find(std::string_view name); // 0, the layer Default, with an error line when there is none of that name
    static const std::string& Name(int layer);
    static uint32_t WhoMeets(int layer); // as a mask
    static uint32_t Mask(std::string_view name) { return 1u << Find(name); }
    template<class... Names> static uint32_t Mask(std::string_view name, Names... more) { return Mask(name) | Mask(more...); }
    static constexpr uint32_t All = ~0u;

    static void Read(std::string_view text); // replaces the whole table
};

} // namespace Engine
