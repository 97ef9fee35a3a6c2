// What nearly every game file needs: objects, tasks, events, clocks, log. Also the precompiled header, so it includes
// JSON, which takes longer to compile than all the rest.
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
