/*
 * Moves a RawImage's UV rectangle by speed times frame time on each update, beginning with the
 * rectangle the image had at Start.
 */
#include "Framework/UI/Util/FlowingRawImage.h"
#include "Engine/Core/Time.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(FlowingRawImage)

void FlowingRawImage::Start() {
    if (!_rawImage) _rawImage = GetComponent<RawImage>();
    if (_rawImage) _uvRect = _rawImage->UvRect();
}
void FlowingRawImage::Update() {
    _uvRect.x += _flowingSpeed_X * Time::DeltaTime();
    _uvRect.y += _flowingSpeed_Y * Time::DeltaTime();
    if (_rawImage) _rawImage->SetUvRect(_uvRect);
}

} // namespace Quorvel
