/*
 * Unpacks the monsters of a world when somebody first asks for one of its waves or enemy levels,
 * and keeps them. Reset comes first and only notes which world holds which id; the getters use
 * that to Load a world, and Load merges what Unpack has read. Replaced cells are put in while the
 * rows are read, so the kept rows already have them. Malformed data throws FormatError.
 */
#include "data/tables/enemies/ChapterMonsterRuntimeProvider.h"

#include "data/tables/Cells.h"
#include "engine/record/Row.h"
#include "framework/encoding/EncodeUtility.h"

namespace kelvrax {
namespace {

using rec::FormatError;
using rec::RowReader;

// Zero is a valid count and means none. A negative one would make the loops below read nothing
// without a word, so it throws.
int Count(int count, std::string_view what) {
    if (count < 0) throw FormatError(fmt::format("Invalid {} count '{}'.", what, count));
    return count;
}

// Once FailFlag is set, no table has replaced cells.
const std::vector<ABTestingTable>& ReplacedIn(const std::string& table) {
    static const std::vector<ABTestingTable> none;
    const auto found = TableOverrides::Values.find(table);
    return TableOverrides::FailFlag || found == TableOverrides::Values.end() ? none : found->second;
}

template <class Row>
void Replace(Row& row, const std::string& table) {
    for (const ABTestingTable& cell : ReplacedIn(table)) {
        // Id stays as read, because the cells are matched by it.
        if (cell.row_id == row.Id && cell.column_name != "Id") rec::Set(row, cell.column_name, cell.param_value);
    }
}

// Ids grow from enemy to enemy; each names its level by the place in a list at the beginning.
void ReadWave(std::string_view bytes, int levelId, std::vector<DREnemySpawnTime>& spawns) {
    RowReader reader(bytes);
    if (bytes.size() < 3 || reader.Take(3) != "ES2")
        throw FormatError(fmt::format("Level {} has invalid spawn data.", levelId));
    std::vector<int> levels;
    for (int left = Count(reader.Int32(), "reference"); left > 0; --left) levels.push_back(reader.Int32());
    // One row serves the whole wave, since each Id is built on the one before.
    DREnemySpawnTime row{.LevelId = levelId};
    for (int left = Count(reader.Int32(), "spawn"); left > 0; --left) {
        const int delta = reader.Int32();
        const int place = reader.Int32();
        if (place < 0 || place >= static_cast<int>(levels.size())) {
            throw FormatError(fmt::format("Level {} has invalid attribute reference index {}.", levelId, place));
        }
        // The sum is unsigned so that an overflow wraps instead of being undefined. After Id 1000
        // a delta of 1 gives 1001.
        row.Id = static_cast<int>(static_cast<unsigned>(row.Id) + static_cast<unsigned>(delta));
        row.EnemyLevelId = levels[place];
        row.Wave = reader.Int32();
        row.SpawnTime = reader.Fixed<float>();
        spawns.push_back(row);
        // Changes the stored copy, not row, or a replaced value could carry over into the enemies
        // after it.
        Replace(spawns.back(), "EnemySpawnTime");
    }
    if (!reader.Rest().empty()) throw FormatError(fmt::format("Level {} has trailing spawn data.", levelId));
}

// The payload has no field names: values come in the order of DREnemyLevel's fields, so
// reordering, adding or retyping one changes the format that is read. A field that is neither
// Int32 nor Int64 must be a double.
DREnemyLevel ReadLevel(RowReader& reader) {
    DREnemyLevel level;
    for (const rec::Field& field : rec::TypeOf<DREnemyLevel>().fields) {
        void* member = field.In(&level);
        switch (field.type->kind) {
            case rec::Kind::Int32:
                *static_cast<std::int32_t*>(member) = reader.Fixed<std::int32_t>();
                break;
            case rec::Kind::Int64:
                *static_cast<std::int64_t*>(member) = reader.Fixed<std::int64_t>();
                break;
            default:
                *static_cast<double*>(member) = reader.Fixed<double>();
        }
    }
    Replace(level, "EnemyLevel");
    return level;
}

}  // namespace

// Forgets everything unpacked so far. The worlds are kept by pointer, so the vector must stay
// alive and unmoved until the next Reset.
void ChapterMonsterRuntimeProvider::Reset(const std::vector<DRChapterMonsterRuntime>& worlds) {
    *this = {};
    for (const DRChapterMonsterRuntime& world : worlds) {
        if (!worlds_.emplace(world.WorldId, &world).second)
            throw FormatError(fmt::format("ChapterMonsterRuntime has world {} twice", world.WorldId));
        for (const int wave : Numbers(world.LevelIds, ',')) worldOfWave_[wave] = world.WorldId;
        // For a level that several worlds list, the first world counts; for a wave, the assignment
        // above lets the last one count.
        for (const int level : Numbers(world.AttributeIds, ',')) worldOfLevel_.emplace(level, world.WorldId);
    }
}

const std::vector<DREnemySpawnTime>& ChapterMonsterRuntimeProvider::GetSpawnRows(int levelId) {
    static const std::vector<DREnemySpawnTime> none;
    // A replaced cell may have moved an enemy here out of any world.
    const auto& replaced = ReplacedIn("EnemySpawnTime");
    const bool mayMove = std::any_of(replaced.begin(), replaced.end(),
                                     [](const ABTestingTable& cell) { return cell.column_name == "LevelId"; });
    if (mayMove) {
        // Any world may hold the enemy that moved, so all are unpacked before the wave is looked
        // up.
        for (const auto& [id, world] : worlds_) Load(id);
    } else if (const auto world = worldOfWave_.find(levelId); world != worldOfWave_.end()) {
        Load(world->second);
    }
    const auto found = spawns_.find(levelId);
    return found == spawns_.end() ? none : found->second;
}

// Unpacks a world only if the level is not there yet. Null if no world lists the id, or its world
// turns out not to hold it.
const DREnemyLevel* ChapterMonsterRuntimeProvider::GetEnemyLevelData(int id) {
    auto found = levels_.find(id);
    const auto world = worldOfLevel_.find(id);
    if (found == levels_.end() && world != worldOfLevel_.end()) {
        Load(world->second);
        found = levels_.find(id);
    }
    return found == levels_.end() ? nullptr : &found->second;
}

void ChapterMonsterRuntimeProvider::Load(int worldId) {
    if (loaded_.contains(worldId)) return;
    const Content content = Unpack(*worlds_.at(worldId));
    // Grouped by the row's own LevelId, not by the wave it was read from, as a replaced cell may
    // have changed it.
    for (const DREnemySpawnTime& spawn : content.spawns) spawns_[spawn.LevelId].push_back(spawn);
    for (const DREnemyLevel& level : content.levels) levels_.insert_or_assign(level.Id, level);
    // Marked last: if Unpack throws, nothing has been merged and the next call tries again.
    loaded_.insert(worldId);
}

// After the magic and the world's id come the waves, each with its number and byte size, and then
// the enemy levels. The id must match the row's, so that a payload put in the wrong row is
// noticed.
ChapterMonsterRuntimeProvider::Content ChapterMonsterRuntimeProvider::Unpack(const DRChapterMonsterRuntime& world) {
    const std::string bytes = EncodeUtility::DecompressGZipBytes(world.Payload);
    RowReader reader(bytes);
    const std::string_view magic = reader.Take(4);
    if (magic != "CMR2") throw FormatError(fmt::format("Invalid chapter monster runtime magic '{}'.", magic));
    const int id = reader.Fixed<std::int32_t>();
    if (id != world.WorldId)
        throw FormatError(fmt::format("Chapter monster world mismatch: {} != {}.", id, world.WorldId));
    Content content;
    std::set<int> waves;
    for (int left = Count(reader.Fixed<std::int32_t>(), "level"); left > 0; --left) {
        const int wave = reader.Fixed<std::int32_t>();
        const int size = Count(reader.Fixed<std::int32_t>(), "spawn byte");
        // Checked before Take, so that a short payload is reported with its world and level. Count
        // has already ruled out a negative size, which the cast would turn into a huge one.
        if (static_cast<std::size_t>(size) > reader.Rest().size()) {
            throw FormatError(fmt::format("Chapter {} level {} spawn data is truncated.", world.WorldId, wave));
        }
        if (!waves.insert(wave).second)
            throw FormatError(fmt::format("Chapter {} has level {} twice.", world.WorldId, wave));
        ReadWave(reader.Take(size), wave, content.spawns);
    }
    for (int left = Count(reader.Fixed<std::int32_t>(), "attribute"); left > 0; --left)
        content.levels.push_back(ReadLevel(reader));
    // Bytes left over mean that the counts and the content disagree, so the whole world is
    // refused.
    if (!reader.Rest().empty())
        throw FormatError(fmt::format("Chapter monster world {} has trailing data.", world.WorldId));
    return content;
}

}  // namespace kelvrax
