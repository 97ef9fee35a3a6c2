// The cards at the top of the lobby that show announcements. They cover nothing that can be pressed, and stay until
// they are closed or the lobby is left.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

/// In a scene that outlasts the rooms. A lobby shows them by its AnnouncementMonoTrigger.
engine::SceneObject& AddAnnouncements();

}  // namespace Content
