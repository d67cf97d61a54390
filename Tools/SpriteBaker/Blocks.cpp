// The format knows five ways to write a block's colours; each is tried, and the nearest is taken:
//   two halves, each one colour and four steps of brightness around it (either colour in 4 bits, or in 5 with a small difference)
//   a plane: three corners, and what lies between them
//   two colours, one of them in three steps of brightness ("T"), or both in two ("H")
#include "Tools/SpriteBaker/Blocks.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace {

using Color = std::array<float, 3>;
using Paints = std::array<Color, 4>;
using Bits = std::array<int, 3>; // a colour as it is written
// Pixel i lies in column i / 4 and row i % 4, so the first eight are the two left columns.
// PackBlocks has turned the picture over by then: row 0 is the lowest.
struct Pixels {                  // of a block, column by column
    float values[3][16];
};

constexpr int Steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};
constexpr int Distances[8] = {3, 6, 11, 16, 23, 32, 41, 64};
// In each row the fourth step is the least and the eighth the greatest; PackOpacity counts on that
// to find a row's span. Only row 13 holds a step of 0.
constexpr int OpacitySteps[16][8] = {
    {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12}, {-2, -4, -6, -13, 1, 3, 5, 12},
    {-3, -6, -8, -12, 2, 5, 7, 11}, {-3, -7, -9, -11, 2, 6, 8, 10},  {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},
    {-2, -6, -8, -10, 1, 5, 7, 9},  {-2, -5, -8, -10, 1, 4, 7, 9},   {-2, -4, -8, -10, 1, 3, 7, 9},  {-2, -5, -7, -10, 1, 4, 6, 9},
    {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},   {-3, -5, -7, -9, 2, 4, 6, 8}};

float Byte(float value) { return std::clamp(value, 0.f, 255.f); }
// Rounds to the nearest step: 128 in 5 bits is 15.56, so 16.
int ToBits(float value, int bits) { return int(Byte(value) * float((1 << bits) - 1) / 255 + .5f); }
// Repeats the upper bits below, so that the greatest value becomes 255 again: 16 in 5 bits gives
// 128 | 4 = 132. Works from 4 bits to 8; with fewer the second shift would be negative.
float FromBits(int value, int bits) { return float((value << (8 - bits)) | (value >> (2 * bits - 8))); }
Color Brighter(const Color& color, float by) { return {Byte(color[0] + by), Byte(color[1] + by), Byte(color[2] + by)}; }
Bits ToBits(const Color& color, int bits) { return {ToBits(color[0], bits), ToBits(color[1], bits), ToBits(color[2], bits)}; }
Color FromBits(const Bits& color, int bits) { return {FromBits(color[0], bits), FromBits(color[1], bits), FromBits(color[2], bits)}; }

template<int Count> void Distance(const Pixels& pixels, int first, const Color& paint, float (&to)[Count]) {
    for (int i = 0; i < Count; ++i) {
        float r = pixels.values[0][first + i] - paint[0], g = pixels.values[1][first + i] - paint[1],
              b = pixels.values[2][first + i] - paint[2];
        to[i] = r * r + g * g + b * b;
    }
}
// Counts each pixel with the paint nearest to it. This judges a set of paints without writing the
// choices, which are worked out only for a set that wins.
template<int Count> float Error(const Pixels& pixels, int first, const Paints& paints) {
    float least[Count], next[Count], sum = 0;
    Distance(pixels, first, paints[0], least);
    for (size_t p = 1; p < 4; ++p) {
        Distance(pixels, first, paints[p], next);
        for (int i = 0; i < Count; ++i) least[i] = std::min(least[i], next[i]);
    }
    for (float value : least) sum += value;
    return sum;
}
int Nearest(const Pixels& pixels, int pixel, const Paints& paints) {
    int nearest = 0;
    float least = std::numeric_limits<float>::max();
    for (int p = 0; p < 4; ++p) {
        float distance[1];
        Distance(pixels, pixel, paints[size_t(p)], distance);
        // On a tie the lower number stays.
        if (distance[0] < least) least = distance[0], nearest = p;
    }
    return nearest;
}

