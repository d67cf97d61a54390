#include "Tools/Synth/Music.h"
#include <fstream>
#include <future>
#include <iostream>

using namespace Synth;

// Turns text recipes into 16-bit WAV files, beside an index of their lengths. docs/sound.md describes the format.
//     Synth FILE OUTDIR [NAME...]       with names, only these are built
int main(int count, char** values) try {
    if (count < 3) Fail("usage: Synth FILE OUTDIR [NAME...]");
    const std::filesystem::path folder = values[2];
    const Words names(values + 3, values + count);
    Book book;
    book.Read(values[1]);
    std::filesystem::create_directories(folder);

    std::map<std::string, std::future<double>> jobs; // all at once: each sound is a world of its own
    auto start = [&](const std::string& name, const std::string& file, auto perform) {
        if (!names.empty() && std::ranges::find(names, name) == names.end()) return;
        jobs[file] = std::async(std::launch::async, [=] {
            try {
                const Channels channels = perform();
                Write(folder / (file + ".wav"), channels);
                return channels[0].size() / Rate;
            } catch (const std::exception& error) {
                throw std::runtime_error(name + ": " + error.what());
            }
        });
    };
    for (const Piece& piece : book.Pieces) start(piece.Name, piece.Name, [&] { return book.Perform(piece); });
    for (const Sound& sound : book.Sounds) {
        for (int take = 1; take <= int(sound.Takes); ++take) {
            std::string file = sound.Name + (take == 1 ? "" : "." + std::to_string(take));
            start(sound.Name, file, [&, file] { return Perform(sound, book.Bodies, file); });
        }
    }
    std::ofstream index(folder / "Clips.txt"); // name and length in seconds
    index.precision(10);
    for (auto& [file, job] : jobs) index << file << ' ' << job.get() << '\n';
    if (!index) Fail("cannot write the index");
} catch (const std::exception& error) {
    std::cerr << "Synth: " << error.what() << '\n';
    return 1;
}
