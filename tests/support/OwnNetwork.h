// Keeps tests that need certain ports out of each other's way.
#pragma once

namespace engine::test {

/// Moves this process and its future children into a private network namespace, where every port of 127.0.0.1 is free.
/// Does nothing where the system does not allow that.
void EnterOwnNetwork();

/// Moves this process into new namespaces of these kinds (CLONE_NEW...), also without being root. False where the
/// system does not allow that.
bool EnterOwnNamespaces(int kinds);

}  // namespace engine::test
