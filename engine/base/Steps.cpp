/*
 * Runs steps one after the other, each being given a Once that lets the chain go on. The builder
 * methods wrap their argument for until(), which appends to the shared Chain, and the destructor
 * of Steps starts it. From then on the continuation handed to the current step keeps the Chain
 * alive, so dropping that ends it.
 */
#include "engine/base/Steps.h"

#include "engine/App.h"

#include <fmt/format.h>

#include <vector>

namespace ravo {

/// Kept alive by whoever holds the `next` of the step that it waits for.
struct Steps::Chain : std::enable_shared_from_this<Chain> {
    struct Step {
        Function<void(Once<> next)> call;
        const char* name;
    };
    Owner owner;
    const char* name;
    std::vector<Step> steps;
    size_t begun = 0;
    bool looping = false, handedOn = false;

    Chain(Owner owner, const char* name) : owner(owner), name(name) { all().push_back(this); }
    ~Chain() { std::erase(all(), this); }

    // A step that calls next before it returns gets here while looping is true: only handedOn is
    // set, and the outer loop takes the next step. A later call starts the loop afresh. Three
    // then() steps take begun from 0 to 3 in one loop.
    void goOn() {
        handedOn = true;
        if (looping) return;
        looping = true;
        while (handedOn && begun < steps.size()) {
            handedOn = false;
            const Step step = std::move(steps[begun++]);
            guard(name, [&] {
                step.call(Once<>(
                    owner, [self = shared_from_this()] { self->goOn(); }, step.name));
            });
        }
        looping = false;
    }

    // Raw pointers, read by stepsReport(); they keep no chain alive.
    static std::vector<Chain*>& all() {
        static auto& made = *new std::vector<Chain*>;  // outlives every static
        return made;
    }
};

Steps::Steps(Owner owner, const char* name) : _chain(std::make_shared<Chain>(owner, name)) {}
Steps::Steps(Steps&&) noexcept = default;
Steps::~Steps() {
    // A moved-from Steps has no chain, so only the one that holds it last starts it.
    if (_chain && !_chain->owner.gone()) _chain->goOn();
}

Steps& Steps::until(Function<void(Once<>)> call, const char* name) {
    _chain->steps.push_back({std::move(call), name});
    return *this;
}

Steps& Steps::wait(double seconds) {
    return until(
        [seconds, owner = _chain->owner](Once<> next) { app().scheduler().once(owner, seconds, std::move(next)); },
        "wait");
}

Steps& Steps::then(Function<void()> call, const char* name) {
    return until(
        [call = std::move(call)](Once<> next) {
            call();
            next();
        },
        name);
}

Steps& Steps::onlyIf(Function<bool()> go, const char* name) {
    return until(
        [go = std::move(go)](Once<> next) {
            // Dropping next lets go of the chain without a report, and the steps behind it do not
            // run.
            if (go())
                next();
            else
                next.drop();
        },
        name);
}

std::string stepsReport() {
    std::string lines;
    for (const Steps::Chain* chain : Steps::Chain::all())
        lines += fmt::format("{}: {} of {}, {}\n", chain->name, chain->begun, chain->steps.size(),
                             chain->begun ? chain->steps[chain->begun - 1].name : "not begun");
    return lines;
}

}
