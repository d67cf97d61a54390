#include "Engine/Core/SceneObject.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Play.h"
#include <filesystem>
#include <gtest/gtest.h>
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
using DriverLeaks = __lsan::ScopedDisabler; // the software driver leaves blocks behind when its context closes
#else
struct DriverLeaks {
    ~DriverLeaks() {}
};
#endif

using namespace Engine;

// A phone draws so much in a frame, and no more: at the bases, the camps and the landmarks of all six lands.
TEST(Budgets, HoldAllOverTheWorld) {
    TestFolder folder;
    Play play("LandView");
    play.Frames(2);
    SceneObject* camera = Camera::Main()->GetObject();
    Land* land = Land::Load("DivadaVadad");
    Vector3 offset = camera->Position();
    for (Vector2 place : {Vector2{0, 0}, {0, -64}, {-87, -65}, {-95, 6}, {0, 54}, {92, 60}, {64, -38}}) {
        camera->SetPosition(offset + Vector3(place.x, land->Height(place), place.y));
        play.Shot(folder.path + "/picture.png");
        const Renderer::Figures& figures = Renderer::Last();
        EXPECT_GT(figures.worldTriangles, 5000) << place.x << " " << place.y;
        EXPECT_LT(figures.worldTriangles, 70000) << place.x << " " << place.y; // leaves room for 20 figures
        EXPECT_LT(figures.shadowTriangles, 70000) << place.x << " " << place.y;
        EXPECT_LT(figures.worldDraws, 85) << place.x << " " << place.y;
    }
}

// A phone may take the graphics memory away while the game sleeps. The next picture is whole again.
TEST(Drawing, OutlivesItsContext) {
    TestFolder folder;
    Play play("Yard");
    auto sizeOfPicture = [&] {
        play.Shot(folder.path + "/picture.png");
        return double(std::filesystem::file_size(folder.path + "/picture.png"));
    };
    play.Frames(2);
    DriverLeaks areNotOurs;
    double before = sizeOfPicture();
    Window::Close();
    EXPECT_NEAR(sizeOfPicture(), before, before * .05);
}
