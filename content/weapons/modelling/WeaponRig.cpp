#include "content/weapons/modelling/WeaponRig.h"

#include "content/Meshes.h"
#include "content/weapons/WeaponShapes.h"
#include "content/weapons/WeaponSkins.h"
#include "content/weapons/modelling/ShotEffects.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/views/firstperson/GunModelsFPS.h"
#include "game/weapons/views/firstperson/Reach.h"

#include <map>

using namespace engine;

namespace Modelling {

namespace {

/// Where the sleeves point, as seen from the eye: lower than any hand goes, or they would swing up into view.
constexpr Vector3 rightElbow{62, -95, -60}, leftElbow{-70, -100, -35};

/// Skins replace all materials of a renderer, so the unskinned parts are a separate mesh.
struct Meshes {
    MeshRef skinned, trim;

    Meshes(const Solids& solids, const Vector3& origin = Zero)
        : skinned(MakeMesh(solids, {{Paint::Body}, {Paint::Detail}}, origin)),
          trim(MakeMesh(solids, {{Paint::Plain}, {Paint::Glow}}, origin)) {}
};

/// Made once for each weapon, and shared by its models.
struct Kit {
    Meshes whole, frame, slide, magazine, barrel;
    std::vector<Meshes> cords;  ///< one metre long
    std::vector<MaterialRef> standardSkin;

    Kit(WeaponKey weapon, const WeaponShape& shape)
        : whole(shape.Whole()),
          frame(shape.frame),
          slide(shape.slide.solids, shape.slide.pivot),
          magazine(shape.magazine.solids, shape.magazine.pivot),
          barrel(shape.barrel.solids, shape.barrel.pivot) {
        for (const Cord& cord : shape.cords) cords.emplace_back(Solids{Rod(cord.paint, 0, 0, 100, cord.diameter)});
        for (const Color& color : WeaponSkins::StandardColors(weapon)) standardSkin.push_back(Material::Make(color));
    }

    static const Kit& Of(WeaponKey weapon) {
        static auto& kits = *new std::map<WeaponKey, Kit>;
        return kits.try_emplace(weapon, weapon, WeaponShapes::Shape(weapon)).first->second;
    }
};

SceneObject& AddChild(SceneObject& parent, std::string name, const Vector3& centimetres = Zero) {
    SceneObject& child = SceneObject::Create(std::move(name), &parent);
    child.SetLocalPosition(Metres(centimetres));
    return child;
}

/// Puts meshes on objects, in the standard skin until the root's skin setter is given another.
class Dresser {
public:
    Dresser(SceneObject& root, const Kit& kit) : _setter(root.Add<WeaponSkinSetter>()), _kit(kit) {
        _setter.renderersSet.resize(1);
    }

