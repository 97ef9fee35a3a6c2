/*
 * Converts the progress by its described fields and carries along the members it does not know.
 * FromJson stores those as text in unknownMembers, and Serialize writes them after the known ones.
 * Clone runs through both, so the copy shares nothing with the source.
 */
#include "game/profile/PlayerProgressJson.h"

#include "engine/text/Unicode.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/ProfileJson.h"

std::string PlayerProgressJson::Serialize(const PlayerProgress& progress) {
    std::string text;
    engine::JsonTextWriter writer(text);
    writer.StartObject();
    engine::WriteMembers(&progress, engine::FieldsOf<PlayerProgress>(), writer, ProfileJson);
    for (auto& [name, json] : progress.unknownMembers) {
        writer.Key(name);
        // The text is already JSON; written as a string it would gain quotes.
        writer.Raw(json);
    }
    writer.EndObject();
    return text;
}

std::shared_ptr<PlayerProgress> PlayerProgressJson::Deserialize(std::string_view json) {
    return engine::IsBlank(json) ? nullptr : FromJson(engine::ParseJson(json));
}

std::shared_ptr<PlayerProgress> PlayerProgressJson::FromJson(const engine::Json& json) {
    if (json.is_null()) return nullptr;
    auto progress = std::make_shared<PlayerProgress>();
    auto fields = engine::FieldsOf<PlayerProgress>();
    engine::ReadFields(json, progress.get(), fields, {ProfileJson});
    for (auto& [name, value] : json.items()) {
        // Must use the same options as the read above, or a member could be both read and kept,
        // and then written twice.
        if (!engine::FindField(fields, name, ProfileJson)) progress->unknownMembers[name] = engine::ToText(value);
    }
    return progress;
}

std::shared_ptr<PlayerProgress> PlayerProgressJson::Clone(const PlayerProgress& progress) {
    return Deserialize(Serialize(progress));
}
