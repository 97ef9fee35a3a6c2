// The frame of every mini-game: a window with the game's stage on the left, the rules and the start key on the right,
// and overlays for the reward and for a player who cannot pay.
#pragma once

#include "content/hud/HudParts.h"
#include "content/minigames/MiniGamePictures.h"
#include "content/minigames/MiniGameSounds.h"
#include "content/ui/WindowFrame.h"
#include "engine/animation/Animator.h"
#include "game/sdk/minigames/MiniGame.h"
#include "game/shop/minigames/GameControllerBase.h"

namespace Content {

class Cabinet {
public:
    /// The text keys are `name` and `name`.About. The game's controller goes on `stage`.
    Cabinet(engine::SceneObject& root, const std::string& name);

    /// Adds the price, the overlays and the window component, and wires them to the game.
    void Finish(MiniGames::MiniGame& game, MiniGames::GameControllerBase& controller) const;

    /// The picture of the large round key, with that text on it.
    engine::Picture& AddStartKey(const char* textKey) const;

    const WindowFrame frame;
    engine::SceneObject& stage;  ///< 860 by 940
    engine::SceneObject& side;   ///< 420 by 290, between the rules and the start key
};

/// Turns the picture into a CustomButton with these sprites and the key sounds.
MiniGames::CustomButton& MakeControl(engine::Picture& picture, const MiniGamePictures::Control& looks);

/// From the parent's centre.
constexpr engine::Placement Centered(engine::Vector2 position, engine::Vector2 size) {
    return engine::Placement::At(engine::Anchor::Center, position, size);
}
engine::Picture& AddDisc(engine::SceneObject& parent, const char* name, engine::Vector2 center, float diameter,
                         const engine::Color& color);
void AddBulb(engine::SceneObject& parent, engine::Vector2 center);
void AddRays(engine::SceneObject& parent, engine::Vector2 center, float diameter, const engine::Color& color);
/// A burst over the middle of the parent, for whoever wins or buys something.
engine::ParticleSystem& AddConfetti(engine::SceneObject& parent);
engine::AudioSource& AddSound(engine::SceneObject& object, engine::AudioClipPtr clip = nullptr);

/// A one-shot animation of one child, started by an animator trigger.
struct Flourish {
    const char* trigger;
    const char* child;
    float seconds;
    void (*pose)(engine::Pose& pose, float phase);
    const char* resetTrigger = nullptr;  ///< returns the child to its rest pose
    bool isHeld = false;                 ///< `trigger` is a bool; clearing it ends the animation
};
engine::Animator& AddFlourish(engine::SceneObject& object, const Flourish& flourish);

/// A damped oscillation within -1..1 that starts and ends at 0.
float Wobble(float phase, float swings);

inline constexpr engine::Color Brass = engine::Color::Rgb(0xFFC933);

}  // namespace Content