struct Best {
    float error = std::numeric_limits<float>::max();
    uint64_t block = 0;
    void Offer(float newError, uint64_t newBlock) {
        // Only a smaller error replaces the block, so of equal ones the first offered stays.
        if (newError < error) *this = {newError, newBlock};
    }
};
// Widened before the shift, as most fields lie above bit 31. The value must not be negative: its
// sign would fill all the bits above.
uint64_t At(int value, int bit) { return uint64_t(value) << bit; }
// The two bits of a choice lie 16 apart: paint 2 for pixel 3 sets bit 19 and leaves bit 3 clear.
uint64_t Choice(int paint, int pixel) { return At(paint & 1, pixel) | At(paint >> 1, 16 + pixel); }
uint64_t Choices(const Pixels& pixels, const Paints& paints) {
    uint64_t bits = 0;
    for (int i = 0; i < 16; ++i) bits |= Choice(Nearest(pixels, i, paints), i);
    return bits;
}

// What the other ways are known by: a channel of five bits and its difference of three leave the range, or do not.
uint64_t Leave(uint64_t block, int byte) {
    // Only the two low bits of the channel and of its difference carry data; the four other bits
    // of the byte must come in clear. With a = 3, b = 2 the upper bits make 31 + 2 = 33, above the
    // range; with a = 1, b = 2 the sign bit makes 1 - 2 = -1, below it.
    int a = int(block >> (byte + 3)) & 3, b = int(block >> byte) & 3;
    return block | At(a + b >= 4 ? 0b11100000 : 0b00000100, byte);
}
uint64_t Stay(uint64_t block, int byte) {
    // The channel's top bit is free and comes in clear, so the sum is at most 15 + 3 and can only
    // leave the range below 0. Setting the bit adds 16: 1 - 2 = -1 becomes 17 - 2 = 15.
    int value = int(block >> (byte + 3)) & 15, difference = int(block >> byte) & 7;
    return value + (difference >= 4 ? difference - 8 : difference) < 0 ? block | At(128, byte) : block;
}

// ---- Two halves

struct Half {
    float error = std::numeric_limits<float>::max();
    Bits color{};
    int steps = 0;
};
Paints PaintsOf(const Bits& color, int bits, int steps) {
    Color base = FromBits(color, bits);
    auto [small, large] = Steps[steps];
    // The order is that of the written choices 0 to 3; Nearest returns a place in this list.
    return {Brighter(base, float(small)), Brighter(base, float(large)), Brighter(base, float(-small)), Brighter(base, float(-large))};
}
// Tries all eight pairs of steps, each with five colours around the mean. The paints lie beside
// the written colour and not on it, so the mean itself is often not the best one to write.
Half PackHalf(const Pixels& pixels, int first, int bits) {
    Color mean{};
    for (size_t c = 0; c < 3; ++c)
        for (int i = 0; i < 8; ++i) mean[c] += pixels.values[c][first + i] / 8;
    Half best;
    for (int steps = 0; steps < 8 && best.error > 0; ++steps) {
        // No colour has a channel of -1, so the first one is always tried. The colours rise with
        // by, so equal ones follow each other and comparing with the last is enough.
        Bits last{-1};
        for (int by : {-Steps[steps][1], -Steps[steps][0], 0, Steps[steps][0], Steps[steps][1]}) {
            Bits color = ToBits({mean[0] + float(by), mean[1] + float(by), mean[2] + float(by)}, bits);
            if (color == last) continue;
            last = color;
            float error = Error<8>(pixels, first, PaintsOf(color, bits, steps));
            if (error < best.error) best = {error, color, steps};
        }
    }
    return best;
}
// Takes the block twice: halves has the pixels of the first half in front, for PackHalf, while
// pixels keeps the order in which the choices are written.
void PackHalves(const Pixels& pixels, const Pixels& halves, bool isFlipped, Best& best) {
    for (int bits : {5, 4}) {
        Half a = PackHalf(halves, 0, bits), b = PackHalf(halves, 8, bits);
        // Bit 33 tells colours of 5 bits with a difference from two of 4 bits; bit 32 tells
        // whether the halves lie above each other.
        uint64_t block = At(a.steps, 37) | At(b.steps, 34) | At(bits == 5, 33) | At(isFlipped, 32);
        bool fits = true;
        for (int c = 0; c < 3; ++c) {
            int first = a.color[size_t(c)], second = b.color[size_t(c)], byte = 56 - 8 * c, difference = second - first;
            // The difference has three bits with a sign. From 20 to 17 it is -3, written as 5;
            // from 20 to 24 it is 4 and the whole 5-bit try is dropped. A difference that fits
            // also keeps each channel in range, so the block isn't taken for one of the other
            // ways.
            fits = fits && (bits == 4 || (difference >= -4 && difference <= 3));
            block |= bits == 4 ? At(first, byte + 4) | At(second, byte) : At(first, byte + 3) | At(difference & 7, byte);
        }
        if (!fits || a.error + b.error >= best.error) continue;
        Paints paints[] = {PaintsOf(a.color, bits, a.steps), PaintsOf(b.color, bits, b.steps)};
        // Pixel 6 is in column 1 and row 2: in the first half when they lie side by side, in the
        // second when flipped.
        for (int i = 0; i < 16; ++i) block |= Choice(Nearest(pixels, i, paints[(isFlipped ? i % 4 : i / 4) / 2]), i);
        best.Offer(a.error + b.error, block);
    }
}

