/*
 * Builds the wheel from equal pieces and converts an angle back to the piece that covers it.
 * CreateWheel sets the piece angle that PieceAt divides by, so it has to run first.
 */
#include "game/shop/minigames/WheelController.h"

#include "engine/math/Rounding.h"

#include <ranges>

using namespace engine;

namespace MiniGames {

void PieceObject::SetValues(const PieceFeatures& features, SpriteRef sprite, int32_t amount) {
    backgroundImage->color = features.BackgroundColor;
    backgroundImage->sprite = features.BackgroundSprie;
    rewardAmount->SetText(std::to_string(amount));
    rewardIcon->sprite = std::move(sprite);
}

// With 8 pieces of 45 degrees, an angle of 100 gives 2.22, rounded up to 3, less 1: piece 2. An
// angle of exactly 45 still belongs to piece 0.
int WheelController::PieceAt(float localAngle) const {
    // Clamped for an angle of exactly 0, and for the gap that is left when the piece count does not divide 360.
    const int index = ToWhole<int>(std::ceil(localAngle / _angleOnePiece) - 1);
    return std::max(std::min(index, int(Positions()) - 1), 0);
}

void WheelController::CreateWheel(Order order) {
    for (SceneObject* old : _pieceContainer->Children() | std::views::reverse) old->Destroy();
    const int count = int(Positions());
    // Whole-number division: 7 pieces get 51 degrees each, which leaves a gap of 3.
    _angleOnePiece = float(count > 0 ? 360 / count : 0);
    _anglsePiecehalfTurn = _angleOnePiece / 2;
    for (int i = 0; i < count; ++i) {
        SceneObject& piece = _piecePrefab->Instantiate(_pieceContainer.Get());
        piece.name = fmt::format("Piece {}", i);
        // The half turn centres a piece in its sector: piece 1 of 8 sits at 67.5 degrees, with the
        // sign taken from the order.
        piece.SetLocalPose(Zero, Euler(0, 0, float(order) * (float(i) * _angleOnePiece + _anglsePiecehalfTurn)));
        const Prize prize = PrizeAt(i);
        piece.Get<PieceObject>()->SetValues(_piecesOfWheel[i], prize.icon, prize.amount);
    }
}

}  // namespace MiniGames
