/*
 * Runs the consent flow that has to end before adverts are asked for. RunUMPProc starts Init,
 * which updates the consent information; its callback either ends the flow or loads and shows the
 * form, and each path leads to the caller's callback. IsInited is set by a successful update and
 * is what CanRequestAds depends on. Beside the flow, a small component writes a marker file that
 * tells later runs they are not the first.
 */
#include "Framework/Ads/CMP/UMPHelper.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/FileSaveUtil.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"

namespace Quorvel {

using namespace Engine;

static FuncLogPrinter& Printer(const char* function) {
    static LogClassPrinter printer("UMPHelper", "#9932cc");
    return printer.GetFuncPrinter(function);
}

// Writes the marker of the first run, once the run may call itself that.
class UMPHelper_Component : public Component {
public:
    bool _flagNotFirst = false;
    void Update() override {
        // The exchange clears the flag as it is read, so the file is written in one Update and not
        // again in the following ones.
        if (std::exchange(_flagNotFirst, false)) FileSaveUtil::SaveTogether({{UMPHelper::SAVE_FILE_NAME, "notfirst"}}, {});
    }
};
// Made by Init when the marker file does not exist, and null otherwise, which MarkedAsNotFirst has
// to check.
static Ref<UMPHelper_Component> marker;

static std::string StatusText() {
    // Indexed by the number of the status, so the names must stand in the order of ConsentStatus,
    // and a new status needs its name here.
    static const char* const names[] = {"Unknown", "NotRequired", "Required", "Obtained"};
    return names[int(Services::Consent().Status())];
}

void UMPHelper::RunUMPProc(std::function<void()> doneCallback) {
    auto& print = Printer("RunUMPProc");
    print.Begin();
    print.Call("Init");
    SendFunnelEvent(EFunnelType::ump_0100_call_init);
    // When the helper is already initialised, this callback runs before Init returns.
    Init([doneCallback](bool result) {
        auto& print = Printer("RunUMPProc");
        print.Callback("Init", Format("Result: {0},  consentStatus: {1}", result, StatusText()));
        SendFunnelEvent(result ? EFunnelType::ump_0200_callback_init : EFunnelType::ump_0210_failed_init);
        // A failed update ends the flow without a form, and so does a status that leaves nothing
        // to ask. The order matters: CanRequestAds logs an error unless Init has succeeded.
        if (!result || CanRequestAds()) {
            MarkedAsNotFirst();
            return doneCallback();
        }
        print.Call("LoadAndShowConsentFormIfRequired");
        SendFunnelEvent(EFunnelType::ump_0300_call_showpopup);
        LoadAndShowConsentFormIfRequired([doneCallback](const std::string& error) {
            auto& print = Printer("RunUMPProc");
            print.Callback("LoadAndShowConsentFormIfRequired");
            SendFunnelEvent(error.empty() ? EFunnelType::ump_0330_isok : EFunnelType::ump_0320_haserror);
            // An error is logged but still ends in doneCallback, which is not told the outcome.
            // Who needs it asks CanRequestAds afterwards.
            if (!error.empty())
                print.Error("Failed to load or show consent form");
            else
                print.Log("consentStatus: " + StatusText());
            MarkedAsNotFirst();
            print.Log("LoadAndShowConsentFormIfRequired. Done");
            doneCallback();
        });
    });
    print.End();
}

void UMPHelper::Init(std::function<void(bool)> doneCallback) {
    auto& print = Printer("Init");
    print.Begin();
    if (IsInited) {
        print.Stop("Already inited");
        return doneCallback(true);
    }
    // Read before the flow can write the file, so the answer holds for this whole run.
    _isFirst = !FileSaveUtil::Exists(SAVE_FILE_NAME);
    print.Proc(Format("isfirst: {0}", *_isFirst));
    if (_isFirst) {
        marker = SceneObject::Create("[UMPHelper]")->AddComponent<UMPHelper_Component>();
        print.Proc("created COMP");
    }
    std::string geography;
    std::vector<std::string> devices;
    // A development build forgets the earlier consent and gives EEA as its place, so the question
    // can come up again on each start, wherever the device is.
    if (BuildSetting::IS_DEV()) {
        Services::Consent().Reset();
        geography = "EEA";
        devices = {BuildTools::BuildSecrets::Get().ConsentTestDevice};
        print.Proc("FOR DEV");
    } else
        print.Proc("FOR RELEASE");
    print.Call("ConsentInformation.Update");
    SendFunnelEvent(EFunnelType::ump_0110_call_update);
    Services::Consent().Update(geography, devices, false, [doneCallback](const std::string& error) {
        Printer("Init").Callback("ConsentInformation.Update");
        SendFunnelEvent(EFunnelType::ump_0111_callback_update);
        // The error about the publisher's account configuration is kept out of the error log, but
        // counts as a failure like the others: IsInited stays false and the callback gets false.
        if (error.empty())
            IsInited = true;
        else if (error.find("Failed to read publisher's account configuration") == std::string::npos)
            Log::Error("[Quorvel.UMPHelper.UpdateConsentStatus] Failed to get the consent info: " + error);
        SendFunnelEvent(error.empty() ? EFunnelType::ump_0113_done_update : EFunnelType::ump_0112_update_haserror);
        doneCallback(error.empty());
    });
    print.End();
}

void UMPHelper::LoadAndShowConsentFormIfRequired(std::function<void(const std::string&)> onDismissed) {
    auto& print = Printer("LoadAndShowConsentFormIfRequired");
    print.Begin();
    if (CanRequestAds()) {
        print.Stop("true == canRequestAds");
        // An empty error means success, as in the callback of a form.
        return onDismissed({});
    }
    print.Call("ConsentForm.Load");
    Services::Consent().LoadForm([onDismissed](const std::string& error) {
        // One callback serves both steps: a load error goes straight to it, otherwise ShowForm
        // receives it.
        if (error.empty()) return Services::Consent().ShowForm(onDismissed);
        Log::Error("[Quorvel.UMPHelper.LoadAndShowConsentFormIfRequired] Failed to load the form: " + error);
        onDismissed(error);
    });
}

bool UMPHelper::CanRequestAds() {
    if (!IsInited) {
        Log::Error("[Quorvel.UMPHelper.CanRequestAds] You must first initialize the UMPHelper class and then use the features.");
        return false;
    }
    ConsentStatus status = Services::Consent().Status();
    // Unknown and Required both answer no, which is what sends RunUMPProc on to the form.
    return status == ConsentStatus::NotRequired || status == ConsentStatus::Obtained;
}
bool UMPHelper::IsNotRequiredStatus() { return Services::Consent().Status() == ConsentStatus::NotRequired; }
// Obtained is not enough here, unlike in CanRequestAds: it says that the player has answered, not
// that he agreed.
bool UMPHelper::AllowsTracking() { return IsNotRequiredStatus() || Services::Consent().IsGiven(); }
void UMPHelper::MarkedAsNotFirst() {
    // Only raises the component's flag; the file follows in its next Update. The exchange makes a
    // second call do nothing.
    if (std::exchange(*_isFirst, false) && marker) marker->_flagNotFirst = true;
}

} // namespace Quorvel
