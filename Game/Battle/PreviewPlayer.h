#pragma once
#include "Engine/Rendering/Camera.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <memory>

namespace Engine {
class RawImage;
}
namespace Vantrel {

class CharacterSkin;
struct WeaponStatus;

// The hero as the menus show him, in the costume that he wears, with his weapon. Stands far off the world, before a camera that draws him
// into a picture.
class PreviewPlayer : public BehaviourBase {
public:
    static constexpr std::string_view PATH_INSTANCE = "DivadaVadad/Character/Playable/PreviewPlayer";

    static PreviewPlayer* Instance();      // the first access makes it; none without its template
    static void ShowOn(RawImage* picture); // on a menu
    void Init();
    void Release();

    void ShowPreview(); // faces front
    void ShowOff();     // a new hat
    void HidePreview() { GetObject()->SetActive(false); }
    SceneObject* TF_Rotator() const; // for who turns him about
    Texture* Picture() const { return _picture.Get(); }

    void ChangeSkin(int32_t costumeId, int32_t lastCostumeId);
    void EquipMainWeapon(const std::shared_ptr<WeaponStatus>& weapon);
    void UnEquipMainWeapon(const std::shared_ptr<WeaponStatus>& weapon);

    void OnDestroy() override;

private:
    void SetPictureSize(int side);
    void UpdateBattleIdleAnim();
    void TakeWeaponsAway();

    Ref<CharacterSkin> _skin;
    Ref<SceneObject> _mainWeapon, _mainWeaponAltHand;
    Ref<Camera> _camera;
    Ref<Texture> _picture;
    static inline Ref<PreviewPlayer> _instance;
    FIELDS(PreviewPlayer, void, _skin, _camera)
};

} // namespace Vantrel
