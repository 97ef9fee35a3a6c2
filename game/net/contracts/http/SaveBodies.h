// Stored profiles over HTTP.
#pragma once

#include "engine/json/RawJson.h"

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>

namespace Project::Contracts {

struct SaveDocument {
    int32_t schemaVersion = 0;
    std::optional<engine::RawJson> data;  ///< the profile, verbatim
};
BOOST_DESCRIBE_STRUCT(SaveDocument, (), (schemaVersion, data))

struct SaveLoadResponse {
    int64_t saveId = 0;
    bool hasData = false;
    double rating = 0;
    std::optional<SaveDocument> document;  ///< when there is data
};
BOOST_DESCRIBE_STRUCT(SaveLoadResponse, (), (saveId, hasData, rating, document))

struct SaveWriteRequest {
    int64_t saveId = 0;  ///< the number of the new save, above the stored one
    SaveDocument document;
};
BOOST_DESCRIBE_STRUCT(SaveWriteRequest, (), (saveId, document))

struct SaveWriteResponse {
    int64_t saveId = 0;  ///< now stored
};
BOOST_DESCRIBE_STRUCT(SaveWriteResponse, (), (saveId))

}  // namespace Project::Contracts
