// A mark that something is under way. It goes when the work ends, also when that fails or is broken off:
//   While paying(isPaying_);
//   const auto paid = co_await Pay();
//   paying.End();
#pragma once

#include <utility>

namespace kelvrax::engine {

class While {
public:
    explicit While(bool& mark) : mark_(&mark) { mark = true; }
    ~While() { End(); }
    While(const While&) = delete;
    While& operator=(const While&) = delete;

    void End() {  // who sets the mark afterwards keeps it
        if (bool* mark = std::exchange(mark_, nullptr)) *mark = false;
    }

private:
    bool* mark_;
};

}  // namespace kelvrax::engine
