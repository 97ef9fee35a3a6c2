// The surface of the layout editor, as large as the screen: controls are dragged, resized and switched on it. Every
// edit goes straight into the window's working copy.
#pragma once

#include "engine/scene/Template.h"
#include "game/menus/controls/LayoutEditorControls.h"

class LayoutEditorStage : public engine::Component, public engine::PointerClickHandler {
public:
    // Set by the scene
    const engine::Template* _controlTemplate = nullptr;
    engine::Ref<engine::SceneObject> _controlsParent;  ///< fills the stage
    std::vector<ControlVisual> _controls;
    engine::Ref<LayoutEditorInspector> _inspector;
    engine::Ref<engine::Rectangle> _verticalGuide;
    engine::Ref<engine::Rectangle> _horizontalGuide;
    engine::Ref<engine::SceneObject> _hint;  ///< shown while nothing is selected

    static constexpr float TopBarHeight = 160;
    static constexpr float EdgePadding = 14;
    static constexpr float GridStep = 10;
    static constexpr float SnapDistance = 14;

    engine::Event<> Edited;
    engine::Event<> Touched;  ///< popups over the stage should close

    /// The layout has to outlive the stage.
    void Edit(ControlLayout& work);
    void RefreshViews(bool animate);
    void Deselect();
    LayoutEditorControlView& View(ControlId id) const;

    engine::Vector2 StageSize() const { return engine::Rectangle::Of(Object()).Size(); }
    /// Where controls may lie: inside the safe area and below the top bar.
    engine::Area Area() const;
    /// From the stage's lower left corner.
    engine::Vector2 ToStage(const engine::Vector2& screen) const;

    void ClickControl(LayoutEditorControlView& view);
    void BeginDragControl(LayoutEditorControlView& view, const engine::Vector2& screen);
    void DragControl(LayoutEditorControlView& view, const engine::Vector2& screen);
    void EndDragControl();
    float GetScale(ControlId id) const;
    void SetScale(ControlId id, float scale);

    void OnLateUpdate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void Select(LayoutEditorControlView& view, bool showInspector);
    std::optional<float> SnapTarget(float value, const LayoutEditorControlView& dragged, int axis) const;
    void SetFlag(bool ControlLayoutItem::* flag, bool value);
    void PlaceInspector();

    ControlLayout* _work = nullptr;
    std::vector<engine::Ref<LayoutEditorControlView>> _views;  ///< in the order of _controls
    engine::Ref<LayoutEditorControlView> _selected;
    engine::Vector2 _dragOffset{0};
    engine::Vector2 _layoutSize{0};  ///< of the stage at the last refresh
};
