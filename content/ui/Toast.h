// The strip at the top in which short messages pass.
#pragma once

namespace Content {

void AddToast();

}  // namespace Content
