// Turns the drawings of one folder into its sprite sheets.
//
//   SpriteBaker <folder of SVG files> <folder for the sheets> <folder for single pictures, kept from run to run>
//
// Small drawings share sheets, Sprites0.texture and on; wide ones stand alone. Sprites.txt says where each one lies. Pixels are multiplied
// by their opacity, so that no edge shows a fringe when it is scaled. Attributes of a drawing's root: data-border="left top right bottom",
// what stays unstretched; data-pixels="420", its width in the sheet, when it is also shown larger than its kind.
#include "Engine/Math/Mathf.h"
#include "Tools/SpriteBaker/Blocks.h"
#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>
#define STB_IMAGE_IMPLEMENTATION
#include <stb/stb_image.h>

namespace fs = std::filesystem;

namespace {

constexpr int SheetWidth = 2048, SheetHeight = 2048;
constexpr int Margin = 4;       // clear, around each picture: its edge is smooth also when it is turned
constexpr float WideFrom = 200; // units; wider ones are needed rarely, and alone
constexpr float IconSize = 128; // pictures of this size without borders are icons, shown at 40 to 100 units

struct Picture {
    std::string name, border = "0 0 0 0";
    float width = 0, height = 0; // in units
    float pixelsAsked = 0;       // of its width; 0: as usual
    int pixelWidth = 0, pixelHeight = 0;
    std::vector<uint8_t> pixels;
    int sheet = 0, x = 0, y = 0;
};

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::string Attribute(const std::string& svg, const std::string& name) {
    std::string root = svg.substr(0, svg.find('>'));
    size_t start = root.find(" " + name + "=\"");
    if (start == std::string::npos) return "";
    start += name.size() + 3;
    return root.substr(start, root.find('"', start) - start);
}

float PixelsPerUnit(const Picture& picture) {
    if (picture.pixelsAsked > 0) return picture.pixelsAsked / picture.width;
    if (picture.width > WideFrom) return 1;
    return picture.width >= IconSize && picture.border == "0 0 0 0" ? 1.5f : 2;
}

// Where a gradient changes at once, or one drawing cuts another, the renderer's edges are steps: so it draws twice as large, and four
// pixels make one. Pixels are multiplied by their opacity here.
void Halve(const uint8_t* drawn, int width, int height, Picture& picture) {
    picture.pixelWidth = (width + 1) / 2;
    picture.pixelHeight = (height + 1) / 2;
    picture.pixels.resize(size_t(picture.pixelWidth * picture.pixelHeight) * 4);
    for (int y = 0; y < picture.pixelHeight; ++y)
        for (int x = 0; x < picture.pixelWidth; ++x) {
            int sums[4] = {};
            for (int part = 0; part < 4; ++part) {
                int column = x * 2 + part % 2, row = y * 2 + part / 2;
                if (column >= width || row >= height) continue;
                const uint8_t* pixel = &drawn[size_t(row * width + column) * 4];
                for (int c = 0; c < 3; ++c) sums[c] += pixel[c] * pixel[3];
                sums[3] += pixel[3] * 255;
            }
            for (int c = 0; c < 4; ++c)
                picture.pixels[size_t(y * picture.pixelWidth + x) * 4 + size_t(c)] = uint8_t((sums[c] + 2 * 255) / (4 * 255));
        }
}

bool Draw(const fs::path& source, const fs::path& image, Picture& picture) {
    std::string svg = ReadFile(source);
    picture.name = source.stem();
    picture.width = std::strtof(Attribute(svg, "width").c_str(), nullptr);
    picture.height = std::strtof(Attribute(svg, "height").c_str(), nullptr);
    picture.pixelsAsked = std::strtof(Attribute(svg, "data-pixels").c_str(), nullptr);
    if (std::string border = Attribute(svg, "data-border"); !border.empty()) picture.border = border;
    if (!fs::exists(image) || fs::last_write_time(image) != fs::last_write_time(source)) {
        std::string zoom = std::to_string(2 * PixelsPerUnit(picture));
        const char* words[] = {"rsvg-convert", "-z", zoom.c_str(), "-o", image.c_str(), source.c_str(), nullptr};
        pid_t drawer;
        int status;
        if (posix_spawnp(&drawer, words[0], nullptr, nullptr, const_cast<char**>(words), environ)) return false;
        if (waitpid(drawer, &status, 0) != drawer || status) return false;
        fs::last_write_time(image, fs::last_write_time(source));
    }
    int width, height;
    uint8_t* pixels = stbi_load(image.c_str(), &width, &height, nullptr, 4);
    if (!pixels) return false;
    Halve(pixels, width, height, picture);
    stbi_image_free(pixels);
    return true;
}

int WithMargin(int length) { return (length + 2 * Margin + 3) / 4 * 4; } // pixels of the smaller levels belong to one picture

struct Sheet {
    int mostWidth, width = 0, height = 0;
    int x = 0, y = 0, lineHeight = 0;
    std::vector<Picture*> pictures;

