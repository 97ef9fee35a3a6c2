/*
 * Registers the character skins as assets, made from the rows of a table and their prices.
 * Register goes through the categories, looks up the prices at once and leaves the materials and
 * the picture of a skin to a loader that runs on demand. Draw poses a figure from the common body
 * parts in the row's colours. The catalogue that lists the categories is registered last, once it
 * is full.
 */
#include "content/skins/CharacterSkins.h"

#include "content/TableRows.h"
#include "content/characters/CharacterShapes.h"
#include "content/pictures/MeshPicture.h"
#include "content/shop/Prices.h"
#include "game/skins/CharacterSkinsStorage.h"

using namespace engine;

namespace {

constexpr const char* table = "skins/CharacterSkins.json";

struct SkinRow {
    DataFiles::ColorCell jacket;
    DataFiles::ColorCell arms;
    DataFiles::ColorCell legs;
    CharacterPartHeadType headType = CharacterPartHeadType::Standard;
    std::optional<DataFiles::ColorCell> head;
    CharacterPartBootsType bootsType = CharacterPartBootsType::Standard;
    std::optional<DataFiles::ColorCell> boots;
};
// Boost.Describe reports just the members named here, so a new field has to join this list too.
BOOST_DESCRIBE_STRUCT(SkinRow, (), (jacket, arms, legs, headType, head, bootsType, boots))

/// The figure in that skin, standing still.
SpriteRef Draw(const std::string& name, const SkinRow& skin) {
    using namespace CharacterShapes;
    MeshBuilder mesh("Figure");
    std::vector<Color> colors;
    const auto add = [&](const Part& part, const Vector3& joint, const std::optional<DataFiles::ColorCell>& color,
                         const Quaternion& turn = Identity) {
        // Colours and mesh parts have to stay in step. The builder starts with a part open, so the
        // first piece must not ask for another.
        if (!colors.empty()) mesh.NextPart();
        mesh.Add(*part.mesh, joint, One, Color::White, turn);
        colors.push_back(color.value_or(part.material->BaseColor()));
        if (part.mesh->PartCount() > 1) colors.push_back(Color::White);  // no skin covers the second
    };
    add(Jacket(), Zero, skin.jacket);
    add(Face(), Up * Neck, {});
    add(Head(skin.headType), Up * Neck, skin.head);
    for (const float side : {-1.f, 1.f}) {
        const Vector3 shoulder{side * ShoulderAside, Shoulders, 0}, hip{side * 0.11f, 0, 0};
        // The sign of the side mirrors the pose. The forearm bends by 30 degrees within the arm's
        // own turn, so it follows when the arm's pose is changed.
        const Quaternion arm = Euler(0, side * -30, side * 16), forearm = arm * Euler(-30, 0, 0);
        add(Arm(), shoulder, skin.arms, arm);
        add(Forearm(), shoulder - arm * Up * UpperArm, skin.arms, forearm);
        add(Leg(), hip, skin.legs);
        add(LowerLeg(), hip - Up * Thigh, skin.legs);
        if (const Part* shaft = BootShaft(skin.bootsType)) add(*shaft, hip - Up * Thigh, skin.boots);
        add(Boots(skin.bootsType), hip - Up * (Thigh + Shin), skin.boots);
    }
    return DrawMesh(name, *mesh.Build(), colors, {96, 176, Euler(-6, 0, 0) * Euler(0, 200, 0)});
}

// Null records that the row names no colour. Draw handles the same case by falling back to the
// part's own colour.
MaterialRef Cover(const std::optional<DataFiles::ColorCell>& color) { return color ? Material::Make(*color) : nullptr; }

std::shared_ptr<CharacterSkinData> Make(const std::string& key, const SkinRow& row, const Prices::Terms& terms) {
    auto skin = std::make_shared<CharacterSkinData>();
    skin->key = key;
    skin->sprite = Draw(key, row);
    skin->jacket = Material::Make(row.jacket);
    // Both fields share one material, so a change through either shows in both.
    skin->arms = skin->armsFPS = Material::Make(row.arms);
    skin->legs = Material::Make(row.legs);
    skin->headType = row.headType;
    skin->head = Cover(row.head);
    skin->bootsType = row.bootsType;
    skin->boots = Cover(row.boots);
    terms.ApplyTo(*skin);
    return skin;
}

}  // namespace

void CharacterSkins::Register() {
    auto catalogue = std::make_shared<CharacterSkinsStorage>();
    for (auto& member : MembersOf<CSkinCategoryType>()) {
        CharacterSkinsStorage::CharacterSkinsCategoryContainer category{.type = CSkinCategoryType(member.value)};
        DataFiles::ReadRows<SkinRow>(table, member.name, [&](auto& key, const SkinRow& row) {
            // Looked up here and not in the loader, so a missing price stops the registration
            // instead of the first use of the skin.
            const Prices::Terms terms = Prices::OfCharacterSkin(key);
            AssetReference<CharacterSkinData> reference("CharacterSkins/" + key);
            // Captures copies of the key, the row and the terms, since the loader can run after
            // this callback has returned.
            Assets::Register<CharacterSkinData>(reference.key, {}, [=] { return Make(key, row, terms); });
            // The first skin of a category also provides the category's picture; a category
            // without rows has none.
            if (!category.sprite) category.sprite = Draw(std::string(member.name), row);
            category.itemsReferences.push_back({key, reference});
        });
        catalogue->categories.push_back(std::move(category));
    }
    Assets::Register<CharacterSkinsStorage>("CharacterSkinsStorage", {}, [catalogue] { return catalogue; });
}
