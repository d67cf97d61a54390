/*
 * Turns the real time between frames into current, highest, lowest and, on request, average rates,
 * and writes them to one line of the screen log. Init stores its options before it adds the
 * component, because Start reads them there to size the ring of rates. The results lie in static
 * members of FrameHelper.
 */
#include "Framework/Util/ScreenLog/FrameHelper.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ScreenLog/ScreenLogPrinter.h"
#include <algorithm>
#include <cmath>

using namespace Engine;

namespace Quorvel {

static bool _useAvg = false;
static int _avgCount = 0;
static PerRun<Ref<SceneObject>> _comp;

class FrameMeter : public Component {
public:
    void Start() override {
        // A count of 0 or less leaves the ring empty, and Update then shows the current rate in
        // place of the average.
        if (_useAvg) _rates.assign(size_t(std::max(_avgCount, 0)), 0);
        _last = Time::RealNow();
    }
    void Update() override {
        double now = Time::RealNow(), length = now - std::exchange(_last, now);
        if (length <= 0) return;
        FrameHelper::FPS = float(1 / length);
        FrameHelper::MaxFPS = std::max(FrameHelper::MaxFPS, FrameHelper::FPS);
        FrameHelper::MinFPS = std::min(FrameHelper::MinFPS, FrameHelper::FPS);
        if (!_rates.empty()) Average();

        auto* line = ScreenLogPrinter::Instance().GetPrinterHandler("FPS");
        if (!FrameHelper::Visible) return line->SetLog("");
        // Keeps one decimal: 59.94 becomes 599.4, then 599, then 59.9.
        auto round = [](float rate) { return float(std::nearbyint(rate * 10.0) / 10); };
        line->SetLog(Format(_rates.empty() ? "MIN: {0},  MAX: {1},  FPS: {2}" : "MIN: {0},  MAX: {1},  AVG: {2}", round(FrameHelper::MinFPS),
                            round(FrameHelper::MaxFPS), round(_rates.empty() ? FrameHelper::FPS : FrameHelper::AvgFPS)));
    }

private:
    void Average() {
        // The oldest rate leaves the sum as the new one enters. With four slots of 60 and a new
        // rate of 40, the sum falls from 240 to 220 and the average to 55.
        _sum += double(FrameHelper::FPS) - std::exchange(_rates[_index], FrameHelper::FPS);
        FrameHelper::AvgFPS = float(_sum / double(_rates.size()));
        _index = (_index + 1) % _rates.size();
        // The slots begin at 0, so the average is too low until the index first wraps to 0.
        if (_index == 0 && !FrameHelper::ValidAvgFPS) {
            FrameHelper::Clear(); // what was measured while the game started
            FrameHelper::ValidAvgFPS = true;
            FrameHelper::OldAvgFPS = FrameHelper::AvgFPS;
        }
        // Compares with the value told last, so slow drift adds up: from 60, an average of 59.5
        // tells nothing, but 58.9 does.
        if (!FrameHelper::ValidAvgFPS || std::fabs(FrameHelper::OldAvgFPS - FrameHelper::AvgFPS) < 1) return;
        FrameHelper::OldAvgFPS = FrameHelper::AvgFPS;
        FrameHelper::OnChangeFrame(FrameHelper::AvgFPS);
    }

    double _last = 0, _sum = 0;
    std::vector<float> _rates; // of the last frames, as a ring
    size_t _index = 0;
};

void FrameHelper::Init(bool useAvg, int avgCount) {
    _useAvg = useAvg;
    _avgCount = avgCount;
    if (*_comp) return;
    ScreenLogPrinter::Instance().GetPrinterHandler("FPS");
    *_comp = SceneObject::Create("[FrameHelper]");
    Scene::Keep(_comp->Get());
    (*_comp)->AddComponent<FrameMeter>();
}
void FrameHelper::Clear() {
    FPS = 0;
    MaxFPS = 0;
    MinFPS = 300;
}

} // namespace Quorvel
