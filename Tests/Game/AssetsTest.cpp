#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include <gtest/gtest.h>

using namespace Engine;

// What is wrong in a file is an error line, which fails the test.
TEST(AssetsTest, EveryTemplateAndSettingCanBeRead) {
    auto paths = Resources::List("", ".xml");
    EXPECT_FALSE(paths.empty());
    for (const std::string& path : paths) {
        std::string text;
        ASSERT_TRUE(Resources::ReadFile(Resources::FindFile(path, {".xml"}), text));
        size_t start = 0; // of the root's tag, behind comments
        while ((start = text.find('<', start)) != text.npos && (text[start + 1] == '!' || text[start + 1] == '?')) start = text.find('>', start);
        std::string tag = text.substr(start + 1, text.find_first_of(" \t\r\n/>", start + 1) - start - 1);
        bool isThere = Resources::HasType(tag) ? Resources::LoadAsset(tag, path) != nullptr : Resources::LoadTemplate(path) != nullptr;
        EXPECT_TRUE(isThere) << path;
    }
}
