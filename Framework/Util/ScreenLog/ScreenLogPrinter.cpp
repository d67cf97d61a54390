/*
 * Keeps named lines of text and draws them on a canvas of their own. Callers fill handlers at any
 * time, whether or not the canvas exists; ScreenLogLines reads the handlers in LateUpdate and
 * copies their text to the screen. The handlers belong to the one ScreenLogPrinter, so they
 * outlive a canvas that is destroyed and created anew.
 */
#include "Framework/Util/ScreenLog/ScreenLogPrinter.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Screen.h"
#include "Framework/BuildTools/BuildSetting.h"

using namespace Engine;

namespace Quorvel {

class PrinterHandler : public ScreenLogPrinter::IPrinterHandler {
public:
    explicit PrinterHandler(std::string key) : _key(std::move(key)) {}
    const std::string& Key() const override { return _key; }
    const std::string& Log() const override { return _log; }
    void SetLog(std::string log) override { _log = std::move(log); }

private:
    std::string _key, _log;
};

// Writes the lines over everything else. Sizes and distances are meant in pixels of the screen.
class ScreenLogLines : public Component {
public:
    void LateUpdate() override {
        static const Color colors[] = {{1, 235 / 255.f, 4 / 255.f, 1}, {0, 1, 1, 1}, {0, 1, 0, 1}, {1, 0, 1, 1}, {1, 1, 1, 1}, {0, 0, 1, 1}};
        constexpr float margin = 15, edge = 2;
        const ScreenLogPrinter& log = ScreenLogPrinter::Instance();
        // The canvas scales what it holds, so pixel sizes are divided by its factor: at a factor
        // of 2, an edge of 2 pixels is set as 1.
        float unit = 1 / GetComponent<Canvas>()->ScaleFactor(); // of a pixel
        // Starts below the part of the screen outside the safe area: with a height of 2000 and a
        // safe top of 1900, the first line lies 100 + 15 = 115 pixels down.
        float height = float(Screen::Height()), top = height - Screen::SafeMax().y + margin;
        for (size_t i = 0; i < log.Handlers().size(); ++i) {
            // Text objects are made when a handler has none yet, and reused in later frames. Line
            // i belongs to handler i, so the order of the handlers must not change.
            if (i == _lines.size()) {
                Text* line = RectTransform::Create("Line", RectTransform::Of(GetObject()))->GetObject()->AddComponent<Text>();
                line->GetRectTransform()->Place("TL 0 0 fit fit");
                line->SetWraps(false);
                line->SetColor(colors[i % 6]);
                _lines.push_back(line);
            }
            const auto& handler = *log.Handlers()[i];
            Text& line = *_lines[i];
            line.SetFontSize(float(log.FontSize()) * unit);
            line.SetOutline(edge * unit, Color::Black);
            line.SetText("[" + handler.Key() + "] " + handler.Log());
            line.GetRectTransform()->SetAnchoredPosition(Vector2{margin, -(top + log.SpacingNormal() * height * float(i))} * unit);
        }
    }

private:
    std::vector<Ref<Text>> _lines;
};

static PerRun<Ref<SceneObject>> _printer;

ScreenLogPrinter& ScreenLogPrinter::Instance() {
    static ScreenLogPrinter instance;
    // Runs on the first call only, and works on the instance directly, as it is already built by
    // then.
    static const bool isCreated = (instance.CreateOnDev(), true);
    (void)isCreated;
    return instance;
}
void ScreenLogPrinter::CreateOnDev() {
    if (BuildSetting::IS_DEV()) CreatePrinter();
}
void ScreenLogPrinter::CreatePrinter() {
    // An existing sheet is kept, so repeated calls do not stack canvases.
    if (*_printer || !_useDebugLogScreen) return;
    SceneObject* sheet = SceneObject::CreateAsleep("ZEMDebugScreenPrinter", nullptr);
    // Both components are added before the object wakes, since LateUpdate uses the Canvas without
    // a check.
    static_cast<Canvas*>(sheet->AddAsleep(TypeOf<Canvas>()))->SetSortingOrder(32000);
    sheet->AddAsleep(TypeOf<ScreenLogLines>());
    sheet->Wake();
    Scene::Keep(sheet);
    *_printer = sheet;
}
void ScreenLogPrinter::DestroyPrinter() {
    Destroy(*_printer);
    *_printer = nullptr;
}
void ScreenLogPrinter::SetUseDebugLogScreen(bool use) {
    if (use == _useDebugLogScreen) return;
    // The flag must change first, because CreatePrinter does nothing while it is off.
    _useDebugLogScreen = use;
    use ? CreatePrinter() : DestroyPrinter();
}

ScreenLogPrinter::IPrinterHandler* ScreenLogPrinter::GetPrinterHandler(const std::string& key) {
    // A new key yields an empty slot, which is filled through the reference. The vector owns the
    // handler and the map merely points to it; the pointer stays valid when the vector grows.
    IPrinterHandler*& handler = _handlerSet[key];
    if (!handler) handler = _handlers.emplace_back(std::make_unique<PrinterHandler>(key)).get();
    return handler;
}

} // namespace Quorvel
