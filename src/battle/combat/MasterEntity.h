// Gives the entities of all battles their frames, newest first, and frees those that were destroyed. The scene's
// procedure drives it, once for all areas. Each area may stand still alone: its battle is paused, or a skill stops time
// on one side of a duel.
#pragma once

#include <memory>
#include <string>

namespace kelvrax {

class Entity;

class MasterEntity {
public:
    static void Update(float dt);
    static void Clear();  // nothing stands still any more

    static void Pause(const std::string& battleAreaName);
    static void Resume(const std::string& battleAreaName);

    static void TimeSpacePause(const std::string& battleAreaName);
    static void ResumeTimeSpacePause(const std::string& battleAreaName);
    static bool GetTimeSpacePause(const std::string& battleAreaName);

private:
    friend class Entity;
    friend class CombatContext;
    static void Retire(std::unique_ptr<Entity> entity);  // frees it with the end of the frame
};

}  // namespace kelvrax
