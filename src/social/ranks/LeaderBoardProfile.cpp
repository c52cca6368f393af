// All that others may know of a player: how far, how strong and how busy they are, what their slime wears, and the
// blessings of their town.
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/ui/PageTab.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "ui/Form.h"
#include "ui/items/ArtifactIcon.h"
#include "ui/items/BlessingRow.h"
#include "ui/items/EquipMentItem.h"
#include "ui/items/SlimeHomeStarItem.h"
#include "ui/items/SlimePicture.h"
#include "ui/people/Faces.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

using Profile = LeaderBoardProfileDataDto;

// ---- blessings

// Old versions gave another talent for what is now a value of instant kills.
std::vector<SlimeTownBuffDetail> AdaptBuffForDisplay(std::vector<SlimeTownBuffDetail> details) {
    // Works on a copy, so the profile itself keeps the old talent. Nothing changes if the table
    // lacks the row or the list already has talent 1071, which would otherwise appear twice. The
    // value is multiplied by 500 in all and rounded: 0.02 becomes 10.
    constexpr int Before = 1019, Now = 1071, Row = 3079;
    const DRSlimeTownBuff* buff = GetData<DataSlimeTownBuff>().Get(Row);
    if (!buff || std::ranges::count(details, Now, &SlimeTownBuffDetail::TalentId)) return details;
    for (SlimeTownBuffDetail& detail : details) {
        if (detail.TalentId != Before) continue;
        detail.TalentId = Now;
        detail.Value = std::nearbyint(detail.Value * 100 * 0.5f * 10);
    }
    return details;
}

// ---- what is worn

struct WornPart {
    const char* id;
    // The key under which Profile::Inscription keeps the runes of this piece.
    int part;
    // These pointers name the fields of Profile that hold the piece's quality id and its level, so
    // one loop can serve all the slots.
    std::int32_t Profile::*piece;
    std::int32_t Profile::*level;
};
constexpr WornPart WornParts[] = {{"weaponItem", 11, &Profile::wuQiId, &Profile::wuQiLv},
                                  {"ArmorItem", 12, &Profile::yiFuId, &Profile::yiFuLv},
                                  {"headItem", 13, &Profile::touKuiId, &Profile::touKuiLv},
                                  {"jewelryItem", 14, &Profile::huFuId, &Profile::huFuLv}};

// Goes from the quality row to the equipment row and from there to the set. An id that is missing
// in either table gives 0, just like a piece without a set.
int SetOf(int equipmentQualityId) {  // 0: none
    const auto* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(equipmentQualityId);
    const DRSettingEquip* equip = quality ? GetData<DataSettingEquip>().FindEquipById(quality->EquipmentId) : nullptr;
    return equip ? equip->EquipmentSetId : 0;
}

// Epic pieces and better ones count for their set.
std::map<int, int> SetsOf(const Profile& profile) {
    // Number of pieces by set id: two epic pieces of set 5 and a lesser one of the same set give
    // {5: 2}. A slot whose id or quality isn't known adds nothing. The comparison relies on
    // EquipmentQualityEnum rising with quality.
    std::map<int, int> pieces;
    for (const WornPart& worn : WornParts) {
        const auto* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(profile.*worn.piece);
        if (!quality) continue;
        const auto rank = rec::FromName<EquipmentQualityEnum>(quality->EquipmentQuality);
        if (rank && *rank >= EquipmentQualityEnum::EPIC) ++pieces[SetOf(profile.*worn.piece)];
    }
    return pieces;
}

// Sample makes the piece from its quality id alone, so the player's level has to be written over
// it, and only if there is a piece at all.
EquipMentItemData PieceOf(const Profile& profile, const WornPart& worn, int setPieces) {
    EquipMentItemData data{.Equip = MemberEquipDto::Sample(profile.*worn.piece),
                           .SenceType = EquipSenceType::EquipDetail4LeaderBoardProfile,
                           .Level = true,
                           .setPieceNum = setPieces};
    if (data.Equip) data.Equip->EquipLv = profile.*worn.level;
    if (const auto runes = profile.Inscription.find(worn.part); runes != profile.Inscription.end())
        data.MemberInscriptions = runes->second;
    // MemberInscriptions keeps all the runes as they came; Runes gets just those that can be
    // turned into a MemberInscriptionDto.
    for (const MemberInscriptionDo& rune : data.MemberInscriptions)
        if (auto known = InscriptionDataManager::ToMemberInscriptionDto(rune))
            data.Runes.push_back(std::make_shared<MemberInscriptionDto>(std::move(*known)));
    return data;
}

// ---- chapters

struct ChapterLabels {
    GameMode mode;
    const char *chapter, *wave;
    // The chapter reached in this mode, and below it the wave; ShowChapters caps both by the
    // tables.
    std::int32_t Profile::*world;
    std::int32_t Profile::*won;
};
constexpr ChapterLabels Chapters[] = {
    {GameMode::Normal, "txtChapter", "txtWave", &Profile::chapterNum, &Profile::waveNum},
    {GameMode::Hard, "txtHardChapter", "txtHardWave", &Profile::hardChapterNum, &Profile::hardWaveNum},
    {GameMode::Hell, "txtHellChapter", "txtHellWave", &Profile::hellChapterNum, &Profile::hellWaveNum}};

