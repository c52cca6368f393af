#include "framework/DBComponent.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "engine/base/SaveFolder.h"

using namespace kelvrax;

TEST_CASE("the player's file is named as asked for, in the save folder and nowhere else") {
    const TemporaryFolder folder;
    engine::SaveFolder::Set(folder.Path());
    for (const auto& [name, file] : std::map<std::string, std::string>{{"abc", "abc.db"}, {"kelvrax_42.db", "kelvrax_42.db"}, {"X.DB", "X.DB"}}) {
        DBComponent::Init(name);
        CHECK(std::filesystem::exists(folder / file));
    }
    DBComponent::Close();
    CHECK_THROWS(DBComponent::Init(""));
    CHECK_THROWS(DBComponent::Init("../abc"));
    CHECK_THROWS(DBComponent::GetDataVersion());
}

TEST_CASE("a transaction raises the data version once, whatever it holds, and only when it is kept") {
    const TemporaryFolder folder;
    engine::SaveFolder::Set(folder.Path());
    DBComponent::Init("player");
    DBComponent::SetDataVersion(7);
    CHECK(DBComponent::DoSaveInTrans([] {
        DBComponent::Transaction([] {});
        DBComponent::Transaction([] {});
    }));
    CHECK(DBComponent::GetDataVersion() == 8);
    CHECK(DBComponent::DoSaveInTrans([] {}, false));
    CHECK_FALSE(DBComponent::DoSaveInTrans(nullptr));
    CHECK_FALSE(DBComponent::DoSaveInTrans([] {
        DBComponent::Transaction([] {});
        throw std::runtime_error("on purpose");
    }));
    CHECK(DBComponent::DoSaveInTrans([] { DBComponent::DoSaveInTrans([] { throw std::runtime_error("on purpose"); }); }, false));
    CHECK(DBComponent::GetDataVersion() == 8);
    DBComponent::Close();
}
