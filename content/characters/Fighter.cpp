/*
 * Turns a plain character figure into one that can be fought, with hit boxes, a ragdoll, points to
 * aim at, an ice block, a damage number and a death sign. LimbsOf is the table of the body's boxes
 * that both AddHitBoxes and AddRagdoll read, so what is hit and what falls agree. AddFighter puts
 * the parts together and returns references to them. AddOutline comes afterwards, since it needs
 * the finished ragdoll and the player's controller. Ragdoll parts, ice block and death sign are
 * built switched off.
 */
#include "content/characters/Fighter.h"

#include "content/characters/CharacterShapes.h"
#include "content/characters/CombatSounds.h"
#include "content/pictures/IconPen.h"
#include "content/places/Blocks.h"
#include "content/style/Style.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Layers.h"
#include "engine/render/SceneGeometry.h"
#include "engine/render/meshes/Shapes.h"
#include "engine/ui/Canvas.h"
#include "game/character/animation/AnimationOutsideWeapons.h"
#include "game/character/death/HitFeedback.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/input/AutoCombatTarget.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/match/replicas/RemoteStates.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/effects/PathCurve.h"

using namespace engine;
using Content::AddHitBox;
using Content::AddPart;
using Content::CharacterFigure;
using WeaponSpace::HitType;

namespace {

/// A part of the body as a box around its bone.
struct HitLimb {
    SceneObject& bone;
    Vector3 center, size;
    std::optional<HitType> hit;  ///< none for what is too thin or too hidden to be worth a hit box
    float mass;
    SceneObject* hangsOn = nullptr;
    Vector3 minAngles = Zero, maxAngles = Zero;
};

/// Parents come before their children.
std::vector<HitLimb> LimbsOf(const CharacterFigure& figure) {
    using enum HitType;
    SceneObject &hips = figure.hips, &torso = figure.torso;
    // clang-format off
    std::vector<HitLimb> limbs = {
        {hips,        {0, -0.02f, 0},     {0.4f, 0.14f, 0.24f},  {},            12},
        {torso,       {0, 0.21f, -0.04f}, {0.46f, 0.52f, 0.36f}, Normal,        20, &hips,  {-30, -30, -20}, {55, 30, 20}},
        {figure.head, {0, 0.19f, 0},      {0.38f, 0.4f, 0.37f},  Vulnerability, 5,  &torso, {-45, -50, -30}, {45, 50, 30}},
    };
    for (const CharacterFigure::Side& side : figure.sides) {
        // The first of the sides is the left one, and comparing addresses tells them apart, so the
        // loop has to go by reference.
        const bool isLeft = &side == figure.sides;
        // These two mirror the sideways limits, so that one row serves both arms. With 60 inwards
        // and 100 outwards, the left arm gets -100 to 60 around z and the right one -60 to 100.
        const auto from = [&](float x, float y, float inwards, float outwards) { return Vector3(x, -y, isLeft ? -outwards : -inwards); };
        const auto to   = [&](float x, float y, float inwards, float outwards) { return Vector3(x, y, isLeft ? inwards : outwards); };
        // Elbows and knees bend around one axis and in one direction: the forearm from -140 to 0,
        // the shin from 0 to 130. The shin's box reaches down to -0.43 and so takes in the foot.
        for (const HitLimb& limb : std::initializer_list<HitLimb>{
            {*side.arm,     {0, -0.11f, 0},     {0.17f, 0.35f, 0.19f}, Normal, 3, &torso,           from(-150, 70, 60, 100), to(50, 70, 60, 100)},
            {*side.forearm, {0, -0.15f, 0},     {0.15f, 0.33f, 0.16f}, {},     2, side.arm.Get(),   {-140, 0, 0},            Zero},
            {*side.thigh,   {0, -0.19f, 0},     {0.2f, 0.42f, 0.22f},  Normal, 8, &hips,            from(-105, 20, 5, 40),   to(25, 20, 5, 40)},
            {*side.shin,    {0, -0.22f, 0.02f}, {0.19f, 0.42f, 0.24f}, Resist, 5, side.thigh.Get(), Zero,                    {130, 0, 0}},
        }) limbs.push_back(limb);
    }
    // clang-format on
    return limbs;
}

void AddHitBoxes(const CharacterFigure& figure) {
    for (const HitLimb& limb : LimbsOf(figure)) {
        // Hips and forearms have no hit type and get no hit box, although they still take part in
        // the ragdoll.
        if (!limb.hit) continue;
        AddHitBox(limb.bone, limb.center, limb.size + 0.04f).type = *limb.hit;  // a graze counts
    }
}

/// Covers the same pixels as a part of the body and a rim around it, but from behind the body, so that it shows only
/// around the silhouette. White while the player can't be hurt.
class OutlineRenderer : public MeshRenderer {
public:
    // Set by the scene
    Ref<RemoteShooterController> _player;
    Ref<Renderer> _worn;  ///< the part, if it is one that a skin may hide

