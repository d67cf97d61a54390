#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Text/Json.h"

namespace Quorvel::Statics {

using namespace Engine;

// Fills a row's columns from the members of the same names. Every value is read through its text, and what is missing or does not
// convert is 0, false or "". Whole numbers may be written with a point: what follows it is dropped.
void DecodeTo(const Json& json, const FieldTable& columns, void* row);

} // namespace Quorvel::Statics
