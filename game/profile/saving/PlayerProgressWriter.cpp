/*
 * Normalises a profile and serialises it at the current schema version, with an unseen prize
 * counted in.
 */
#include "game/profile/saving/PlayerProgressWriter.h"

#include "game/profile/PlayerProgress.h"
#include "game/profile/PlayerProgressJson.h"
#include "game/profile/PlayerProgressNormalizer.h"
#include "game/profile/saving/SaveDocument.h"

std::string PlayerProgressWriter::BuildDocumentJson(PlayerProgress& progress) {
    PlayerProgressNormalizer::Normalize(progress);
    if (!progress.unseenPrize) return SaveDocument::BuildForWrite(PlayerProgressJson::Serialize(progress));
    // The prize goes into a clone: added to the live profile, it would count again at each later
    // save.
    const auto saved = PlayerProgressJson::Clone(progress);
    saved->resource.Add(*progress.unseenPrize);
    return SaveDocument::BuildForWrite(PlayerProgressJson::Serialize(*saved));
}
