// The strip at the top in which short messages pass.
#pragma once

namespace Content {

inline constexpr float UsualToastTop = 34;

void AddToast();
/// For screens with controls at the top: the strip stops so far below the edge.
void SetToastTop(float distance);

}  // namespace Content
