// Ends a request with an error of the catalogue, over HTTP and on the links of the node alike.
#pragma once

#include "game/net/contracts/ErrorInfo.h"

#include <stdexcept>

namespace Project::Contracts {

struct Refusal : std::runtime_error {
    explicit Refusal(std::string_view code, std::string_view message = {})
        : Refusal(ErrorInfo::Create(code, message)) {}

    /// With the record that the catalogue has for this code.
    template <class Details>
    static Refusal With(std::string_view code, const Details& details) {
        return Refusal(ErrorInfo::Create(code, {}, {}, ContractJson::ToToken(details)));
    }

    static Refusal TooOften(int64_t retryAfterMs) {
        return Refusal(ErrorInfo::Create(ErrorCodes::RateLimited, {}, retryAfterMs));
    }

    ErrorInfo error;

private:
    explicit Refusal(ErrorInfo info) : std::runtime_error(info.code), error(std::move(info)) {}
};

}  // namespace Project::Contracts