// ---- A plane

void PackPlane(const Pixels& pixels, Best& best) {
    int corners[3][3]; // of each channel: the first pixel, four to the right, four up
    float error = 0;
    for (int c = 0; c < 3; ++c) {
        float mean = 0, right = 0, up = 0;
        for (int i = 0; i < 16; ++i) {
            float value = pixels.values[c][i];
            mean += value / 16;
            // The slope of the best fitting plane; 20 is the sum of the squared offsets from the
            // middle over 16 pixels. Columns of 10, 20, 30 and 40 have a mean of 25 and a slope of
            // 10, so the first pixel is 25 - 15 = 10 and the corner to the right 50.
            right += (float(i / 4) - 1.5f) * value / 20;
            up += (float(i % 4) - 1.5f) * value / 20;
        }
        float first = mean - 1.5f * (right + up);
        // Green is written in 7 bits, red and blue in 6.
        int bits = c == 1 ? 7 : 6, place = 0;
        float o = 0, h = 0, v = 0;
        for (float value : {first, first + 4 * right, first + 4 * up}) {
            corners[c][place] = ToBits(value, bits);
            (place == 0 ? o : place == 1 ? h : v) = FromBits(corners[c][place], bits);
            ++place;
        }
        for (int i = 0; i < 16; ++i) {
            // Measured from the corners as written, with the rounding and clamping of whole
            // numbers, so that the error can be compared with that of the other ways.
            float value = Byte(std::floor((float(i / 4) * (h - o) + float(i % 4) * (v - o) + 4 * o + 2) / 4)) - pixels.values[c][i];
            error += value * value;
        }
    }
    if (error >= best.error) return;
    auto& [red, green, blue] = corners;
    // The fields go around the bits that steer the reading: 63, 55, 47 to 45 and 42 stay clear for
    // Stay and Leave.
    uint64_t block = At(red[0], 57) | At(green[0] >> 6, 56) | At(green[0] & 63, 49) | At(blue[0] >> 5, 48) | At(blue[0] >> 3 & 3, 43) |
                     At(blue[0] & 7, 39) | At(red[1] >> 1, 34) | At(1, 33) | At(red[1] & 1, 32) | At(green[1], 25) | At(blue[1], 19) |
                     At(red[2], 13) | At(green[2], 6) | At(blue[2], 0);
    // Red and green must stay in range and blue must leave it: that marks a plane.
    best.Offer(error, Leave(Stay(Stay(block, 56), 48), 40));
}

// ---- Two colours

