#pragma once
#include "Engine/Canvas/Graphic.h"

namespace Quorvel {

// A pattern that drifts.
class FlowingRawImage : public Engine::Component {
public:
    void Start() override;
    void Update() override;

private:
    Engine::Ref<Engine::RawImage> _rawImage;
    float _flowingSpeed_X = -0.1f, _flowingSpeed_Y = 0.1f; // widths and heights of the texture a second
    Engine::Rect _uvRect;
    FIELDS(FlowingRawImage, void, _rawImage, _flowingSpeed_X, _flowingSpeed_Y)
};

} // namespace Quorvel
