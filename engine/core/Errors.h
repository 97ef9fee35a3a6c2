// The two errors that every layer must be able to tell from a fault of its own.
#pragma once

#include <stdexcept>
#include <string>

namespace engine {

/// A reference was used although nothing (or nothing any more) stands behind it.
class MissingReference : public std::runtime_error {
public:
    explicit MissingReference(const std::string& typeName)
        : std::runtime_error("The reference to " + typeName + " is missing") {}
};

/// A wait or a whole task was cancelled. Not a failure: it ends silently where nobody asks.
class OperationCanceled : public std::runtime_error {
public:
    OperationCanceled() : std::runtime_error("The operation was canceled.") {}
};

}  // namespace engine
