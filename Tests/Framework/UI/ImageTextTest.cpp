/*
 * Prints numbers as rows of pictures and reads them back as text. The whole test runs twice, once
 * with the printer's inner object pool and once with the shared ones, because glyphs are taken
 * from and returned to a pool between prints. Each round builds a sheet with a plain and a signed
 * printer and ends by destroying it.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Resources/Template.h"
#include "Framework/UI/ImageText/PrintImageText.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

// Turns the glyphs back into text by the part of their name after the underscore: "x_comma" gives
// a comma and "x_7" gives 7. Without an underscore, find returns npos, and adding 1 makes that 0,
// so the whole name is used.
static std::string Shown(const SceneObject* printer) {
    static const std::map<std::string, char, std::less<>> marks{{"comma", ','}, {"period", '.'}, {"plus", '+'}, {"minus", '-'}};
    std::string text;
    for (SceneObject* glyph : printer->Find("Parent")->Children()) {
        std::string name = glyph->Name().substr(glyph->Name().find('_') + 1);
        auto mark = marks.find(name);
        text += mark == marks.end() ? name[0] : mark->second;
    }
    return text;
}

TEST(ImageText, PrintsNumbersWithPooledPictures) {
    Time::UseFixedFrames(1 / 60.f);
    for (bool isInner : {false, true}) {
        ImageTextSetting::Instance()._setInnerObjectPool = isInner;
        SceneObject* sheet = Template::Parse(R"(<Object rect="stretch"><Canvas/>
            <PrintImageText name="Plain" rect="C 300x100" theme="Theme02" needComma="true"/>
            <PrintImageText name="Signed" rect="C 300x100" theme="Theme01" needComma="true" needSign="true"/></Object>)", "Sheet.xml", "Sheet");
        SceneObject* copy = Copy(sheet);
        Destroy(sheet);
        auto *plain = copy->Find("Plain")->GetComponent<PrintImageText>(), *withSign = copy->Find("Signed")->GetComponent<PrintImageText>();
        // The printers get ready in their first frame, so printing before RunFrame logs an error.
        ExpectError("no init complete");
        plain->PrintText(1);
        RunFrame();

        // Without needSign the minus is dropped and only the size is shown. INT32_MIN is included
        // because its positive value does not fit an int, and 111111 because it needs the same
        // picture six times at once.
        const struct {
            int value;
            const char *plain, *withSign;
        } whole[] = {{0, "0", "+0"}, {-1234, "1,234", "-1,234"}, {1234567, "1,234,567", "+1,234,567"}, {INT32_MIN, "2,147,483,648", "-2,147,483,648"}, {111111, "111,111", "+111,111"}};
        for (auto& c : whole) {
            plain->PrintText(c.value);
            withSign->PrintText(c.value);
            EXPECT_EQ(Shown(plain->GetObject()), c.plain);
            EXPECT_EQ(Shown(withSign->GetObject()), c.withSign);
        }
        // Two decimals are always shown. 1.05 must keep the zero after the point, and 1.999 must
        // carry into the whole part and give 2.00, not 1.100.
        const std::pair<float, const char*> parts[] = {{1.05f, "1.05"}, {2.f, "2.00"}, {0.5f, "0.50"}, {1.999f, "2.00"}, {1234.5f, "1,234.50"}};
        for (auto& [value, text] : parts) {
            plain->PrintText(value);
            EXPECT_EQ(Shown(plain->GetObject()), text);
        }
        plain->HideText();
        EXPECT_EQ(Shown(plain->GetObject()), "");
        Destroy(copy); // with glyphs on show: the shared pools keep them
        RunFrame();
    }
}
