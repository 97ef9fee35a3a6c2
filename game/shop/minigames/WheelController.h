// Base of the fortune wheel and the knife wheel: equal pieces, each with a reward.
#pragma once

#include "engine/scene/Template.h"
#include "game/shop/minigames/GameControllerBase.h"

namespace MiniGames {

struct PieceFeatures {
    engine::Color BackgroundColor;
    engine::SpriteRef BackgroundSprie;
};

/// Points upwards from the hub of its wheel.
class PieceObject : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> backgroundImage;
    engine::Ref<engine::Picture> rewardIcon;
    engine::Ref<engine::Label> rewardAmount;

    void SetValues(const PieceFeatures& features, engine::SpriteRef sprite, int32_t amount);
    void SetValues(const PieceFeatures& features, Reward& reward) {
        SetValues(features, reward.Icons, reward.CurrentAmount());
    }
};

class WheelController : public LineUpController {
public:
    // Set by the scene
    std::vector<PieceFeatures> _piecesOfWheel;  ///< their count should divide 360
    engine::Ref<engine::SceneObject> _pieceContainer;
    const engine::Template* _piecePrefab = nullptr;

    /// The angle from the start of piece 0 to the winning point, in degrees.
    virtual float WheelLocalAngl() const = 0;
    int CurrentRewardIndex() const { return PieceAt(WheelLocalAngl()); }

protected:
    enum class Order { Counterclockwise = 1, Clockwise = -1 };

    size_t Positions() const override { return _piecesOfWheel.size(); }
    void CreateWheel(Order order);
    int PieceAt(float localAngle) const;

    float _angleOnePiece = 0;
    float _anglsePiecehalfTurn = 0;
};

}  // namespace MiniGames