    void Describe(SceneGeometry& scene) const override {
        constexpr float nearest = 0.35f;  // players walk through each other
        const Vector3 eye = scene.view.position, place = Object().Position(), feet = _player->Object().Position();
        const float distance = Distance(eye, place);
        if (distance < nearest || (_worn && !_worn->IsEnabled())) return;

        // The rim is 0.7% of half the view's height at this distance, so it looks equally wide
        // near and far until it reaches its limit of 0.1 m.
        const float rim = std::min(0.007f * scene.view.HalfSizeAt(distance).y, 0.1f);
        // Dividing the rim by the outermost corner makes it equally thick on each axis, however
        // long the limb. A box 0.34 m wide has its corner at 0.17, and a rim of 0.034 widens it by
        // a factor of 1.2.
        const Vector3 corner = (mesh->center + mesh->halfSize) * Object().LocalScale();
        const Vector4 widening(One + rim / corner, 1);
        // Close behind the body, or a wall at its back would hide the outline.
        const float behind = std::max(Distance(eye, {feet.x, place.y, feet.z}) + 0.35f, distance + 0.2f) + rim;
        // Solids of other objects may already be in the scene; those from this index on belong to
        // this outline.
        const size_t first = scene.solids.size();
        MeshRenderer::Describe(scene);
        for (Solid& solid : std::span(scene.solids).subspan(first)) {
            for (int axis = 0; axis < 3; ++axis) {
                Vector4& row = solid.instance.rows[axis];
                row *= widening;
                // Scales the solid about the eye, which leaves it on the same pixels. With a
                // distance of 4 and `behind` at 4.5 the factor is 1.125: a point 4 m away moves to
                // 4.5 m along the same ray.
                row += (row - Vector4(0, 0, 0, eye[axis])) * (behind / distance - 1);
            }
            solid.isLarge = false;  // no depth pre-pass, since the body covers most of it
            solid.look.isShadedPerVertex = true;
            if (_player->IsImmortal()) solid.instance.glow = Vector4(1, 1, 1, 0);
        }
    }
};

template <class Kind = MeshRenderer>
Kind& AddSolid(SceneObject& object, const MeshRef& mesh, const MaterialRef& material) {
    auto& renderer = object.Add<Kind>();
    renderer.mesh = mesh;
    renderer.sharedMaterials = {material};
    renderer.castsShadow = false;
    return renderer;
}

IceBlockEffectRemote& AddIceBlock(SceneObject& body, const CharacterFigure& figure) {
    static const auto& shape =
        *new MeshRef(MeshBuilder("Ice")
                         .Add(*Shapes::Box(), {0, 0.98f, 0.1f}, {1, 1.96f, 1.05f})
                         .Add(*Shapes::Box(), {0, 0.3f, 0.1f}, {1.05f, 0.6f, 1.05f}, Color::White, Euler(0, 40, 0))
                         .Build());
    static const auto& ice = *new MaterialRef(Material::Make(Color::Rgb(0xA6E4FF, 0.5f), Color::Rgb(0x1D4A66)));
    SceneObject& block = AddPart(body, "Ice Block");
    AddSolid(block, shape, ice);
    // The effect below sits on the body and not on the block, so switching the block off does not
    // switch off the effect.
    block.SetActive(false);
    return body.Add<IceBlockEffectRemote>([&](IceBlockEffectRemote& effect) {
        effect._iceBlockModel = block;
        effect._animator = figure.animator;
        effect._soundFreeze = CombatSounds::Get().freeze;
        effect._soundUnfreeze = CombatSounds::Get().unfreeze;
    });
}

/// A hundred units to the metre.
SceneObject& AddSignBoard(SceneObject& parent, const char* name, float height) {
    SceneObject& board = AddPart(parent, name, Up * height);
    board.SetLocalScale(Vector3(0.01f));
    board.Add<Canvas>([](Canvas& canvas) {
        canvas.mode = CanvasMode::World;
        canvas.receivesPointers = false;
        canvas.isBeforeSolids = true;
    });
    return board;
}

SpriteRef Skull() {
    IconPen::Line outline = IconPen::Arc({50, 56}, 36, -130, 130);
    // Adds the jaw and closes the line at the arc's first point. The braces copy front() before
    // insert can move the points in memory.
    outline.insert(outline.end(), {{68, 28}, {68, 10}, {32, 10}, {32, 28}, outline.front()});
    return IconPen::Draw(
        {outline, IconPen::Arc({36, 52}, 5), IconPen::Arc({64, 52}, 5), {{44, 12}, {44, 24}}, {{56, 12}, {56, 24}}});
}

EnemyDieEffect& AddDieEffect(SceneObject& parent) {
    static const auto& skull = *new SpriteRef(Skull());
    SceneObject& board = AddSignBoard(parent, "Die Effect", 1.5f);
    auto& effect = board.Add<EnemyDieEffect>();
    effect._image = Rectangle::Create("Skull", &board, Placement::Sized(80, 80)).Object().Add<Picture>();
    effect._image->sprite = skull;
    effect._image->color = Style::Bad;
    // The path is a child of the board and shares its scale, so its 110 units are a climb of 1.1
    // m.
    effect._path = AddPart(board, "Path").Add<PathCurve>();
    effect._path->AddPoint(Zero, Up * 30.f);
    effect._path->AddPoint(Up * 110.f, Up * 30.f);
    effect._speedCurve = Curve::Smooth({{0, 0}, {0.3f, 0.65f}, {1, 1}});
    effect._scaleCurve = Curve::Smooth({{0, 0.3f}, {0.15f, 1.25f}, {0.3f, 1}, {1, 1}});
    effect._transparencyCurve = Curve::EaseInOut(0.6f, 1, 1, 0);
    board.SetActive(false);
    return effect;
}

}  // namespace

