// What nearly every file of the game stands on: objects, tasks, events, clocks, log. Also the precompiled header, so
// JSON is in it: compiled anew it takes longer than all the rest.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/frame/Time.h"
#include "engine/json/Json.h"
#include "engine/math/Vector.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
