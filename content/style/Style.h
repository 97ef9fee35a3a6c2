// How the game looks. Menus are built with `ui`, so that a colour or a size is changed here for all.
#pragma once

#include "engine/ui/WidgetKit.h"

namespace Style {

using engine::Color;

inline constexpr Color Panel = Color::Rgb(0x241B40);
inline constexpr Color Card = Color::Rgb(0x574B80);  ///< light enough for black weapons
inline constexpr Color Button = Color::Rgb(0x6A58B0);
inline constexpr Color Selected = Color::Rgb(0xFFDE4A);
inline constexpr Color SelectedText = Color::Rgb(0x3B2500);
inline constexpr Color Unselected = Color::Black.WithAlpha(0.5f);
inline constexpr Color OverScene = Color::Rgb(0x1B1530, 0.94f);  ///< hides the texts of the scene behind it
inline constexpr Color Muted = Color::Rgb(0xA89EBA);
inline constexpr Color Good = Color::Rgb(0x5FD068);
inline constexpr Color Bad = Color::Rgb(0xF0524A);
inline constexpr Color Warning = Color::Rgb(0xFF9F43);

/// The tint of a light button under the mouse. More would turn yellow into green.
inline constexpr Color LightHovered{1.05f, 1.05f, 1.05f, 1.8f};

/// A corner radius that makes any plate round.
inline constexpr float Round = 1000;

/// A layer above others is a canvas of its own.
enum Layer { Hud = 0, Menus = 10, Popups = 20, Notices = 30, Loading = 35, Connection = 40, Update = 50, Testers = 60 };

const engine::WidgetKit& Widgets();

}  // namespace Style

/// The name by which menus build their widgets.
inline const engine::WidgetKit& ui = Style::Widgets();
