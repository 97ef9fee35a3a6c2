// The contents of the layout editor's stage: a view of each touch control, its handle, and the inspector beside it.
#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/Toggle.h"
#include "game/profile/records/MobileControlsData.h"

namespace engine {
class Label;
}
class LayoutEditorControlView;
class LayoutEditorStage;
class SliderCustom;

// What LayoutEditorControlView::Init needs to dress a view as one particular control.
struct ControlVisual {
    ControlId Id{};
    engine::SpriteRef Hole;  ///< none keeps the view's own plate
    engine::Color HoleColor;
    // Without one, the icon's object is switched off.
    engine::SpriteRef Icon;
    std::string LabelKey;
};

// Resizes its control by the pointer's distance from the control's centre: twice the distance at
// the start gives twice the scale. It doesn't touch the view itself but asks the stage, which
// rounds and limits the scale.
class LayoutEditorResizeHandle : public engine::Component,
                                 public engine::BeginDragHandler,
                                 public engine::DragHandler,
                                 public engine::EndDragHandler {
public:
    void Init(LayoutEditorStage& owner, LayoutEditorControlView& view);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    float DistanceTo(const engine::PointerEvent& event) const;

    engine::Ref<LayoutEditorStage> _owner;
    engine::Ref<LayoutEditorControlView> _view;
    // Set when a drag begins and at least 20 from then on, as OnDrag divides by it.
    float _startDistance = 1;
    float _startScale = 1;
};

/// Its position counts from the stage's lower left corner.
class LayoutEditorControlView : public engine::Component,
                                public engine::PointerClickHandler,
                                public engine::BeginDragHandler,
                                public engine::DragHandler,
                                public engine::EndDragHandler {
public:
    // Set by the scene
    engine::Ref<engine::CanvasGroup> _faceGroup;
    engine::Ref<engine::Picture> _hole;
    engine::Ref<engine::Picture> _icon;
    engine::Ref<engine::SceneObject> _selection;
    engine::Ref<engine::SceneObject> _hiddenOutline;
    engine::Ref<engine::SceneObject> _hiddenBadge;
    engine::Ref<engine::Label> _labelText;
    engine::Ref<LayoutEditorResizeHandle> _handle;

    ControlId Id() const { return _id; }
    engine::Rectangle& Rect() const { return engine::Rectangle::Of(Object()); }
    // Where the view is at this moment, which during a move is not yet its goal.
    engine::Vector2 Center() const { return Rect().AnchoredPosition(); }

    void Init(LayoutEditorStage& owner, const ControlVisual& visual);
    void SetSelected(bool selected);
    // Takes a localisation key, not the text to show.
    void SetLabel(const std::string& key);
    /// Its label goes below it, unless that would be under `bottomLimit`.
    void SetState(const engine::Vector2& center, float scale, bool hidden, float bottomLimit);
    // As SetState, but OnUpdate carries the view to its place and size over the next frames. A
    // later SetState cancels the move.
    void AnimateTo(const engine::Vector2& center, float scale, bool hidden, float bottomLimit);

    void OnUpdate() override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    // A move in progress, advanced by OnUpdate; its time is in seconds.
    struct Move {
        engine::Vector2 from, to;
        float scaleFrom, scaleTo;
        float time = 0;
    };

    void Place(const engine::Vector2& center, float scale);
    void SetLook(const engine::Vector2& center, float scale, bool hidden, float bottomLimit);

    engine::Ref<LayoutEditorStage> _owner;
    ControlId _id{};
    // Empty while the view is at rest.
    std::optional<Move> _move;
};

// The panel with the settings of the selected control. It only reports changes through its events;
// the stage writes them to the layout. Show, SetScale and PlaceNear raise none of these events, so
// the stage can call them while handling one.
class LayoutEditorInspector : public engine::Component {
public:
    // Set by the scene
    engine::Ref<SliderCustom> _size;  ///< in percent
    engine::Ref<engine::Toggle> _hidden;
    engine::Ref<engine::Toggle> _hold;
    engine::Ref<engine::SceneObject> _holdRow;
    engine::Ref<engine::SceneObject> _covered;  ///< hidden while this is shown, since they would overlap

    // In percent. It matches the twentieths to which LayoutEditorStage::SetScale rounds; with a
    // finer step the slider would jump to another value after each change.
    static constexpr float Step = 5;

    // Carries a factor, not percent: 1.25 for a slider at 125.
    engine::Event<float> OnScaleChanged;
    engine::Event<bool> OnHiddenChanged;
    engine::Event<bool> OnHoldChanged;

    bool IsShown() const { return Object().IsActive(); }
    // The hold row is shown only if canHold is set, though the toggle is filled in either way.
    void Show(const ControlLayoutItem& item, bool canHold);
    void Hide() { Object().SetActive(false); }
    // Takes a factor and shows it in whole percent.
    void SetScale(float scale);
    /// On the side of the control that faces the middle.
    void PlaceNear(const LayoutEditorControlView& control, const engine::Area& area);

    void OnCreate() override;
    void OnEnable() override { _covered->SetActive(false); }
    void OnDisable() override {
        // The covered object may already be gone when the scene is torn down.
        if (_covered) _covered->SetActive(true);
    }
};
