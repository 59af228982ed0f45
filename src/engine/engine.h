#pragma once
// The engine's core: part of the precompiled header, so no file needs to include these by itself.
#include "engine/app.h"
#include "engine/component.h"
#include "engine/event.h"
#include "engine/fields.h"
#include "engine/math.h"
#include "engine/ref.h"
#include "engine/scene_object.h"
#include "engine/task.h"
#include "engine/type.h"
#include "engine/value.h"
#include "engine/wait.h"
#include "engine/world.h"
