/*
 * Collects the lines a class printer sends to the engine log and compares them as one text. The
 * listener is added before the first line and removed at the end, so later log lines do not reach
 * it.
 */
#include "Engine/Core/Log.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include <gtest/gtest.h>

using namespace Quorvel;

static std::string heard;
static void Hear(const Engine::LogLine& line) { heard += line.text + "\n"; }

TEST(LogPrinterTest, NamesClassFunctionAndKind) {
    Engine::Log::OnLine().Add(&Hear);
    LogClassPrinter printer("CameraManager", "aa77bb");
    EXPECT_EQ(printer.ColorHex(), "#aa77bb");
    FuncLogPrinter& init = printer.GetFuncPrinter("Init");
    // Asking again by the same name must give the same object, not an equal copy.
    EXPECT_EQ(&init, &printer.GetFuncPrinter("Init"));
    init.Begin();
    init.Call("Load", "ok");
    init.Callback("Load");
    init.Stop(" ");
    init.Log("done");
    // Switching off the class printer also silences function printers already handed out, so no
    // END line is expected.
    printer.Enable = false;
    init.End();
    EXPECT_EQ(heard,
              "[Quorvel.CameraManager.Init] BEGIN\n[Quorvel.CameraManager.Init] CALL | Load | ok\n"
              "[Quorvel.CameraManager.Init] CALLBACK | Load\n[Quorvel.CameraManager.Init] STOP |  \n[Quorvel.CameraManager.Init] done\n");
    EXPECT_THROW(LogClassPrinter("Nameless", ""), std::invalid_argument);
    Engine::Log::OnLine().Remove(&Hear);
}
