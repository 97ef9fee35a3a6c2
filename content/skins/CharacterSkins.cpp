#include "content/skins/CharacterSkins.h"

#include "content/TableRows.h"
#include "content/pictures/MeshPicture.h"
#include "engine/render/Shapes.h"
#include "game/skins/CharacterSkinsStorage.h"

using namespace engine;

namespace {

constexpr const char* table = "skins/CharacterSkins.json";
const Color skinColor = Color::Rgb(0xE0A67E), leather = Color::Rgb(0x2A2622);

struct SkinRow {
    DataFiles::ColorCell jacket;
    DataFiles::ColorCell arms;
    DataFiles::ColorCell legs;
    CharacterPartHeadType headType = CharacterPartHeadType::Standard;
    std::optional<DataFiles::ColorCell> head;
    CharacterPartBootsType bootsType = CharacterPartBootsType::Standard;
    std::optional<DataFiles::ColorCell> boots;
    SkinUnlockType unlockType = SkinUnlockType::Purchase;
    Resource price;
    std::string inscription;
};
BOOST_DESCRIBE_STRUCT(SkinRow, (),
                      (jacket, arms, legs, headType, head, bootsType, boots, unlockType, price, inscription))

/// A small figure in the skin's colours, seen from the front.
SpriteRef Draw(const std::string& name, const SkinRow& skin) {
    static const MeshRef figure = [] {
        MeshBuilder mesh("Figure");
        mesh.Add(*Shapes::Box(), {0, 1.15f, 0}, {0.46f, 0.56f, 0.26f}).NextPart();
        for (float side : {-1.f, 1.f}) {
            mesh.Add(*Shapes::Box(), {side * 0.31f, 1.14f, 0}, {0.14f, 0.56f, 0.17f}, Color::White,
                     Euler(0, 0, side * 7));
        }
        mesh.NextPart();
        for (float side : {-1.f, 1.f}) mesh.Add(*Shapes::Box(), {side * 0.12f, 0.5f, 0}, {0.19f, 0.76f, 0.21f});
        mesh.NextPart().Add(*Shapes::Sphere(), {0, 1.62f, 0}, Vector3(0.34f)).NextPart();
        for (float side : {-1.f, 1.f}) mesh.Add(*Shapes::Box(), {side * 0.12f, 0.06f, -0.04f}, {0.21f, 0.13f, 0.32f});
        return mesh.Build();
    }();
    const Color colors[] = {skin.jacket, skin.arms, skin.legs, skin.head ? *skin.head : skinColor,
                            skin.boots ? *skin.boots : leather};
    return DrawMesh(name, *figure, colors, {80, 128, Euler(-8, 0, 0) * Euler(0, 22, 0)});
}

MaterialRef Cover(const std::optional<DataFiles::ColorCell>& color) { return color ? Material::Make(*color) : nullptr; }

std::shared_ptr<CharacterSkinData> Make(const std::string& key, const SkinRow& row) {
    auto skin = std::make_shared<CharacterSkinData>();
    skin->key = key;
    skin->sprite = Draw(key, row);
    skin->jacket = Material::Make(row.jacket);
    skin->arms = skin->armsFPS = Material::Make(row.arms);
    skin->legs = Material::Make(row.legs);
    skin->headType = row.headType;
    skin->head = Cover(row.head);
    skin->bootsType = row.bootsType;
    skin->boots = Cover(row.boots);
    skin->unlockType = row.unlockType;
    skin->price = row.price;
    skin->inscription = row.inscription;
    return skin;
}

}  // namespace

void CharacterSkins::Register() {
    auto catalogue = std::make_shared<CharacterSkinsStorage>();
    for (auto& member : MembersOf<CSkinCategoryType>()) {
        CharacterSkinsStorage::CharacterSkinsCategoryContainer category{.type = CSkinCategoryType(member.value)};
        DataFiles::ReadRows<SkinRow>(table, member.name, [&](auto& key, const SkinRow& row) {
            AssetReference<CharacterSkinData> reference("CharacterSkins/" + key);
            Assets::Register<CharacterSkinData>(reference.key, {}, [=] { return Make(key, row); });
            if (!category.sprite) category.sprite = Draw(std::string(member.name), row);
            category.itemsReferences.push_back({key, reference});
        });
        catalogue->categories.push_back(std::move(category));
    }
    Assets::Register<CharacterSkinsStorage>("CharacterSkinsStorage", {}, [catalogue] { return catalogue; });
}
