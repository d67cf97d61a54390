#pragma once
#include "Game/Types/Names.h"
#include "PlayerGradeForm_Base.h"

namespace Vantrel {

// The card of a special grade: the hero with one to five stars.
class PlayerGradeForm : public PlayerGradeForm_Base {
public:
    static constexpr int32_t MAX_LEVEL = 5;

    void SetLevel(int32_t grade);
    void Hide() { GetObject()->SetActive(false); }
    Routine PlayOpenStar(int32_t grade); // turns over, with one star more

private:
    void SetFrame(int32_t grade);
};

} // namespace Vantrel
