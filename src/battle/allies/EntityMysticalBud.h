// A bud that weakens enemies around it and opens after a while. What its blossom does, says who has planted it:
//   Summon<EntityMysticalBud>(place, {.seconds = 2, .lends = {{.BuffName = "…"}}, .blossom = [this](engine::Vec3 at) {
//   … }});
#pragma once

#include "battle/allies/EntityAllianceBase.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class EntityMysticalBud final : public EntityAllianceBase {
public:
    static constexpr EnumEntity Entity = EnumEntity::ChlorisHuabao;
    struct Numbers {
        float seconds = 2;
        std::vector<StatusConfigDto> lends;  // to those around it; several buds lend the same once
        std::function<void(engine::Vec3 at)> blossom;
    } numbers;

private:
    void OnStart() override;
    void Open(bool open);
};

}  // namespace kelvrax
