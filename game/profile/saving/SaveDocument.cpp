/*
 * Reads and writes the members of a stored document and assembles its text. Readers don't fail on
 * a missing or mistyped member: integers come back as 0 and data as null, so callers have to check
 * for these.
 */
#include "game/profile/saving/SaveDocument.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

using engine::Json;

namespace {

constexpr const char* schemaVersion = "schemaVersion";
constexpr const char* data = "data";
constexpr const char* rating = "rating";

int32_t ReadInteger(const Json& document, const char* name) {
    const Json* value = engine::Find(document, name);
    if (!value || !value->is_number_integer()) return 0;
    constexpr int64_t least = std::numeric_limits<int32_t>::min(), most = std::numeric_limits<int32_t>::max();
    // Unsigned values are handled apart, as a huge one could turn negative when read as int64_t.
    // So 3000000000 becomes 2147483647.
    if (value->is_number_unsigned()) return int32_t(std::min<uint64_t>(value->get<uint64_t>(), most));
    return int32_t(std::clamp(value->get<int64_t>(), least, most));
}

}  // namespace

int32_t SaveDocument::ReadSchemaVersion(const Json& document) { return ReadInteger(document, schemaVersion); }

void SaveDocument::WriteSchemaVersion(Json& document, int32_t version) { document[schemaVersion] = version; }

const Json* SaveDocument::ReadData(const Json& document) {
    const Json* value = engine::Find(document, data);
    return value && value->is_object() ? value : nullptr;
}

void SaveDocument::WriteData(Json& document, Json value) { document[data] = std::move(value); }

int32_t SaveDocument::ReadRating(const Json& document) { return ReadInteger(document, rating); }

std::string SaveDocument::BuildForWrite(std::string_view json) {
    // The text is inserted as it is, so it has to be valid JSON already.
    return fmt::format(R"({{"{}":{},"{}":{}}})", schemaVersion, SaveSchema::CurrentVersion, data, json);
}

std::string_view SaveDocument::DataText(std::string_view document) {
    // Matches only without a space before the colon, as both builders write it.
    // {"schemaVersion":4,"data":{}} gives "data":{}} with the outer closing brace.
    const size_t start = document.find(R"("data":)");
    return start == std::string_view::npos ? document : document.substr(start);
}
