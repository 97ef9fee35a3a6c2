/*
 * Builds things that the player can use and the widgets that stand beside them. AddWorldCanvas
 * scales widget units to metres, and both AddLettering and the prompt of MakeUsable stand on such
 * a canvas. MakeUsable turns an object into a trigger with a prompt and returns that prompt;
 * AddWeaponsBasket hands it to the component on the same object, together with the animator that
 * moves the lid.
 */
#include "content/places/Usables.h"

#include "content/Meshes.h"
#include "content/places/Paints.h"
#include "content/ui/MenuParts.h"
#include "content/weapons/WeaponShapes.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/ui/Canvas.h"
#include "game/weapons/core/loadout/WeaponsBasket.h"
#include "game/world/effects/LookAtCamera.h"
#include "game/world/interaction/InteractionController.h"

using namespace engine;

static constexpr float unitsPerMetre = 200;

SceneObject& Content::AddWorldCanvas(SceneObject& place, const char* name, const Vector3& position) {
    SceneObject& object = AddGroup(place, name, position);
    object.SetLocalScale(Vector3(1 / unitsPerMetre));
    object.Add<Canvas>([](Canvas& canvas) {
        canvas.mode = CanvasMode::World;
        // Lettering must not catch pointers; MakeUsable switches this on again for its button.
        canvas.receivesPointers = false;
    });
    return object;
}

void Content::AddLettering(SceneObject& place, const char* textKey, const Vector3& position, float width) {
    // A width of 2.6 m gives 520 units; the height of 100 units is half a metre.
    const Placement area = Placement::At(Anchor::Center, {0, 0}, {width * unitsPerMetre, 100});
    AddText(AddWorldCanvas(place, "Lettering", position), textKey, area, TextLook::Title, Anchor::Center)
        .SetSizeRange(30, 72);
}

PopUpInteractions& Content::MakeUsable(SceneObject& thing, const Vector3& size, const char* textKey) {
    // Tag and layer of the thing itself are replaced, so a thing that has to keep its own should
    // pass a child instead.
    thing.tag = InteractionController::Tag;
    thing.SetLayer(Layers::Named("Ignore Weapons And Player"));
    thing.Add<BoxCollider>([&](BoxCollider& box) {
        box.SetCenter(Up * (size.y / 2));
        box.SetSize(size);
        box.isTrigger = true;
    });

    // Three nested objects, so that each transform has one job: the first turns with the camera,
    // the second scales, the canvas stands aside. The height is capped: a box 1.1 m high puts the
    // prompt at 1.4 m, one of 2.5 m at 1.6 m.
    SceneObject& sign = AddGroup(thing, "Prompt", Up * std::min(size.y + 0.3f, 1.6f));
    sign.Add<LookAtCamera>()._inverse = true;
    SceneObject& object = AddGroup(sign, "Pop Up");  // grows and shrinks as it comes and goes
    object.Add<SwitchingComponent>().SetSwitchTime(0.15f);
    auto& prompt = object.Add<PopUpInteractions>();
    // To the right of the player's own head, which is between the camera and the thing.
    SceneObject& canvas = AddWorldCanvas(object, "Canvas", {1.3f, 0, 0});
    canvas.SetLocalScale(canvas.LocalScale() * 0.85f);
    canvas.Get<Canvas>()->receivesPointers = true;
    canvas.Get<Canvas>()->SetSortingOrder(Style::Hud + 1);  // above the zones of the touch controls
    PushButton& button = ui.Button(canvas, textKey, "", Placement::At(Anchor::Center, {0, 0}, {400, 96}));
    button.clicked.Subscribe(prompt, [&prompt] { prompt.TryInteract(); });
    // The button gets no text of its own, because this label has to leave 100 units free at the
    // left. The key and the sign share that place and end at 84.
    AddText(button.Object(), textKey, Placement::Fill({100, 8, 16, 8}), TextLook::Heading, Anchor::Center)
        .SetSizeRange(22, 40);
    const Placement left = Placement::At(Anchor::Left, {16, 0}, {68, 68});
    prompt._buttonView = object.Add<ButtonInteractionView>([&](ButtonInteractionView& view) {
        view._textButtonInteractions = ui.Text(button.Object(), "Key", "", left, TextLook::Title, Anchor::Center);
        view._textButtonInteractions->color = Style::Selected;
        view._buttonImage = AddSign(button.Object(), Icon::Play, left).Object();
    });
    return prompt;
}

static std::shared_ptr<const AnimationController> LidMovements() {
    const auto state = [](const char* name, float angle, const char* other) {
        const auto pose = [angle](Pose& pose, float, const Animator&) { pose.Turn(0, {angle, 0, 0}); };
        // Each state leaves when the parameter contradicts it: Closed has angle 0 and leaves when
        // InOpen is true, Open has -105 and leaves when it is false.
        const auto leaves = [angle](const Animator& animator) { return animator.GetBool("InOpen") == (angle == 0); };
        return AnimationState{
            name, MakeClip({.name = name, .pose = pose}), {{.to = other, .when = leaves, .seconds = 0.25f}}};
    };
    return std::make_shared<AnimationController>(
        AnimationController{{"Lid"},
                            {{"InOpen", AnimationParameterType::Bool}},
                            {{"Lid", {state("Closed", 0, "Open"), state("Open", -105, "Closed")}}}});
}

void Content::AddWeaponsBasket(SceneObject& place, const Vector3& foot, float yaw) {
    SceneObject& basket = AddGroup(place, "Weapons Basket", foot, yaw);
    Add(basket, Colors().navy, {.size = {1.7f, 0.62f, 0.9f}});
    AddDecor(basket, Colors().lamp, {Up * 0.6f, {1.5f, 0.03f, 0.72f}});
    // The origin is the hinge, at the upper back edge of the box, so the lid's parts are centred
    // 0.45 m in front of it.
    SceneObject& lid = AddGroup(basket, "Lid", {0, 0.62f, -0.45f});
    Add(lid, Colors().orange, {.base = {0, 0, 0.45f}, .size = {1.76f, 0.24f, 0.96f}, .isSolid = false});
    for (float x : {-0.55f, 0.55f}) {
        AddDecor(lid, Colors().yellow, {{x, -0.01f, 0.45f}, {0.16f, 0.28f, 1}});
        AddDecor(basket, Colors().yellow, {{x, 0, 0}, {0.16f, 0.6f, 0.94f}});
    }
    // Flipping z lays the second weapon opposite the first, at {-0.18, 0.68, 0.18} after {0.18,
    // 0.68, -0.18}; a third would land on the first.
    for (float z = -0.18f; WeaponKey key : {WeaponKey::SCAR, WeaponKey::Remington870}) {
        SceneObject& weapon = AddGroup(basket, "Weapon");
        weapon.SetLocalPose({-z, 0.68f, z}, Euler(0, z < 0 ? -90 : 90, 80));
        AddRenderer(weapon, WeaponShapes::Get(key), {Colors().metal, Colors().orange});
        z = -z;
    }
    basket.Add<WeaponsBasket>([&](WeaponsBasket& usable) {
        usable._popUpInteractions = MakeUsable(basket, {1.9f, 1.1f, 1.1f}, "World.Weapons");
        usable._animator = basket.Add<Animator>([](Animator& animator) { animator.controller = LidMovements(); });
    });
}
