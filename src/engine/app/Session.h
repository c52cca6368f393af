// The services that live as long as one player is signed in. Each is made when it is first asked for; at logout all of
// them go, the newest first, and every task with them, so that nothing of one player reaches the next.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/TypeName.h"

namespace kelvrax::engine {

class Session {
public:
    // Base of the services. InitData runs before anyone else can reach the new service.
    class Service {
    public:
        virtual ~Service() = default;

    protected:
        friend class Session;
        virtual void InitData() {}
    };

    template <class T>
    static T& Get() {
        if (!instance<T>) Make<T>();
        return *instance<T>;
    }
    static void End();

private:
    struct Held {
        std::unique_ptr<Service> service;
        void (*forget)();
    };
    template <class T>
    static void Make() {
        if (ending_) Refuse(TypeName<T>());
        auto service = std::make_unique<T>();
        static_cast<Service&>(*service).InitData();
        instance<T> = service.get();
        held_.push_back({std::move(service), [] { instance<T> = nullptr; }});
    }

    [[noreturn]] static void Refuse(std::string_view service);

    template <class T>
    static inline T* instance = nullptr;
    static std::vector<Held> held_;
    static bool ending_;
};

// A service that is reached as Name::Instance().
template <class T>
class Singleton : public Session::Service {
public:
    static T& Instance() { return Session::Get<T>(); }
};

}  // namespace kelvrax::engine
