// The stored form of a profile: {"schemaVersion":4,"data":{...}}. Loaded documents also carry the player's rating.
#pragma once

#include "engine/json/Json.h"

struct SaveSchema {
    static constexpr int32_t CurrentVersion = 4;
    static constexpr int32_t MinMigratableVersion = 2;
};

class SaveDocument {
public:
    /// 0 when there is none.
    static int32_t ReadSchemaVersion(const engine::Json& document);
    static void WriteSchemaVersion(engine::Json& document, int32_t version);
    /// Null unless it is an object.
    static const engine::Json* ReadData(const engine::Json& document);
    static void WriteData(engine::Json& document, engine::Json data);
    static int32_t ReadRating(const engine::Json& document);

    static std::string BuildForWrite(std::string_view data);
    /// The data as it stands in a document's text, which has to be its last member. All of the text when there is none.
    static std::string_view DataText(std::string_view document);
};
