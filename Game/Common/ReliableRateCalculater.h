#pragma once
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A chance without long streaks: every ten tries hold as many successes as the rate promises, at random places among them.
class ReliableRateCalculater {
public:
    float Rate() const { return _rate; }
    void SetRate(float rate) {
        _rate = Clamp01(rate);
        float expected = _rate * totalSessionCount; // in 32 bits: 0.3 promises 3, neither less nor more
        _minGuarantee = int(std::floor(expected));
        _maxGuarantee = int(std::ceil(expected));
        _index = _successCount = 0;
    }

    bool GetNextResult() {
        if (_rate == 0 || _rate == 1) return _rate == 1;
        bool isSuccess =
            _minGuarantee - _successCount >= totalSessionCount - _index || (_successCount < _maxGuarantee && _rate > Random::Value());
        _successCount += isSuccess;
        if (++_index == totalSessionCount) _index = _successCount = 0;
        return isSuccess;
    }

private:
    static constexpr int totalSessionCount = 10;
    float _rate = 0;
    int _minGuarantee = 0, _maxGuarantee = 0;
    int _index = 0, _successCount = 0;
};

} // namespace Vantrel
