/*
 * Checks that a call may be sent from here, then hands its written arguments to the session. A
 * refused call is logged and dropped; nothing is thrown to the caller.
 */
#include "engine/net/NetworkCall.h"

#include "engine/net/NetworkSession.h"

namespace engine {

bool NetworkCall::IsRefused(std::string_view reason) const {
    if (reason.empty()) return false;
    Log::Error("Call {} of {} is refused: {}", _id, ShortTypeName(typeid(_object)), reason);
    return true;
}

void NetworkCall::SendToServer(const Bytes& arguments) {
    std::string_view fault;
    if (!_object.IsSpawned()) {
        fault = "the object is not spawned";
    } else if (_callers == Callers::Owner && !_object.IsOwner()) {
        fault = "only the owner may send it";
    }
    if (IsRefused(fault)) return;

    if (_object.IsServer()) {
        // The server reads its own arguments back from the bytes, so the handler runs through the
        // same Receive as a remote call, before SendToServer returns.
        auto wire = NetworkSerializer::Reading(arguments, _object._session);
        Receive(wire, {ServerClientId});
    } else {
        // ClientSession::Call ignores the target and client given here.
        _object._session->Call(_object, _id, CallTarget::Observers, ServerClientId, arguments);
    }
}

void NetworkCall::SendToClients(CallTarget target, ClientId client, const Bytes& arguments) {
    std::string_view fault;
    if (!_object.IsSpawned()) {
        fault = "the object is not spawned";
    } else if (!_object.IsServer()) {
        fault = "only the server may send it";
    }
    if (IsRefused(fault)) return;
    _object._session->Call(_object, _id, target, client, arguments);
}

}  // namespace engine
