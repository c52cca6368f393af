// The enemies that come today, each with its element.
#include "data/tables/enemies/DataEnemy.h"
#include "engine/draw/Sprite.h"
#include "net/DuelRecords.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

class MonsterWithElement final : public ItemView<MonsterCategoryAttributeDto> {
    UI_NODE(Node, imgMonster);
    UI_NODE(Node, elementStone);

    void OnShow() override {
        const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(Data().monsterId);
        // The local table's name comes first; an enemy it doesn't know falls back to the name that
        // the server sent.
        const std::string picture = "foe." + (enemy ? enemy->NameId : Data().monsterName);
        // Without a matching picture the node keeps whatever it showed before.
        if (engine::Sprites::Has(picture)) Markup::Set(imgMonster, "src", picture);
        const std::string element = PictureOfElement(static_cast<int>(Data().monsterElemet));
        // An element without a picture hides its stone, so no wrong one is shown.
        elementStone.SetActive(!element.empty());
        if (!element.empty()) Markup::Set(elementStone, "src", element);
    }
};
REGISTER_ITEM(MonsterWithElement);

class PvpMonsterDetails final : public Form<std::vector<MonsterCategoryAttributeDto>> {
    UI_NODE(List<MonsterCategoryAttributeDto>, content);
    // The monsters were fetched before opening, so the form asks for nothing itself.
    void OnOpen() override { content.Show(Param()); }
};
REGISTER_FORM(PvpMonsterDetails);

}  // namespace
}  // namespace kelvrax
