#pragma once

// The game speaks of the floors below and of its tables without their prefixes.
namespace Engine {}
namespace Quorvel {}
namespace Quorvel::Statics {}
namespace Vantrel {
using namespace Engine;
using namespace Quorvel;
using namespace Quorvel::Statics;
} // namespace Vantrel
