// What variables and lists have in common: who writes them, and that only what was written is sent.
#pragma once

#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkSerializer.h"

#include <string_view>

namespace engine {

/// Everybody who sees an object reads its values; one side writes them.
enum class WrittenBy : uint8_t { Server, Owner };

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

    /// Whether this process may write. Refuses with an error in the log.
    bool MayWrite() const;
    /// Whether others have to hear of a change that was made here.
    bool IsSent() const;
    void MarkChanged();

private:
    friend class ClientSession;
    friend class NetworkSession;
    friend class ServerSession;

    virtual void WriteAll(NetworkSerializer& wire) const = 0;
    virtual void ReadAll(NetworkSerializer& wire) = 0;
    /// What happened since the last time, which is then forgotten.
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
