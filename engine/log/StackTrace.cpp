#include "engine/log/StackTrace.h"

#define BOOST_STACKTRACE_USE_BACKTRACE
#define BOOST_STACKTRACE_BACKTRACE_FORCE_STATIC  // the program's lines are read once, not for each place
#include <dlfcn.h>

#include <array>
#include <boost/stacktrace.hpp>

namespace engine {

namespace {
constexpr std::size_t MostPlaces = 64;

struct Throw {
    const void* Exception = nullptr;
    std::array<const void*, MostPlaces> Places;
    std::size_t Count = 0;
};
thread_local Throw LastThrow;

// The address of the whole exception object, which is what was thrown.
const void* CurrentException() {
    try {
        throw;
    } catch (const std::exception& exception) {
        return dynamic_cast<const void*>(&exception);
    } catch (...) {
        return nullptr;
    }
}
}

StackTrace StackTrace::Here() {
    StackTrace trace;
    trace._places.resize(MostPlaces);
    trace._places.resize(boost::stacktrace::safe_dump_to(trace._places.data(), MostPlaces * sizeof(void*)));
    trace._places.erase(trace._places.begin());  // this function
    return trace;
}

StackTrace StackTrace::OfCurrentException() {
    const void* exception = CurrentException();
    if (!exception || exception != LastThrow.Exception)
        return Here();
    StackTrace trace;
    trace._places.assign(LastThrow.Places.begin() + 1,
                         LastThrow.Places.begin() + LastThrow.Count);  // without RememberThrow
    return trace;
}

std::string StackTrace::Text() const {
    std::string text;
    for (const void* place : _places) {
        if (!place)
            continue;
        // A place is where its call returns to; the call itself ends one byte before.
        const void* call = static_cast<const char*>(place) - 1;
        text += boost::stacktrace::to_string(boost::stacktrace::frame(call)) + "\n";
    }
    return text;
}
}

// Every `throw` in the program comes through here before it goes on to the language's own function: by the time an
// exception is caught and logged, the calls that led to it are gone from the stack. Compilers declare that function
// each in their own way, so ours has a name of its own and takes the place by its symbol.
extern "C" [[noreturn]] void RememberThrow(void* exception, std::type_info* type,
                                           void (*destroy)(void*)) __asm__("__cxa_throw");

extern "C" void RememberThrow(void* exception, std::type_info* type, void (*destroy)(void*)) {
    static const auto original = reinterpret_cast<decltype(&RememberThrow)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    auto& last = engine::LastThrow;
    last.Exception = exception;
    last.Count = boost::stacktrace::safe_dump_to(last.Places.data(), last.Places.size() * sizeof(void*));
    original(exception, type, destroy);
    __builtin_unreachable();
}
