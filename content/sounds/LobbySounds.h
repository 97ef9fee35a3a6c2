// What the lobby sounds like: a breeze, birds in the trees, the fountain, and music.
#pragma once

namespace Content {

void AddLobbySounds();

}  // namespace Content
