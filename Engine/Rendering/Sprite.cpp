/*
 * Turns a path into a Sprite: the part before the last slash names a folder, whose list is read
 * once and kept, and the rest is looked up in that list. The sprite notes only the path of its
 * sheet; the texture itself is loaded by the first GetTexture.
 */
#include "Engine/Rendering/Sprite.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include <map>
#include <sstream>

namespace Engine {

// The lists that the tool SpriteBaker wrote, one a folder.
struct SpriteFiles {
    struct Entry {
        int sheet = -1;
        Rect part;
        Vector2 size;
        Vector4 border;
    };
    using Folder = std::map<std::string, Entry, std::less<>>;

    // The folder is entered before its file is sought, so a missing list stays as an empty one and
    // is not sought again. References into a std::map stay valid when more folders join it.
    static const Folder& Read(const std::string& folder) {
        static std::map<std::string, Folder> folders;
        auto [it, isNew] = folders.try_emplace(folder);
        std::string file = isNew ? Resources::FindFile(folder + "/Sprites", {".txt"}) : "", content;
        if (file.empty() || !Resources::ReadFile(file, content)) return it->second;
        std::vector<Vector2> sheets;
        std::istringstream lines(content);
        for (std::string line, name; std::getline(lines, line);) {
            if (line.starts_with('#')) continue;
            std::istringstream words(line);
            words.imbue(std::locale::classic());
            words >> name;
            if (name == "@sheet") {
                Vector2& sheet = sheets.emplace_back();
                words >> sheet.x >> sheet.y;
                continue;
            }
            Entry entry;
            float x, y, width, height;
            words >> entry.sheet >> x >> y >> width >> height >> entry.size.x >> entry.size.y;
            words >> entry.border.x >> entry.border.y >> entry.border.z >> entry.border.w;
            // A negative sheet turns into a huge size_t, so one comparison catches both ends. The
            // @sheet lines must therefore come before the entries that use them. Entries read
            // before a damaged line are kept.
            if (!words || size_t(entry.sheet) >= sheets.size()) {
                Log::Error(file + " is damaged: build the game anew.");
                break;
            }
            Vector2 sheet = sheets[size_t(entry.sheet)];
            // The list counts y from the top, a part from the bottom: y = 100 and height = 200 on
            // a sheet 1000 high give 1 - .3 = .7.
            entry.part = {x / sheet.x, 1 - (y + height) / sheet.y, width / sheet.x, height / sheet.y};
            it->second[name] = entry;
        }
        return it->second;
    }

    static Sprite* Load(const std::string& path) {
        size_t slash = path.rfind('/');
        if (slash == std::string::npos) return nullptr;
        std::string folder = path.substr(0, slash);
        const Folder& all = Read(folder);
        auto it = all.find(std::string_view(path).substr(slash + 1));
        if (it == all.end()) return nullptr;
        Sprite* sprite = Make<Sprite>();
        sprite->_size = it->second.size;
        sprite->_border = it->second.border;
        sprite->_part = it->second.part;
        sprite->_sheet = folder + "/Sprites" + std::to_string(it->second.sheet);
        return sprite;
    }
    // _sheet stays empty, so IsMultiplied is false and GetTexture never loads anything.
    static Sprite* Of(Texture* texture) {
        Sprite* sprite = Make<Sprite>();
        sprite->_size = {float(texture->Width()), float(texture->Height())};
        sprite->_texture = texture;
        return sprite;
    }
};
ASSET(Sprite, SpriteFiles::Load)

Sprite* Sprite::Of(Texture* texture) { return SpriteFiles::Of(texture); }
Texture* Sprite::GetTexture() const {
    if (!_texture && !_sheet.empty()) {
        _texture = Texture::Load(_sheet);
        if (_texture) _texture->KeepsPixels = false;
    }
    return _texture.Get();
}

} // namespace Engine