// OnOpen fills the page from ProfileContentData, one Show method for each part, and none of them
// needs another to have run. The parameter brings the profile together with the place and the
// category it was opened from. Players on another version may send ids this one doesn't have, so
// what is looked up in a table is checked before it is shown.
class LeaderBoardProfile final : public Form<ProfileContentData> {
    UI_NODE(SlimeHomeStarItem, starItem);
    UI_NODE(List<LastingBlessing>, buffList);
    UI_NODE(Button, btnJoin);

    const Profile& Shown() const { return Param().profile; }
    // atoll gives 0 for an id that doesn't begin with a number.
    std::int64_t MemberId() const { return std::atoll(Shown().memberId.c_str()); }
    void Write(const char* id, const std::string& text) { Bind<Label>(id).SetText(text); }
    // Shows the node at index shown and hides the others. An index past the end is allowed and
    // hides them all, which ShowPlace makes use of.
    void Only(std::initializer_list<const char*> ids, std::size_t shown) {
        std::size_t i = 0;
        for (const char* id : ids) Bind<Node>(id).SetActive(i++ == shown);
    }

    void OnInit() override {
        Click(btnJoin, [this] { GuildControl::InviteToGuild(MemberId()); });
    }
    void OnOpen() override {
        // Starts on the status tab, as the next line may hide the one for equipment.
        Bind<engine::PageTab>("btnStatus").Select();
        Bind<Node>("btnEquip").SetActive(!Param().HideEquips());
        ShowPlayer(*this, Shown().player);
        btnJoin.GetNode().SetActive(GuildControl::CanInvite(MemberId(), Shown().guildName));
        ShowPlace();
        ShowCountry();
        ShowChapters();
        ShowDeeds();
        ShowChampion();
        ShowSlime();
        ShowEquips();
        ShowArtifact();
        buffList.Show(AllLastingBlessings(AdaptBuffForDisplay(Shown().slimeTownBuffDetails)));
    }

    void ShowPlace() {
        const int place = Param().place;
        // Place 2 gives index 1, secondObj. From place 4 on the index lies past the end and
        // nodeRank shows instead; place 0 wraps around to a huge index, so no medal shows either.
        Only({"firstObj", "secondObj", "thirdObj"}, static_cast<std::size_t>(place - 1));
        Bind<Node>("secondBgObj").SetActive(place == 2);
        Bind<Node>("thirdBgObj").SetActive(place == 3);
        Bind<Node>("nodeRank").SetActive(place > 3);
        Write("txtRank", std::to_string(place));
        static constexpr std::string_view marks[] = {"Capabilities", "GetCoin", "Wave", "KillBoss", "League"};
        // The pictures must stand in the same order as marks: "Wave" is found at 2 and shows
        // imgWave. An unknown category gives 5, past the end, and shows none.
        Only({"imgCp", "imgCoin", "imgWave", "imgBoss", "imgJbs"},
             static_cast<std::size_t>(std::ranges::find(marks, Param().CateGory) - std::begin(marks)));
    }

    void ShowCountry() {
        const std::string& country = Shown().country;
        Bind<Node>("nodeCountry").SetActive(!country.empty() && country != "TWN");
        Write("txtCountry", country);
        Bind<Node>("watcherServer").SetActive(!Shown().server.empty());
        Write("txtServer", Shown().server);
    }

    // A newer version of the game may have more of them.
    void ShowChapters() {
        for (const ChapterLabels& labels : Chapters) {
            const DRGameWorld* last = GetData<DataGameWorld>().GetMaxGameWorld(labels.mode);
            // With 20 as the last known chapter, a profile at 25 shows 20. If the mode has no
            // world in the tables, the cap is 0, and a chapter of 0 keeps the next line from using
            // the null pointer.
            const int chapter = std::min(Shown().*labels.world, last ? last->RealWorldId : 0);
            const int waves = chapter == 0 ? 0 : GetData<DataWorldLevel>().GetMaxWave(last->Id);
            // Hard and Hell show "-" until their first chapter is reached; Normal shows its number
            // even then.
            const bool never = labels.mode != GameMode::Normal && Shown().*labels.world < 1;
            Write(labels.chapter, never ? "-" : std::to_string(chapter));
            Write(labels.wave, never ? "-" : std::to_string(std::min(Shown().*labels.won, waves)));
        }
    }

    void ShowDeeds() {
        const Profile& profile = Shown();
        const auto cover = [](auto number) { return NumberUtil::Short(static_cast<double>(number)); };
        Write("txtBattles", cover(profile.battleTimesNum));
        Write("txtWaves", cover(profile.wavePassedNum));
        Write("txtEnemies", cover(profile.enemiesDestoryedNum));
        Write("txtBosses", cover(profile.bossesDestoryedNum));
        Write("txtGold", NumberUtil::coverNegativeNumber(static_cast<double>(profile.goldEarnedNum)));
        Write("txtGems", NumberUtil::coverNegativeNumber(static_cast<double>(profile.gemEarnedNum)));
        Write("txtPieces", cover(profile.equipmentNumbersNum));
        Write("txtPower", cover(profile.fightingCapacity));
        // A missing difficulty and a 0 both read "-". The value is only taken out after
        // value_or(0) has shown that there is one.
        Write("txtFbm", profile.fbmDifficulty.value_or(0) != 0 ? cover(*profile.fbmDifficulty) : "-");
    }

