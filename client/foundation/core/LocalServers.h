#pragma once

#include <string>
#include <string_view>

// The scenes look for servers at port 7000 of this machine. Whoever tries several games at once starts each with
// servers on ports of its own, and names the first of them here.
struct LocalServers {
    static inline std::string Port;

    static std::string Find(std::string url) {
        constexpr std::string_view usual = "127.0.0.1:7000";
        if (const std::size_t place = url.find(usual); place != std::string::npos && !Port.empty())
            url.replace(place, usual.size(), "127.0.0.1:" + Port);
        return url;
    }
};