    SceneObject& Dress(SceneObject& object, const Meshes& meshes) {
        if (meshes.skinned) {
            _setter.renderersSet[0].renderers.push_back(
                Content::AddRenderer(object, meshes.skinned, _kit.standardSkin));
        }
        if (meshes.trim) Content::AddRenderer(object, meshes.trim, TrimMaterials());
        return object;
    }

private:
    WeaponSkinSetter& _setter;
    const Kit& _kit;
};

/// With a single collider, since only then is a falling body swept and can't tunnel through the floor.
void AddBody(SceneObject& weapon, const Mesh& whole) {
    auto& box = weapon.Add<BoxCollider>();
    box.SetCenter(whole.center);
    box.SetSize(whole.halfSize * 2.f);
    auto& body = weapon.Add<Rigidbody>();
    body.angularDrag = 0.8f;
    body.SetKinematic(true);
    body.SetInterpolated(true);
    body.SetEnabled(false);
}

Rig AddWeapon(SceneObject& root, SceneObject& holder, WeaponKey key) {
    const WeaponShape& form = WeaponShapes::Shape(key);
    const Kit& kit = Kit::Of(key);
    Dresser dresser(root, kit);
    SceneObject& container = AddChild(holder, "Container");
    SceneObject& weapon = AddChild(container, "Weapon");
    SceneObject& shape = dresser.Dress(AddChild(weapon, "Shape"), kit.frame);
    AddBody(weapon, *WeaponShapes::Get(key));
    Rig rig{root,
            container,
            weapon,
            shape,
            dresser.Dress(AddChild(shape, "Slide", form.slide.pivot), kit.slide),
            dresser.Dress(AddChild(shape, "Magazine", form.magazine.pivot), kit.magazine),
            dresser.Dress(AddChild(shape, "Barrel", form.barrel.pivot), kit.barrel),
            AddChild(weapon, "Muzzle", form.muzzle),
            nullptr,
            nullptr};
    for (size_t i = 0; i < form.cords.size(); ++i) {
        auto& cord = dresser.Dress(AddChild(shape, "Cord", form.cords[i].from), kit.cords[i]).Add<Reach>();
        cord._target = rig.slide;
        cord._stretches = true;
    }
    return rig;
}

void Bind(WeaponModel& model, const Rig& rig) {
    model._skinSetters = {rig.root.Get<WeaponSkinSetter>()};
    model._rigidbody = rig.weapon.Get<Rigidbody>();
    model._container = rig.container;
    model._attackPoint = rig.muzzle;
}

/// `side` is 1 for the right arm and -1 for the left. Its sleeve points to the elbow wherever the hand goes.
void AddArm(SceneObject& root, SceneObject& hand, float side) {
    static const auto& fists = *new std::array{Meshes(Fist(-1)).trim, Meshes(Fist(1)).trim};
    static const auto& wrist =
        *new MeshRef(Meshes({Ball(Plain(0x3B3E48), 0, 0, 6.4f), Rod(Plain(0xE8AF86), 0, 0, 6, 5.4f)}).trim);
    static const auto& sleeve = *new MeshRef(Meshes({Lathe(body, 0, {{7, 7}, {13, 8.6f}, {26, 10}, {90, 12}}),
                                                     Lathe(dark, 0, {{4.5f, 6.8f}, {5, 7.6f}, {8, 7.9f}})})
                                                 .skinned);
    static const auto& cloth = *new MaterialRef(Material::Make(Color::Rgb(0x4A6FA5)));

    Content::AddRenderer(hand, fists[side > 0], TrimMaterials());
    SceneObject& arm = AddChild(hand, "Arm", rightWrist * Vector3(side, 1, 1));
    arm.Add<Reach>()._target = AddChild(root, "Elbow", side > 0 ? rightElbow : leftElbow);
    Content::AddRenderer(arm, wrist, TrimMaterials());
    root.GetOrAdd<CharacterSkinSetterFPS>().arms.push_back(Content::AddRenderer(arm, sleeve, {cloth, cloth}));
}

/// As others hear it, but long enough to be seen.
float ReloadSeconds(const WeaponSounds::List& sounds) {
    const auto reload = std::ranges::find(sounds, "Reload", &WeaponAudioSetting::key);
    return std::max(reload == sounds.end() ? 0 : float(reload->clip->length), 1.4f);
}

void AddHands(SceneObject& root, SceneObject& holder, const WeaponShape& shape) {
    SceneObject& hands = AddChild(holder, "Hands");
    const auto add = [&](const char* name, const std::optional<Hand>& hand, float side) {
        // The bone itself is not turned, so that moves can be written in the weapon's directions.
        SceneObject& bone = AddChild(hands, name, hand ? hand->position : Zero);
        if (!hand) return;
        SceneObject& fist = AddChild(bone, "Fist");
        fist.SetLocalRotation(hand->rotation);
        AddArm(root, fist, side);
    };
    add("Right", shape.right, 1);
    add("Left", shape.left, -1);
}

}  // namespace

const std::vector<MaterialRef>& TrimMaterials() {
    static const auto& materials =
        *new std::vector{Material::Make(Color::White), std::make_shared<Material>(Shader::Find("Unlit"))};
    return materials;
}

void BuildPlainModel(SceneObject& root, WeaponKey weapon) {
    const Kit& kit = Kit::Of(weapon);
    Dresser(root, kit).Dress(root, kit.whole);
}

void BuildFirstPersonModel(SceneObject& root, WeaponKey weapon, const WeaponData& data) {
    const WeaponLooks& looks = WeaponShapes::Looks(weapon);
    const WeaponShape& shape = WeaponShapes::Shape(weapon);
    WeaponMoves moves(shape, data);
    looks.moves(moves);
    // Before the model, whose OnEnable writes parameters that the animator's own would reset.
    auto& animator = root.Add<Animator>();
    animator.controller = moves.Finish();

    SceneObject* holder = &AddChild(root, "Aim", shape.hip);
    for (const char* bone : {"Sway", "Breath", "Action", "Kick", "Tilt"}) holder = &AddChild(*holder, bone);
    AddHands(root, *holder, shape);
    Rig rig = AddWeapon(root, *holder, weapon);
    rig.flash = AddFlash(rig.muzzle, looks.effects);
    if (rig.flash)
        rig.casings = AddCasings(AddChild(rig.flash->Object(), "Port", shape.port - shape.muzzle), root, looks.effects);

    WeaponModelFPS& model = looks.firstPerson(rig);
    Bind(model, rig);
    model._animator = animator;
    model.cameraWeaponAnimation = AddChild(root, "View");
    model._skinSetter = root.Get<CharacterSkinSetterFPS>();
    if (auto* gun = dynamic_cast<GumModelFPS*>(&model)) gun->shotParticle = rig.flash;
    root.SetLayer(Layers::Named("Player Screen Overlay"), true);
    for (auto& renderer : root.GetAllInChildren<Renderer>(true)) renderer->castsShadow = false;
}

void BuildThirdPersonModel(SceneObject& root, WeaponKey weapon, float reloadStretch) {
    const WeaponLooks& looks = WeaponShapes::Looks(weapon);
    // The characters are stocky, and weapons of true size would vanish in their fists: the small ones most of all.
    root.SetLocalScale(Vector3(Lerp(1.9f, 1.25f, Length(WeaponShapes::Get(weapon)->halfSize) / 0.45f)));
    if (looks.grip == Grip::Throw) root.SetLocalPosition({0, 0.1f, 0.03f});
    Rig rig = AddWeapon(root, root, weapon);
    // Larger, since it tells from afar where a shot came from.
    ShotEffects effects = looks.effects;
    effects.flash *= 2;
    rig.flash = AddFlash(rig.muzzle, effects);

    WeaponModelTPS& model = looks.thirdPerson(rig);
    Bind(model, rig);
    model.arm = looks.grip == Grip::Bow ? ArmSide::Left : ArmSide::Right;
    model.animationSet = WeaponMovements::Set(looks.grip, ReloadSeconds(looks.sounds) * reloadStretch);
    model._audioKeyDraw = "Draw";
    model._audioKeyAttack = "Attack";
    model._audioKeyReload = "Reload";
    if (auto* gun = dynamic_cast<GumModelTPS*>(&model)) gun->_shotParticle = rig.flash;
    root.SetLayer(Layers::Named("Ignore Player"), true);
}

}  // namespace Modelling