RagdollSwitcher& Content::AddRagdoll(const CharacterFigure& figure) {
    auto& ragdoll = figure.object.Add<RagdollSwitcher>();
    ragdoll._animator = figure.animator;
    ragdoll._discardingForceScale = 3;
    for (const HitLimb& limb : LimbsOf(figure)) {
        limb.bone.SetLayer(Layers::Named("Ignore Player"));
        ragdoll._rigidbodies.push_back(limb.bone.Add<Rigidbody>([&](Rigidbody& body) {
            // Until the ragdoll is switched on, bodies, colliders and joints are disabled and the
            // bodies kinematic, so that the animator moves the bones and physics does not.
            body.SetEnabled(false);
            body.SetKinematic(true);
            body.SetInterpolated(true);
            body.mass = limb.mass;
            body.angularDrag = 0.85f;
        }));
        ragdoll._parts.push_back(limb.bone.Add<BoxCollider>([&](BoxCollider& box) {
            box.SetEnabled(false);
            box.SetCenter(limb.center);
            box.SetSize(limb.size * 0.9f);  // neighbours that are not joined must not start in each other
            box.friction = 1;
        }));
        if (!limb.hangsOn) continue;
        ragdoll._parts.push_back(limb.bone.Add<Joint>([&](Joint& joint) {
            joint.SetEnabled(false);
            // The limb that this one hangs on must already have its body, which is why LimbsOf
            // lists parents first; in another order Get would not find it.
            joint.connectedBody = limb.hangsOn->Get<Rigidbody>();
            joint.minAngles = limb.minAngles;
            joint.maxAngles = limb.maxAngles;
        }));
    }
    return ragdoll;
}