void PackTwoColors(const Pixels& pixels, Best& best) {
    // The darkest and the brightest pixel are the first guess. Three rounds then give each pixel
    // to the nearer colour and move both colours to the mean of their pixels.
    int darkest = 0, brightest = 0;
    auto brightness = [&](int i) { return pixels.values[0][i] + 2 * pixels.values[1][i] + pixels.values[2][i]; };
    for (int i = 1; i < 16; ++i) {
        if (brightness(i) < brightness(darkest)) darkest = i;
        if (brightness(i) > brightness(brightest)) brightest = i;
    }
    auto at = [&](int i) { return Color{pixels.values[0][i], pixels.values[1][i], pixels.values[2][i]}; };
    Color means[] = {at(darkest), at(brightest)};
    for (int round = 0; round < 3; ++round) {
        float near[2][16];
        Distance(pixels, 0, means[0], near[0]);
        Distance(pixels, 0, means[1], near[1]);
        Color sums[2]{};
        float counts[2]{};
        for (int i = 0; i < 16; ++i) {
            bool isSecond = near[1][i] < near[0][i];
            ++counts[isSecond];
            for (size_t c = 0; c < 3; ++c) sums[isSecond][c] += pixels.values[c][i];
        }
        for (int k = 0; k < 2; ++k)
            if (counts[k] > 0)
                for (size_t c = 0; c < 3; ++c) means[k][c] = sums[k][c] / counts[k];
    }
    Bits a = ToBits(means[0], 4), b = ToBits(means[1], 4);
    auto order = [](const Bits& color) { return color[0] << 8 | color[1] << 4 | color[2]; };
    // Colours that become equal in 4 bits are left to the other ways; PackPlane has already
    // offered a block.
    if (order(a) == order(b)) return;
    // Both orders are tried, as the first way below gives its three steps of brightness to the
    // second colour only.
    for (int swap = 0; swap < 2; ++swap, std::swap(a, b)) {
        Color first = FromBits(a, 4), second = FromBits(b, 4);
        for (int d = 0; d < 8; ++d) {
            auto by = float(Distances[d]);
            Paints paints{first, Brighter(second, by), second, Brighter(second, -by)};
            if (float error = Error<16>(pixels, 0, paints); error < best.error) {
                // Red of the first colour is split into two and two bits, around the bit that
                // Leave may set. All three bits of the distance are written here.
                uint64_t block = At(a[0] >> 2, 59) | At(a[0] & 3, 56) | At(a[1], 52) | At(a[2], 48) | At(b[0], 44) | At(b[1], 40) |
                                 At(b[2], 36) | At(d >> 1, 34) | At(1, 33) | At(d & 1, 32);
                best.Offer(error, Leave(block, 56) | Choices(pixels, paints));
            }
            // An odd distance needs the first colour to be the greater, an even one the smaller,
            // so each distance is tried in just one of the two orders. Distance 5 writes only its
            // upper bits, 1 and 0.
            if ((order(a) >= order(b)) != (d & 1)) continue; // their order tells the distance's last bit
            paints = {Brighter(first, by), Brighter(first, -by), Brighter(second, by), Brighter(second, -by)};
            if (float error = Error<16>(pixels, 0, paints); error < best.error) {
                uint64_t block = At(a[0], 59) | At(a[1] >> 1, 56) | At(a[1] & 1, 52) | At(a[2] >> 3, 51) | At(a[2] & 7, 47) | At(b[0], 43) |
                                 At(b[1], 39) | At(b[2], 35) | At(d >> 2, 34) | At(1, 33) | At(d >> 1 & 1, 32);
                // Red stays and green leaves the range, which tells this way from the one above,
                // where red leaves.
                best.Offer(error, Leave(Stay(block, 56), 48) | Choices(pixels, paints));
            }
        }
    }
}

uint64_t PackColors(const Pixels& pixels) {
    Pixels turned;
    // Swaps columns and rows, so that the first eight pixels are the two lowest rows: pixel 1 here
    // is pixel 4 there.
    for (int c = 0; c < 3; ++c)
        for (int i = 0; i < 16; ++i) turned.values[c][i] = pixels.values[c][i % 4 * 4 + i / 4];
    Best best;
    // Comes first and always offers a block, as nothing is there to beat yet. The later ways get
    // its error as the mark to pass.
    PackPlane(pixels, best);
    if (best.error > 0) PackHalves(pixels, pixels, false, best);
    if (best.error > 0) PackHalves(pixels, turned, true, best);
    // The two colours are tried only if the squared error is above 4 on average, for 16 pixels of
    // 3 channels: about 2 steps of 255 off.
    if (best.error > 16 * 3 * 4) PackTwoColors(pixels, best);
    return best.block;
}

