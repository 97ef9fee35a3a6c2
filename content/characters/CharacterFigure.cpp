/*
 * Builds a character's bones as nested scene objects and hangs the rendered shapes on them. The
 * names and nesting must match the paths under which CharacterMovements lists its bones, such as
 * Hips/Spine/Torso. All heads and boots are added at once and listed in the skin setter, beside
 * the jacket, arms and legs. AddAimRig needs a finished figure, since it starts from the torso and
 * the head.
 */
#include "content/characters/CharacterFigure.h"

#include "content/Meshes.h"
#include "content/characters/CharacterMovements.h"
#include "content/characters/CharacterShapes.h"
#include "engine/render/HollowBody.h"

using namespace engine;
namespace Bones = CharacterMovements;
namespace BodyShapes = CharacterShapes;

namespace {

MeshRenderer& Cover(SceneObject& bone, const BodyShapes::Part& part) {
    return Content::AddRenderer(bone, part.mesh, {part.material});
}

/// One variant of head or boots; only the first is visible until a skin is set.
template <class Part, class Type>
Ref<Part> AddKind(const std::vector<SceneObject*>& bones, Type type, const BodyShapes::Part& shape) {
    // The part component sits under the first bone, even if its renderers are spread over several.
    SceneObject& holder = SceneObject::Create(EnumName(type), bones.front());
    Part& part = holder.Add<Part>();
    part.type = type;
    for (SceneObject* bone : bones) {
        // The holder itself covers the first bone; each further bone gets a child of the same
        // name. Boots for two feet are thus one part with two renderers.
        Renderer& renderer = Cover(bone == bones.front() ? holder : SceneObject::Create(holder.name, bone), shape);
        renderer.SetEnabled(type == Type::Standard);
        part.renderers.push_back(renderer);
    }
    return part;
}

}  // namespace

SceneObject& Content::AddPart(SceneObject& parent, std::string name, const Vector3& position) {
    SceneObject& part = SceneObject::Create(std::move(name), &parent);
    part.SetLocalPosition(position);
    return part;
}

Content::CharacterFigure Content::AddCharacterFigure(SceneObject& parent) {
    SceneObject& figure = SceneObject::Create("Figure", &parent);
    SceneObject& hips = AddPart(figure, Bones::Hips, {0, BodyShapes::Hips, 0});
    SceneObject& spine = AddPart(hips, Bones::Spine);
    SceneObject& torso = AddPart(spine, Bones::Torso);
    SceneObject& neck = AddPart(torso, Bones::Neck, {0, BodyShapes::Neck, 0});
    SceneObject& head = AddPart(neck, Bones::Head);
    SceneObject& shoulders = AddPart(torso, Bones::Shoulders, {0, BodyShapes::Shoulders, 0});
    auto& animator = figure.Add<Animator>([](Animator& animator) { animator.controller = Bones::Controller(); });
    auto& skin = figure.Add<CharacterSkinSetterTPS>();
    skin.hitBlink = figure.Add<HitBlink>();

    MeshRenderer &jacket = Cover(torso, BodyShapes::Jacket()), &face = Cover(head, BodyShapes::Face());
    skin.jacket = jacket;
    figure.Add<HollowBody>([&](HollowBody& body) { body.parts = {jacket, face}; });  // players walk through each other
    CharacterFigure made{figure, hips, torso, head, animator, skin};
    // Filled left side first, so the left foot or shin holds the boots' part component.
    std::vector<SceneObject*> shins, feet;
    for (int side : {0, 1}) {
        const float aside = side == 0 ? -1 : 1;
        SceneObject& arm = AddPart(shoulders, Bones::Arms[side], {aside * BodyShapes::ShoulderAside, 0, 0});
        // Limbs hang straight down at rest, so each joint lies the length of the bone above it
        // down the y axis.
        SceneObject& forearm = AddPart(arm, Bones::Forearm, {0, -BodyShapes::UpperArm, 0});
        skin.arms.push_back(Cover(arm, BodyShapes::Arm()));
        skin.arms.push_back(Cover(forearm, BodyShapes::Forearm()));
        SceneObject& leg = AddPart(hips, Bones::Legs[side], {aside * BodyShapes::HipAside, 0, 0});
        SceneObject& shin = AddPart(leg, Bones::LowerLeg, {0, -BodyShapes::Thigh, 0});
        skin.legs.push_back(Cover(leg, BodyShapes::Leg()));
        skin.legs.push_back(Cover(shin, BodyShapes::LowerLeg()));
        shins.push_back(&shin);
        feet.push_back(&AddPart(shin, Bones::Foot, {0, -BodyShapes::Shin, 0}));
        SceneObject& hand = AddPart(forearm, Bones::Hand, {0, -BodyShapes::LowerArm, 0});
        // In the order of Side's fields, with the leg as the thigh.
        made.sides[side] = {arm, forearm, hand, leg, shin, *feet.back()};
    }

    // Each member of the enum needs an entry in the table of heads, or the lookup throws. The same
    // goes for boots.
    for (auto& kind : MembersOf<CharacterPartHeadType>()) {
        const auto type = CharacterPartHeadType(kind.value);
        skin.heads.push_back(AddKind<CharacterPartHead>({&head}, type, BodyShapes::Head(type)));
    }
    for (auto& kind : MembersOf<CharacterPartBootsType>()) {
        const auto type = CharacterPartBootsType(kind.value);
        skin.boots.push_back(AddKind<CharacterPartBoots>(feet, type, BodyShapes::Boots(type)));
        // The shaft follows the shin while the foot turns at the ankle, so it is a part of its
        // own. One type can therefore occur twice in skin.boots.
        if (const auto* shaft = BodyShapes::BootShaft(type)) {
            skin.boots.push_back(AddKind<CharacterPartBoots>(shins, type, *shaft));
        }
    }
    return made;
}

AimRig& Content::AddAimRig(const CharacterFigure& figure) {
    return figure.object.Add<AimRig>([&](AimRig& rig) {
        rig._animator = figure.animator;
        // Spine and neck are reached as parents, so a bone put in between would end up in the rig
        // instead.
        rig._spine = figure.torso.Parent();
        rig._neck = figure.head.Parent();
        rig._shoulders = figure.torso.Find(Bones::Shoulders);
    });
}