void Content::AddOutline(const Fighter& fighter, RemoteShooterController& player) {
    // A glow, which the colours of a hat's mesh don't tint
    static const auto& red = *new MaterialRef(Material::MakeUnlit(Color::Black, Color::Rgb(0xFF3B30)));
    // Hangs a box on the bone, so that it follows the animation, and lists it with the ragdoll's
    // parts of the living, since the rim is meant for a living player.
    const auto add = [&](SceneObject& bone, const Vector3& center, const Vector3& size) -> OutlineRenderer& {
        SceneObject& box = AddPart(bone, "Outline", center);
        box.SetLocalScale(size);
        auto& outline = AddSolid<OutlineRenderer>(box, Shapes::Box()->rough, red);
        outline._player = player;
        fighter.ragdoll._partsOfTheLiving.push_back(outline);
        return outline;
    };
    const CharacterFigure& figure = fighter.figure;
    // These boxes are separate from LimbsOf and slightly slimmer, so a change to the body's shape
    // concerns both places. The shin's box ends at -0.32, above the foot, which the boots outline
    // further down.
    for (const CharacterFigure::Side& side : figure.sides) {
        add(*side.arm, {0, -0.11f, 0}, {0.16f, 0.35f, 0.18f});
        add(*side.forearm, {0, -0.15f, 0}, {0.14f, 0.33f, 0.155f});
        add(*side.thigh, {0, -0.19f, 0}, {0.19f, 0.42f, 0.21f});
        add(*side.shin, {0, -0.15f, 0}, {0.17f, 0.34f, 0.2f});
    }
    add(figure.head, {0, 0.17f, 0}, {0.34f, 0.34f, 0.33f});
    add(figure.head, {0, 0.16f, -0.02f}, {0.39f, 0.09f, 0.07f});  // the ears
    add(figure.torso, {0, 0.2f, 0}, {0.44f, 0.5f, 0.27f});
    add(figure.torso, {0, 0.27f, -0.2f}, {0.33f, 0.36f, 0.17f});  // the backpack
    // All the boots get outlines now, and _worn lets Describe skip those that are hidden. A later
    // change of skin thus needs no new outlines.
    for (const auto& boots : figure.skin.boots) {
        for (const Ref<Renderer>& worn : boots->renderers) {
            const Mesh& mesh = *worn->Object().Get<MeshRenderer>()->mesh;
            add(worn->Object(), mesh.center, mesh.halfSize * 2.f)._worn = worn;
        }
    }
    for (const auto& head : figure.skin.heads) {
        // Centre zero and scale one, since the hat's own mesh, swapped in next, already has its
        // place and size.
        OutlineRenderer& outline = add(head->Object(), Zero, One);
        outline.mesh = head->Object().Get<MeshRenderer>()->mesh;  // a box would stand out beside round hats
        outline.sharedMaterials = {red, red};
        outline._worn = head->renderers.front();
    }
}

TextDMG& Content::AddDamageNumber(SceneObject& parent, float height) {
    SceneObject& board = AddSignBoard(parent, "Damage Number", height);
    SceneObject& container = Rectangle::Create("Container", &board, Placement::Sized(0, 0)).Object();
    auto& number = board.Add<TextDMG>();
    number._textContainer = container;
    number._textDmg = ui.Text(container, "Damage", "", Placement::Sized(200, 60), TextLook::Scene, Anchor::Center);
    number._textDmg->SetFontSize(28);
    number._critColor = Style::Selected;
    number._scalecoeff = 1.06f;  // grows with the distance, so that it can be read across a map
    number._path = AddPart(board, "Path").Add<PathCurve>();
    number._path->AddPoint({60, 0, -20}, {10, 40, 0});
    number._path->AddPoint({110, 30, -20}, {15, -25, 0});
    number._speedT = Curve::Linear(0, 0, 1, 1);
    number._rotateT = Curve::EaseInOut(0.5f, 0, 1, 0.15f);
    number._scaleT = Curve::EaseInOut(0.7f, 0, 1, 1);
    return number;
}

Content::Fighter Content::AddFighter(SceneObject& root, SceneObject& body) {
    const CharacterFigure figure = AddCharacterFigure(body);
    root.Add<AnimationOutsideWeapons>()._animator = figure.animator;
    // A hit tints the figure red with a strength of 0.8, which fades to nothing within 0.18 s.
    figure.skin.hitBlink->gradient = Gradient(Color::Rgb(0xFF3B2E, 0.8f), Color::Rgb(0xFF3B2E, 0));
    figure.skin.hitBlink->animationTime = 0.18f;
    AddHitBoxes(figure);
    auto& target = root.Add<AutoCombatTarget>();
    // The points are children of the bones and so follow the animation. The brow lies at 0.19, the
    // same height as the centre of the head's hit box.
    target.TargetPoints = {AddPart(figure.torso, "Chest", Up * 0.25f), AddPart(figure.head, "Brow", Up * 0.19f)};
    // Braces evaluate from left to right, so the components are added in the order of Fighter's
    // fields.
    return {figure,
            AddAimRig(figure),
            root.Add<HitBoxesOwner>(),
            target,
            AddRagdoll(figure),
            AddIceBlock(body, figure),
            AddDamageNumber(root, 1.5f),
            AddDieEffect(root)};
}