    bool Add(Picture& picture) {
        int w = WithMargin(picture.pixelWidth), h = WithMargin(picture.pixelHeight);
        if (x + w > mostWidth) x = 0, y += lineHeight, lineHeight = 0;
        if (!pictures.empty() && y + h > SheetHeight) return false;
        picture.x = x + Margin, picture.y = y + Margin;
        x += w;
        width = std::max(width, x);
        lineHeight = std::max(lineHeight, h);
        height = std::max(height, y + h);
        pictures.push_back(&picture);
        return true;
    }
    bool Write(const fs::path& path) const {
        std::vector<uint8_t> pixels(size_t(width) * height * 4);
        for (const Picture* p : pictures)
            for (int row = 0; row < p->pixelHeight; ++row)
                std::copy_n(&p->pixels[size_t(row * p->pixelWidth) * 4], p->pixelWidth * 4,
                            &pixels[size_t((p->y + row) * width + p->x) * 4]);
        Engine::Bytes bytes;
        PackBlocks(std::move(pixels), width, height).Describe(bytes);
        return bool(std::ofstream(path, std::ios::binary) << bytes.Written());
    }
};

} // namespace

int main(int count, char** arguments) {
    if (count != 4) return std::cerr << "usage: SpriteBaker <drawings> <sheets> <pictures>\n", 2;
    fs::path from = arguments[1], to = arguments[2], drawn = arguments[3];
    fs::create_directories(to);
    fs::create_directories(drawn);

    std::vector<fs::path> sources;
    for (auto& entry : fs::directory_iterator(from))
        if (entry.path().extension() == ".svg") sources.push_back(entry.path());
    std::ranges::sort(sources);

    std::vector<Picture> pictures(sources.size());
    std::atomic<size_t> next = 0;
    std::atomic<bool> isFine = true;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency() / 2); ++i)
        threads.emplace_back([&] {
            for (size_t p; (p = next++) < sources.size();)
                if (!Draw(sources[p], drawn / sources[p].stem().concat(".png"), pictures[p])) {
                    std::cerr << sources[p].string() << ":1: error: can't be drawn\n";
                    isFine = false;
                }
        });
    threads.clear();
    if (!isFine) return 1;

    std::vector<Picture*> order;
    for (Picture& picture : pictures) order.push_back(&picture);
    std::ranges::sort(order, [](Picture* a, Picture* b) { return std::pair(-a->pixelHeight, a) < std::pair(-b->pixelHeight, b); });

    std::vector<Sheet> sheets;
    int shared = -1;
    size_t area = 0;
    for (Picture* p : order)
        if (p->width <= WideFrom) area += size_t(p->pixelWidth + 2 * Margin) * (p->pixelHeight + 2 * Margin);
    int width = area > 1024 * 1024 ? SheetWidth : area > 512 * 512 ? 1024 : 512;
    for (Picture* p : order) {
        if (p->width > WideFrom) {
            p->sheet = int(sheets.size());
            sheets.push_back({WithMargin(p->pixelWidth)});
            sheets.back().Add(*p);
            continue;
        }
        if (shared < 0 || !sheets[shared].Add(*p)) {
            shared = int(sheets.size());
            sheets.push_back({width});
            sheets.back().Add(*p);
        }
        p->sheet = shared;
    }

    std::ofstream list(to / "Sprites.txt");
    list << "# name  sheet x y width height (pixels, from its upper left)  width height (units)  border left top right bottom\n";
    for (const Sheet& sheet : sheets) list << "@sheet " << sheet.width << ' ' << sheet.height << '\n';
    for (const Picture& p : pictures)
        list << p.name << ' ' << p.sheet << ' ' << p.x << ' ' << p.y << ' ' << p.pixelWidth << ' ' << p.pixelHeight << ' ' << p.width << ' '
             << p.height << ' ' << p.border << '\n';
    for (size_t i = 0; i < sheets.size(); ++i)
        if (!sheets[i].Write(to / ("Sprites" + std::to_string(i) + ".texture"))) return std::cerr << "can't write to " << to << "\n", 1;
    return list ? 0 : 1;
}
