// Keeps tests that need certain ports out of each other's way.
#pragma once

namespace engine::test {

/// Moves this process, and all that it starts from now on, to a network where nobody else is: every port of 127.0.0.1
/// is free there. Where the system does not allow that, it stays where it is.
void EnterOwnNetwork();

}  // namespace engine::test
