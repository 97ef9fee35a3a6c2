// How a device is named to the development log server, which must use the same salts.
#pragma once

#include "engine/crypto/Hash.h"
#include "engine/text/Hex.h"

namespace TesterCodes {

inline constexpr const char* DeviceIdSalt = "zumbra-kelpiq:";
inline constexpr const char* ListSalt = "zumbra-kelpiq-dorn:";

inline std::string Sha256Hex(std::string_view text) { return engine::ToHex(engine::Sha256(text)); }

/// The server never sees the platform's own identifier.
inline std::string DeviceId(const std::string& identifier) { return Sha256Hex(DeviceIdSalt + identifier); }
/// Devices look themselves up in the public list by this code, so the list doesn't reveal who is on it.
inline std::string ListCode(const std::string& deviceId) { return Sha256Hex(ListSalt + deviceId); }

}  // namespace TesterCodes
