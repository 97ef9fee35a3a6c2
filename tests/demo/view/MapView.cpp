// The maps, the range and the lobby: from above, from the spawn points, and the picture for the vote.
#include "content/maps/Maps.h"
#include "content/maps/Range.h"
#include "content/places/Sky.h"
#include "content/scenes/LobbyPlace.h"
#include "content/scenes/LobbyScene.h"
#include "content/style/Style.h"
#include "engine/assets/Assets.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/match/maps/Map.h"
#include "game/match/maps/MapVotingConfig.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/interaction/InteractObject.h"
#include "game/world/training/Mannequin.h"
#include "tests/demo/view/Viewer.h"

#include <ctime>

using namespace engine;
using namespace engine::test;

namespace {

// Shoot moves whatever Camera::Main() finds, so each place needs this call after it is loaded and
// before its first picture.
SceneObject& AddCamera() {
    SceneObject& eye = SceneObject::Create("Camera");
    eye.tag = Camera::MainTag;
    eye.Add<Camera>();
    return eye;
}

/// Also prints the frame's cost: processor time of all threads, best of three.
void Shoot(Viewer& viewer, const std::string& name, const Vector3& position, const Quaternion& rotation) {
    Camera::Main()->Object().SetPose(position, rotation);
    viewer.Save(name);
    // Begins at the largest value so that the first measurement replaces it. The smallest of the
    // three is the one least disturbed by other work.
    std::clock_t best = std::numeric_limits<std::clock_t>::max();
    for (int i = 0; i < 3; ++i) {
        const std::clock_t begin = std::clock();
        Graphics::Capture();
        best = std::min(best, std::clock() - begin);
    }
    fmt::print("  {} ms\n", best * 1000 / CLOCKS_PER_SEC);
}

// Gives three pictures: one from 56 straight above, and two slanting ones whose names end in
// corner30 and corner120.
void ShootFromAbove(Viewer& viewer, const std::string& name, const Vector3& middle) {
    Shoot(viewer, name + "-above", middle + Up * 56.f, Euler(90, 90, 0));
    for (int yaw : {30, 120}) {
        const Quaternion rotation = Euler(28, float(yaw), 0);
        // Stepping back 40 along the camera's own direction keeps the middle in the centre of the
        // picture. With a pitch of 28 degrees that puts the camera about 19 above it and 35 to the
        // side.
        Shoot(viewer, fmt::format("{}-corner{}", name, yaw), middle - rotation * Forward * 40.f, rotation);
    }
}

// The spawn point lies at the feet, so the camera is raised by 1.6 and looks the way the spawn is
// turned.
void ShootFromSpawn(Viewer& viewer, const std::string& name, const SceneObject& spawn) {
    Shoot(viewer, name, spawn.Position() + Up * 1.6f, spawn.Rotation());
}

/// With a dummy that was hit, one that fell, and the prompt of the basket.
void DrawRange(Viewer& viewer) {
    Ref<SceneObject> spawn;
    // The spawn is handed out through the captured reference, because it is needed for pictures
    // after the loading is over.
    viewer.stage.Load([&] {
        spawn = Content::AddRange();
        AddCamera();
    });
    ShootFromAbove(viewer, "Range", Forward * 14.f);
    Shoot(viewer, "Range-lanes", {-8.9f, 1.6f, -2.5f}, Identity);
    ShootFromSpawn(viewer, "Range-spawn", *spawn);
    const auto dummies = Scenes::FindAll<Mannequin>();
    // The first dummy takes 42.5 and the second 500, both hit from the spawn's position. With
    // fewer than two dummies, at() throws.
    for (int i : {0, 1}) dummies.at(i)->Object().Get<HitBoxesOwner>()->Hit({{i ? 500.f : 42.5f}, spawn->Position()});
    Scenes::FindFirst<InteractObject>()->Hovered();
    // Time for the hits and the prompt to show before the next pictures.
    viewer.stage.frames.Run(45);
    Shoot(viewer, "Range-used", {0, 1.6f, -4.2f}, Identity);
    Shoot(viewer, "Range-patrol", {5, 1.6f, 9}, Identity);
}

/// The baseline for the maps' cost.
void DrawLobby(Viewer& viewer) {
    viewer.stage.Load([] {
        Content::AddSky();
        Content::BuildLobbyPlace(SceneObject::Create("Place"));
        AddCamera();
    });
    ShootFromAbove(viewer, "Lobby", Zero);
    Shoot(viewer, "Lobby-spawn", Content::LobbySpawn + Vector3(0, 1.8f, -2.9f), Identity);
}

const View maps("map", [](Viewer& viewer) {
    // The filter is compared with the place's name here, and a place that matches gets all its
    // pictures.
    if (viewer.Wants("Lobby")) DrawLobby(viewer);
    if (viewer.Wants("Range")) DrawRange(viewer);
    const auto config = Content::Maps::VotingConfig();
    for (const MapVotingEntry& entry : config->maps) {
        const std::string& name = entry.scene.key;
        if (!viewer.Wants(name)) continue;
        // Loading a scene takes frames, so they are run until the task is done. The camera is
        // added only afterwards, into the loaded map.
        const auto loaded = Scenes::Load(name)->done.Task();
        viewer.stage.frames.RunUntil([&] { return loaded.IsDone(); });
        AddCamera();
        viewer.stage.frames.Run(2);
        ShootFromAbove(viewer, name, Zero);

        // The other half looks the same.
        const MapSpawnPoints& points = *Scenes::FindFirst<Map>()->mapSpawnPoints();
        ShootFromSpawn(viewer, name + "-duel", *points.teamOneSpawnPoints.at(0));
        // Only the first half of the points is drawn, rounded down: 9 points would give spawn0 to
        // spawn3.
        for (size_t i = 0; i < points.deathmatchSpawnPoints.size() / 2; ++i) {
            ShootFromSpawn(viewer, fmt::format("{}-spawn{}", name, i), *points.deathmatchSpawnPoints[i]);
        }

        // Comes last for each map, since this picture of 1260 by 732 lies over the middle of the
        // screen and would cover the views before it.
        Rectangle::Create("Vote", &Style::Widgets().Screen("Vote").Object(),
                          Placement::At(Anchor::Center, {0, 0}, {1260, 732}))
            .Object()
            .Add<Picture>()
            .sprite = Assets::Find<const Sprite>(entry.icon.key);
        viewer.stage.frames.Run(2);
        viewer.Save(name + "-vote");
    }
});

}  // namespace
