// An error on the wire: the error of a realtime reply or the body of a failed HTTP answer.
#pragma once

#include "game/net/contracts/ContractJson.h"
#include "game/net/contracts/ErrorCatalogue.h"
#include "game/net/contracts/LocalizedTexts.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

namespace Project::Contracts {

struct ErrorInfo {
    std::string code;
    std::string message;
    std::optional<int64_t> retryAfterMs;
    std::optional<std::map<std::string, engine::Json>> details;  ///< one of the records below

    /// Details must be an object, or null for none.
    static ErrorInfo Create(std::string_view code, std::string_view message = {},
                            std::optional<int64_t> retryAfterMs = {}, const engine::Json& details = nullptr);

    ErrorClass Class() const { return ErrorCatalog::ClassOf(code); }
    /// The seconds that the server asks to wait, capped; 0 if it doesn't.
    double ServerPause() const;

    /// A default-constructed record when there are no details.
    template <class Details>
    Details DetailsAs() const {
        return details ? ContractJson::FromToken<Details>(*details) : Details{};
    }
};
BOOST_DESCRIBE_STRUCT(ErrorInfo, (), (code, message, retryAfterMs, details))

struct ErrorResponse {
    std::optional<ErrorInfo> error;
};
BOOST_DESCRIBE_STRUCT(ErrorResponse, (), (error))

struct MaintenanceDetails {
    TextByLanguage message;
    std::optional<int64_t> untilAt;  ///< Unix milliseconds
};
BOOST_DESCRIBE_STRUCT(MaintenanceDetails, (), (message, untilAt))

struct StaleSaveDetails {
    std::optional<int64_t> storedSaveId;
};
BOOST_DESCRIBE_STRUCT(StaleSaveDetails, (), (storedSaveId))

enum class NameProblem { Unknown, Taken, Length, Charset, BadWord };
BOOST_DESCRIBE_ENUM(NameProblem, Unknown, Taken, Length, Charset, BadWord)

struct NameInvalidDetails {
    NameProblem rule{};
};
BOOST_DESCRIBE_STRUCT(NameInvalidDetails, (), (rule))

struct UpdateRequiredDetails {
    std::string minVersion;
};
BOOST_DESCRIBE_STRUCT(UpdateRequiredDetails, (), (minVersion))

struct StoredVersionDetails {
    int32_t storedVersion = 0;
};
BOOST_DESCRIBE_STRUCT(StoredVersionDetails, (), (storedVersion))

}  // namespace Project::Contracts
