#include "game/profile/saving/PlayerProgressWriter.h"

#include "game/profile/PlayerProgressJson.h"
#include "game/profile/PlayerProgressNormalizer.h"
#include "game/profile/saving/SaveDocument.h"

std::string PlayerProgressWriter::BuildDocumentJson(PlayerProgress& progress) {
    PlayerProgressNormalizer::Normalize(progress);
    return SaveDocument::BuildForWrite(PlayerProgressJson::Serialize(progress));
}
