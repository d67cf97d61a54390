#pragma once
// All that can stand on a canvas, for the files of views.
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Layout.h"
#include "Engine/Canvas/Poser.h"
#include "Engine/Canvas/ScrollRect.h"
#include "Engine/Canvas/Text.h"
