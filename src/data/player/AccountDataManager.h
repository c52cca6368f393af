// Whose file this is. It has one such record from the first sign-in on; the record's archive id names the file's copies
// on the server and never changes.
#pragma once

#include "data/player/Collection.h"
#include "data/player/MemberAccountDto.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct UserTypeInfo;

inline constexpr Endpoint<Nothing, UserTypeInfo> GetUserType{"/common-setting/userType", AsQuery};

class AccountDataManager {
public:
    static const MemberAccountDto* Get();  // none: nobody has signed in with this file

    // The record is made when there is none.
    template <class F>
    static void Change(F change) {
        Collection<MemberAccountDto>::Change(Own(), change);
    }

    static void ApplyUserType(const UserTypeInfo& info);  // what the server lets this player do
    static void RefreshUserType();                        // asks the server for it

private:
    static int Own();
};

}  // namespace kelvrax
