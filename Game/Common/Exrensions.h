#pragma once
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Core/Scene.h"
#include "Engine/Text/Format.h"
#include "Game/Types/Names.h"

namespace Vantrel {

ENUM(TextFormatType, Percent = 0, Percent_F1 = 1, Percent_F2 = 2, Percent_F3 = 3, AtkSpd = 4, Number = 5, Number_F1 = 6, Number_F2 = 7)

// The small operations that the whole game shares.
class Exrensions {
public:
    // Scenes change through an empty one, in which all that nobody needs any more is freed; meanwhile the game's clocks stand still.
    static std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& name);

    // Amounts as every view shows them, in three or four characters and cut off, never rounded up: 999, 1.23K, 12.3M, 999B, 9.22AB
    static std::string To1000KFormat(int64_t currencyCount);
    // Percentages are given as they are shown: 12.5 for 12.5%
    template<class T> static std::string SetFormat(T value, TextFormatType type) { return FormatNumber(FormatValue(value), type); }

    static void SetX(SceneObject* transform, float x);
    static void SetY(SceneObject* transform, float y);
    static void AddY(SceneObject* transform, float dy);
    static void SetLocalX(SceneObject* transform, float x);
    static void SetLocalY(SceneObject* transform, float y);
    static void SetLocalZ(SceneObject* transform, float z);
    static void SetScaleXYZ(SceneObject* transform, float x, float y, float z) { transform->SetLocalScale({x, y, z}); }
    static void SetScaleX(SceneObject* transform, float x);
    static void SetScaleZ(SceneObject* transform, float z);
    static SceneObject* ResetTRS(SceneObject* transform);
    static SceneObject* ResetTR(SceneObject* transform); // the scale stays

    static Vector3 RotateYAxis(const Vector3& v, float degree); // against a transform's yaw: forward turns to the left
    static float ToRad(const Vector3& v);                       // its heading: 0 is forward, positive to the right
    static Color ParseColor_Hex(std::string_view text);         // "8883B1"

    // Moves a rectangle so far that it stays inside the canvas, with margins in canvas units.
    static void LimitPosition_RectInCanvas(RectTransform* selfRectTransform, RectTransform* canvasRectTransform, float marginPixelX = 0,
                                           float marginPixelY = 0);

private:
    static void LoadSceneNext(const std::string& name);
    static std::string FormatNumber(const FormatValue& value, TextFormatType type);
};

} // namespace Vantrel
