// A developer scene with the general widgets that no window of the game uses, each on a card where it can be tried.
#pragma once

namespace Content::DeveloperScenes {

void BuildWidgetGallery();

}  // namespace Content::DeveloperScenes
