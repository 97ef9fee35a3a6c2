// Shows a sprite, or, without one, a plate with rounded corners in its own colour. Either can be filled in part.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// Which way a picture grows as its fill amount does.
enum class Fill { Rightwards, Leftwards, Upwards, Downwards, Clockwise, Counterclockwise };

/// A plate's style.
struct PlateLook {
    float radius = 0;
    Color bottomShade;  ///< multiplied with the colour at the lower edge
    float frameWidth = 0;
    Color frameColor;
    float shadowBlur = 0;
    Color shadowColor = Color::Black.WithAlpha(0.35f);
    Vector2 shadowOffset{0, -4};

    friend bool operator==(const PlateLook&, const PlateLook&) = default;
};

struct PictureData {
    SpriteRef sprite;
    /// Keeps the sprite's proportions instead of filling the rectangle.
    bool keepsAspect = false;
    PlateLook plate;
    Fill fill = Fill::Rightwards;
    float fillAmount = 1;

    friend bool operator==(const PictureData&, const PictureData&) = default;
};

class Picture final : public Graphic, public PictureData {
public:
    /// Shows a whole in-memory image.
    void SetImage(std::shared_ptr<const Image> image);

protected:
    void Build(DrawList& mesh, const PixelGrid& grid) override;
    bool TakeChanges() override;

private:
    void CutToFill(DrawList& mesh, const Area& area) const;

    PictureData _drawn;
};

}  // namespace engine