uint64_t PackOpacity(const float (&values)[16]) {
    auto [low, high] = std::ranges::minmax(values);
    // One opacity is met exactly: the long number is choice 4, binary 100, sixteen times.
    if (low == high) return At(int(low), 56) | At(1, 52) | At(13, 48) | 0x924924924924; // its step 4 is 0
    Best best;
    for (int table = 0; table < 16 && best.error > 0; ++table) {
        const int(&steps)[8] = OpacitySteps[table];
        // The multiplier that stretches the row's span over that of the values, rounded down. From
        // 0 to 255 with the first row it is 255 / 29, so 8, and 8 to 10 are tried. The narrowest
        // row spans 17, so it never passes 15, which four bits hold.
        int least = std::max(1, int((high - low) / float(steps[7] - steps[3])));
        // The start is set so that the least step meets the lowest value, or the greatest the
        // highest, or in the middle between both.
        for (int times = least; times <= std::min(least + 2, 15); ++times)
            for (float base : {low - float(steps[3] * times), high - float(steps[7] * times), (low + high) / 2}) {
                int start = int(Byte(base));
                float sum = 0, distance[16];
                std::ranges::fill(distance, std::numeric_limits<float>::max());
                for (int step : steps) {
                    float value = Byte(float(start + step * times));
                    for (int i = 0; i < 16; ++i) distance[i] = std::min(distance[i], (values[i] - value) * (values[i] - value));
                }
                for (float d : distance) sum += d;
                if (sum < best.error) best = {sum, At(start, 56) | At(times, 52) | At(table, 48)};
            }
    }
    // The search kept only the start, multiplier and row, in the upper 16 bits. They are read back
    // here to fill in the choices.
    int start = int(best.block >> 56), times = int(best.block >> 52 & 15);
    const int(&steps)[8] = OpacitySteps[best.block >> 48 & 15];
    for (int i = 0; i < 16; ++i) {
        auto distance = [&](int step) { return std::fabs(Byte(float(start + step * times)) - values[i]); };
        // Three bits a pixel, and the first pixel is highest, at bit 45; the colours' choices
        // begin at bit 0 instead.
        best.block |= At(int(std::ranges::min_element(steps, {}, distance) - steps), 45 - 3 * i);
    }
    return best.block;
}

std::string PackLevel(const std::vector<uint8_t>& pixels, int width, int height) {
    std::string packed;
    std::array<uint8_t, 64> source, last{};
    std::string block;
    for (int top = 0; top < height; top += 4)
        for (int left = 0; left < width; left += 4) {
            for (int i = 0; i < 16; ++i) {
                // Small levels may have sides that are no multiple of four; there the last column
                // and row are repeated. A width of 2 reads the columns 0, 1, 1, 1.
                int x = std::min(left + i / 4, width - 1), y = std::min(top + i % 4, height - 1);
                std::copy_n(&pixels[size_t(y * width + x) * 4], 4, &source[size_t(i) * 4]);
            }
            // A block equal to the one before is written again without packing. The test for empty
            // is needed at the start: last is all zeros then, and a clear first block would add
            // nothing.
            if (block.empty() || source != last) { // much is clear, or of one colour
                last = source;
                Pixels colors;
                float opacity[16];
                for (int i = 0; i < 16; ++i) {
                    for (int c = 0; c < 3; ++c) colors.values[c][i] = source[size_t(i * 4 + c)];
                    opacity[i] = source[size_t(i) * 4 + 3];
                }
                block.clear();
                // Opacity goes before colours, each as eight bytes with the highest first,
                // whatever the machine's own order: 16 bytes a block.
                for (uint64_t half : {PackOpacity(opacity), PackColors(colors)})
                    for (int byte = 56; byte >= 0; byte -= 8) block += char(half >> byte);
            }
            packed += block;
        }
    return packed;
}

} // namespace

Engine::TextureFile PackBlocks(std::vector<uint8_t> pixels, int width, int height) {
    constexpr int levels = 5; // nothing is shown smaller than a sixteenth
    Engine::TextureFile file{width, height, {}};
    // Turns the picture over in place, before the first level, so that all levels have their
    // lowest row first.
    for (int y = 0; y < height / 2; ++y) {
        uint8_t *row = &pixels[size_t(y * width) * 4], *mirrored = &pixels[size_t((height - 1 - y) * width) * 4];
        std::swap_ranges(row, row + width * 4, mirrored);
    }
    for (int level = 0; level < levels; ++level) {
        file.levels.push_back(PackLevel(pixels, width, height));
        int half = std::max(width / 2, 1), low = std::max(height / 2, 1);
        std::vector<uint8_t> smaller(size_t(half * low) * 4);
        for (int y = 0; y < low; ++y)
            for (int x = 0; x < half; ++x)
                for (int c = 0; c < 4; ++c) {
                    // The limits matter only once a side is down to 1: then the same pixel is read
                    // twice.
                    auto at = [&](int i, int j) {
                        return int(pixels[size_t(std::min(2 * y + j, height - 1) * width + std::min(2 * x + i, width - 1)) * 4 + size_t(c)]);
                    };
                    // Rounded, not cut off: 0, 0, 255 and 255 give 128. As opacity is multiplied
                    // in, clear pixels add no colour of their own to the mean.
                    smaller[size_t(y * half + x) * 4 + size_t(c)] = uint8_t((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1) + 2) / 4);
                }
        pixels = std::move(smaller);
        width = half, height = low;
    }
    return file;
}
