/*
 * Holds one shared set of values that can be changed while the game runs. Surfaces come from the
 * data table until All() has copied them into the map; from then on SurfaceOf prefers the copies.
 */
#include "minigames/golf/GolfTuning.h"

#include "data/tables/events/DataMiniGames.h"

namespace kelvrax {

GolfTuning& GolfTuning::Now() {
    static GolfTuning tuning;
    return tuning;
}

engine::Surface GolfTuning::SurfaceOf(const std::string& terrain) const {
    const auto tried = surfaces.find(terrain);
    return tried == surfaces.end() ? GetData<DataMiniGameGolfAttribute>().GePhysicsMaterial2D(terrain) : tried->second;
}

std::vector<GolfTuning::Value> GolfTuning::All() {
    std::vector<Value> all;
    for (const engine::rec::Field& field : engine::rec::TypeOf<GolfTuning>().fields)
        all.push_back({field.name, static_cast<float*>(field.In(static_cast<void*>(this)))});
    for (const DRSettingGolfAttribute& row : GetData<DataMiniGameGolfAttribute>().All()) {
        // An entry that exists is kept, so listing again doesn't undo changes. Pointers into a
        // std::map stay valid while further rows are added.
        engine::Surface& surface = surfaces.try_emplace(row.TerrainType, SurfaceOf(row.TerrainType)).first->second;
        all.push_back({row.TerrainType + " friction", &surface.friction});
        all.push_back({row.TerrainType + " bounciness", &surface.bounce});
    }
    return all;
}

}  // namespace kelvrax
