// The cards at the top of the lobby that show announcements. They cover nothing that can be pressed, and stay until
// they are closed or the lobby is left.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

/// Add to a persistent scene. The lobby's AnnouncementMonoTrigger starts the downloads.
engine::SceneObject& AddAnnouncements();

}  // namespace Content
