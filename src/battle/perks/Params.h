// The numbers of a skill, a piece of gear or an enemy's passive, out of its row. They are read before each OnStart.
//   struct Numbers { float time = 3; int number = 2; FIELDS(time, number) };
//   Params<Numbers> numbers_{*this};      numbers_->time;      !numbers_: there is no row, and the struct's values hold
#pragma once

#include "battle/perks/Acting.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {

class ParamsBase {
public:
    ParamsBase(const ParamsBase&) = delete;
    ParamsBase& operator=(const ParamsBase&) = delete;

protected:
    ParamsBase(Acts& owner, int pieces) : pieces_(pieces) { owner.params_.push_back(this); }
    ~ParamsBase() = default;
    virtual void Read(const std::string& json) = 0;  // "": there is none

private:
    friend class Acts;
    const int pieces_;
};

template <class T>
class Params final : public ParamsBase {
public:
    explicit Params(Acts& owner, int pieces = 0) : ParamsBase(owner, pieces) {}  // pieces: of a set, how many it needs
    const T* operator->() const { return &value_; }
    const T& operator*() const { return value_; }
    bool operator!() const { return !known_; }

private:
    void Read(const std::string& json) override {
        known_ = !json.empty();
        value_ = known_ ? FlexibleJsonUtil::Deserialize<T>(json) : T();
    }
    T value_;
    bool known_ = false;
};

}  // namespace kelvrax
