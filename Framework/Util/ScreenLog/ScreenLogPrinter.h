#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Quorvel {

// Lines in the upper left corner of the screen, for developers. Whoever wants one asks for it by its key and sets its text.
class ScreenLogPrinter {
public:
    class IPrinterHandler {
    public:
        virtual ~IPrinterHandler() = default;
        virtual const std::string& Key() const = 0;
        virtual const std::string& Log() const = 0;
        virtual void SetLog(std::string log) = 0;
    };

    static ScreenLogPrinter& Instance();
    static void Init() { Instance().CreateOnDev(); } // shows it in development builds

    IPrinterHandler* GetPrinterHandler(const std::string& key); // always the same for one key
    bool UseDebugLogScreen() const { return _useDebugLogScreen; }
    void SetUseDebugLogScreen(bool use);
    int FontSize() const { return _fontSize; } // in pixels
    float SpacingNormal() const { return _spacingNormal; }
    float HeightNormal() const { return _heightNormal; }
    const std::vector<std::unique_ptr<IPrinterHandler>>& Handlers() const { return _handlers; } // in the order in which they are shown

    void CreatePrinter();
    void DestroyPrinter();

private:
    ScreenLogPrinter() = default;
    void CreateOnDev();

    bool _useDebugLogScreen = true;
    int _fontSize = 25;
    float _spacingNormal = 0.025f, _heightNormal = 0.02f; // shares of the screen's height
    std::map<std::string, IPrinterHandler*> _handlerSet;
    std::vector<std::unique_ptr<IPrinterHandler>> _handlers;
};

} // namespace Quorvel
