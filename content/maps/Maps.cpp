/*
 * Ties the list of maps to the engine. Register makes a scene and a picture available for each map
 * under keys derived from its name, and VotingConfig refers to both by the same keys.
 */
#include "content/maps/Maps.h"

#include "content/maps/MapKit.h"
#include "content/maps/MapPicture.h"
#include "engine/assets/Assets.h"
#include "game/match/maps/MapVotingConfig.h"

using namespace engine;

namespace Content::Maps {

// In the order of the vote, which shows the text "Map.<name>".
extern const MapDefinition Harbour, Foundry, Summit;
static constexpr const MapDefinition* all[] = {&Harbour, &Foundry, &Summit};

static std::string PictureKey(const MapDefinition& map) { return std::string("Maps/Pictures/") + map.name; }

static void BuildScene(const MapDefinition& map) {
    AddSky(map.sky);
    BuildMap(SceneObject::Create(map.name), map);
    map.buildSurroundings(SceneObject::Create("Surroundings"));
}

void Register() {
    // A scene's builder can't capture, so each map gets a function of its own.
    []<size_t... index>(std::index_sequence<index...>) {
        (Scenes::Register(all[index]->name, [] { BuildScene(*all[index]); }), ...);
    }(std::make_index_sequence<std::size(all)>());
    for (const MapDefinition* map : all) {
        Assets::Register<const Sprite>(PictureKey(*map), {}, [map, picture = std::make_shared<SpriteRef>()] {
            // Drawn at the first request and then kept. The sprite sits behind a shared pointer
            // because the captures of a lambda are const, and so that copies of the lambda share
            // one picture.
            if (!*picture) *picture = DrawMap(*map);
            return *picture;
        });
    }
}

std::shared_ptr<const MapVotingConfig> VotingConfig() {
    auto config = std::make_shared<MapVotingConfig>();
    for (const MapDefinition* map : all) {
        // These keys must match those in Register.
        config->maps.push_back(
            {AssetReference<Scene>(map->name), AssetReference<const Sprite>(PictureKey(*map)), map->reach});
    }
    return config;
}

}  // namespace Content::Maps
