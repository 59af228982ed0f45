#pragma once
// The engine's core: part of the precompiled header, so no file needs to include these by itself.
#include "engine/core/app.h"
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/fields.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/core/scene_object.h"
#include "engine/core/task.h"
#include "engine/core/type.h"
#include "engine/core/value.h"
#include "engine/core/wait.h"
#include "engine/core/world.h"
