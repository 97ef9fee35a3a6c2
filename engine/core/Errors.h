// The two exceptions that every layer must be able to tell from its own failures.
#pragma once

#include <stdexcept>
#include <string>

namespace engine {

/// A null or destroyed reference was used.
class MissingReference : public std::runtime_error {
public:
    explicit MissingReference(const std::string& typeName)
        : std::runtime_error("The reference to " + typeName + " is missing") {}
};

/// A wait or a whole task was cancelled. Not a failure: it is not logged when unobserved.
class OperationCanceled : public std::runtime_error {
public:
    OperationCanceled() : std::runtime_error("The operation was canceled.") {}
};

}  // namespace engine
