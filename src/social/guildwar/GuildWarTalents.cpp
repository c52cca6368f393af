/*
 * Words a talent's effect, arranges the guild's tree in layers, and sends the requests that read
 * or change it. The constructor joins the nodes of an answer with the season's list of talents,
 * and the other methods walk the sorted result. Donating and charging both go through Change, and
 * their answers carry the whole tree, which KeepTree puts into GuildWarDataManage. Layers built
 * earlier don't follow such a change; they have to be built again from the new tree.
 */
#include "social/guildwar/GuildWarTalents.h"

#include <cmath>

#include "data/player/rewards/Trade.h"
#include "engine/base/Log.h"
#include "engine/text/Texts.h"
#include "framework/text/TextTemplateUtil.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/Ask.h"

namespace kelvrax {

std::string GuildWarTalentDetail(const GuildConfigTalentInfo& talent) {
    using Kind = GuildWarTalentTreeAdditionalConfig;
    const auto config = GetData<DataSettingGuildWarTalentTree>().ConfigOf(talent);
    if (!config || config->Describe.empty()) return "";
    // Blank text counts as not told, and the config's default is used instead.
    const bool isTold = talent.variable.find_first_not_of(" \t\r\n") != talent.variable.npos;
    if (config->AdditionalType == Kind::Attribute) {
        const auto told = GuildConfigTalentInfoHelper::GetVariableAsDoubleOrNull(talent.variable);
        // Text that is there but isn't a number gives no detail at all, rather than a default that
        // would be wrong for this talent.
        if (isTold && !told) return "";
        const double value = told.value_or(config->DefaultAttribute),
                     percent = std::abs(value) <= 1 ? value * 100 : value;
        return fmt::format("{}+{:g}%", engine::Texts::Get("Talent/" + config->Describe),
                           std::round(percent * 1000) / 1000);
    }
    const std::string& numbers = isTold ? talent.variable : config->DefaultVariable;
    try {
        return TextTemplateUtil::FormatLocalizedByJson4Talent(config->Describe, numbers, 100);
    } catch (const std::invalid_argument& error) {
        engine::Log::Warning("GuildWar talent active detail format failed. template: {}, json: {}, error: {}",
                             config->Describe, numbers, error.what());
        return "";
    }
}

// ---- the tree

GuildWarTalentLayers::GuildWarTalentLayers(const GetGuildTalentTreeResp& tree,
                                           const std::vector<GuildConfigTalentInfo>& season) {
    constexpr std::size_t Most = 2;
    // The map sorts layers by number, whatever order the answer has. A layer comes into being with
    // its first node, so none is empty, and the calls of front() here and in the tree's view rely
    // on that.
    std::map<int, Layer> byNumber;
    for (const GuildWarTalentTreeNodeData& node : tree.talentTreeNodes) {
        const auto info = std::ranges::find(season, node.talentId, &GuildConfigTalentInfo::talentId);
        // A node whose talent isn't in the season's list is left out.
        if (info == season.end()) continue;
        const auto cost = GuildConfigTalentInfoHelper::TryParseConsumeMaterial(info->consumeMaterialIds).count;
        byNumber[info->layerNum].push_back({*info, node.currentEnergy, cost});
    }
    for (auto& [number, layer] : byNumber) {
        // Sorted before the cut below, so the lowest indexes stay: of 2, 0, 1 it keeps 0 and 1.
        std::ranges::stable_sort(layer, {}, [](const Node& node) { return node.info.layerIndex; });
        if (layer.size() > Most) {
            engine::Log::Warning("GuildWar talent tree layer {0} has {1} nodes, only the first {2} can be displayed.",
                                 number, layer.size(), Most);
            layer.erase(layer.begin() + Most, layer.end());
        }
        layers_.push_back(std::move(layer));
    }
}

// The pointer leads into layers_ and doesn't outlive it.
const GuildWarTalentLayers::Node* GuildWarTalentLayers::Find(std::int64_t talentId) const {
    for (const Layer& layer : layers_)
        for (const Node& node : layer)
            if (node.info.talentId == talentId) return &node;
    return nullptr;
}
const GuildWarTalentLayers::Node* GuildWarTalentLayers::After(std::int64_t talentId) const {
    bool isNext = false;
    for (const Layer& layer : layers_)
        for (const Node& node : layer)
            if (std::exchange(isNext, node.info.talentId == talentId)) return &node;
    return nullptr;
}

// Two above two stand on one foot each; else any of the layer below carries them. What has been begun goes on.
bool GuildWarTalentLayers::CanChargeNode(const Node& node) const {
    if (node.IsUnlocked()) return false;
    const auto layer = std::ranges::find_if(
        layers_, [&](const Layer& each) { return each.front().info.layerNum == node.info.layerNum; });
    if (layer == layers_.end()) return false;
    if (node.energy > 0 || layer == layers_.begin()) return true;
    // There is a layer before this one, as the first has returned above.
    const Layer& below = layer[-1];
    if (below.size() == 1 || layer->size() == 1) return IsAnyUnlocked(below);
    // The index serves as a place in the layer below, counted from 0: index 1 needs the second
    // node there to be lit.
    const auto foot = static_cast<std::size_t>(node.info.layerIndex);
    return foot < below.size() && below[foot].IsUnlocked();
}

// Doesn't ask whether the layers beneath are whole: with 1 and 3 lit and 2 only half, the answer
// is 3.
int GuildWarTalentLayers::Lit() const {
    int lit = 0;
    for (const Layer& layer : layers_)
        if (std::ranges::all_of(layer, &Node::IsUnlocked)) lit = layer.front().info.layerNum;
    return lit;
}

// ---- requests

namespace {

// What the last donation or charge told of the tree; ReqGetGuildTalentTree sends it along when it
// asks.
const Value<GuildWarAsk::Tree> Given{"guild.war.given"};

// Each answer tells how the tree stands then, also one that comes late.
template <class Ask>
void KeepTree(const Ask&, const GetGuildTalentTreeResp& tree, Grant& grant) {
    grant.With([&] {
        GuildWarDataManage& war = GuildWarDataManage::Instance();
        war.SetTalentTree(tree);
        Given.Set({"", tree.guildId, war.CycleId(), tree.ownEnergy});
    });
}
const Trade donate(GuildWarApi::DonateChargeEnergy, KeepTree<GuildWarAsk::Donation>);
const Trade charge(GuildWarApi::ChargeTalentTreeFromWarehouse, KeepTree<GuildWarAsk::Charge>);

// The ask is taken by value because the coroutine needs it after the caller's temporary is gone;
// the trade may be a reference, since donate and charge live as long as the program. Failures are
// told here, so callers need only the bool.
template <class Ask>
Task<bool> Change(const Trade<Ask, GetGuildTalentTreeResp>& change, Ask ask) {
    const NetWait wait;
    const auto changed = co_await change(ask);
    if (changed.Code() == changed.NoAnswer)
        ShowNoAnswer();
    else if (!changed)
        GuildWarControl::ShowErrorCodeByCode(changed.Code());
    co_return static_cast<bool>(changed);
}

}  // namespace

Task<bool> GuildWarTalentController::ReqGetGuildTalentTree() {
    GuildWarAsk::Tree ask = Given.Get();
    // The channel is taken from the present state at each call, not from what was kept.
    ask.channel = GuildWarControl::Own().channel;
    const auto tree = co_await Ask(GuildWarApi::GetGuildTalentTree(ask), GuildWarControl::ShowErrorCodeByCode);
    if (tree) GuildWarDataManage::Instance().SetTalentTree(*tree);
    co_return static_cast<bool>(tree);
}
Task<bool> GuildWarTalentController::ReqDonateChargeEnergy(std::int64_t energy) {
    return Change(donate, {GuildWarControl::Own().channel, energy});
}
Task<bool> GuildWarTalentController::ReqChargeTalentTreeFromWarehouse(int talentId, std::int64_t energy) {
    return Change(charge, {GuildWarControl::Own().channel, talentId, energy});
}

}  // namespace kelvrax
