#pragma once

#include <csignal>

#include <sys/resource.h>

namespace Quenlow {

/// As long as it lives, the system has less of something to give, even to root:
///
///     const Shortage disk(RLIMIT_FSIZE);      nothing more fits on the disk
///     const Shortage files(RLIMIT_NOFILE);    no file can be opened
class Shortage {
public:
    using Resource = decltype(RLIMIT_FSIZE);

    /// Files may still grow to `left` bytes.
    explicit Shortage(Resource resource, rlim_t left = 0) : _resource(resource) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(_resource, &_before);
        const rlimit little{left, _before.rlim_max};
        setrlimit(_resource, &little);
    }
    Shortage(const Shortage&) = delete;
    ~Shortage() { setrlimit(_resource, &_before); }

private:
    Resource _resource;
    rlimit _before{};
};

}
