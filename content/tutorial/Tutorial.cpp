/*
 * Registers the tutorial's settings, its content and its scene, each with the function that makes
 * it. The settings refer to the content by key, so that key has to match the one the content is
 * registered under. The scene's function lays down the match basics, the sky and the hud first,
 * then adds a session and hands it the level's parent, the player, the screen and the dummies.
 */
#include "content/tutorial/Tutorial.h"

#include "content/characters/MatchCharacters.h"
#include "content/hud/MatchHud.h"
#include "content/places/Dummies.h"
#include "content/places/Sky.h"
#include "content/scenes/MatchBasics.h"
#include "content/tutorial/TutorialPictures.h"
#include "content/tutorial/TutorialScreen.h"
#include "content/tutorial/TutorialYard.h"
#include "engine/assets/Assets.h"
#include "game/character/OwnerShooterController.h"
#include "game/tutorial/TutorialSession.h"
#include "game/world/training/Mannequin.h"
#include "game/world/training/MannequinPatrol.h"

using namespace engine;
using namespace Content;

namespace {

std::shared_ptr<TutorialSettings> MakeSettings() {
    auto settings = std::make_shared<TutorialSettings>();
    settings->Content = AssetReference<TutorialContent>(Tutorial::ContentKey);
    // With a ring radius of 1.2 this gives 1.5.
    settings->RingReachRadius = Tutorial::RingRadius + 0.3f;  // touching the ring is enough
    // Above the heads of our dummies.
    settings->EnemyTagHeight = 2.05f;
    settings->EnemyMarkerHeight = 2.3f;
    return settings;
}

std::shared_ptr<TutorialContent> MakeContent() {
    using Tutorial::Cutout;
    return std::make_shared<TutorialContent>(&Tutorial::Yard, SpriteOf(Cutout::Finger), SpriteOf(Cutout::Mouse),
                                             SpriteOf(Cutout::MouseLeftButton));
}

/// The steps place the dummies and revive them.
void AddEnemies(TutorialSession& session) {
    SceneObject& enemies = SceneObject::Create("Enemies");
    session._standingEnemy = AddDummy(enemies, Zero, 180);
    for (int i = 0; i < Tutorial::GroupSize; ++i) session._grenadeEnemies.push_back(AddDummy(enemies, Zero, 180));
    for (int i = 0; i < Tutorial::RunnerCount; ++i) {
        MannequinPatrol& patrol = AddPatrollingDummy(enemies, Zero, Zero);
        // The five runners get 1.9, 2.15, 2.4, 2.65 and 2.9, so no two keep pace with each other.
        patrol._speed = 1.9f + 0.25f * float(i);  // slow enough for touch aiming
        session._runners.push_back({patrol.Object().Get<Mannequin>(), patrol._pointA, patrol._pointB});
    }
    // Comes last, since it reaches only the dummies that already hang under the parent.
    for (const auto& dummy : enemies.GetAllInChildren<Mannequin>(true)) dummy->_isResetAfterDie = false;
}

void BuildScene() {
    const MobileInputControlShooter& touch = AddMatchBasics();
    AddSky({.sunAngles = {48, -30}});
    const MatchHud hud = AddShooterHud();
    // Made after the touch controls and the hud, because AddScreen needs both.
    SceneObject::Create("Tutorial").Add<TutorialSession>([&](TutorialSession& session) {
        session._levelParent = SceneObject::Create("Level");
        session._player = MatchOwnCharacter.Instantiate().Get<OwnerShooterController>();
        session._ui = Tutorial::AddScreen(hud, touch);
        AddEnemies(session);
    });
}

}  // namespace

void Tutorial::Register() {
    Assets::Register<TutorialSettings>(SettingsKey, {}, MakeSettings);
    Assets::Register<TutorialContent>(ContentKey, {}, MakeContent);
    // The name comes from a default-made TutorialSettings, so another name set in MakeSettings
    // would not reach this line.
    Scenes::Register(TutorialSettings().SceneName, BuildScene);
}
