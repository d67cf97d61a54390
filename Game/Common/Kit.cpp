// The part of the kit that the game has not needed yet: compiled here, so that it works when it does.
#include "Engine/Canvas/Graphic.h"
#include "Framework/Ads/Adopter/SimulatedAdapters.h"
#include "Framework/Core/AnalyticsV3/DummyAdapters.h"
#include "Framework/UI/v2/UIComponentUtil.h"
#include "Framework/Util/FieldAttributes.h"
#include "Framework/Util/Repository/SimpleResourcePool.h"
#include "Framework/Util/SelectIconUtil.h"
#include "Game/Common/CoroutineHelper.h"

template class Quorvel::SimpleResourcePool<Engine::Sprite>;
template class Quorvel::NamedEventAdapter_Dummy<Quorvel::MeaningfulEventAdapter>;
template class Quorvel::NamedEventAdapter_Dummy<Quorvel::VerboseEventAdapter>;
template Engine::Image* Quorvel::UIComponentUtil::FindComponent<Engine::Image>(const Engine::Component*, std::string_view);