    void ShowChampion() {
        // Without details the player counts as being in the lowest league, now and at best.
        const ChampionMemberDetailDto levels =
            Shown().championMemberDetailDto.value_or(ChampionMemberDetailDto{.MemberChampionLevel = 1, .BestLevel = 1});
        const auto show = [this](const char* badge, const char* name, int level) {
            static constexpr const char* leagues[] = {"Copper",   "Silver",    "Gold", "Platinum",
                                                      "Champion", "Legendary", "Glory"};
            // Keeps the index inside leagues, which starts at level 1: 3 gives "Home/Gold League"
            // with the picture league.3, 0 is treated as 1 and 9 as 7.
            level = std::clamp(level, 1, static_cast<int>(std::size(leagues)));
            Markup::Set(Bind<Node>(badge), "src", fmt::format("league.{}", level));
            Bind<Label>(name).SetTerm(fmt::format("Home/{} League", leagues[level - 1]));
        };
        show("nodeLevel", "txtLevel", levels.MemberChampionLevel);
        show("nodeBestLevel", "txtBestLevel", levels.BestLevel);
    }

    void ShowSlime() {
        const Profile& profile = Shown();
        // A slime that isn't in the table counts as none: SLM1 takes the place of its picture and
        // it gets no stars. Attack and health are written in either case.
        const bool known = profile.slimeId != 0 && GetData<DataTower>().GetTowerData(profile.slimeId);
        for (const char* id : {"nodeSlime", "nodeShadow", "SLMHead"}) Bind<Node>(id).SetActive(known);
        Bind<Node>("SLM1").SetActive(!known);
        if (known) Markup::Set(Bind<Node>("nodeSlime"), "src", PictureOfSlime(profile.slimeId, profile.slimeSkin));
        starItem.InitUI(known ? profile.slimeStarLv : 0);
        Write("txtAtk", NumberUtil::Short(profile.atk));
        Write("txtHp", NumberUtil::Short(profile.hp));
    }

    void ShowEquips() {
        // Counted before the loop, because the number for one piece depends on what is in the
        // other slots.
        const std::map<int, int> sets = SetsOf(Shown());
        for (const WornPart& worn : WornParts) {
            std::vector<EquipMentItemData> pieces;
            const int id = Shown().*worn.piece, set = SetOf(id);
            // A piece that fails the check leaves its list empty, and showing the empty list
            // clears the slot. Two epic pieces of one set both get 2, and so does a lesser piece
            // of that set; if the set has no epic piece, it gets 0.
            if (id != 0 && EquipController::IsEquipValid4Access(id, Shown().*worn.level))
                pieces.push_back(PieceOf(Shown(), worn, sets.contains(set) ? sets.at(set) : 0));
            Bind<List<EquipMentItemData>>(worn.id).Show(pieces);
        }
    }

    void ShowArtifact() {
        const ArtifactMemberDetailDto artifact = Shown().artifact.value_or(ArtifactMemberDetailDto());
        // Null both without an artifact and for one that isn't in the table, so the page treats
        // the two alike.
        const SettingArtifactDto* row =
            artifact.ArtifactId == 0 ? nullptr
                                     : GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifact.ArtifactId);
        Bind<Node>("nodeArtifactIcon").SetActive(row != nullptr);
        Bind<Node>("nodeNoArtifact").SetActive(row == nullptr);
        // The text stands in for the stars at star level 0.
        Bind<Node>("txtArtifactStar").SetActive(artifact.ArtifactStarLevel == 0);
        Bind<SlimeHomeStarItem>("nodeArtifactStars").InitUI(artifact.ArtifactStarLevel);
        Write("txtArtifactLevel", row ? fmt::format("Lv.{}", artifact.ArtifactLevel) : "-");
        // What follows reads row, so without one the method has to end here.
        if (!row) return Write("txtArtifactQuality", "-");
        Markup::Set(Bind<Node>("nodeArtifactIcon"), "src", PictureOfArtifact(artifact.ArtifactId));
        // Qualities other than these three share one term, "Shop/Other".
        const auto quality = static_cast<ArtifactQualityEnum>(row->ArtifactQuality);
        Bind<Label>("txtArtifactQuality")
            .SetTerm(quality == ArtifactQualityEnum::MYTH     ? "Shop/Myth"
                     : quality == ArtifactQualityEnum::LEGEND ? "Shop/Legend"
                     : quality == ArtifactQualityEnum::EPIC   ? "Shop/Epic"
                                                              : "Shop/Other");
    }
};
REGISTER_FORM(LeaderBoardProfile);

}  // namespace
}  // namespace kelvrax
