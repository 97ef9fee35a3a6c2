// Base of network variables and lists: write permission, and sending only what changed.
#pragma once

#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkSerializer.h"

#include <string_view>

namespace engine {

/// Every observer of an object can read its values; one side writes them.
enum class WrittenBy : uint8_t { Server, Owner };

/// Whether a value can be one of the game's. The server drops a client that writes any other.
template <class T>
using IsSound = bool (*)(const T& value);

class NetworkField {
public:
    NetworkField(const NetworkField&) = delete;
    NetworkField& operator=(const NetworkField&) = delete;

    std::string_view Name() const { return _name; }

protected:
    /// Belongs to no object: holds its value and sends nothing.
    NetworkField() = default;
    /// The name must be a literal.
    template <class Self>
    NetworkField(Self& object, std::string_view name, WrittenBy writer)
        : _object(&object), _name(name), _writer(writer) {
        _object->Register(typeid(Self), *this);
    }
    ~NetworkField() = default;

    /// Whether this process may write. Logs an error if not.
    bool MayWrite() const;
    /// Whether a local change has to be sent to peers.
    bool IsSent() const;
    void MarkChanged();

private:
    friend class ClientSession;
    friend class NetworkBehaviour;
    friend class NetworkSession;
    friend class ServerSession;

    /// The bytes of a new value, or item in a list.
    virtual size_t WireSize() const = 0;
    virtual void WriteAll(NetworkSerializer& wire) const = 0;
    virtual void ReadAll(NetworkSerializer& wire) = 0;
    /// Writes the changes since the last call, then clears them.
    virtual void WriteChanges(NetworkSerializer& wire) = 0;
    virtual void ForgetChanges() {}
    /// Raises the events.
    virtual void ReadChanges(NetworkSerializer& wire) = 0;

    NetworkBehaviour* _object = nullptr;
    std::string_view _name;
    WrittenBy _writer = WrittenBy::Server;
    bool _hasChanges = false;
};

}  // namespace engine
