// Saving work that is kept whole or not at all, with something to do instead when it fails.
#pragma once

#include <functional>

#include "framework/storage/DBComponent.h"

namespace kelvrax {

class TransactionUtil {
public:
    static bool ExecuteInTrans(const std::function<void()>& action, const std::function<void()>& fallback = nullptr) {
        bool saved = false;
        try {
            saved = DBComponent::DoSaveInTrans(action);
        } catch (...) {
            if (fallback) fallback();
            throw;
        }
        if (!saved && fallback) fallback();
        return saved;
    }
};

}  // namespace kelvrax
