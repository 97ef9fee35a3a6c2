// The controls of the QA window. Their actions are deferred to the next frame's update; the last one pressed wins.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/gui/Gui.h"
#include "engine/window/Window.h"

class TestWindowGui {
public:
    using Action = std::function<void()>;

    static constexpr float Margin = 10;
    static constexpr engine::GuiText HintLook{.size = 13, .isItalic = true};
    static constexpr engine::GuiText HeaderLook{.size = 17, .isBold = true};
    static constexpr double CopiedSeconds = 1.5;  ///< how long the clipboard confirmation shows

    TestWindowGui(engine::Gui& gui, Action& pending) : gui(gui), _pending(pending) {}

    /// Text comes from the on-screen keyboard. The phone layout in a desktop window has real keys instead.
    static bool IsMobilePlayer() { return engine::DeviceProfile::Current().IsPhone() && !engine::Window::IsOpen(); }

    void Defer(Action action) { _pending = std::move(action); }

    /// A dark plate with the content inside its margins.
    void Panel(const engine::Area& area, const engine::Gui::Content& content) {
        gui.Fill(area, engine::Color::Black.WithAlpha(0.85f));
        gui.Panel({area.min + Margin, area.max - Margin}, content);
    }
    void Section(const std::string& title) {
        gui.Space(8);
        gui.Label(title, HeaderLook);
    }
    void Label(const std::string& text) { gui.Label(text); }
    void Hint(const std::string& text) { gui.Label(text, HintLook); }

    void Button(const std::string& text, Action action, float height = engine::Gui::RowHeight) {
        if (gui.Button(text, height)) Defer(std::move(action));
    }
    void Toggle(const std::string& text, bool isOn, std::function<void(bool)> set) {
        if (gui.Toggle(text, isOn) != isOn) Defer([set = std::move(set), isOn] { set(!isOn); });
    }
    /// A toolbar of two.
    void Choice(const std::array<std::string, 2>& options, bool isSecond, std::function<void(bool isSecond)> set,
                bool isEnabled = true) {
        if (gui.Toolbar(isSecond, options, isEnabled) == int(isSecond)) return;
        Defer([set = std::move(set), isSecond] { set(!isSecond); });
    }

    engine::Gui& gui;

private:
    Action& _pending;
};
