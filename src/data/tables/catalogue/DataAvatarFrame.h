// The frames around players' pictures. Each comes with a material that grants it.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"
#include "engine/base/Log.h"

namespace kelvrax {

// Finds frames by their own id or by the material that grants them, and checks on loading that no
// two share a material.
class DataAvatarFrame : public DataBase {
public:
    const DRAvatarFrame* GetAvatarFrameById(int id) const { return frames_.GetDataRow(id); }
    const DRAvatarFrame* GetAvatarFrameByMaterialId(int materialId) const { return byMaterial_.Find(materialId); }
    const std::vector<DRAvatarFrame>& GetAllData() const { return frames_.GetAllDataRows(); }

private:
    void OnLoad() override {
        for (const DRAvatarFrame& frame : frames_) {
            // The index keeps the first frame of a material, so a later one finds a row other than
            // itself: if frames 1 and 2 both name 7, frame 2 is logged and lookups go on giving
            // frame 1.
            if (GetAvatarFrameByMaterialId(frame.MaterialId) != &frame)
                engine::Log::Error("Duplicate MaterialId in AvatarFrame table: {}", frame.MaterialId);
        }
    }

    Table<DRAvatarFrame> frames_{*this};
    Index<&DRAvatarFrame::MaterialId> byMaterial_{frames_, Repeated::FirstCounts};
};
REGISTER_DATA(DataAvatarFrame);

}  // namespace kelvrax
