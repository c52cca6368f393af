// Tells the home screen that an icon at its edge has to show something else.
#pragma once

namespace kelvrax {

enum class HomeIconGroupEnum { Common, Gift, Wheel, IntelligentOffer, Event, SpecialOffer };

struct RefreshHomeModelIconsEventArg {
    HomeIconGroupEnum IconType = HomeIconGroupEnum::Common;
    int BizId = 0;  // the module or the activity that it stands for; 0: all of the group
    bool IsUnlock = false, IsHide = false;

    static RefreshHomeModelIconsEventArg Create4Unlock(int module) { return {HomeIconGroupEnum::Common, module}; }
    static RefreshHomeModelIconsEventArg ForAllAct() { return {HomeIconGroupEnum::Gift}; }
};

struct GuildRedPointEventArgs {};  // what waits in the guild may have changed

}  // namespace kelvrax
