// What shows on a fighter as long as it has a buff or a status: rings, clouds, stars over its head, and the row of
// small pictures over heroes. The rows of BuffMark say which; whoever bears it just tells what has come and gone.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/app/View.h"

namespace kelvrax {

class CombatEntity;
struct BuffMark;

class BuffMarks {
public:
    enum Fighter { Enemy, Hero };
    explicit BuffMarks(engine::View& bearer) : bearer_(bearer) {}

    void Begin(Fighter fighter, CombatEntity& combat, int enemyId = 0, bool big = false);  // with each showing
    void End();

    void Came(const std::string& buff);  // also for what is no buff: it shows until it is gone
    void Gone(const std::string& buff);
    bool Shows(const std::string& buff) const;

private:
    void Show(const BuffMark& mark);
    void Hide(const BuffMark& mark);
    void ShowIcons();

    engine::View& bearer_;
    engine::Ref<CombatEntity> combat_;
    Fighter fighter_ = Enemy;
    int enemyId_ = 0;
    bool big_ = false;
    std::map<const BuffMark*, engine::Ref<engine::View>> shown_;
    std::vector<const BuffMark*> icons_;  // in the order in which they came
};

}  // namespace kelvrax
