// How features tell each other about changes. An event is a plain struct; whoever wants to know subscribes to its type.
// Fire queues the event, from any thread; the next Dispatch hands it out on the main thread, in the order fired.
// FireNow hands it out before it returns. Handlers run in the order in which they subscribed, until their token ends.
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/MurmurHash3.h"
#include "engine/base/TypeName.h"

namespace kelvrax::engine {

class Subscription;

class Events {
public:
    // Tells the types apart at run time; the same in every run.
    template <class E>
    static constexpr auto Id = static_cast<std::int32_t>(MurmurHash3::Hash(TypeName<E>()));

    template <class E, std::invocable<const E&> F>
    [[nodiscard]] static Subscription Subscribe(F handler);

    template <class E>
    static void Fire(E event) {
        Enqueue(std::make_unique<QueuedEvent<E>>(std::move(event)));
    }
    template <class E>
    static void FireNow(const E& event) {
        Deliver(TopicOf<E>(), &event);
    }

    // Hands out everything queued, and what the handlers fire meanwhile. An exception of a handler is logged.
    static void Dispatch();

private:
    friend class Subscription;
    struct Topic;
    struct Slot {
        Topic* topic;
        std::function<void(const void*)> handler;
        bool alive = true;
    };
    struct Queued {
        virtual ~Queued() = default;
        virtual void Deliver() const = 0;
    };
    template <class E>
    struct QueuedEvent final : Queued {
        explicit QueuedEvent(E&& event) : event(std::move(event)) {}
        void Deliver() const override { FireNow(event); }
        E event;
    };

    template <class E>
    static Topic& TopicOf() {
        static Topic& topic = Open(Id<E>, TypeName<E>());
        return topic;
    }
    static Topic& Open(std::int32_t id, std::string_view name);
    static Slot& Join(Topic& topic, std::function<void(const void*)> handler);
    static void Leave(Slot& slot);
    static void Sweep(Topic& topic);
    static void Enqueue(std::unique_ptr<Queued> event);
    static void Deliver(Topic& topic, const void* event);

    static std::mutex mutex_;
    static std::vector<std::unique_ptr<Queued>> queue_;
};

// Ends the subscription when it is destroyed or given another one.
class Subscription {
public:
    Subscription() = default;
    Subscription(Subscription&& other) noexcept : slot_(std::exchange(other.slot_, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        std::swap(slot_, other.slot_);
        return *this;
    }
    ~Subscription() { Unsubscribe(); }
    void Unsubscribe() {
        if (slot_) Events::Leave(*std::exchange(slot_, nullptr));
    }

private:
    friend class Events;
    explicit Subscription(Events::Slot& slot) : slot_(&slot) {}
    Events::Slot* slot_ = nullptr;
};

template <class E, std::invocable<const E&> F>
Subscription Events::Subscribe(F handler) {
    if constexpr (requires { handler == nullptr; }) {
        if (handler == nullptr) throw std::invalid_argument("Event handler is invalid.");
    }
    return Subscription(Join(TopicOf<E>(), [handler = std::move(handler)](const void* event) mutable {
        std::invoke(handler, *static_cast<const E*>(event));
    }));
}

template <class E>
void Fire(E event) {
    Events::Fire(std::move(event));
}
template <class E>
void FireNow(const E& event) {
    Events::FireNow(event);
}

}  // namespace kelvrax::engine

namespace kelvrax {
using engine::Fire;
using engine::FireNow;
}  // namespace kelvrax
